# Most of a source's compile time goes into its headers, so several sources compiled as one take a third of the time.
# For that, a name that is local to a file must be unique in its folder. The release game is compiled file by file, which
# keeps a one-line change short.

function(sources_below result)
  list(TRANSFORM ARGN APPEND /*.cpp OUTPUT_VARIABLE patterns)
  set(sources)
  if(patterns)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
  endif()
  set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Replaces the sources in a list by `split` batches for each folder. CMake's own unity build names files by their full
# paths, which no other checkout would find in the compiler cache.
function(batch_by_folder list split)
  set(batches)
  foreach(source ${${list}})
    file(RELATIVE_PATH path ${PROJECT_SOURCE_DIR} ${source})
    get_filename_component(folder ${path} DIRECTORY)
    # By the name alone, so that a new file changes only its own batch.
    string(MD5 hash ${path})
    string(SUBSTRING ${hash} 0 4 hash)
    math(EXPR part "0x${hash} % ${split}")
    string(MAKE_C_IDENTIFIER ${folder}_${part} batch)
    list(APPEND batches ${batch})
    file(RELATIVE_PATH include ${PROJECT_BINARY_DIR}/batches ${source})
    string(APPEND text_${batch} "#include \"${include}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES batches)
  foreach(batch ${batches})
    file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/batches/${batch}.cpp CONTENT "${text_${batch}}")
  endforeach()
  list(TRANSFORM batches REPLACE ".+" "${PROJECT_BINARY_DIR}/batches/\\0.cpp")
  set(${list} ${batches} PARENT_SCOPE)
endfunction()

# In half folders and without optimising: the tests always, and in the preset "quick" also the scenes.
macro(compile_quickly list)
  if(${list})
    batch_by_folder(${list} 2)
    set_source_files_properties(${${list}} PROPERTIES COMPILE_OPTIONS -O0)
  endif()
endmacro()

# What nearly every source includes is parsed once, which halves its compile time: tools/precompiled/NAME.h. The library
# holds these headers; it is built with the same flags as the sources that use them.
function(precompile_headers library)
  cmake_parse_arguments(precompiled "" "" "NAMES;OPTIONS;LIBRARIES" ${ARGN})
  list(TRANSFORM precompiled_NAMES REPLACE ".+" "${PROJECT_SOURCE_DIR}/tools/precompiled/\\0.h" OUTPUT_VARIABLE headers)
  set_source_files_properties(${headers} PROPERTIES LANGUAGE CXX COMPILE_OPTIONS
      "-xc++-header;-Xclang;-fno-pch-timestamp;-Xclang;-fpch-instantiate-templates;${precompiled_OPTIONS}")
  add_library(${library} OBJECT ${headers})
  set_target_properties(${library} PROPERTIES CXX_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/tools/precompile.sh)
  target_include_directories(${library} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${library} PRIVATE PkgConfig::libraries box2d::box2d ${precompiled_LIBRARIES})
endfunction()

function(use_precompiled_header library name)
  set(precompiled ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${library}.dir/__/tools/precompiled/${name}.h.o)
  set_property(SOURCE ${ARGN} APPEND PROPERTY COMPILE_OPTIONS -include-pch ${precompiled})
  set_property(SOURCE ${ARGN} APPEND PROPERTY OBJECT_DEPENDS ${precompiled})
endfunction()
