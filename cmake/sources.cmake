# Every source below the calling folder belongs to its library: a new block needs no entry in a build file.
function(collect_sources result)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  set(${result} ${found} PARENT_SCOPE)
endfunction()
