# Warnings, optimisation, sanitizers, compiler cache and precompiled headers, the same for all that is built.

add_compile_options(
    -Wall -Wextra -Werror
    -Wno-unused-parameter              # an overridden step keeps the names of what it is given
    -Wno-missing-field-initializers    # Record{.name = x} leaves the rest at its defaults on purpose
    -Wno-missing-designated-field-initializers
    -Wno-deprecated-declarations)      # the library's own stable_sort
add_link_options(-fuse-ld=lld)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")

if(SANITIZE)
    set(CMAKE_CXX_FLAGS_RELEASE "-O1 -g1 -fno-omit-frame-pointer")
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -D_GLIBCXX_ASSERTIONS)
    add_link_options(-fsanitize=address,undefined)
    # What a fuzz test needs to see which way its input went. It costs the other programs next to nothing.
    add_compile_options(-fsanitize-coverage=inline-8bit-counters,pc-table)
    add_library(sanitized OBJECT cmake/sanitized.cpp)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()

# An updated system header is often older than what was made from the last one, so its package's version tells of it. One
# that isn't installed has none.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
execute_process(COMMAND dpkg-query --show --showformat=\${Version} *-dev OUTPUT_VARIABLE versions)
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/packages CONTENT "${versions}")

# The headers are compiled here and not by CMake's own target_precompile_headers: that writes the build folder's path
# into them, and then nobody else can use what the compiler cache holds. So they are told a path that is true everywhere.
function(precompile name)
    configure_file(cmake/${name}.h ${CMAKE_BINARY_DIR}/${name}.h COPYONLY)
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/${name}.h)
    set_source_files_properties(${CMAKE_BINARY_DIR}/${name}.h PROPERTIES
        LANGUAGE CXX COMPILE_OPTIONS "-xc++-header;-working-directory=/proc/self/cwd"
        OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/packages)
endfunction()

function(use_precompiled target name)
    set(precompiled CMakeFiles/${name}.dir/${name}.h.o)
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${precompiled}")
    get_target_property(sources ${target} SOURCES)
    set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${precompiled})
endfunction()

precompile(precompiled)
