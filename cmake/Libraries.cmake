# Debian's libraries. Only src/engine links the platform ones; everyone else sees text formatting alone.
find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark QUIET)
find_package(nlohmann_json REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(CURL REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_mixer freetype2)
pkg_check_modules(ICU REQUIRED IMPORTED_TARGET icu-uc icu-i18n)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)

# It asks for more of the C library than the precompiled headers have; g++ gives everything by itself.
set_target_properties(PkgConfig::SDL PROPERTIES INTERFACE_COMPILE_OPTIONS "")

add_library(velmora_text INTERFACE)
target_link_libraries(velmora_text INTERFACE fmt::fmt)

add_library(velmora_platform INTERFACE)
target_link_libraries(velmora_platform INTERFACE velmora_text nlohmann_json::nlohmann_json PkgConfig::SDL
    PkgConfig::ICU OpenSSL::Crypto ZLIB::ZLIB CURL::libcurl Threads::Threads)

# For src/backend alone.
add_library(velmora_server INTERFACE)
target_link_libraries(velmora_server INTERFACE PkgConfig::HTTPLIB PkgConfig::SQLITE)
