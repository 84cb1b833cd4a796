/*
 * Turns a tree of JSON records into objects. A tagged record gets its object from the live ones or
 * from a factory, then its inner records are restored with that object as parent, and only then
 * does it read itself. Finished objects are kept under the address of their JSON value, so the
 * document must neither move nor change meanwhile. The tables have to be set before restoring
 * begins.
 */
#include "quarlo/serialization/Deserializer.h"

#include "pelk/base/guard.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/log/Logger.h"

namespace quarlo {
namespace {

constinit const Logger deserializerLog(Deserializer::kClassName);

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
    // When a class is listed twice, the later factory replaces the earlier.
    for (const Creation& creation : creations) _factories[typeId(creation.className)] = creation.factory;
}

void Deserializer::restore(const pelk::Json& value, Saved* parent) {
    if (!value.is_structured()) return;
    const std::optional<std::string> tag = pelk::readText(value, tagKey);
    if (!tag) {
        // A plain container hands its own parent on, so records in a list belong to the nearest
        // tagged record around it.
        restoreElements(value, parent);
        return;
    }
    const std::shared_ptr<Saved> object = objectFor(*tag, value);
    if (!object) {
        deserializerLog.error("There is no class with the id", *tag, "registered.");
        // The records inside an unknown one are skipped with it.
        return;
    }
    restoreElements(value, object.get());
    const SavedRecord record(value, &_objects, parent);
    object->deserialize(record);
    object->_unknownMembers = record.unknownMembers();
    _objects[&value] = object;
}

void Deserializer::restoreElements(const pelk::Json& value, Saved* parent) {
    // Compared by address, not by content: this very list has already been restored by
    // restoreAhead.
    if (&value == _madeAhead) return;
    // One bad record must not cost the player all the others.
    for (const pelk::Json& element : value) pelk::guarded([&] { restore(element, parent); });
}

std::shared_ptr<Saved> Deserializer::objectFor(const std::string& tag, const pelk::Json& record) const {
    // A live object wins over a factory for the same class.
    if (const auto live = _live.find(tag); live != _live.end()) return live->second;
    const auto factory = _factories.find(tag);
    return factory == _factories.end() ? nullptr : factory->second(record);
}

pelk::Task Deserializer::restoreAhead(const pelk::Json& records, Saved* parent) {
    for (const pelk::Json& record : records) {
        pelk::guarded([&] { restore(record, parent); });
        co_await yieldHelper().yield(Slicing::on);
    }
    // Marked only after the last record, since restoreElements skips the marked list as a whole.
    _madeAhead = &records;
}

std::map<std::string, std::shared_ptr<Saved>> Deserializer::deserialize(const pelk::Json& document) {
    std::vector<std::string> names = _initOrder;
    if (names.empty() && document.is_object()) {
        for (const auto& [name, value] : document.items()) names.push_back(name);
    }

    std::map<std::string, std::shared_ptr<Saved>> roots;
    for (const std::string& name : names) {
        const pelk::Json* record = pelk::findMember(document, name);
        if (!record) continue;
        pelk::guarded([&] { restore(*record, nullptr); });
        const auto object = _objects.find(record);
        // A root without a tag has its contents restored but gets no entry of its own.
        if (object != _objects.end()) roots[name] = object->second;
    }
    // The keys are addresses within this document and mean nothing for the next one.
    _objects.clear();
    _madeAhead = nullptr;
    return roots;
}

void Deserializer::stripDeserialization(pelk::Json& value) {
    if (value.is_object()) value.erase(tagKey);
    if (!value.is_structured()) return;
    for (pelk::Json& element : value) stripDeserialization(element);
}

}  // namespace quarlo
