# add_layer(PATH LINK TARGETS...): the library of src/PATH, named like the path with "_" for "/".
#
# Its headers are reached as "PATH/...", through a folder that holds only this one layer. A target thus sees
# the layers that it links and no others: an include that points upwards does not compile.
function(add_layer path)
    cmake_parse_arguments(LAYER "" "" "LINK" ${ARGN})
    string(REPLACE "/" "_" name ${path})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${path}/*.cpp)
    set(visibility PUBLIC)
    if(sources)
        add_library(${name} STATIC ${sources})
        share_common_headers(${name})
    else()  # headers alone
        add_library(${name} INTERFACE)
        set(visibility INTERFACE)
    endif()

    set(root ${CMAKE_BINARY_DIR}/include/${name})
    get_filename_component(parent ${root}/${path} DIRECTORY)
    file(MAKE_DIRECTORY ${parent})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${path} ${root}/${path} SYMBOLIC)

    target_include_directories(${name} ${visibility} ${root})
    target_link_libraries(${name} ${visibility} ${LAYER_LINK})
endfunction()
