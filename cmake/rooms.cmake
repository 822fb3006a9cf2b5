# How the folders become programs.
#
# To add a room, make a folder below engine/, game/ or workshop/ with a CMakeLists.txt of one line, named after its path:
#
#     room(game_catalogue USES game_services_remote)
#
# Its sources are all .cpp files in the folder and below. What a used room uses is there as well, and isn't named. An
# #include of any other room stops its build.
#     LINKS <library>...     libraries of cmake/libraries.cmake that it calls itself
#     TESTS_USE <room>...    rooms that only its tests and benchmarks need, test_support for example
#
# These need no line:
#     tests/game/catalogue/*.cpp     the program test_game_catalogue, run by ctest, linked with the room of its path
#     bench/game/catalogue/*.cpp     the program bench_game_catalogue
#     tests/fuzz/<room>_<what>.cpp   the program fuzz_<room>_<what>, fed with tests/fuzz/corpus/<room>_<what>/
#     game/main.cpp                  the game, turnsong, with all rooms of engine/ and game/
# Tests in a folder that is named after no room are linked with the game's rooms: they try the whole game.
#
# All programs lie in bin/ of the build folder, beside content/ and made/. What made/ holds is made by programs, whose
# folders below workshop/ have this line, and after it a custom target that the target made_content depends on:
#
#     workshop(music USES workshop_music)

# ---- what the lines of the folders say

function(room name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "USES;LINKS;TESTS_USE")
    name_of_folder(${CMAKE_CURRENT_SOURCE_DIR} expected)
    if(ARG_UNPARSED_ARGUMENTS OR NOT name STREQUAL expected)
        message(FATAL_ERROR "This line should read: room(${expected} USES ... LINKS ... TESTS_USE ...)")
    endif()
    sources_of_folder(${CMAKE_CURRENT_SOURCE_DIR} sources)
    add_library(${name} OBJECT CMakeLists.txt ${sources})    # the first, because no library may be empty
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX USES "${ARG_USES}" TESTS_USE "${ARG_TESTS_USE}")
    use_precompiled(${name} precompiled)
    foreach(library IN LISTS ARG_LINKS)
        if(NOT TARGET library_${library})
            message(FATAL_ERROR "${name} links ${library}, which cmake/libraries.cmake doesn't know")
        endif()
        target_link_libraries(${name} PUBLIC library_${library})
    endforeach()
    set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
endfunction()

function(workshop name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "USES")
    sources_of_folder(${CMAKE_CURRENT_SOURCE_DIR} sources)
    # Later, when all rooms are known.
    cmake_language(EVAL CODE "cmake_language(DEFER DIRECTORY [[${CMAKE_SOURCE_DIR}]]
        CALL add_program [[${name}]] [[${sources}]] [[${ARG_USES}]])")
endfunction()

# ---- what the root calls, in this order

function(add_all_rooms)
    add_custom_target(made_content ALL)
    file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/content SYMBOLIC)

    file(GLOB_RECURSE lines CONFIGURE_DEPENDS
        engine/CMakeLists.txt game/CMakeLists.txt workshop/CMakeLists.txt tests/support/CMakeLists.txt)
    foreach(line IN LISTS lines)
        cmake_path(GET line PARENT_PATH folder)
        add_subdirectory(${folder})
    endforeach()

    get_property(rooms GLOBAL PROPERTY ROOMS)
    foreach(room IN LISTS rooms)
        get_target_property(uses ${room} USES)
        foreach(used IN LISTS uses)
            need_room(${room} ${used})
            target_link_libraries(${room} PUBLIC ${used})
        endforeach()
    endforeach()
    foreach(room IN LISTS rooms)
        check_includes(${room})
    endforeach()
endfunction()

function(add_all_programs)
    precompile(precompiled_for_tests)
    target_compile_options(precompiled_for_tests PRIVATE -fpch-instantiate-templates)
    target_link_libraries(precompiled_for_tests PRIVATE GTest::gtest)
    rooms_of_game(rooms)
    add_program(turnsong ${CMAKE_SOURCE_DIR}/game/main.cpp "${rooms}")
    add_dependencies(turnsong made_content)
    add_programs_below(tests test GTest::gmock_main)
    add_programs_below(bench bench "benchmark::benchmark_main;GTest::gtest") # which test support needs
    if(SANITIZE)
        add_fuzz_programs()
    endif()
endfunction()

# ---- how it is done

# engine/base -> engine_base, tests/support -> test_support
function(name_of_folder folder result)
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    string(REGEX REPLACE "^tests/" "test/" folder ${folder})
    string(REPLACE "/" "_" name ${folder})
    set(${result} ${name} PARENT_SCOPE)
endfunction()

function(rooms_of_game result)
    get_property(rooms GLOBAL PROPERTY ROOMS)
    list(FILTER rooms INCLUDE REGEX "^(engine|game)_")
    set(${result} ${rooms} PARENT_SCOPE)
endfunction()

