# Steps that make files from content/. Each one writes below GENERATED_FOLDER, under the path by which the game asks
# for the file, and runs again only when what it reads has changed.
#
#   generate(tables/Units.xml DEPENDS ${CONTENT_FOLDER}/tables/units/a.xml COMMAND join_tables ...)
#
# The command may be a program that is built here; the folder of the file exists when it runs.
function(generate file)
  cmake_parse_arguments(step "" "" "DEPENDS;COMMAND" ${ARGN})
  set(output ${GENERATED_FOLDER}/${file})
  cmake_path(GET output PARENT_PATH folder)
  file(MAKE_DIRECTORY ${folder})
  string(MAKE_C_IDENTIFIER "content_${file}" name)
  add_custom_command(OUTPUT ${output} COMMAND ${step_COMMAND} DEPENDS ${step_DEPENDS} VERBATIM)
  add_custom_target(${name} DEPENDS ${output})
  add_dependencies(content ${name})
endfunction()

# Dungeons: a short source becomes the table of all stages.
add_executable(MakeDungeons tools/dungeon/MakeDungeons.cpp)
target_link_libraries(MakeDungeons PRIVATE PkgConfig::libraries)
generate(Base/DataScript/Dungeon.xml DEPENDS MakeDungeons ${CONTENT_FOLDER}/Dungeons.xml
  COMMAND MakeDungeons ${CONTENT_FOLDER}/Dungeons.xml ${GENERATED_FOLDER}/Base/DataScript/Dungeon.xml)

# Tables, word lists and languages: folders are joined to one text, and every text gets its enciphered copy.
add_executable(PackDataTexts tools/PackDataTexts.cpp src/engine/base/Cipher.cpp src/data/DataKey.cpp)
target_include_directories(PackDataTexts PRIVATE src)
target_link_libraries(PackDataTexts PRIVATE PkgConfig::libraries)
file(GLOB_RECURSE data_texts CONFIGURE_DEPENDS ${CONTENT_FOLDER}/Base/DataScript/*)
set(packed ${CMAKE_BINARY_DIR}/PackedDataTexts)
file(CONFIGURE OUTPUT ${packed}.list CONTENT "${data_texts}")  # changes when a file goes
set(made ${GENERATED_FOLDER}/Base/DataScript/Dungeon.xml)
add_custom_command(OUTPUT ${packed} DEPENDS PackDataTexts ${packed}.list ${data_texts} ${made} VERBATIM
  COMMAND PackDataTexts ${CONTENT_FOLDER} ${GENERATED_FOLDER} ${made} COMMAND ${CMAKE_COMMAND} -E touch ${packed})
add_custom_target(pack_data_texts DEPENDS ${packed})
add_dependencies(content pack_data_texts)

# Icons: signs are put together to plain drawings, champions' heads are cut to shape.
add_executable(DrawIcons tools/DrawIcons.cpp)
target_link_libraries(DrawIcons PRIVATE PkgConfig::libraries)
file(GLOB icons CONFIGURE_DEPENDS ${CONTENT_FOLDER}/Icons/*)
set(drawn ${CMAKE_BINARY_DIR}/DrawnIcons)
add_custom_command(OUTPUT ${drawn} DEPENDS DrawIcons ${icons} VERBATIM
  COMMAND DrawIcons ${CONTENT_FOLDER}/Icons ${GENERATED_FOLDER} COMMAND ${CMAKE_COMMAND} -E touch ${drawn})
add_custom_target(draw_icons DEPENDS ${drawn})
add_dependencies(content draw_icons)

# Battlefields: a drawing becomes a scene, the tiles that units walk on and the small map.
file(GLOB stage_tool CONFIGURE_DEPENDS tools/stage/*.cpp)
add_executable(DrawStage ${stage_tool})
target_include_directories(DrawStage PRIVATE tools)
target_link_libraries(DrawStage PRIVATE PkgConfig::libraries)
file(GLOB stages CONFIGURE_DEPENDS ${CONTENT_FOLDER}/Stages/*.xml)
foreach(drawing ${stages})
  cmake_path(GET drawing STEM stage)
  generate(Scenes/${stage}.xml DEPENDS DrawStage ${drawing} COMMAND DrawStage ${drawing} ${GENERATED_FOLDER})
endforeach()

# Sounds and music: recipes are played once and kept. Always optimised: the sanitizers would take ten times as long.
pkg_check_modules(vorbisenc REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
file(GLOB sound_tool CONFIGURE_DEPENDS tools/sound/*.cpp)
add_executable(RenderSounds ${sound_tool})
target_include_directories(RenderSounds PRIVATE tools)
target_compile_options(RenderSounds PRIVATE -O2 -fno-sanitize=all)
target_link_options(RenderSounds PRIVATE -fno-sanitize=all)
target_link_libraries(RenderSounds PRIVATE PkgConfig::vorbisenc)
file(GLOB recipes CONFIGURE_DEPENDS ${CONTENT_FOLDER}/Sounds/*.txt)
foreach(recipe ${recipes})
  cmake_path(GET recipe STEM name)
  set(list ${GENERATED_FOLDER}/Sounds/${name}.list)
  generate(Sounds/${name}.list DEPENDS RenderSounds ${recipe} COMMAND RenderSounds ${recipe} ${GENERATED_FOLDER} ${list})
endforeach()
