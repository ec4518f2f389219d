# What every target of this project is built with, and the functions that make targets out of folders:
# a new file needs no edit here.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})

if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Release)
endif()

# Some results of the game are defined in single-precision steps, so the compiler must not fuse them.
add_compile_options(-Wall -Wextra -Wconversion -Wno-missing-field-initializers -Wnon-virtual-dtor
                    -ffp-contract=off)
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
  # When it optimises, version 12 sees overflows in "s" + std::to_string(n).
  add_compile_options(-Wshadow=local)
  if(CMAKE_UNITY_BUILD)  # it takes a file of a batch for a header
    add_compile_options(-Wno-subobject-linkage)
  endif()
  foreach(imagined stringop-overflow array-bounds restrict)
    add_compile_options($<$<CONFIG:Release>:-Wno-${imagined}>)
  endforeach()
endif()
add_link_options(-fuse-ld=lld)  # a test program with sanitisers takes the usual linker half a minute
if(PALISADE_SANITIZE STREQUAL "address")
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  # The system could put a program where the sanitiser has its own memory, unless its place is fixed.
  add_link_options(-fsanitize=address,undefined -no-pie)
elseif(PALISADE_SANITIZE)
  add_compile_options(-fsanitize=${PALISADE_SANITIZE})
  add_link_options(-fsanitize=${PALISADE_SANITIZE})
endif()

# The tests play the game for hours, so the sanitised game itself is optimised, as far as a debugger still follows it.
# The tests' own files compile faster without.
if(PALISADE_SANITIZE)
  set(game_options -Og -fno-var-tracking)
endif()

if(PALISADE_STRICT)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/scripts/compile.sh strict)
else()
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/scripts/compile.sh warnings)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
  add_compile_options(-fpch-preprocess)  # for ccache
endif()
# Programs name their sources from the project's folder on ("src/engine/Node.cpp"), so that clones can share them.
file(RELATIVE_PATH up ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR}/)
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=${up}=
                    -ffile-prefix-map=${CMAKE_BINARY_DIR}=.)

# One precompiled header of the standard library, shared by everything; that of the tests has GoogleTest too.
file(WRITE ${CMAKE_BINARY_DIR}/pch.cpp "")
add_library(pch OBJECT ${CMAKE_BINARY_DIR}/pch.cpp)
target_precompile_headers(pch PRIVATE ${CMAKE_SOURCE_DIR}/src/std.h)
target_compile_options(pch PRIVATE ${game_options})
add_library(tests_pch OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/pch.cpp)
target_precompile_headers(tests_pch PRIVATE ${CMAKE_SOURCE_DIR}/src/std.h <gtest/gtest.h>)
target_link_libraries(tests_pch PRIVATE GTest::gtest)

# The features, and what puts them together, are the target `game`: one library, and one program for the tests of all
# that needs it. It is made of all folders but these, so a new feature needs no edit.
set(src_without_game engine datatree storage net core combat ui)
set(tests_without_game house engine datatree storage net combat server)

# In a pattern the project's own path stands for itself, whatever its name: "palisade [1]".
string(REGEX REPLACE "[[*?]" "[\\0]" root_pattern ${CMAKE_SOURCE_DIR})

