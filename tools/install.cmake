# cmake --install build/release --prefix FOLDER gives one folder that runs from anywhere, with the system's libraries.

file(READ assets/data/buildSettings.json settings)
string(REGEX REPLACE ".*_Major\": ([0-9]+).*_Minor\": ([0-9]+).*_Build\": ([0-9]+).*" "\\1.\\2.\\3" shown "${settings}")
if(NOT shown STREQUAL PROJECT_VERSION)
  message(FATAL_ERROR "project() says version ${PROJECT_VERSION}, assets/data/buildSettings.json ${shown}")
endif()
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS assets/data/buildSettings.json)

if(CMAKE_INSTALL_PREFIX_INITIALIZED_TO_DEFAULT)
  set(CMAKE_INSTALL_PREFIX ${CMAKE_SOURCE_DIR}/build/brimvale-${PROJECT_VERSION} CACHE PATH "The game's folder" FORCE)
endif()

install(TARGETS brimvale brimvale_server DESTINATION .)
install(FILES tools/alsoft.conf DESTINATION .)
install(FILES server/content.json server/pages.json server/pages.html DESTINATION server)
install(DIRECTORY build/painted/assets/pictures/logo DESTINATION server)
# Without what only the pipeline reads, and without the tables' sources: a player's copy reads the packed ones.
set(sourcesOfTables "/text/(dataJson|language|all_skilltables)$|/text/V3_[^/]*\\.json$")
install(DIRECTORY assets/ DESTINATION assets
        REGEX "/assets/(pictures|places/[^.]*|sound|cast/parts)$|\\.svg$" EXCLUDE REGEX ${sourcesOfTables} EXCLUDE)
install(DIRECTORY build/assets/ DESTINATION assets PATTERN .steps EXCLUDE REGEX ${sourcesOfTables} EXCLUDE)
