# What every source is compiled with.
add_library(velmora_compiler INTERFACE)
target_include_directories(velmora_compiler INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(velmora_compiler INTERFACE -Wall -Wextra -Wshadow -Werror)
# Where it optimizes most, g++ 12 takes texts that are joined for overlapping ones.
target_compile_options(velmora_compiler INTERFACE $<$<CONFIG:Release>:-Wno-restrict>)

find_program(VELMORA_CCACHE ccache)
if(VELMORA_CCACHE)
    # Paths below the project count as relative, so that every checkout finds what another one compiled.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${VELMORA_CCACHE})
endif()
find_program(VELMORA_MOLD mold)
if(VELMORA_MOLD)
    add_link_options(-fuse-ld=mold)
endif()

if(VELMORA_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
