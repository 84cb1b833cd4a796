#include "quarlo/animation/AnimationService.h"

#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"

namespace quarlo {
namespace {

constinit const Logger animationServiceLog(AnimationService::kClassName);

std::shared_ptr<AnimationData> readAnimation(const pelk::Json& entry) {
    const pelk::Json* record = pelk::findMember(entry, "animation");
    auto read = record ? AnimationData::read(*record) : std::nullopt;
    if (!read) return nullptr;
    auto animation = std::make_shared<AnimationData>(std::move(*read));
    if (const pelk::Json* meta = pelk::findMember(entry, "meta")) {
        animation->name = pelk::readText(*meta, "name").value_or("");
        animation->direction = pelk::readNumber(*meta, "direction").value_or(AnimationData::noDirection);
    }
    return animation;
}

}  // namespace

void AnimationService::load(const std::string& file) {
    if (file.empty() || isLoaded(file)) return;
    const auto json = fileHandler().readJsonFile(file, PathType::bundle);
    if (!json || !json->is_structured()) {
        animationServiceLog.error("Couldn't parse json file:", file);
        return;
    }
    _files[file];
    for (const pelk::Json& entry : *json) {
        if (auto animation = readAnimation(entry)) add(file, std::move(animation));
    }
}

void AnimationService::add(const std::string& file, std::shared_ptr<AnimationData> animation) {
    File& known = _files[file];
    if (!animation->name.empty()) known.named[animation->name][animation->direction] = animation;
    known.all.push_back(std::move(animation));
}

const AnimationService::File& AnimationService::open(const std::string& file) {
    static const File none;
    load(file);
    const auto known = _files.find(file);
    return known == _files.end() ? none : known->second;
}

const Animations& AnimationService::getAnimations(const std::string& file) { return open(file).all; }

const NamedAnimations& AnimationService::getNamedAnimations(const std::string& file) {
    return open(file).named;
}

std::shared_ptr<AnimationData> AnimationService::getAnimation(const std::string& file,
                                                              const std::string& name, double direction) {
    const NamedAnimations& named = getNamedAnimations(file);
    const auto directions = named.find(name);
    if (directions == named.end()) return nullptr;
    const auto animation = directions->second.find(direction);
    return animation == directions->second.end() ? nullptr : animation->second;
}

void AnimationService::addParts(const std::string& file, const std::vector<std::string>& parts) {
    for (const auto& animation : getAnimations(file)) {
        for (const std::string& part : parts) animation->preparePart(part);
    }
}

}  // namespace quarlo
