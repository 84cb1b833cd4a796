#include "vandrel/game/player/people/faces.h"

#include "pelk/files/digest.h"
#include "quarlo/events/Events.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/outfit.h"

namespace vandrel {
namespace {

/// The same clothes share a picture, whoever wears them.
std::string fileOf(const AvatarConfig& avatar) {
    std::string clothes;
    for (const auto& [category, part] : avatar.parts) {
        const auto color = avatar.colors.find(category);
        clothes += category + "=" + part + "=" +
                   std::to_string(color == avatar.colors.end() ? 1 : color->second) + ";";
    }
    return "face_" + pelk::md5(clothes) + ".png";
}

}  // namespace

std::string faceOf(const AvatarConfig& avatar) {
    if (avatar.parts.empty()) return "";
    const AvatarConfig complete = dressed(avatar, persona().getGender().value_or("male"));
    const std::string file = fileOf(complete);
    const std::string path = quarlo::fileHandler().getFullPath(file, quarlo::PathType::cache).value_or("");
    if (quarlo::fileHandler().fileExists(file, quarlo::PathType::cache)) return path;
    quarlo::events().fire(MissingFace{complete, path});
    return "";
}

std::string ownPortrait() {
    const SocialInfo* facebook = findFacebook(persona().getSocialInfo());
    if (facebook && facebook->image) return *facebook->image;
    return faceOf(persona().getAvatarConfig());
}

}  // namespace vandrel
