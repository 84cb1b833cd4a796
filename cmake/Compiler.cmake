set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

add_compile_options(-Wall -Wextra
    # A designated initialiser names what differs from the defaults; the rest is left out on purpose.
    -Wno-missing-field-initializers)
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
        add_compile_options(-Werror)  # CI's compiler; later ones may warn of more
    endif()
    # GCC 12 sees these in std::string and std::optional of correct code once it optimises, GCC 16 the last one where
    # `?:` chooses between temporary values.
    add_compile_options(-Wno-restrict -Wno-maybe-uninitialized -Wno-stringop-overflow -Wno-array-bounds
                        -Wno-stringop-overread -Wno-free-nonheap-object -Wno-mismatched-new-delete
                        -Wno-dangling-pointer)
    # Files that are compiled as one count as a header to it, whose unnamed namespaces nobody else should see.
    add_compile_options(-Wno-subobject-linkage)
endif()

option(VANDREL_SANITIZE "Build with AddressSanitizer and UndefinedBehaviorSanitizer" OFF)
if(VANDREL_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
        # As on phones' processors.
        -funsigned-char)
    add_link_options(-fsanitize=address,undefined)
endif()

# Reading the headers takes longer than compiling most files. Where whole trees are built (CMAKE_UNITY_BUILD in the
# presets), the files of a folder are therefore compiled as one: what they keep to themselves needs names that differ
# within the folder.
function(compile_by_folder target)
    set_target_properties(${target} PROPERTIES UNITY_BUILD_MODE GROUP)
    get_target_property(sources ${target} SOURCES)
    foreach(source ${sources})
        get_filename_component(folder ${source} DIRECTORY)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
        string(MAKE_C_IDENTIFIER "${folder}" group)
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
    endforeach()
endfunction()
