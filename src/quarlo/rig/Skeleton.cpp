/*
 * Turns the slots of a pose into props under one root in a layer. update() is the centre: it works
 * out the bones, then takes for each slot the prop of its current attachment, made at first need,
 * hides the one shown there before, and lets the new one follow the pose. _props owns the props,
 * while _byAttachment and _shown only point to them and must forget a prop before it goes. Shaders
 * and the scissor rectangle are kept as well as applied, so that later props get them too.
 */
#include "quarlo/rig/Skeleton.h"

#include "quarlo/log/Logger.h"
#include "quarlo/rig/Graphics.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/TextSlot.h"

#include <algorithm>
#include <sstream>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger skeletonLog(Skeleton::kClassName);

}  // namespace

/// A line along the bone and a joint where it begins.
struct Skeleton::DrawnBone {
    DrawnBone(double length, pelk::Layer* layer) : line(length, 1, layer), joint(6, 6, layer) {
        line.setPenColor({1, 0, 0, 1}).drawLine({0, 0}, {length, 1});
        joint.setPenColor({0, 1, 0, 1}).fillCircle();
    }
    Graphics line, joint;
};

Skeleton::Skeleton(std::shared_ptr<const pelk::SkeletonData> data, std::shared_ptr<pelk::Layer> layer,
                   std::shared_ptr<RigSettings> rig, double scale)
    : _rig(std::move(rig)), _scale(scale), _layer(std::move(layer)), _pose(data) {
    // Both lists keep this size: the data stays the same for life, also through reuse(). An
    // attachment's number is its index, so it must be below this count.
    _byAttachment.resize(data->attachments.size());
    _shown.resize(data->slots.size());
    _pose.setFlip(_rig->flip.x, _rig->flip.y);
    if (!_rig->skin.empty()) setSkin(_rig->skin);
    if (_layer) _layer->insert(_root);
}

Skeleton::~Skeleton() = default;

void Skeleton::update(double seconds) {
    _pose.updateWorldTransform();
    // What leaves the screen keeps its props; new ones wait until it is back.
    if (!_isInLayer) return;
    for (std::size_t slot = 0; slot < _shown.size(); ++slot) {
        const pelk::RegionAttachment* attachment = _pose.slots()[slot].attachment;
        SlotProp* prop = attachment ? &propFor(slot, *attachment) : nullptr;
        if (_shown[slot] && _shown[slot] != prop) _shown[slot]->prop().setVisible(false);
        _shown[slot] = prop;
        if (!prop) continue;
        prop->follow(_pose, seconds);
        // With priority 10 and step 2 the first slot gets 12, the second 14. Three slots end at
        // 16, and drawn bones come above them at 18.
        prop->rank(_priority + _step * static_cast<double>(slot + 1), _step);
    }
    if (_rig->debugBones && _layer) drawBones();
}

void Skeleton::drawBones() {
    const auto& bones = _pose.data().bones;
    // Starts at what is there already, so the drawings are made once, and again after
    // removeFromLayer() has cleared them.
    for (std::size_t i = _drawnBones.size(); i < bones.size(); ++i) {
        _drawnBones.push_back(std::make_unique<DrawnBone>(bones[i].length, _layer.get()));
        for (pelk::Prop* prop : {&_drawnBones[i]->line.prop, &_drawnBones[i]->joint.prop}) {
            prop->setParent(&_root);
            prop->setPriority(_priority + _step * static_cast<double>(_shown.size() + 1));
        }
    }
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const pelk::SkeletonPose::PlacedBone& bone = _pose.placedBones()[i];
        pelk::Prop& line = _drawnBones[i]->line.prop;
        line.setLoc(bone.x, bone.y);
        line.setRot(bone.rotation);
        // Only the sign of the scale counts: -0.5 turns the line round but leaves its length.
        line.setScl({bone.scaleX < 0 ? -1.0 : 1.0, 1});
        // Half of the joint's size of 6, so that its middle lies where the bone begins.
        _drawnBones[i]->joint.prop.setLoc(bone.x - 3, bone.y - 3);
    }
}

