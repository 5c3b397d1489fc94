# How all of our code is compiled: with which options, with which precompiled headers, and in batches (a unity build).

option(TAVRO_UNITY "Compile a folder's files together; OFF compiles each alone, with nothing but its own includes" ON)
option(TAVRO_QUICK "Leave the upper rooms unoptimised: for the shortest way from a change to its test" OFF)
set(files_in_a_batch 14)

add_library(tavro_options INTERFACE)
# g++ 12 raises the last four wrongly, from inside the standard library.
target_compile_options(tavro_options INTERFACE -Wall -Wextra -Wpedantic -Wno-missing-field-initializers
                       -Wno-restrict -Wno-stringop-overflow -Wno-array-bounds -Wno-maybe-uninitialized)
# Descriptions of types say where a member lies, also of classes with a base; none has a virtual one.
target_compile_options(tavro_options INTERFACE $<$<COMPILE_LANGUAGE:CXX>:-Wno-invalid-offsetof>)
# In a batch every file counts as a header, and a header's class must not hold a type of an anonymous namespace.
target_compile_options(tavro_options INTERFACE -Wno-subobject-linkage -pthread)
# Both sides of a battle must agree to the last bit. Everybody compiles the simulation's inline functions alike: the
# linker keeps one copy of each, from any room.
target_compile_options(tavro_options INTERFACE -ffp-contract=off -fwrapv)
target_include_directories(tavro_options INTERFACE ${CMAKE_SOURCE_DIR}/src)
if(TAVRO_SANITIZE)
  # These come first on the command line, so that a target or a file can take a check back.
  set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1 -fsanitize=${TAVRO_SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=all")
endif()
if(TAVRO_SANITIZE MATCHES address)
  # Only a program can set them: of a library they are not asked.
  add_library(sanitizer_options OBJECT ${CMAKE_SOURCE_DIR}/cmake/sanitizer_options.c)
  target_link_libraries(tavro_options INTERFACE
                        $<$<STREQUAL:$<TARGET_PROPERTY:TYPE>,EXECUTABLE>:$<TARGET_OBJECTS:sanitizer_options>>)
endif()

# The usual linker takes four times as long.
add_link_options(-fuse-ld=lld)

# With sanitizers the whole game is 400 MB of code: too much to copy into each test program. Programs are compiled like
# the libraries, so that both use the same precompiled headers.
if(BUILD_SHARED_LIBS)
  target_compile_options(tavro_options INTERFACE -fPIC -fno-semantic-interposition)
  # Else every library would use the test program's copy of an inline function, which nobody optimised.
  add_link_options(LINKER:-Bsymbolic-functions)
endif()

# The sets of precompiled headers. Each is compiled once and shared by all who name it.
set(headers_base <algorithm> <any> <array> <chrono> <cmath> <cstdint> <deque> <filesystem> <functional> <map> <memory>
    <optional> <ranges> <set> <span> <string> <string_view> <unordered_map> <utility> <variant> <vector>
    <foundation/event.h> <foundation/format.h> <foundation/json.h> <foundation/log.h> <foundation/value.h>)
set(headers_scene ${headers_base} <engine/core/component.h> <engine/core/game.h> <engine/core/scene_object.h>)
set(headers_test ${headers_base} <gtest/gtest.h>)
set(headers_scene_test ${headers_scene} <gtest/gtest.h>)

# Writes a source that includes those files. It names them from the root, so the compiler cache serves every checkout.
function(tavro_write_batch batch)
  list(TRANSFORM ARGN REPLACE "(.+)" "#include \"\\1\"\n" OUTPUT_VARIABLE lines)
  string(JOIN "" text ${lines})
  file(CONFIGURE OUTPUT ${batch} CONTENT "${text}" @ONLY)
endfunction()

# tavro_sources(<target> HEADERS base|scene|test|scene_test [UNOPTIMISED|CALM] FILES <source>...)
# CALM is for code in which no frame's time goes: a release spends a quarter less on compiling it.
# Each batch reads the headers and makes their templates anew, which takes longer than a small folder's own code: so small
# folders that stand side by side share one. It bears the name of its first folder, and stays as it is when others change.
# A file with the property SKIP_UNITY_BUILD_INCLUSION is compiled alone.
function(tavro_sources target)
  cmake_parse_arguments(arg "UNOPTIMISED;CALM" "HEADERS" "FILES" ${ARGN})
  target_link_libraries(${target} PUBLIC tavro_options)
  set_target_properties(${target} PROPERTIES DEFINE_SYMBOL "")
  set(precompiled precompiled_${arg_HEADERS})
  set(level)
  if(arg_UNOPTIMISED)
    string(APPEND precompiled _unoptimised)
    set(level -O0)
    # Unoptimised, these two checks stand at every pointer and are two thirds of the code. A null that is followed
    # still ends in the address sanitizer's report, and raw bytes are read only in the optimised rooms.
    if(TAVRO_SANITIZE MATCHES undefined)
      list(APPEND level -fno-sanitize=null,alignment)
    endif()
  elseif(arg_CALM AND NOT TAVRO_QUICK AND NOT TAVRO_SANITIZE)
    string(APPEND precompiled _calm)
    set(level -O1)
  elseif(TAVRO_SANITIZE MATCHES address)
    set(level -O2)  # -O1 inlines next to nothing, and painting is made of small functions
  endif()
  target_compile_options(${target} PRIVATE ${level})
  if(NOT TAVRO_UNITY)
    target_sources(${target} PRIVATE ${arg_FILES})
    return()
  endif()

  if(NOT TARGET ${precompiled})
    tavro_write_batch(${CMAKE_BINARY_DIR}/batches/empty.cpp)
    add_library(${precompiled} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/batches/empty.cpp)
    target_link_libraries(${precompiled} PRIVATE tavro_options)
    if(arg_HEADERS MATCHES test)
      target_link_libraries(${precompiled} PRIVATE GTest::gtest)
    endif()
    target_compile_options(${precompiled} PRIVATE ${level})
    target_precompile_headers(${precompiled} PRIVATE ${headers_${arg_HEADERS}})
  endif()
  target_precompile_headers(${target} REUSE_FROM ${precompiled})
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})

  set(folders)
  foreach(file IN LISTS arg_FILES)
    get_filename_component(file ${file} ABSOLUTE)
    get_source_file_property(alone ${file} SKIP_UNITY_BUILD_INCLUSION)
    if(alone)
      target_sources(${target} PRIVATE ${file})
      continue()
    endif()
    file(RELATIVE_PATH file ${CMAKE_SOURCE_DIR} ${file})
    get_filename_component(folder ${file} DIRECTORY)
    string(REPLACE "/" "_" folder ${folder})
    list(APPEND folders ${folder})
    list(APPEND files_of_${folder} ${file})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  if(arg_HEADERS MATCHES test)
    set(files_in_a_batch 6)  # tests are long
  endif()
  set(filled ${files_in_a_batch})
  foreach(folder IN LISTS folders)
    list(LENGTH files_of_${folder} count)
    math(EXPR parts "(${count} + ${files_in_a_batch} - 1) / ${files_in_a_batch}")
    foreach(part RANGE 1 ${parts})
      math(EXPR first "${count} * (${part} - 1) / ${parts}")
      math(EXPR length "${count} * ${part} / ${parts} - ${first}")
      list(SUBLIST files_of_${folder} ${first} ${length} files)
      math(EXPR filled "${filled} + ${length}")
      if(filled GREATER files_in_a_batch)
        set(batch ${folder}_${part})
        list(APPEND batches ${batch})
        set(filled ${length})
      endif()
      list(APPEND files_of_batch_${batch} ${files})
    endforeach()
  endforeach()
  foreach(batch IN LISTS batches)
    set(source ${CMAKE_BINARY_DIR}/batches/${target}/${batch}.cpp)
    tavro_write_batch(${source} ${files_of_batch_${batch}})
    target_sources(${target} PRIVATE ${source})
  endforeach()
endfunction()
