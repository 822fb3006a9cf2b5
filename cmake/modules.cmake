# Turns folders into modules, tests, benchmarks and other programs.
#
# A module is a folder below engine/, game/ or workshop/ that is built as one library. To add one, create the folder and
# a CMakeLists.txt with one line. The module's name is its path, with underscores:
#
#     module(game_catalogue USES game_services_remote)
#
#     USES <module>...         modules whose headers it may include. It may also include those of the modules that
#                              these use, without listing them. Including any other header is a build error.
#     LINKS <library>...       libraries from cmake/libraries.cmake that it calls directly
#     TESTS_USE <module>...    modules that only its tests and benchmarks need, such as test_support
#
# All .cpp files in the folder and its subfolders belong to the module, except those in modules of their own.
#
# These programs are found by their path and need no CMakeLists.txt:
#
#     tests/game/catalogue/*.cpp       test_game_catalogue: tests of the module game_catalogue, run by ctest
#     bench/game/catalogue/*.cpp       bench_game_catalogue: its benchmarks
#     tests/fuzz/<module>_<what>.cpp   fuzz_<module>_<what>: a fuzz test; its inputs are in tests/fuzz/corpus/
#     game/main.cpp                    turnsong: the game, with all modules of engine/ and game/
#
# A folder below tests/ or bench/ that matches no module is linked with the whole game. tests/content/ is one.
#
# Programs are written to bin/ in the build folder, next to content/ (a link to the sources) and made/ (generated
# content). The tools that generate content are below workshop/. The CMakeLists.txt of such a tool contains a line like
# the one below, and a custom target that runs the tool. The target made_content depends on these custom targets.
#
#     program(music USES workshop_music)

# ---- called by the CMakeLists.txt of each folder

function(module name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "USES;LINKS;TESTS_USE")
    module_name_of(${CMAKE_CURRENT_SOURCE_DIR} expected)
    if(ARG_UNPARSED_ARGUMENTS OR NOT name STREQUAL expected)
        message(FATAL_ERROR "Expected: module(${expected} [USES ...] [LINKS ...] [TESTS_USE ...])")
    endif()
    sources_of_folder(${CMAKE_CURRENT_SOURCE_DIR} sources)
    add_library(${name} OBJECT CMakeLists.txt ${sources})    # CMakeLists.txt, because a library needs at least one file
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX USES "${ARG_USES}" TESTS_USE "${ARG_TESTS_USE}")
    use_precompiled(${name} precompiled)
    foreach(library IN LISTS ARG_LINKS)
        if(NOT TARGET library_${library})
            message(FATAL_ERROR "${name} links ${library}, which is missing from cmake/libraries.cmake")
        endif()
        target_link_libraries(${name} PUBLIC library_${library})
    endforeach()
    set_property(GLOBAL APPEND PROPERTY MODULES ${name})
endfunction()

function(program name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "USES")
    sources_of_folder(${CMAKE_CURRENT_SOURCE_DIR} sources)
    # Deferred until all modules are known.
    cmake_language(EVAL CODE "cmake_language(DEFER DIRECTORY [[${CMAKE_SOURCE_DIR}]]
        CALL add_program [[${name}]] [[${sources}]] [[${ARG_USES}]])")
endfunction()

# Writes the file names in a variable to a list file, and appends that file to the variable, which is meant for the
# DEPENDS of a command. Ninja only compares dates, so without the list it wouldn't notice a file that was renamed,
# removed, or moved here with an old date.
function(add_list_of files)
    set(list ${CMAKE_CURRENT_BINARY_DIR}/${files}.list)
    file(CONFIGURE OUTPUT ${list} CONTENT "${${files}}")
    set(${files} ${${files}} ${list} PARENT_SCOPE)
endfunction()

# ---- called by the top CMakeLists.txt, in this order

