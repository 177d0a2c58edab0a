# What every source is compiled with.
add_library(velmora_compiler INTERFACE)
target_include_directories(velmora_compiler INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(velmora_compiler INTERFACE -pthread -Wall -Wextra)
# Clang, which phones need, can build the game, too. It has warnings of its own, so only those of g++ are errors.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    target_compile_options(velmora_compiler INTERFACE -Wshadow -Werror)
    # Where it optimizes most, g++ 12 takes texts that are joined for overlapping ones.
    target_compile_options(velmora_compiler INTERFACE $<$<CONFIG:Release>:-Wno-restrict>)
    if(CMAKE_UNITY_BUILD)
        # It takes every source but the first of a unit for a header, which others might include as well.
        target_compile_options(velmora_compiler INTERFACE -Wno-subobject-linkage)
    endif()
endif()

find_program(VELMORA_CCACHE ccache)
if(VELMORA_CCACHE)
    # Paths below the project count as relative, so that every checkout finds what another one compiled.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1 ${VELMORA_CCACHE})
    add_compile_options(-fpch-preprocess)
endif()
find_program(VELMORA_MOLD mold)
if(VELMORA_MOLD)
    add_link_options(-fuse-ld=mold)
endif()

if(VELMORA_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

# Most of what a source reads is the standard library and fmt: they are compiled once for all. No header of the
# project belongs in here, or each change of it would compile everything anew.
set(precompiled <algorithm> <chrono> <cmath> <cstdint> <deque> <functional> <map> <memory> <optional> <set> <stdexcept>
    <string> <string_view> <type_traits> <unordered_map> <utility> <vector> <fmt/format.h>)
file(CONFIGURE OUTPUT precompiled.cpp CONTENT "")
add_library(velmora_precompiled OBJECT ${CMAKE_BINARY_DIR}/precompiled.cpp)
target_link_libraries(velmora_precompiled PRIVATE velmora_compiler velmora_text)
target_precompile_headers(velmora_precompiled PRIVATE ${precompiled})
# Always made here: one that was copied from the compiler cache has let compilers run out of memory.
set_target_properties(velmora_precompiled PROPERTIES CXX_COMPILER_LAUNCHER "")
# Two checkouts never make the same file of it to the bit, so the compiler cache goes by what it is made of.
file(CONFIGURE OUTPUT CMakeFiles/velmora_precompiled.dir/cmake_pch.hxx.gch.sum
    CONTENT "${precompiled} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${VELMORA_SANITIZE}")
