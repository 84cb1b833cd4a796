# Writes SourceHash.cpp: a fingerprint of each folder's code, so that a change redraws only what it can concern.
# Call: cmake -D ROOT=tools/atelier -D OUT=SourceHash.cpp -P SourceHash.cmake
file(GLOB folders LIST_DIRECTORIES true RELATIVE ${ROOT} ${ROOT}/*)
set(rows "")
foreach(folder ${folders})
    if(NOT IS_DIRECTORY ${ROOT}/${folder})
        continue()
    endif()
    file(GLOB_RECURSE sources ${ROOT}/${folder}/*.h ${ROOT}/${folder}/*.cpp)
    set(hashes "")
    foreach(source ${sources})
        file(SHA1 ${source} hash)
        string(APPEND hashes ${hash})
    endforeach()
    string(SHA1 hash "${hashes}")
    string(APPEND rows "        {\"${folder}\", \"${hash}\"},\n")
endforeach()
file(WRITE ${OUT} "#include \"atelier/bake/SourceHash.h\"

#include <map>

namespace atelier {

std::string sourceHash(const std::string& folder) {
    static const std::map<std::string, std::string> hashes = {
${rows}    };
    const auto found = hashes.find(folder);
    return found == hashes.end() ? \"\" : found->second;
}

}  // namespace atelier
")
