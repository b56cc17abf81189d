# precompile(RESULT LEVEL HEADER...) sets RESULT to the options that compile at that level with those headers
# read already. The file lies outside the tree, so that all work trees hand the compiler's cache the same one.
function(precompile result level)
  list(TRANSFORM ARGN REPLACE "(.+)" "#include <\\1>\n" OUTPUT_VARIABLE lines)
  string(JOIN "" text ${lines})
  separate_arguments(own NATIVE_COMMAND "${CMAKE_CXX_FLAGS}")
  set(compile ${CMAKE_CXX_COMPILER} ${own} -std=c++20 ${FLAGS} ${LIBS_CFLAGS_OTHER} ${level})
  string(MD5 key "${text}${compile}${CMAKE_CXX_COMPILER_VERSION}")
  set(folder ${CMAKE_BINARY_DIR}/precompiled)
  if(IS_DIRECTORY "$ENV{HOME}")
    set(folder $ENV{HOME}/.cache/verdane-headers)
  endif()
  set(header ${folder}/${key}.h)
  file(LOCK ${header}.lock GUARD FUNCTION)
  # The compiler refuses one that is older than the system's headers, but looks at these only when told to.
  execute_process(COMMAND ${compile} -include-pch ${header}.pch
    -Xclang -fmodules-validate-system-headers -fsyntax-only -x c++ /dev/null
    RESULT_VARIABLE stale ERROR_QUIET)
  if(stale)
    file(WRITE ${header} "${text}")
    execute_process(COMMAND ${compile} -fpch-instantiate-templates -x c++-header ${header} -o ${header}.pch
      COMMAND_ERROR_IS_FATAL ANY)
  endif()
  set(${result} ${level} "SHELL:-Xclang -include-pch -Xclang \"${header}.pch\"" PARENT_SCOPE)
endfunction()

set(STANDARD_HEADERS algorithm array charconv chrono cmath coroutine deque filesystem fstream functional map memory
  numeric optional ranges set span sstream string string_view unordered_map unordered_set utility variant vector)
precompile(USUAL_OPTIONS ${USUAL} ${STANDARD_HEADERS})
precompile(OPTIMISED_OPTIONS ${OPTIMISED} ${STANDARD_HEADERS})
