# Compiler settings shared by everything. MODE: check (sanitizers, assertions), threads (thread sanitizer), play.
set(MODE "check" CACHE STRING "check, threads or play")
set_property(CACHE MODE PROPERTY STRINGS check threads play)

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -fpch-preprocess -fno-semantic-interposition)
# What GCC 12 gets wrong when it optimises; the checking build doesn't, and hears its other warnings.
if(NOT MODE STREQUAL "check")
  add_compile_options(-Wno-array-bounds -Wno-stringop-overread -Wno-restrict -Wno-maybe-uninitialized -Wno-nonnull)
endif()
if(MODE STREQUAL "play")
  # Calls between modules go straight to their target: all of them are loaded at the start.
  add_compile_options(-O2 -g1 -DNDEBUG -fno-plt -ftls-model=initial-exec -fcf-protection=none)
elseif(MODE STREQUAL "threads")
  add_compile_options(-O1 -g1 -fsanitize=thread -Wno-tsan)
  add_link_options(-fsanitize=thread)
else()
  add_compile_options(-O0 -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
# Every module registers its types, commands and features while it loads: keep it linked although nobody calls it.
add_link_options(-Wl,--no-as-needed)

# A header compiled once for all files of all targets that ask for it: it takes seconds and 80 MB. The compiler writes it
# anew each time with other bytes; ccache goes by the sum beside it instead, so that all checkouts on a machine share what
# one of them has compiled.
function(precompile target header)
  get_property(owner GLOBAL PROPERTY OWNER_OF_${header})
  if(owner)
    target_precompile_headers(${target} REUSE_FROM ${owner})
    return()
  endif()
  if(NOT target STREQUAL "engine")  # its libraries define macros that nobody else has
    set_property(GLOBAL PROPERTY OWNER_OF_${header} ${target})
  endif()
  target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/${header})
  file(STRINGS ${CMAKE_SOURCE_DIR}/${header} text)
  file(STRINGS ${CMAKE_SOURCE_DIR}/engine/base/Precompiled.h base)
  get_directory_property(options COMPILE_OPTIONS)
  string(SHA256 sum "${text}${base}${options}${CMAKE_CXX_COMPILER_VERSION}")
  file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum CONTENT "${sum}")
endfunction()
