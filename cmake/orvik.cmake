# How the project's own targets are made.

add_library(orvik_options INTERFACE)
target_compile_options(orvik_options INTERFACE -Wall -Wextra -Wpedantic -ffp-contract=off)
# Later compilers warn of more; there a warning keeps nobody from playing.
if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    target_compile_options(orvik_options INTERFACE -Werror)
endif()
if(SANITIZE)
    target_compile_options(orvik_options INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all -g -O1)
    target_link_options(orvik_options INTERFACE -fsanitize=address,undefined)
endif()

# orvik_library(name SOURCES ... [LINK ...]): plain code that modules share.
function(orvik_library name)
    cmake_parse_arguments(ARG "" "" "SOURCES;LINK" ${ARGN})
    add_library(${name} STATIC ${ARG_SOURCES})
    target_link_libraries(${name} PUBLIC orvik_options ${ARG_LINK})
endfunction()

# orvik_module(name [FOLDER services] SOURCES ... [LINK ...]): an importable module of the package.
# The target is <name>_module, so that a library may carry the plain name.
function(orvik_module name)
    cmake_parse_arguments(ARG "" "FOLDER" "SOURCES;LINK" ${ARGN})
    # Without pybind11's link-time optimisation, which costs minutes and gains nothing here.
    pybind11_add_module(${name}_module MODULE NO_EXTRAS ${ARG_SOURCES})
    target_link_libraries(${name}_module PRIVATE orvik_options ${ARG_LINK})
    set_target_properties(${name}_module PROPERTIES
        OUTPUT_NAME ${name}
        LIBRARY_OUTPUT_DIRECTORY ${PACKAGE_DIR}/${ARG_FOLDER})
endfunction()

# orvik_test(name [SANITIZED] SOURCES ... [LINK ...]): a GoogleTest program.
# SANITIZED ones run a second time under the sanitizers.
function(orvik_test name)
    cmake_parse_arguments(ARG "SANITIZED" "" "SOURCES;LINK" ${ARGN})
    if(SANITIZE AND NOT ARG_SANITIZED)
        return()
    endif()
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE orvik_options ${ARG_LINK} GTest::gtest GTest::gtest_main)
    add_test(NAME ${name} COMMAND ${name})
    if(ARG_SANITIZED)
        add_dependencies(sanitized_tests ${name})
    endif()
endfunction()