// Goes by attachment and not by slot: a slot that changes back to an earlier picture finds its old
// prop again.
SlotProp& Skeleton::propFor(std::size_t slot, const pelk::RegionAttachment& attachment) {
    SlotProp* known = _byAttachment[attachment.number];
    return known ? *known : makeProp(slot, attachment);
}

SlotProp& Skeleton::makeProp(std::size_t slot, const pelk::RegionAttachment& attachment) {
    SlotProp& prop = *_props.emplace_back(
        std::make_unique<SlotProp>(_pose.data(), slot, attachment, *_rig, _scale, _layer));
    _byAttachment[attachment.number] = &prop;
    prop.setRoot(_root);
    if (_layer) _layer->insert(prop.prop());
    if (const auto shader = _slotShaders.find(prop.slotName()); shader != _slotShaders.end()) {
        prop.prop().setShader(shader->second);
    }
    if (_scissor) prop.setScissorRect(_scissor);
    linkMasks(prop);
    return prop;
}

// The mask may come before or after what it cuts off.
void Skeleton::linkMasks(SlotProp& added) {
    // Looks both ways. Say a is to be masked by b: if a is made first, the second test links them
    // when b is added; if b is made first, the first test does it when a is added.
    for (const auto& prop : _props) {
        if (!added.maskName().empty() && prop->slotName() == added.maskName()) added.setMask(*prop);
        if (!prop->maskName().empty() && prop->maskName() == added.slotName()) prop->setMask(added);
    }
}

void Skeleton::removeProp(const pelk::RegionAttachment& attachment) {
    // Both lists of plain pointers let go of the prop before _props destroys it. The slot stays
    // empty until the next update() fills it.
    SlotProp* removed = std::exchange(_byAttachment[attachment.number], nullptr);
    if (!removed) return;
    std::replace(_shown.begin(), _shown.end(), removed, static_cast<SlotProp*>(nullptr));
    std::erase_if(_props, [removed](const auto& prop) { return prop.get() == removed; });
}

// _layer stays set, so update() and propsAtPoint() go by _isInLayer. The bones were made with a
// plain pointer to this layer and can't move to another. A pooled skeleton comes here twice, when
// it is queued and again in reuse().
void Skeleton::removeFromLayer() {
    if (!_layer) return;
    _isInLayer = false;
    _drawnBones.clear();
    for (const auto& prop : _props) prop->leaveLayer();
    _layer->remove(_root);
}

// Doesn't leave the former layer: whoever moves a skeleton calls removeFromLayer() first. Slots
// that changed meanwhile are shown only with the next update().
void Skeleton::addToLayer(std::shared_ptr<pelk::Layer> layer) {
    _layer = std::move(layer);
    _isInLayer = true;
    if (!_layer) return;
    for (const auto& prop : _props) prop->enter(_layer);
    _layer->insert(_root);
}

void Skeleton::setPriority(double priority, double step) {
    _priority = priority;
    _step = step;
    update();
}

void Skeleton::setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) {
    _scissor = std::move(rect);
    for (const auto& prop : _props) prop->setScissorRect(_scissor);
}

// Changes the pose alone; the caller has to update() before the new skin is seen.
void Skeleton::setSkin(const std::string& name) {
    if (!_pose.setSkin(name)) skeletonLog.error("Skin not found:", name, "in", _rig->file);
}

void Skeleton::setShader(const std::shared_ptr<pelk::Shader>& shader) {
    for (const pelk::SlotData& slot : _pose.data().slots) paintSlot(slot.name, shader);
}

void Skeleton::setShader(const std::string& slotName, const std::shared_ptr<pelk::Shader>& shader) {
    for (const pelk::SlotData& slot : _pose.data().slots) {
        const auto text = TextSlot::ofScreen(slot.name);
        if (slot.name == slotName || (text && text->tag == slotName)) paintSlot(slot.name, shader);
    }
}

