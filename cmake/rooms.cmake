# One object library for each room of src/, in the order in which includes may run: a room sees those above it.
set(ROOM_ORDER engine gk app network data assets screens ui battle scenario flow features debug server play content)

# Builds without precompiled headers (several work trees then share one compiler cache) see the same headers.
if(CMAKE_DISABLE_PRECOMPILE_HEADERS)
  add_compile_options("SHELL:-include algorithm" "SHELL:-include functional")
endif()

set(ROOMS)
foreach(room ${ROOM_ORDER})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${room}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(NOT sources)
    continue()
  endif()
  set(target ${room})
  if(room MATCHES "^(content|debug)$")
    set(target ${room}_room)  # `content` builds the content itself, and `debug` means something to CMake
  endif()
  add_library(${target} OBJECT ${sources})
  target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
  target_link_libraries(${target} PUBLIC PkgConfig::LIBS ${MSGPACK} Threads::Threads)
  target_precompile_headers(${target} PRIVATE
    <algorithm> <functional> <map> <memory> <optional> <string> <string_view> <unordered_map> <vector>)
  list(APPEND ROOMS ${target})
  set(ROOMS_TO_${room} ${ROOMS})
endforeach()
