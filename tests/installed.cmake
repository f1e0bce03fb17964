# Installs the game away from the checkout, weighs it, and plays PLAY from there: cmake -DBUILD=… -DPLAY=… -P this
set(mostMegabytes 200)

execute_process(COMMAND mktemp -d OUTPUT_VARIABLE folder OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
execute_process(COMMAND ${CMAKE_COMMAND} --install ${BUILD} --prefix ${folder}/game --strip
                OUTPUT_QUIET RESULT_VARIABLE failed)
execute_process(COMMAND du -sb ${folder}/game OUTPUT_VARIABLE size)
if(NOT failed)
  execute_process(COMMAND ${folder}/game/brimvale --play ${PLAY} --shots ${BUILD}/shots/installed
                  WORKING_DIRECTORY / RESULT_VARIABLE failed)
endif()
file(REMOVE_RECURSE ${folder})

if(failed)
  message(FATAL_ERROR "The game did not install, or did not play from there")
endif()
string(REGEX MATCH "^[0-9]+" bytes "${size}")
math(EXPR megabytes "${bytes} / 1000000")
message("The installed game takes ${megabytes} MB")
if(megabytes GREATER_EQUAL mostMegabytes)
  message(FATAL_ERROR "It must stay below ${mostMegabytes} MB")
endif()
