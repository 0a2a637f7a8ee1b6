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

# What takes long to make is shared by all builds of this checkout.
function(share name)
  set(shared ${PROJECT_SOURCE_DIR}/build/${name})
  file(MAKE_DIRECTORY ${shared})
  if(NOT IS_SYMLINK ${output}/${name})
    file(REMOVE_RECURSE ${output}/${name})
  endif()
  file(CREATE_LINK ${shared} ${output}/${name} SYMBOLIC)
endfunction()
share(art)
share(models)
share(photos)
share(posters)
share(webp)

find_package(Python3 REQUIRED COMPONENTS Interpreter)
file(GLOB_RECURSE pictures CONFIGURE_DEPENDS ${source}/art/*.xml ${PROJECT_SOURCE_DIR}/tools/art/*.py
     ${PROJECT_SOURCE_DIR}/tools/living/*.py ${PROJECT_SOURCE_DIR}/tools/photos/*.py)
add_custom_command(
  OUTPUT ${output}/art/sprites.xml
  COMMAND ${Python3_EXECUTABLE} -B ${PROJECT_SOURCE_DIR}/tools/art/art.py
          ${source}/look/look.xml ${source}/art ${output}/art
  DEPENDS ${source}/look/look.xml ${pictures}
  COMMENT "Drawing pictures" VERBATIM)
set(made ${output}/art/sprites.xml)

# The idols who move in stories. Some of their clothes are those of the photos.
file(GLOB_RECURSE living CONFIGURE_DEPENDS ${source}/art/living/*.xml ${PROJECT_SOURCE_DIR}/tools/living/*.py)
set(clothes ${source}/art/photos/clothes.xml)
foreach(tool arms kit legs trunk)
  list(APPEND clothes ${PROJECT_SOURCE_DIR}/tools/photos/${tool}.py)
endforeach()
add_custom_command(
  OUTPUT ${output}/living.made
  COMMAND ${Python3_EXECUTABLE} -B ${PROJECT_SOURCE_DIR}/tools/living/living.py
          ${source}/look/look.xml ${source}/art ${source}/living/model.xml ${output}/art/living
  COMMAND ${CMAKE_COMMAND} -E touch ${output}/living.made
  DEPENDS ${source}/look/look.xml ${source}/art/idols.xml ${source}/art/portrait/face.xml ${source}/art/photos/faces.xml
          ${source}/living/model.xml ${living} ${clothes} ${PROJECT_SOURCE_DIR}/tools/art/art.py
  COMMENT "Drawing living characters" VERBATIM)
list(APPEND made ${output}/living.made)

# What tools/NAME draws with these idols into the folder NAME, from the sheets in art/NAME.
function(draw name comment)
  file(GLOB sheets CONFIGURE_DEPENDS ${source}/art/${name}/*.xml ${PROJECT_SOURCE_DIR}/tools/${name}/*.py)
  add_custom_command(
    OUTPUT ${output}/${name}.made
    COMMAND ${Python3_EXECUTABLE} -B ${PROJECT_SOURCE_DIR}/tools/${name}/${name}.py
            ${source}/look/look.xml ${source}/art ${output}/${name}
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/${name}.made
    DEPENDS ${source}/look/look.xml ${source}/art/idols.xml ${source}/art/portrait/face.xml
            ${sheets} ${ARGN} ${living} ${PROJECT_SOURCE_DIR}/tools/art/art.py
    COMMENT "${comment}" VERBATIM)
  set(sheets ${sheets} PARENT_SCOPE)
endfunction()
draw(photos "Taking photos")
draw(posters "Drawing posters" ${sheets})  # with the kit of the photos
list(APPEND made ${output}/photos.made ${output}/posters.made)
# No program is needed for these. A target of their own lets them begin before one is built.
add_custom_target(drawings DEPENDS ${made} ${output}/models.made)

if(TARGET pack_pictures)
  add_custom_command(
    OUTPUT ${output}/art.packed
    COMMAND pack_pictures ${output}/art
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/art.packed
    DEPENDS pack_pictures ${output}/art/sprites.xml ${output}/living.made
    COMMENT "Packing pictures" VERBATIM)
  list(APPEND made ${output}/art.packed)
endif()

if(TARGET render_sounds)
  pkg_check_modules(FLUIDSYNTH REQUIRED IMPORTED_TARGET fluidsynth)
  find_library(MECAB mecab REQUIRED)
  foreach(program render_sounds render_sounds_test)
    target_link_libraries(${program} PRIVATE PkgConfig::FLUIDSYNTH ${MECAB})
    # Also among tests it has to be quick.
    set_target_properties(${program} PROPERTIES DISABLE_PRECOMPILE_HEADERS ON)
    target_compile_options(${program} PRIVATE -O3 -fno-math-errno -fno-sanitize=all
      -include ${PROJECT_SOURCE_DIR}/platform/core/core.h)
  endforeach()
  share(sound)
  # The stories tell which of their lines are spoken, the idols what they say elsewhere.
  file(GLOB_RECURSE sounds CONFIGURE_DEPENDS ${source}/sound/* ${source}/scripts/*.txt ${source}/idols/*.xml)
  add_custom_command(
    OUTPUT ${output}/sound.made
    COMMAND ${CMAKE_COMMAND} -E env ${KNOWN_LEAKS} $<TARGET_FILE:render_sounds> ${source} ${output}/sound
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/sound.made
    DEPENDS render_sounds ${sounds}
    COMMENT "Rendering sounds" VERBATIM)
  list(APPEND made ${output}/sound.made)
endif()

# The small 3D idols. numpy belongs to the system's own Python.
find_program(SYSTEM_PYTHON python3 PATHS /usr/bin NO_DEFAULT_PATH)
if(NOT SYSTEM_PYTHON)
  set(SYSTEM_PYTHON ${Python3_EXECUTABLE})
endif()
file(GLOB figures CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tools/figures/*.py
     ${source}/art/idols.xml ${source}/art/photos/faces.xml ${source}/art/living/figures.xml
     ${source}/art/figure/*.xml ${source}/art/portrait/*.xml)
add_custom_command(
  OUTPUT ${output}/models.made
  COMMAND ${SYSTEM_PYTHON} -B ${PROJECT_SOURCE_DIR}/tools/figures/figures.py
          ${source}/look/look.xml ${source}/art ${output}/models
  COMMAND ${CMAKE_COMMAND} -E touch ${output}/models.made
  DEPENDS ${source}/look/look.xml ${figures}
  COMMENT "Making figures" VERBATIM)
list(APPEND made ${output}/models.made)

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
  file(GLOB_RECURSE offered CONFIGURE_DEPENDS ${source}/bundles/* ${source}/scripts/100?00/*)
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