function(add_all_modules)
    add_custom_target(made_content ALL)
    file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/content SYMBOLIC)

    file(GLOB_RECURSE cmake_files CONFIGURE_DEPENDS
        engine/CMakeLists.txt game/CMakeLists.txt workshop/CMakeLists.txt tests/support/CMakeLists.txt)
    foreach(cmake_file IN LISTS cmake_files)
        cmake_path(GET cmake_file PARENT_PATH folder)
        add_subdirectory(${folder})
    endforeach()

    get_property(modules GLOBAL PROPERTY MODULES)
    foreach(module IN LISTS modules)
        get_target_property(uses ${module} USES)
        foreach(used IN LISTS uses)
            require_module(${module} ${used})
            target_link_libraries(${module} PUBLIC ${used})
        endforeach()
    endforeach()
    foreach(module IN LISTS modules)
        check_includes(${module})
    endforeach()
endfunction()

function(add_all_programs)
    precompile(precompiled_for_tests)
    target_compile_options(precompiled_for_tests PRIVATE -fpch-instantiate-templates)
    target_link_libraries(precompiled_for_tests PRIVATE GTest::gtest)
    modules_of_game(modules)
    add_program(turnsong ${CMAKE_SOURCE_DIR}/game/main.cpp "${modules}")
    add_dependencies(turnsong made_content)
    add_programs_below(tests test GTest::gmock_main)
    add_programs_below(bench bench "benchmark::benchmark_main;GTest::gtest") # test_support needs GTest
    if(SANITIZE)
        add_fuzz_programs()
    endif()
endfunction()

# ---- helpers

# engine/base -> engine_base, tests/support -> test_support
function(module_name_of folder result)
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    string(REGEX REPLACE "^tests/" "test/" folder ${folder})
    string(REPLACE "/" "_" name ${folder})
    set(${result} ${name} PARENT_SCOPE)
endfunction()

function(modules_of_game result)
    get_property(modules GLOBAL PROPERTY MODULES)
    list(FILTER modules INCLUDE REGEX "^(engine|game)_")
    set(${result} ${modules} PARENT_SCOPE)
endfunction()

