# Compiler settings shared by all targets.
# MODE: check (address and undefined-behaviour sanitizers), random (the same for long runs: it compiles more slowly),
# threads (thread sanitizer) or play (optimised).
set(MODE "check" CACHE STRING "check, random, threads or play")
set_property(CACHE MODE PROPERTY STRINGS check random threads play)

# Paths are made relative, so that all checkouts on a machine share one cache. Huge pages speed the compiler up.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_DEPEND=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} GLIBC_TUNABLES=glibc.malloc.hugetlb=1 ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Programs and libraries share precompiled headers, which requires equal options: hence -fPIC and -pthread everywhere.
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -fPIC -pthread -fno-semantic-interposition
                    -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
# False alarms: typeid(*smart_pointer) is meant to be evaluated, and std::stable_sort in libstdc++ 12 calls a function
# that the same library deprecates.
add_compile_options(-Wno-potentially-evaluated-expression -Wno-deprecated-declarations)
# Line tables cost up to a quarter of the compile time. Stack traces name functions without them.
option(LINES "Add file names and line numbers to stack traces" OFF)
add_compile_options($<IF:$<BOOL:${LINES}>,-gline-tables-only,-g0>)
if(MODE STREQUAL "play")
  # All modules are loaded at start-up, so calls between them need no lazy binding.
  add_compile_options(-O2 -DNDEBUG -fno-plt -ftls-model=initial-exec -fcf-protection=none)
elseif(MODE STREQUAL "threads")
  add_compile_options(-O0 -fsanitize=thread)
  add_link_options(-fsanitize=thread)
else()
  add_compile_options($<IF:$<STREQUAL:${MODE},random>,-O1,-O0>)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
# A module registers its types, commands and features when it is loaded, so it stays linked even if nothing calls it.
add_link_options(-Wl,--no-as-needed)

# A change inside a library does not relink the libraries and programs that use it.
if(NOT MODE STREQUAL "play")
  set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
endif()

# Describes the files of `target` in compile_commands.json as if each were compiled alone, without groups and precompiled
# headers. Editors and tools/missing-includes need that.
function(describe_files_singly target)
  get_target_property(sources ${target} SOURCES)
  set(files)
  foreach(source ${sources})
    get_source_file_property(grouped ${source} GROUPED_FILES)
    if(grouped)
      list(APPEND files ${grouped})
    else()
      list(APPEND files ${source})
    endif()
  endforeach()
  add_library(${target}_files OBJECT EXCLUDE_FROM_ALL ${files})  # never built
  target_include_directories(${target}_files PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${target}_files PRIVATE $<TARGET_PROPERTY:${target},LINK_LIBRARIES>)
  set_target_properties(${target} PROPERTIES EXPORT_COMPILE_COMMANDS OFF)
endfunction()

# Compiles `target` with cmake/precompiled/<layer>.h; with TESTS the header also contains GoogleTest.
function(use_precompiled_header target layer)
  cmake_parse_arguments(ARG "TESTS" "" "" ${ARGN})
  describe_files_singly(${target})
  set(name pch_${layer})
  set(text "#include \"cmake/precompiled/${layer}.h\"\n")
  if(ARG_TESTS)
    string(APPEND name _tests)
    string(APPEND text "#include <gtest/gtest.h>\n")
  endif()

  if(NOT TARGET ${name})
    # The only "object" of this library is the precompiled header.
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp CONTENT "${text}")
    add_library(${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp PROPERTIES OBJECT_DEPENDS
                                ${CMAKE_SOURCE_DIR}/tools/precompile)
    if(ARG_TESTS)
      target_link_libraries(${name} PRIVATE GTest::gtest)  # for its macro definitions
    endif()
    target_compile_options(${name} PRIVATE -xc++-header -fpch-instantiate-templates "SHELL:-Xclang -fno-pch-timestamp")
    set_target_properties(${name} PROPERTIES
      CXX_COMPILER_LAUNCHER "${CMAKE_SOURCE_DIR}/tools/precompile;${CMAKE_SOURCE_DIR}"
      EXPORT_COMPILE_COMMANDS OFF
      PCH_FILE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/${name}.cpp.o)
  endif()

  get_target_property(file ${name} PCH_FILE)
  file(RELATIVE_PATH relative ${CMAKE_BINARY_DIR} ${file})
  string(REGEX REPLACE "\\.o$" ".pch" relative ${relative})  # a link made by tools/precompile
  target_compile_options(${target} PRIVATE "SHELL:-Xclang -include-pch -Xclang ${relative} -Xclang -fno-pch-timestamp")
  get_target_property(sources ${target} SOURCES)
  set_source_files_properties(${sources} PROPERTIES OBJECT_DEPENDS ${file})
endfunction()

# Replaces the files in the list `variable` with generated files that each include several of them, because they share
# most of their headers and template instantiations. File-local names must therefore be unique within a module. Files with
# compile options of their own stay separate.
function(group_sources target variable)
  set(limit 60000)  # bytes
  set(result)
  set(folders)
  foreach(source ${${variable}})
    get_source_file_property(options ${source} COMPILE_OPTIONS)
    if(options)
      list(APPEND result ${source})
      continue()
    endif()
    file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
    get_filename_component(folder ${path} DIRECTORY)
    list(APPEND folders ${folder})
    list(APPEND files_in_${folder} ${path})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  set(text)
  set(grouped)
  set(size 0)
  macro(close_group)
    if(text)
      set(group ${CMAKE_BINARY_DIR}/unity/${target}/${stem}.cpp)
      file(CONFIGURE OUTPUT ${group} CONTENT "${text}")
      set_source_files_properties(${group} PROPERTIES GROUPED_FILES "${grouped}")
      list(APPEND result ${group})
      set(text)
      set(grouped)
      set(size 0)
    endif()
  endmacro()
  foreach(folder ${folders})
    foreach(path ${files_in_${folder}})
      if(NOT text)
        string(REGEX REPLACE "\\.cpp$" "" stem ${path})
        string(REPLACE "/" "_" stem ${stem})
      endif()
      string(APPEND text "#include \"${path}\"\n")
      list(APPEND grouped ${CMAKE_SOURCE_DIR}/${path})
      file(SIZE ${CMAKE_SOURCE_DIR}/${path} bytes)
      math(EXPR size "${size} + ${bytes}")
      if(size GREATER limit)
        close_group()
      endif()
    endforeach()
    # Ending most groups with a folder keeps a new file from regrouping all those that follow.
    math(EXPR twice "2 * ${size}")
    if(twice GREATER limit)
      close_group()
    endif()
  endforeach()
  close_group()
  set(${variable} ${result} PARENT_SCOPE)
endfunction()
