#include "quarlo/animation/AnimationService.h"

#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"

namespace quarlo {
namespace {

constinit const Logger logger(AnimationService::kClassName);
/// Where an animation without a direction is filed.
constexpr double noDirection = 1;

NamedAnimations readAnimations(const pelk::Json& file) {
    NamedAnimations animations;
    for (const pelk::Json& entry : file) {
        const pelk::Json* record = pelk::findMember(entry, "animation");
        const pelk::Json* meta = pelk::findMember(entry, "meta");
        const auto name = meta ? pelk::readText(*meta, "name") : std::nullopt;
        if (!record || !name) continue;
        if (auto animation = FrameAnimation::read(*record)) {
            const double direction = pelk::readNumber(*meta, "direction").value_or(noDirection);
            animations[*name][direction] = std::make_shared<FrameAnimation>(std::move(*animation));
        }
    }
    return animations;
}

}  // namespace

const NamedAnimations& AnimationService::getNamedAnimations(const std::string& file) {
    static const NamedAnimations none;
    if (const auto known = _files.find(file); known != _files.end()) return known->second;

    const auto json = fileHandler().readJsonFile(file, PathType::bundle);
    if (!json || !json->is_structured()) {
        logger.error("Couldn't parse json file:", file);
        return none;
    }
    return _files[file] = readAnimations(*json);
}

void AnimationService::addParts(const std::string& file, const std::vector<std::string>& parts) {
    for (const auto& [name, directions] : getNamedAnimations(file)) {
        for (const auto& [direction, animation] : directions) {
            for (const std::string& part : parts) animation->preparePart(part);
        }
    }
}

}  // namespace quarlo