# All sources in a folder and below, without those of rooms of their own.
function(sources_of_folder folder result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    file(GLOB_RECURSE lines CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt)
    foreach(line IN LISTS lines)
        cmake_path(GET line PARENT_PATH inner)
        list(FILTER sources EXCLUDE REGEX "^${inner}/")
    endforeach()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# A room that isn't there yet fails the build of those who use it, and of nobody else.
function(need_room user room)
    if(NOT TARGET ${room})
        add_library(${room} INTERFACE)
        add_custom_target(missing_${room}
            COMMAND ${CMAKE_COMMAND} -E echo "There is no room ${room}: its folder or its CMakeLists.txt is missing."
            COMMAND ${CMAKE_COMMAND} -E false VERBATIM)
        add_dependencies(${room} missing_${room})
        message(WARNING "${user} uses ${room}, which has no folder with a CMakeLists.txt yet")
    endif()
endfunction()

# An #include of a room that it doesn't use fails its build, and nobody else's.
function(check_includes room)
    get_property(all GLOBAL PROPERTY ROOMS)
    rooms_used_by("${room}" used)
    set(list "room ${room}\n")
    foreach(one IN LISTS all)
        get_target_property(folder ${one} SOURCE_DIR)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(APPEND list "knows ${folder}\n")
        if(one IN_LIST used)
            string(APPEND list "uses ${folder}\n")
        endif()
    endforeach()
    get_target_property(sources ${room} SOURCES)
    list(FILTER sources INCLUDE REGEX "[.](cpp|h)$")
    foreach(source IN LISTS sources)
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(APPEND list "reads ${source}\n")
    endforeach()
    set(checked ${CMAKE_BINARY_DIR}/includes/${room})
    file(GENERATE OUTPUT ${checked}.list CONTENT "${list}")
    add_custom_command(OUTPUT ${checked} DEPENDS ${sources} ${checked}.list cmake/includes.awk
        COMMAND awk -f cmake/includes.awk ${checked}.list
        COMMAND ${CMAKE_COMMAND} -E touch ${checked}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Checking what ${room} includes" VERBATIM)
    add_custom_target(includes_of_${room} DEPENDS ${checked})
    add_dependencies(${room} includes_of_${room})
endfunction()

# The given rooms, and all that those use.
function(rooms_used_by rooms result)
    set(all "")
    while(rooms)
        list(POP_FRONT rooms room)
        if(NOT room IN_LIST all AND TARGET ${room})
            list(APPEND all ${room})
            get_target_property(uses ${room} USES)
            if(uses)
                list(APPEND rooms ${uses})
            endif()
        endif()
    endwhile()
    set(${result} ${all} PARENT_SCOPE)
endfunction()

# A program holds all objects of its rooms: many components are named only by scenes, and an archive would drop them.
function(add_program name sources rooms)
    add_executable(${name} ${sources})
    if(name MATCHES "^test_")
        use_precompiled(${name} precompiled_for_tests)
    else()
        use_precompiled(${name} precompiled)
    endif()
    foreach(room ${rooms})
        need_room(${name} ${room})
    endforeach()
    rooms_used_by("${rooms}" all)
    target_link_libraries(${name} PRIVATE ${all})
    if(SANITIZE)
        target_link_libraries(${name} PRIVATE sanitized)
    endif()
endfunction()

# One program for each folder that holds sources.
function(add_programs_below top prefix main)
    get_property(rooms GLOBAL PROPERTY ROOMS)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${top} ${top}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "^(support|fuzz)/")
    set(folders "")
    foreach(source IN LISTS sources)
        cmake_path(GET source PARENT_PATH folder)
        list(APPEND folders "${folder}")
    endforeach()
    list(REMOVE_DUPLICATES folders)

    foreach(folder IN LISTS folders)
        string(REPLACE "/" "_" room "${folder}")
        file(GLOB sources CONFIGURE_DEPENDS ${top}/${folder}/*.cpp)
        if(room IN_LIST rooms)
            get_target_property(also ${room} TESTS_USE)
            add_program(${prefix}_${room} "${sources}" "${room};${also}")
        else()
            rooms_of_game(all)
            add_program(${prefix}_${room} "${sources}" "${all};test_support;test_support_guest;test_support_web;workshop_serve")
            add_dependencies(${prefix}_${room} made_content)
        endif()
        target_link_libraries(${prefix}_${room} PRIVATE ${main})
        if(prefix STREQUAL test AND room IN_LIST rooms)
            add_test(NAME ${room} COMMAND test_${room} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
            set_tests_properties(${room} PROPERTIES TIMEOUT 300)
        elseif(prefix STREQUAL test)
            add_test_in_parts(${room})
        endif()
    endforeach()
endfunction()

# What tries the whole game takes long, so its tests are dealt out to several runs.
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
    get_property(rooms GLOBAL PROPERTY ROOMS)
    file(GLOB sources CONFIGURE_DEPENDS tests/fuzz/*.cpp)
    foreach(source IN LISTS sources)
        cmake_path(GET source STEM name)
        set(room "")
        foreach(candidate IN LISTS rooms)
            if(name MATCHES "^${candidate}_")
                set(room ${candidate})
            endif()
        endforeach()
        if(NOT room)
            message(FATAL_ERROR "tests/fuzz/${name}.cpp should be named <room>_<what>.cpp, after a room that exists")
        endif()
        add_program(fuzz_${name} ${source} ${room})
        target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
        # What it finds goes to the build folder; the inputs in the repository are only read.
        set(found ${CMAKE_BINARY_DIR}/fuzz/${name}/)
        file(MAKE_DIRECTORY ${found})
        file(GLOB corpus tests/fuzz/corpus/${name})
        add_test(NAME fuzz_${name} COMMAND fuzz_${name} -max_total_time=3 -timeout=10 -artifact_prefix=${found}
            ${found} ${corpus})
    endforeach()
endfunction()