function(palisade_sources out folder)
  if(folder MATCHES "^(src|tests)/game$")
    set(folder ${CMAKE_MATCH_1})
    list(JOIN ${folder}_without_game "|" others)
  endif()
  set(pattern ${root_pattern}/${folder})
  file(GLOB_RECURSE files RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${pattern}/*.cpp ${pattern}/*.h)
  if(others)
    list(FILTER files EXCLUDE REGEX "^${folder}/(${others})/")
  endif()
  set(${out} ${files} PARENT_SCOPE)
endfunction()

# Compiled by the dozen (CMAKE_UNITY_BUILD), the files take a third of the time, but names in their unnamed namespaces
# can meet. So who is in a file's batch depends on its path: a new file never brings two others together.
function(palisade_batches files)
  list(FILTER files INCLUDE REGEX "\\.cpp$")
  list(LENGTH files left)
  set(batches 1)
  while(left GREATER 12)
    math(EXPR left "${left} / 2")
    math(EXPR batches "${batches} * 2")
  endwhile()
  foreach(file ${files})
    string(MD5 hash ${file})
    string(SUBSTRING ${hash} 0 8 hash)
    math(EXPR batch "0x${hash} % ${batches}")
    set_source_files_properties(${file} PROPERTIES UNITY_GROUP ${batch})
  endforeach()
endfunction()

# palisade_library(NAME LINKS...): the library of the folder src/NAME, or else of NAME, without its main.cpp.
function(palisade_library name)
  set(folder src/${name})
  if(NOT EXISTS ${CMAKE_SOURCE_DIR}/${folder})
    set(folder ${name})
  endif()
  palisade_sources(files ${folder})
  list(FILTER files EXCLUDE REGEX "/main\\.cpp$")
  palisade_batches("${files}")
  add_library(${name} STATIC ${files})
  set_target_properties(${name} PROPERTIES UNITY_BUILD_MODE GROUP)
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_precompile_headers(${name} REUSE_FROM pch)
  target_compile_options(${name} PRIVATE ${game_options})
  target_link_libraries(${name} PUBLIC ${ARGN})
endfunction()

# palisade_program(NAME MAIN LINKS...)
function(palisade_program name main)
  add_executable(${name} ${main})
  target_precompile_headers(${name} REUSE_FROM pch)
  target_compile_options(${name} PRIVATE ${game_options})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()

# palisade_tests(NAME LINKS...): the tests of the folder tests/NAME. Suites whose name ends in "Threads" get the
# label "threads" and run a second time under the thread sanitiser, which builds no other files of tests.
function(palisade_tests name)
  palisade_sources(files tests/${name})
  if(PALISADE_SANITIZE STREQUAL "thread")
    set(tests ${files})
    list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
    foreach(file ${tests})
      file(STRINGS ${file} with_threads REGEX "^TEST.*Threads," LIMIT_COUNT 1)
      if(NOT with_threads)
        list(REMOVE_ITEM tests ${file})
        list(REMOVE_ITEM files ${file})
      endif()
    endforeach()
    if(NOT tests)
      return()
    endif()
  endif()
  add_executable(${name}_tests ${files} ${CMAKE_SOURCE_DIR}/tests/shared/Disk.cpp)
  set_target_properties(${name}_tests PROPERTIES UNITY_BUILD OFF)
  target_include_directories(${name}_tests PRIVATE ${CMAKE_SOURCE_DIR})
  target_precompile_headers(${name}_tests REUSE_FROM tests_pch)
  target_compile_definitions(${name}_tests PRIVATE PALISADE_ROOT=".")  # tests run in the project's folder
  target_link_libraries(${name}_tests PRIVATE ${ARGN} GTest::gtest_main)
  include(GoogleTest)
  set(shared DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 600 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  gtest_discover_tests(${name}_tests ${shared} TEST_FILTER -*Threads.* PROPERTIES TIMEOUT 1800)
  gtest_discover_tests(${name}_tests ${shared} TEST_FILTER *Threads.* TEST_LIST ${name}_threads
                       PROPERTIES TIMEOUT 1800 LABELS threads)
endfunction()

# palisade_benchmark(NAME LINKS...): the benchmarks of the folder bench/NAME, built by "./test bench" only.
function(palisade_benchmark name)
  palisade_sources(files bench/${name})
  add_executable(${name}_bench EXCLUDE_FROM_ALL ${files})
  set_target_properties(${name}_bench PROPERTIES UNITY_BUILD OFF)
  target_include_directories(${name}_bench PRIVATE ${CMAKE_SOURCE_DIR})
  target_compile_definitions(${name}_bench PRIVATE PALISADE_ROOT=".")  # they run in the project's folder
  target_precompile_headers(${name}_bench REUSE_FROM pch)
  target_link_libraries(${name}_bench PRIVATE ${name} ${ARGN} benchmark::benchmark_main)
  if(NOT TARGET benchmarks)
    add_custom_target(benchmarks)
  endif()
  add_dependencies(benchmarks ${name}_bench)
endfunction()
