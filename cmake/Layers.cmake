# add_layer(NAME LINK TARGETS...): the library of src/NAME.
#
# Its headers are reached as "NAME/...", through a folder that holds only this one layer. A target thus sees
# the layers that it links and no others: an include that points upwards does not compile.
function(add_layer name)
    cmake_parse_arguments(LAYER "" "" "LINK" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
    add_library(${name} STATIC ${sources})

    set(root ${CMAKE_BINARY_DIR}/include/${name})
    file(MAKE_DIRECTORY ${root})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${name} ${root}/${name} SYMBOLIC)

    target_include_directories(${name} PUBLIC ${root})
    target_link_libraries(${name} PUBLIC ${LAYER_LINK})
    share_common_headers(${name})
endfunction()
