set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

find_program(CCACHE ccache)
if(CCACHE)
    # Without the sloppiness it passes by whatever uses a precompiled header: here, all. It has to hash the headers as
    # they stand: hashed without comments, a precompiled header comes back for files that have changed since, and GCC
    # reads those twice. The namespace keeps away from what was stored in that way.
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1
        CCACHE_NAMESPACE=headers-as-they-stand ${CCACHE})
endif()

add_compile_options(-Wall -Wextra
    # A designated initialiser names what differs from the defaults; the rest is left out on purpose.
    -Wno-missing-field-initializers)
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    add_compile_options(-Werror)  # the compiler that `check` uses; others may warn of more
    # GCC 12 sees these in std::string and std::optional of correct code once it optimises.
    add_compile_options(-Wno-restrict -Wno-maybe-uninitialized -Wno-stringop-overflow -Wno-array-bounds
                        -Wno-stringop-overread -Wno-free-nonheap-object -Wno-mismatched-new-delete)
endif()

option(VANDREL_SANITIZE "Build with AddressSanitizer and UndefinedBehaviorSanitizer" OFF)
if(VANDREL_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

# Reading JSON's and the standard library's headers takes longer than compiling most files, so it is done once; for the
# game, which lies above the framework, that holds for the framework's, too. ccache needs -fpch-preprocess to see
# through it.
function(share_common_headers target)
    target_compile_options(${target} PRIVATE -fpch-preprocess)
    target_compile_definitions(${target} PRIVATE _REENTRANT)  # as SDL wants it: all who share must agree
    if(target STREQUAL pelk)
        target_precompile_headers(pelk PRIVATE <nlohmann/json.hpp> <algorithm> <functional> <map> <memory>
                                  <optional> <string> <variant> <vector>)
    elseif(target STREQUAL vandrel_config)
        target_precompile_headers(vandrel_config PRIVATE <nlohmann/json.hpp> <algorithm> <functional> <map> <memory>
                                  <optional> <string> <variant> <vector> <pelk/Platform.h> <quarlo/events/Events.h>
                                  <quarlo/map/MapObject.h> <quarlo/ui/elements/Rig.h>)
    elseif(target MATCHES "^vandrel_")
        target_precompile_headers(${target} REUSE_FROM vandrel_config)
    else()
        target_precompile_headers(${target} REUSE_FROM pelk)
    endif()
endfunction()
