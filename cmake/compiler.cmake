# Warnings, optimisation, sanitizers, compiler cache and precompiled headers for all programs.

add_compile_options(
    -Wall -Wextra -Werror
    -Wno-unused-parameter              # overriding functions keep the names of unused parameters
    -Wno-missing-field-initializers    # Record{.name = x} deliberately leaves the rest at its defaults
    -Wno-missing-designated-field-initializers
    -Wno-deprecated-declarations)      # std::stable_sort itself uses a deprecated function
add_link_options(-fuse-ld=lld)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")

if(SANITIZE)
    set(CMAKE_CXX_FLAGS_RELEASE "-O1 -g1 -fno-omit-frame-pointer")
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -D_GLIBCXX_ASSERTIONS)
    add_link_options(-fsanitize=address,undefined)
    # Lets fuzz tests see which branches an input takes. It costs the other programs next to nothing.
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

# Rebuilds the precompiled headers when the version of an installed -dev package changes. File times don't show that: an
# updated system header is often older than the headers that were precompiled with its previous version.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
execute_process(COMMAND dpkg-query --show --showformat=\${Version} *-dev OUTPUT_VARIABLE versions)
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/packages CONTENT "${versions}")

# Replaces CMake's target_precompile_headers, which writes the build folder's path into the precompiled header, so that
# other checkouts can't share the compiler cache. /proc/self/cwd is the same path everywhere.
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
