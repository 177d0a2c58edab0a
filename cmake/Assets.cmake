# Pictures, sounds and fonts that the build prepares go here, beside the program.
set(VELMORA_ASSETS ${CMAKE_BINARY_DIR}/assets)