void Skeleton::paintSlot(const std::string& slotName, const std::shared_ptr<pelk::Shader>& shader) {
    if (shader) {
        _slotShaders[slotName] = shader;
    } else {
        _slotShaders.erase(slotName);  // pictures that come later keep their own
    }
    for (const auto& prop : _props) {
        if (prop->slotName() == slotName) prop->prop().setShader(shader);
    }
}

pelk::Prop* Skeleton::renewAttachment(const std::string& slotName, const std::string& attachmentName,
                                      std::optional<SlotPicture> picture) {
    const auto slot = _pose.data().findSlotIndex(slotName);
    if (!slot) {
        skeletonLog.error("Slot not found:", slotName, "in", _rig->file);
        return nullptr;
    }
    const pelk::RegionAttachment* attachment =
        _pose.attachmentOf(_pose.data().findLook(*slot, attachmentName));
    // Has to come before the settings are touched, so that an unknown attachment leaves everything
    // as it was.
    if (!attachment) return nullptr;
    if (picture) {
        // Stored before the update below, which builds the new prop from these settings. The key
        // is the slot, so other attachments built for it later meet the same entry.
        _rig->attachmentOverride.insert_or_assign(slotName, *std::move(picture));
    } else {
        _rig->attachmentOverride.erase(slotName);
    }
    // Until the new one stands: where it shows the same picture, that needn't be unpacked again.
    const SlotProp* const old = _byAttachment[attachment->number];
    const std::shared_ptr<pelk::Deck> shown = old ? old->prop().getDeck() : nullptr;
    // propFor() would otherwise find the old prop and never make a new one.
    removeProp(*attachment);
    _pose.setAttachment(*slot, attachment);
    update();
    SlotProp* renewed = _byAttachment[attachment->number];
    return renewed ? &renewed->prop() : nullptr;
}

SlotProp* Skeleton::findProp(const std::string& slotName) const {
    const auto slot = _pose.data().findSlotIndex(slotName);
    if (slot && _shown[*slot]) return _shown[*slot];
    // For tags and for slots that are empty now. It takes the prop made last: if a slot showed A,
    // then B, then A again, that is B's.
    const auto last =
        std::find_if(_props.rbegin(), _props.rend(), [&](const auto& prop) { return prop->isIn(slotName); });
    return last == _props.rend() ? nullptr : last->get();
}

void Skeleton::eachTextBox(const std::string& tag, const std::function<void(SlotTextBox&)>& visit) const {
    // Hidden boxes are visited too. The visitor must not make or remove props, as that would upset
    // this loop.
    for (const auto& prop : _props) {
        if (prop->textBox() && prop->textTag() == tag) visit(*prop->textBox());
    }
}

std::vector<SlotProp*> Skeleton::propsAtPoint(pelk::Vec2 window, double margin) const {
    std::vector<SlotProp*> found;
    if (!_layer || !_isInLayer) return found;
    const pelk::Vec2 world = _layer->wndToWorld(window);
    for (const auto& prop : _props) {
        if (prop->prop().isShown() && prop->prop().inside(world, margin)) found.push_back(prop.get());
    }
    return found;
}

std::string Skeleton::cacheKeyOf(const std::string& file, double scale) {
    std::ostringstream key;
    // The stream's usual number format: a scale of 0.5 gives "menu.json-0.5", 1.0 gives
    // "menu.json-1".
    key << file << '-' << scale;
    return key.str();
}

std::string Skeleton::getCacheKey() const { return cacheKeyOf(_rig->file, _scale); }

void Skeleton::reuse(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<RigSettings> rig) {
    removeFromLayer();
    // After the old layer is left and before flip and skin, which are read from the new settings.
    // Props made earlier are kept as they are.
    _rig = std::move(rig);
    _pose.setToBindPose();
    _pose.setFlip(_rig->flip.x, _rig->flip.y);
    if (!_rig->skin.empty()) setSkin(_rig->skin);
    addToLayer(std::move(layer));
}

}  // namespace quarlo
