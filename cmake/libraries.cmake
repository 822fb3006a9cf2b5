# The libraries that a module can name after LINKS.
find_package(PkgConfig REQUIRED)

# library(<name> <pkg-config module>...)
function(library name)
    pkg_check_modules(${name} REQUIRED QUIET IMPORTED_TARGET ${ARGN})
    add_library(library_${name} INTERFACE)
    target_link_libraries(library_${name} INTERFACE PkgConfig::${name})
endfunction()

library(SDL2 sdl2)
library(SDL2_image SDL2_image)
library(SDL2_ttf SDL2_ttf)
library(fontconfig fontconfig)
library(harfbuzz harfbuzz)
library(openal openal)
library(ffmpeg libavformat libavcodec libavutil libswresample libswscale)
library(curl libcurl)
library(pugixml pugixml)
library(libzip libzip)
library(sqlite3 sqlite3)

find_package(nlohmann_json REQUIRED)
add_library(library_json INTERFACE)
target_link_libraries(library_json INTERFACE nlohmann_json::nlohmann_json)

find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
