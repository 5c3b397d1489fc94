# In place of content/: builds with sanitizers take it from the release build. Their programs need minutes to make the
# same files.
foreach(target game_tables server_content content)
  add_custom_target(${target} ALL COMMENT "Making build/release/content (${target})" VERBATIM
    COMMAND ${CMAKE_SOURCE_DIR}/cmake/link_content.sh ${target} ${CMAKE_BINARY_DIR}/content)
endforeach()
add_dependencies(server_content game_tables)
add_dependencies(content server_content)
