# Target "content": gathers what the game reads in the folder "content" of the build. Pictures and sounds
# are made from their sources there, everything else is linked to, so a change is seen without a build.
set(source ${PROJECT_SOURCE_DIR}/content)
set(output ${PROJECT_BINARY_DIR}/content)

file(GLOB folders CONFIGURE_DEPENDS ${source}/*)
list(REMOVE_ITEM folders ${source}/art ${source}/sound ${source}/bundles ${source}/master)
file(MAKE_DIRECTORY ${output})
foreach(folder ${folders})
  cmake_path(GET folder FILENAME name)
  file(CREATE_LINK ${folder} ${output}/${name} SYMBOLIC)
endforeach()

find_package(Python3 REQUIRED COMPONENTS Interpreter)
file(GLOB_RECURSE pictures CONFIGURE_DEPENDS ${source}/art/*.xml ${PROJECT_SOURCE_DIR}/tools/art/*.py)
add_custom_command(
  OUTPUT ${output}/art/sprites.xml
  COMMAND ${Python3_EXECUTABLE} -B ${PROJECT_SOURCE_DIR}/tools/art/art.py
          ${source}/look/look.xml ${source}/art ${output}/art
  DEPENDS ${source}/look/look.xml ${pictures}
  COMMENT "Drawing pictures" VERBATIM)
set(made ${output}/art/sprites.xml)

if(TARGET render_sounds)
  file(GLOB_RECURSE sounds CONFIGURE_DEPENDS ${source}/sound/*)
  add_custom_command(
    OUTPUT ${output}/sound.made
    COMMAND render_sounds ${source}/sound ${output}/sound
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/sound.made
    DEPENDS render_sounds ${sounds}
    COMMENT "Rendering sounds" VERBATIM)
  list(APPEND made ${output}/sound.made)
endif()

# The master tables, with what their rules stand for. Whatever the server is part of reads them.
if(IS_SYMLINK ${output}/master)
  file(REMOVE ${output}/master)
endif()
file(GLOB tables CONFIGURE_DEPENDS ${source}/master/*.json)
add_custom_command(
  OUTPUT ${output}/master.made
  COMMAND ${Python3_EXECUTABLE} -B ${PROJECT_SOURCE_DIR}/tools/master/master.py ${source}/master ${output}/master
  COMMAND ${CMAKE_COMMAND} -E touch ${output}/master.made
  DEPENDS ${tables} ${PROJECT_SOURCE_DIR}/tools/master/master.py
  COMMENT "Writing out master data" VERBATIM)
add_custom_target(master_data DEPENDS ${output}/master.made)
add_dependencies(server master_data)

# What the server offers for download.
if(TARGET pack_assets)
  file(GLOB_RECURSE offered CONFIGURE_DEPENDS ${source}/bundles/*)
  add_custom_command(
    OUTPUT ${output}/bundles.made
    COMMAND pack_assets ${source}/bundles ${output} ${output}/bundles
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/bundles.made
    DEPENDS pack_assets ${offered} ${source}/settings.xml ${made}
    COMMENT "Packing bundles" VERBATIM)
  list(APPEND made ${output}/bundles.made)
endif()

add_custom_target(content ALL DEPENDS ${made})
add_dependencies(content master_data)
