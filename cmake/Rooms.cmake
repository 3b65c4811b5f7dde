# room(platform/data platform/text sqlite3) makes a static library of src/platform/data. What follows the
# name are the rooms and libraries that it may call; a call of any other does not link.

add_library(everywhere INTERFACE)
# Warnings are errors on Debian 12, where every change is tested. Newer compilers and libraries warn of more:
# that is shown, but keeps nobody from his program.
target_compile_options(everywhere INTERFACE
  -Wall -Wextra -Wpedantic -Wshadow $<$<VERSION_LESS:$<CXX_COMPILER_VERSION>,13>:-Werror>)
target_compile_definitions(everywhere INTERFACE
  QT_NO_CAST_TO_ASCII QT_NO_KEYWORDS QT_NO_FOREACH QT_DISABLE_DEPRECATED_BEFORE=0x060400)
target_include_directories(everywhere INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(everywhere INTERFACE Qt6::Core Qt6::Gui Qt6::Widgets)

# One precompiled header for the whole program.
add_library(precompiled STATIC ${CMAKE_SOURCE_DIR}/cmake/precompiled.cpp)
target_link_libraries(precompiled PRIVATE everywhere)
target_precompile_headers(precompiled PRIVATE
  <QApplication> <QBoxLayout> <QHeaderView> <QMouseEvent> <QPainter> <QPlainTextEdit> <QPointer> <QPushButton>
  <QTableView> <QTimer> <functional> <map> <memory> <optional> <variant> <vector>)

# Runs moc again when the list of sources changes; CMake itself only does so when one of the old files does.
function(watch_sources target)
  if(NOT "${ARGN}" STREQUAL "$CACHE{sources_${target}}")
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
    set(sources_${target} "${ARGN}" CACHE INTERNAL "")
  endif()
endfunction()

function(room name)
  string(REPLACE "/" "_" target ${name})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp ${CMAKE_SOURCE_DIR}/src/${name}/*.h)
  file(GLOB resources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.qrc)
  qt_add_resources(sources ${resources}) # CMake's AUTORCC fails in a folder called "plenvo (Kopie)"
  add_library(${target} STATIC ${sources})
  set_target_properties(${target} PROPERTIES LINKER_LANGUAGE CXX)
  watch_sources(${target} ${sources})
  target_precompile_headers(${target} REUSE_FROM precompiled)
  list(TRANSFORM ARGN REPLACE "/" "_" OUTPUT_VARIABLE below)
  target_link_libraries(${target} PUBLIC everywhere ${below})
  set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
endfunction()
