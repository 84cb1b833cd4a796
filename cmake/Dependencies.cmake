find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(LibArchive REQUIRED)
find_package(Boost 1.74 REQUIRED CONFIG)
find_package(nlohmann_json REQUIRED)

# A literal that nobody uses makes each file that includes it compile the whole parser. So we read a copy that lacks it.
find_file(JSON_HEADER nlohmann/json.hpp REQUIRED)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/include/json/nlohmann)
execute_process(COMMAND sed -z "s/{\\s*return nlohmann::json::parse(s, s + n);\\s*}/= delete;/" ${JSON_HEADER}
                OUTPUT_FILE ${CMAKE_BINARY_DIR}/json.hpp COMMAND_ERROR_IS_FATAL ANY)
# Nearly all includes it: a new source must not make everything compile anew.
file(COPY_FILE ${CMAKE_BINARY_DIR}/json.hpp ${CMAKE_BINARY_DIR}/include/json/nlohmann/json.hpp ONLY_IF_DIFFERENT)
include_directories(BEFORE SYSTEM ${CMAKE_BINARY_DIR}/include/json)

pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(TEXT REQUIRED IMPORTED_TARGET freetype2 harfbuzz icu-uc fontconfig)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisfile vorbisenc vorbis ogg)
pkg_check_modules(PICTURES REQUIRED IMPORTED_TARGET libpng libjpeg)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2 egl)
pkg_check_modules(CAIRO REQUIRED IMPORTED_TARGET cairo cairo-ft)
