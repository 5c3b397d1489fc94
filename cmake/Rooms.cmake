# Builds the rooms of src/rooms.txt, each one library, and their tests and benchmarks.

# The outside libraries that a room wraps; no other room sees them.
set(packages_foundation pugixml::pugixml PkgConfig::zip OpenSSL::Crypto Threads::Threads)
set(packages_simulation box2d::box2d)
set(packages_net PkgConfig::enet OpenSSL::SSL OpenSSL::Crypto Threads::Threads)
set(packages_engine PkgConfig::sdl2 PkgConfig::gles PkgConfig::egl PkgConfig::harfbuzz PkgConfig::freetype
    PkgConfig::unibreak
    PkgConfig::theoradec PkgConfig::ogg
    PkgConfig::png PkgConfig::openal PkgConfig::sndfile PkgConfig::bullet CURL::libcurl OpenSSL::SSL
    TinyGLTF::TinyGLTF ${detour} ${recast})
set(packages_assets PkgConfig::zlib)

# Each event loop of the links is run by one thread, and the library never starts any.
set_source_files_properties(src/net/realtime/socket_layer.cpp src/net/realtime/stream_link.cpp PROPERTIES
                            COMPILE_DEFINITIONS BOOST_ASIO_DISABLE_THREADS)
# The WebSocket library's templates take a minute to build with a check at every pointer.
set_source_files_properties(src/net/realtime/stream_link.cpp PROPERTIES
                            COMPILE_OPTIONS -fno-sanitize=null,alignment,object-size,vptr)

set_source_files_properties(src/net/realtime/socket_layer.cpp src/net/realtime/stream_link.cpp PROPERTIES
                            SKIP_UNITY_BUILD_INCLUSION ON SKIP_PRECOMPILE_HEADERS ON)

# Where the time of a frame goes: these are optimised even in the quick preset.
set(hot_rooms foundation records simulation net engine tables)
# Where hardly any of it goes: these react to players and servers, and what is drawn of them the engine draws.
set(calm_rooms flow services screens app)

function(tavro_add_rooms)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/rooms.txt)
  file(STRINGS ${CMAKE_SOURCE_DIR}/src/rooms.txt lines REGEX "^[a-z]")
  set(built)
  foreach(line IN LISTS lines)
    string(REGEX MATCH "^([a-z]+): *(< *(.*))?$" _ "${line}")
    set(room ${CMAKE_MATCH_1})
    separate_arguments(uses UNIX_COMMAND "${CMAKE_MATCH_3}")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${room}/*.cpp)
    if(sources)
      list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
      set(how HEADERS base)
      if(room STREQUAL "engine" OR "engine" IN_LIST uses)
        set(how HEADERS scene)
      endif()
      if(TAVRO_QUICK AND NOT room IN_LIST hot_rooms)
        list(APPEND how UNOPTIMISED)
      elseif(room IN_LIST calm_rooms)
        list(APPEND how CALM)
      endif()
      add_library(${room})
      tavro_sources(${room} ${how} FILES ${sources})
      target_link_libraries(${room} PRIVATE ${packages_${room}})
      foreach(used IN LISTS uses)
        if(TARGET ${used})
          target_link_libraries(${room} PUBLIC ${used})
        endif()
      endforeach()
      list(APPEND built ${room})
    endif()
  endforeach()
  if(EXISTS ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
    add_executable(tavro src/app/main.cpp)
    target_link_libraries(tavro PRIVATE app)
    add_dependencies(tavro content)
  endif()
  set(TAVRO_ROOMS ${built} PARENT_SCOPE)
endfunction()