# All sources in a folder and its subfolders, except those of nested modules.
function(sources_of_folder folder result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    file(GLOB_RECURSE cmake_files CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt)
    foreach(cmake_file IN LISTS cmake_files)
        cmake_path(GET cmake_file PARENT_PATH inner)
        list(FILTER sources EXCLUDE REGEX "^${inner}/")
    endforeach()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# If a module is missing, only the targets that use it fail to build.
function(require_module user module)
    if(NOT TARGET ${module})
        add_library(${module} INTERFACE)
        add_custom_target(missing_${module}
            COMMAND ${CMAKE_COMMAND} -E echo "There is no module ${module}: its folder or CMakeLists.txt is missing."
            COMMAND ${CMAKE_COMMAND} -E false VERBATIM)
        add_dependencies(${module} missing_${module})
        message(WARNING "${user} uses the module ${module}, which has no folder with a CMakeLists.txt")
    endif()
endfunction()

# Fails the build of this module, and of no other, if it includes a header of a module that it doesn't use.
function(check_includes module)
    get_property(all GLOBAL PROPERTY MODULES)
    modules_used_by("${module}" used)
    set(list "module ${module}\n")
    foreach(one IN LISTS all)
        get_target_property(folder ${one} SOURCE_DIR)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(APPEND list "known ${folder}\n")
        if(one IN_LIST used)
            string(APPEND list "used ${folder}\n")
        endif()
    endforeach()
    get_target_property(sources ${module} SOURCES)
    list(FILTER sources INCLUDE REGEX "[.](cpp|h)$")
    foreach(source IN LISTS sources)
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(APPEND list "source ${source}\n")
    endforeach()
    set(checked ${CMAKE_BINARY_DIR}/includes/${module})
    file(GENERATE OUTPUT ${checked}.list CONTENT "${list}")
    add_custom_command(OUTPUT ${checked} DEPENDS ${sources} ${checked}.list cmake/includes.awk
        COMMAND awk -f cmake/includes.awk ${checked}.list
        COMMAND ${CMAKE_COMMAND} -E touch ${checked}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Checking the includes of ${module}" VERBATIM)
    add_custom_target(includes_of_${module} DEPENDS ${checked})
    add_dependencies(${module} includes_of_${module})
endfunction()

# The given modules, and all that they use, directly or indirectly.
function(modules_used_by modules result)
    set(all "")
    while(modules)
        list(POP_FRONT modules module)
        if(NOT module IN_LIST all AND TARGET ${module})
            list(APPEND all ${module})
            get_target_property(uses ${module} USES)
            if(uses)
                list(APPEND modules ${uses})
            endif()
        endif()
    endwhile()
    set(${result} ${all} PARENT_SCOPE)
endfunction()

# Links all object files of the modules. From a static library the linker would drop components that only scenes name.
function(add_program name sources modules)
    add_executable(${name} ${sources})
    if(name MATCHES "^test_")
        use_precompiled(${name} precompiled_for_tests)
    else()
        use_precompiled(${name} precompiled)
    endif()
    foreach(module ${modules})
        require_module(${name} ${module})
    endforeach()
    modules_used_by("${modules}" all)
    target_link_libraries(${name} PRIVATE ${all})
    if(SANITIZE)
        target_link_libraries(${name} PRIVATE sanitized)
    endif()
endfunction()

# Adds one program for each folder that contains sources.
function(add_programs_below top prefix main)
    get_property(modules GLOBAL PROPERTY MODULES)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${top} ${top}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "^(support|fuzz)/")
    set(folders "")
    foreach(source IN LISTS sources)
        cmake_path(GET source PARENT_PATH folder)
        list(APPEND folders "${folder}")
    endforeach()
    list(REMOVE_DUPLICATES folders)

    foreach(folder IN LISTS folders)
        string(REPLACE "/" "_" module "${folder}")
        file(GLOB sources CONFIGURE_DEPENDS ${top}/${folder}/*.cpp)
        if(module IN_LIST modules)
            get_target_property(also ${module} TESTS_USE)
            add_program(${prefix}_${module} "${sources}" "${module};${also}")
        else()
            modules_of_game(all)
            add_program(${prefix}_${module} "${sources}"
                "${all};test_support;test_support_playthrough;workshop_serve")
            add_dependencies(${prefix}_${module} made_content)
        endif()
        target_link_libraries(${prefix}_${module} PRIVATE ${main})
        if(prefix STREQUAL test AND module IN_LIST modules)
            add_test(NAME ${module} COMMAND test_${module} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
            set_tests_properties(${module} PROPERTIES TIMEOUT 300)
        elseif(prefix STREQUAL test)
            add_test_in_parts(${module})
        endif()
    endforeach()
endfunction()

# Tests of the whole game take long, so they are split into parts that ctest can run in parallel.
function(add_test_in_parts name)
    set(parts 16)
    foreach(part RANGE 1 ${parts})
        math(EXPR index "${part} - 1")
        add_test(NAME ${name}_${part} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${name}_${part} PROPERTIES
            ENVIRONMENT "GTEST_TOTAL_SHARDS=${parts};GTEST_SHARD_INDEX=${index}" TIMEOUT 1200)
    endforeach()
endfunction()

function(add_fuzz_programs)
    get_property(modules GLOBAL PROPERTY MODULES)
    file(GLOB sources CONFIGURE_DEPENDS tests/fuzz/*.cpp)
    foreach(source IN LISTS sources)
        cmake_path(GET source STEM name)
        set(module "")
        foreach(candidate IN LISTS modules)
            if(name MATCHES "^${candidate}_")
                set(module ${candidate})
            endif()
        endforeach()
        if(NOT module)
            message(FATAL_ERROR "tests/fuzz/${name}.cpp must be named <module>_<what>.cpp, after an existing module")
        endif()
        add_program(fuzz_${name} ${source} ${module})
        target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
        # New inputs are written to the build folder. The corpus in the repository is only read.
        set(found ${CMAKE_BINARY_DIR}/fuzz/${name}/)
        file(MAKE_DIRECTORY ${found})
        file(GLOB corpus tests/fuzz/corpus/${name})
        add_test(NAME fuzz_${name} COMMAND fuzz_${name} -max_total_time=3 -timeout=10 -artifact_prefix=${found}
            ${found} ${corpus})
    endforeach()
endfunction()
