# Settings that hold for every target, and the functions that declare one.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_AUTOMOC ON)
set(CMAKE_AUTORCC ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

find_package(Qt6 6.4 REQUIRED COMPONENTS Core Gui Widgets Svg Network Sql Test Qml Multimedia
                                         MultimediaWidgets QuickWidgets WebEngineWidgets)

# Where the sources and the sample packages are, for the few files that ask. All others stay the same in every
# checkout, and so are compiled once for all of them.
set(FOLDERS_HEADER ${CMAKE_BINARY_DIR}/generated)
file(CONFIGURE OUTPUT ${FOLDERS_HEADER}/Folders.h CONTENT
"#pragma once

#define SOURCE_FOLDER \"${CMAKE_SOURCE_DIR}\"
#define DEMO_FOLDER \"${CMAKE_SOURCE_DIR}/demo\"
#define PACKAGES_FOLDER \"${CMAKE_BINARY_DIR}/activities\"
")

add_compile_options(-Wall -Wextra -Wshadow -Wnon-virtual-dtor -fpch-preprocess)
add_compile_definitions(QT_NO_CAST_TO_ASCII QT_NO_FOREACH)
add_link_options(-fuse-ld=lld)
if(SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer -O1)
    add_link_options(-fsanitize=address,undefined)
endif()

# project_library(NAME LIBRARIES…) makes a library of all sources of the current folder and below.
# Headers are included by their path from src/, as in "platform/values/Result.h".
function(project_library name)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h *.qrc)
    add_library(${name} STATIC ${sources})
    run_moc_for_new_files(${name} "${sources}")
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${ARGN})
    precompile_qt(${name} ${ARGN})
endfunction()

# Moc notices changes of the files that it knows, but not a new file beside them.
function(run_moc_for_new_files name sources)
    set(list ${CMAKE_CURRENT_BINARY_DIR}/${name}_sources.txt)
    set(known)
    if(EXISTS ${list})
        file(READ ${list} known)
    endif()
    if(NOT known STREQUAL sources)
        file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
        file(WRITE ${list} "${sources}")
    endif()
endfunction()

# project_artwork(TARGET) builds each folder artwork/NAME of the current folder into the target as the movie NAME, to be
# opened with clips::builtIn("NAME"). tools/svgmovie/Manifest.h tells what such a folder may hold.
function(project_artwork target)
    file(GLOB_RECURSE pictures CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/artwork
         artwork/*.svg artwork/*.png artwork/*.json)
    string(REGEX REPLACE "/[^;]*" "" names "${pictures}")
    list(REMOVE_DUPLICATES names)
    set(movies)
    foreach(name IN LISTS names)
        set(sources ${pictures})
        list(FILTER sources INCLUDE REGEX "^${name}/")
        list(TRANSFORM sources PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/artwork/)
        set(movie ${CMAKE_CURRENT_BINARY_DIR}/artwork/${name}.swf)
        add_custom_command(
            OUTPUT ${movie}
            COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_CURRENT_BINARY_DIR}/artwork
            COMMAND ${CMAKE_COMMAND} -E env ASAN_OPTIONS=detect_leaks=0
                    $<TARGET_FILE:svgmovie> ${CMAKE_CURRENT_SOURCE_DIR}/artwork/${name} ${movie}
            DEPENDS ${sources} svgmovie
            COMMENT "Making the artwork ${name}")
        list(APPEND movies ${movie})
    endforeach()
    qt_add_resources(${target} ${target}Artwork PREFIX /artwork BASE ${CMAKE_CURRENT_BINARY_DIR}/artwork
                     FILES ${movies})
endfunction()

# project_program(NAME SOURCES… LIBRARIES…) makes a program in build/bin.
function(project_program name)
    cmake_parse_arguments(arg "" "" "SOURCES;LIBRARIES" ${ARGN})
    add_executable(${name} ${arg_SOURCES})
    target_link_libraries(${name} PRIVATE ${arg_LIBRARIES})
endfunction()

# project_test(FILE LIBRARIES…) declares the Qt Test in FILE.cpp. It runs headless.
function(project_test name)
    add_executable(${name} ${name}.cpp)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${FOLDERS_HEADER})
    target_link_libraries(${name} PRIVATE ${ARGN} Qt6::Test)
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tests)
    add_test(NAME ${name} COMMAND ${name})
    # The font and graphics libraries of the system keep memory until the process ends.
    set_tests_properties(${name} PROPERTIES ENVIRONMENT
        "QT_QPA_PLATFORM=offscreen;ASAN_OPTIONS=detect_leaks=0;UBSAN_OPTIONS=print_stacktrace=1")
endfunction()

# Precompiles the headers that nearly every file includes. All of QtWidgets would be slower than none:
# the compiler reads its 370 MB again for each file.
function(precompile_qt name)
    set(headers <QDateTime> <QObject> <QVariant> <functional> <memory>)
    if("Qt6::Widgets" IN_LIST ARGN OR "display" IN_LIST ARGN)
        list(APPEND headers <QGraphicsObject> <QPainter> <QPainterPath>)
    endif()
    target_precompile_headers(${name} PRIVATE ${headers})
endfunction()

# Adds every folder below the current one that has a CMakeLists.txt of its own.
function(add_subfolders)
    file(GLOB lists CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} */CMakeLists.txt)
    foreach(list IN LISTS lists)
        get_filename_component(folder ${list} DIRECTORY)
        add_subdirectory(${folder})
    endforeach()
endfunction()

# project_benchmark(FILE LIBRARIES…) makes the QBENCHMARK program in FILE.cpp; it is run by hand, never by ctest.
function(project_benchmark name)
    add_executable(${name} ${name}.cpp)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${FOLDERS_HEADER})
    target_link_libraries(${name} PRIVATE ${ARGN} Qt6::Test)
endfunction()
