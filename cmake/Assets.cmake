# Pictures, sounds and fonts are prepared once for all builds.
set(VELMORA_ASSETS ${CMAKE_SOURCE_DIR}/build/assets)
