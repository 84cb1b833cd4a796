# add_layer(PATH [FOLDERS NAMES...] LINK TARGETS...): the library of src/PATH, named like the path with "_" for "/".
#
# Its headers are reached as "PATH/...", through a folder that holds only this one layer. A target thus sees
# the layers that it links and no others: an include that points upwards does not compile.
# Where FOLDERS names those of the layer, the lowest first, the same holds among them.
function(add_layer path)
    cmake_parse_arguments(LAYER "" "" "FOLDERS;LINK" ${ARGN})
    string(REPLACE "/" "_" name ${path})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${path}/*.cpp)
    set(visibility PUBLIC)
    if(LAYER_FOLDERS)
        mind_folders(src ${path} ${LAYER_FOLDERS})
        list(APPEND sources ${CMAKE_BINARY_DIR}/folders_of_${name})
    endif()
    if(sources)
        add_library(${name} STATIC ${sources})
        compile_by_folder(${name})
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

# Makes build/.../folders_of_PATH as long as no folder of ROOT/PATH includes one that is named after it. The folders
# stand in the CMakeLists.txt that asks for this.
function(mind_folders root path)
    string(REPLACE "/" "_" name ${path})
    list(JOIN ARGN "," folders)
    set(layer ${CMAKE_SOURCE_DIR}/${root}/${path})
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${layer}/*.cpp ${layer}/*.h)
    set(mark ${CMAKE_BINARY_DIR}/folders_of_${name})
    set(script ${CMAKE_SOURCE_DIR}/cmake/MindFolders.cmake)
    add_custom_command(
        OUTPUT ${mark}
        COMMAND ${CMAKE_COMMAND} -DROOT=${root} -DLAYER=${path} -DFOLDERS=${folders} -P ${script}
        COMMAND ${CMAKE_COMMAND} -E touch ${mark}
        DEPENDS ${files} ${script} ${CMAKE_CURRENT_SOURCE_DIR}/CMakeLists.txt
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        COMMENT "Minding which folders of ${path} include each other"
        VERBATIM)
endfunction()
