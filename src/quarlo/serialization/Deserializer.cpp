#include "quarlo/serialization/Deserializer.h"

#include "pelk/base/guard.h"
#include "quarlo/log/Logger.h"

namespace quarlo {
namespace {

constinit const Logger logger(Deserializer::kClassName);

}  // namespace

void Deserializer::setFillTable(const std::vector<Saved*>& objects) {
    _live.clear();
    for (Saved* object : objects) {
        // Shares nothing: the object has its own owner.
        _live[typeId(object->className())] = std::shared_ptr<Saved>(std::shared_ptr<void>(), object);
    }
}

void Deserializer::setCreationTable(const std::vector<Creation>& creations) {
    _factories.clear();
    for (const Creation& creation : creations) _factories[typeId(creation.className)] = creation.factory;
}

struct Deserializer::Restoring {
    const Deserializer& tables;
    RestoredObjects objects;

    void restore(const pelk::Json& value, Saved* parent) {
        if (!value.is_structured()) return;
        const std::optional<std::string> tag = pelk::readText(value, tagKey);
        if (!tag) {
            restoreElements(value, parent);
            return;
        }
        const std::shared_ptr<Saved> object = objectFor(*tag, value);
        if (!object) {
            logger.error("There is no class with the id", *tag, "registered.");
            return;
        }
        restoreElements(value, object.get());
        const SavedRecord record(value, &objects, parent);
        object->deserialize(record);
        object->_unknownMembers = record.unknownMembers();
        objects[&value] = object;
    }

    void restoreElements(const pelk::Json& value, Saved* parent) {
        // One bad record must not cost the player all the others.
        for (const pelk::Json& element : value) pelk::guarded([&] { restore(element, parent); });
    }

    [[nodiscard]] std::shared_ptr<Saved> objectFor(const std::string& tag, const pelk::Json& record) const {
        if (const auto live = tables._live.find(tag); live != tables._live.end()) return live->second;
        const auto factory = tables._factories.find(tag);
        return factory == tables._factories.end() ? nullptr : factory->second(record);
    }
};

std::map<std::string, std::shared_ptr<Saved>> Deserializer::deserialize(const pelk::Json& document) const {
    std::vector<std::string> names = _initOrder;
    if (names.empty() && document.is_object()) {
        for (const auto& [name, value] : document.items()) names.push_back(name);
    }

    Restoring restoring{*this, {}};
    std::map<std::string, std::shared_ptr<Saved>> roots;
    for (const std::string& name : names) {
        const pelk::Json* record = pelk::findMember(document, name);
        if (!record) continue;
        pelk::guarded([&] { restoring.restore(*record, nullptr); });
        const auto object = restoring.objects.find(record);
        if (object != restoring.objects.end()) roots[name] = object->second;
    }
    return roots;
}

void Deserializer::stripDeserialization(pelk::Json& value) {
    if (value.is_object()) value.erase(tagKey);
    if (!value.is_structured()) return;
    for (pelk::Json& element : value) stripDeserialization(element);
}

}  // namespace quarlo
