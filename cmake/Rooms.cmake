# Builds the rooms of src/rooms.txt, each one static library, and their tests and benchmarks.

# The outside libraries that a room wraps; no other room sees them.
set(packages_foundation pugixml::pugixml OpenSSL::Crypto Threads::Threads)
set(packages_simulation box2d::box2d)
set(packages_net PkgConfig::enet OpenSSL::SSL OpenSSL::Crypto Threads::Threads)
set(packages_engine PkgConfig::sdl2 PkgConfig::gles PkgConfig::egl PkgConfig::harfbuzz PkgConfig::freetype
    PkgConfig::unibreak
    PkgConfig::png PkgConfig::openal PkgConfig::sndfile PkgConfig::bullet CURL::libcurl OpenSSL::Crypto
    TinyGLTF::TinyGLTF)

add_library(tavro_options INTERFACE)
# g++ 12 raises these wrongly, from inside the standard library.
target_compile_options(tavro_options INTERFACE -Wall -Wextra -Wpedantic -Werror -Wno-missing-field-initializers -g1
                       -Wno-restrict -Wno-stringop-overflow -Wno-array-bounds -Wno-maybe-uninitialized)
target_include_directories(tavro_options INTERFACE ${CMAKE_SOURCE_DIR}/src)
if(TAVRO_SANITIZE)
  target_compile_options(tavro_options INTERFACE -fsanitize=${TAVRO_SANITIZE} -fno-omit-frame-pointer
                                                 -fno-sanitize-recover=all -O1)
  target_link_options(tavro_options INTERFACE -fsanitize=${TAVRO_SANITIZE})
endif()

# Both sides of a battle must agree to the last bit. Whoever includes the headers compiles their inline functions alike:
# the linker keeps one copy of each, from any room.
set(options_simulation -ffp-contract=off -fwrapv)

# Each event loop of the links is run by one thread, and the library never starts any.
set_source_files_properties(src/net/realtime/socket_layer.cpp src/net/realtime/stream_link.cpp PROPERTIES
                            COMPILE_DEFINITIONS BOOST_ASIO_DISABLE_THREADS)
# The WebSocket library's templates take a minute to build with a check at every pointer.
set_source_files_properties(src/net/realtime/stream_link.cpp PROPERTIES
                            COMPILE_OPTIONS -fno-sanitize=null,alignment,object-size,vptr)

function(tavro_precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <array> <chrono> <cmath> <cstdint> <functional> <map>
    <memory> <optional> <span> <string> <string_view> <unordered_map> <utility> <variant> <vector>)
endfunction()

function(tavro_add_rooms)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/rooms.txt)
  file(STRINGS ${CMAKE_SOURCE_DIR}/src/rooms.txt lines REGEX "^[a-z]")
  set(built)
  foreach(line IN LISTS lines)
    string(REGEX MATCH "^([a-z]+): *([^<]*)(< *(.*))?$" _ "${line}")
    set(room ${CMAKE_MATCH_1})
    separate_arguments(folders UNIX_COMMAND "${CMAKE_MATCH_2}")
    separate_arguments(uses UNIX_COMMAND "${CMAKE_MATCH_4}")
    set(patterns)
    foreach(folder IN LISTS folders)
      list(APPEND patterns ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    endforeach()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
    if(sources)
      add_library(${room} STATIC ${sources})
      target_link_libraries(${room} PUBLIC tavro_options)
      target_link_libraries(${room} PRIVATE ${packages_${room}})
      target_compile_options(${room} PUBLIC ${options_${room}})
      foreach(used IN LISTS uses)
        if(TARGET ${used})
          target_link_libraries(${room} PUBLIC ${used})
        endif()
      endforeach()
      tavro_precompile(${room})
      list(APPEND built ${room})
    endif()
  endforeach()
  set(TAVRO_ROOMS ${built} PARENT_SCOPE)
endfunction()
