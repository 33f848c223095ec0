option(TOGETHER "Compile the files of a folder as one: twice as fast from nothing, slower after a small edit" ON)

# Nearly all of the time that a file takes goes into headers, which the files of a folder share. Whoever edits one
# file all day switches this off with -DTOGETHER=OFF.

# Private names of files in one folder must differ for this.
function(compile_together target)
  if(NOT TOGETHER)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "/joined/")
  list(SORT sources)
  foreach(source IN LISTS sources)
    cmake_path(GET source PARENT_PATH folder)
    # A large folder makes several units, so that all processors have work.
    math(EXPR place "${count_${folder}} + 0")
    math(EXPR count_${folder} "${place} + 1")
    math(EXPR unit "${place} / 10")
    string(MAKE_C_IDENTIFIER "${folder}" name)
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${name}_${unit})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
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
    set(unit ${CMAKE_CURRENT_BINARY_DIR}/joined/${name}_${start}.cpp)
    string(REPLACE ";" "|" files "${part}")
    add_custom_command(
      OUTPUT ${unit}
      COMMAND ${CMAKE_COMMAND} "-DFILES=${files}" -DUNIT=${unit} -P ${CMAKE_SOURCE_DIR}/tools/JoinPrivate.cmake
      DEPENDS ${part} ${CMAKE_SOURCE_DIR}/tools/JoinPrivate.cmake
      COMMENT "Joining ${name}"
      VERBATIM)
    list(APPEND joined ${unit})
  endforeach()
  set(${result} ${joined} PARENT_SCOPE)
endfunction()
