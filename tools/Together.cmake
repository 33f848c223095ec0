option(TOGETHER "Compile the files of a folder as one: twice as fast from nothing, slower after a small edit" ON)

# Nearly all of the time that a file takes goes into headers, which the files of a folder share. Whoever edits one
# file all day switches this off with -DTOGETHER=OFF. Paths are relative, so that several copies of the project
# share one compiler cache.

# Puts units in the place of the target's sources, each of `size` files of one folder. Private names must differ in
# the whole folder: a new file moves others into the next unit.
function(compile_together target size)
  if(NOT TOGETHER)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  set(others ${sources})
  list(FILTER others EXCLUDE REGEX "\\.(cpp|cc)$")
  list(FILTER sources INCLUDE REGEX "\\.(cpp|cc)$")
  list(SORT sources)
  set(units)
  foreach(source IN LISTS sources)
    cmake_path(ABSOLUTE_PATH source)
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    cmake_path(GET source PARENT_PATH folder)
    string(MAKE_C_IDENTIFIER "${folder}" name)
    math(EXPR count_${name} "0${count_${name}} + 1")
    math(EXPR number "(${count_${name}} - 1) / ${size}")
    set(unit ${name}_${number})
    list(APPEND units ${unit})
    string(APPEND text_${unit} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES units)
  foreach(unit IN LISTS units)
    set(file ${CMAKE_CURRENT_BINARY_DIR}/units/${target}_${unit}.cpp)
    file(CONFIGURE OUTPUT ${file} CONTENT "${text_${unit}}" @ONLY)
    list(APPEND others ${file})
  endforeach()
  set_property(TARGET ${target} PROPERTY SOURCES ${others})
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
endfunction()

# For files that define nothing which others use, such as tests: each gets a namespace of its own, and any names
# will do. Sets `result` to what is to be compiled.
function(join_private result name)
  if(NOT TOGETHER)
    set(${result} ${ARGN} PARENT_SCOPE)
    return()
  endif()
  set(joined)
  list(LENGTH ARGN count)
  math(EXPR units "(${count} + 9) / 10")
  math(EXPR size "(${count} + ${units} - 1) / ${units}")
  foreach(start RANGE 0 ${count} ${size})
    if(start EQUAL count)
      break()
    endif()
    list(SUBLIST ARGN ${start} ${size} part)
    set(unit ${CMAKE_CURRENT_BINARY_DIR}/units/${name}_${start}.cpp)
    string(REPLACE "${CMAKE_SOURCE_DIR}/" "" files "${part}")
    string(REPLACE ";" "|" files "${files}")
    add_custom_command(
      OUTPUT ${unit}
      COMMAND ${CMAKE_COMMAND} "-DFILES=${files}" -DUNIT=${unit} -P tools/JoinPrivate.cmake
      DEPENDS ${part} ${CMAKE_SOURCE_DIR}/tools/JoinPrivate.cmake
      WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      COMMENT "Joining ${name}"
      VERBATIM)
    list(APPEND joined ${unit})
  endforeach()
  set(${result} ${joined} PARENT_SCOPE)
endfunction()
