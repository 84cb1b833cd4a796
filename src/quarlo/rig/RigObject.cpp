#include "quarlo/rig/RigObject.h"

#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/rig/TextSlot.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/FontFactory.h"

#include <algorithm>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger logger(RigObject::kClassName);

constexpr double defaultFontSize = 16;

std::string fontFileOf(const std::string& key) {
    const auto font = config().fonts.find(key);
    return font == config().fonts.end() ? "" : font->second;
}

}  // namespace

RigObject::RigObject(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<RigSettings> rig)
    : _layer(std::move(layer)), _rig(std::move(rig)), _locked(_rig->extras.lock) {
    init();
    show();
    setAnimation("idle");
}

RigObject::~RigObject() = default;

void RigObject::init() {
    const auto model = skeletonFiles().load(_rig->file, _rig->atlas, _rig->scale.value_or(1));
    if (!model) return;
    _prop.init(model);
    _prop.setFlip(_rig->flip.x, _rig->flip.y);
    _prop.setLoc(_rig->extras.offset);
    _prop.setOnComplete([this](std::size_t track, int) { completePass(track); });
    if (_rig->extras.shader) _prop.setShader(_rig->extras.shader);
    if (!_rig->skin.empty()) (void)_prop.setSkin(_rig->skin);

    makeTexts();
    for (const RigAttachment& attachment : _rig->extras.attachments) setAttachment(attachment);
    for (const RigActionSettings& action : _rig->extras.touch) _actions.emplace_back(*this, action);
}

void RigObject::makeTexts() {
    const pelk::SkeletonData& data = *_prop.getModel()->data();
    for (std::size_t slot = 0; slot < data.slots.size(); ++slot) {
        const pelk::RegionAttachment* attachment = _prop.attachmentOn(slot);
        if (attachment && TextSlot::ofProp(data.slots[slot].name)) makeText(slot, *attachment);
    }
}

void RigObject::makeText(std::size_t slot, const pelk::RegionAttachment& attachment) {
    const TextSlot look = *TextSlot::ofProp(_prop.getModel()->data()->slots[slot].name);
    const auto given = _rig->extras.tags.find(look.tag);
    const RigText text = given == _rig->extras.tags.end() ? RigText{.string = look.tag} : given->second;
    const double scale = _rig->scale.value_or(1);
    const double size = text.size.value_or(look.size.value_or(defaultFontSize)) * scale;
    const std::string fontFile = fontFileOf(text.font);

    const auto box = std::make_shared<pelk::TextBox>();
    box->setFont(fontFactory().getFont(fontFile, size));
    box->setTextSize(size);
    // The slot's frame grows upwards, and already has the attachment's own scale.
    box->setYFlip(true);
    box->setScl({1 / attachment.scaleX, 1 / attachment.scaleY});
    box->setRect(pelk::Rect::centered({attachment.width * attachment.scaleX * text.scale.x,
                                       attachment.height * attachment.scaleY * text.scale.y}));
    box->setAlignment(look.horizontal, look.vertical);
    if (look.lineSpacing) box->setLineSpacing(*look.lineSpacing * scale);
    if (look.shadow) {
        box->setupShadow(fontFactory().getFont(fontFile, size, look.shadow->stroke * scale),
                         look.shadow->color, look.shadow->offset * scale);
    }
    box->setLoc(text.offset);
    box->setColorInheritance(true);
    box->setString(text.string.get());
    box->setShader(text.shader ? text.shader : _prop.getShader());
    _texts[look.tag] = box;
    stand(box, _prop.placeOf(slot, attachment));
}

void RigObject::stand(const std::shared_ptr<pelk::Prop>& prop, Place& place) {
    prop->setParent(&place);
    if (_scissor) prop->setScissorRect(_scissor);
    place.prop = prop.get();
    _guests[&place] = prop;
}

void RigObject::setAttachment(const RigAttachment& attachment) {
    Place* place = findPlace(attachment.slot, attachment.attachment);
    if (!place) {
        logger.error(
            "No internal attachment in", attachment.slot, attachment.attachment,
            "found. Common causes are that the rig does have skins and it is switched to either the default "
            "skin or a skin which doesn't have this slot. Or just a typo.");
        return;
    }
    const auto guest = makeGuest(attachment, place->size);
    if (!guest->getShader() && _prop.getShader()) guest->setShader(_prop.getShader());
    stand(guest, *place);
}

std::shared_ptr<pelk::Prop> RigObject::makeGuest(const RigAttachment& attachment, pelk::Size size) const {
    if (const auto* prop = std::get_if<std::shared_ptr<pelk::Prop>>(&attachment.prop)) return *prop;
    if (const auto* settings = std::get_if<std::shared_ptr<RigSettings>>(&attachment.prop)) {
        const auto nested = std::make_shared<RigObject>(nullptr, *settings);
        nested->start();
        return {nested, &nested->prop()};
    }
    const auto deck = deckService().deckForImage(std::get<std::string>(attachment.prop));
    deck->setRect(pelk::Rect::centered(size));
    return std::make_shared<pelk::Prop>(deck);
}

pelk::Prop* RigObject::getAttachmentProp(const std::string& slot, const std::string& attachment) {
    const Place* place = findPlace(slot, attachment);
    return place ? place->prop : nullptr;
}

RigObject::Place* RigObject::findPlace(const std::string& slotName, const std::string& attachmentName) {
    const auto& model = _prop.getModel();
    const auto slot = model ? model->data()->findSlot(slotName) : std::nullopt;
    if (!slot) return nullptr;
    const pelk::RegionAttachment* attachment =
        attachmentName.empty() ? _prop.attachmentOn(*slot) : _prop.findAttachment(*slot, attachmentName);
    return attachment ? &_prop.placeOf(*slot, *attachment) : nullptr;
}

void RigObject::show(std::shared_ptr<pelk::Layer> layer) {
    if (layer) _layer = std::move(layer);
    if (!_layer) return logger.debug("Trying to show rig with no layer.");
    _layer->insert(_prop);
    _hiding = false;
    if (!_rig->extras.defaultShow) return;
    setAnimation("show", Playing::once, [this] {
        setAnimation("idle");
        return false;
    });
}

void RigObject::hide() {
    if (!_rig->extras.defaultHide) return leaveLayer();
    _hiding = true;
    setAnimation("hide", Playing::once, [this] {
        // Somebody may have shown it again meanwhile.
        if (std::exchange(_hiding, false)) leaveLayer();
        return false;
    });
}

void RigObject::leaveLayer() {
    if (_layer) _layer->remove(_prop);
}

void RigObject::start() {
    if (!_rig->extras.noAnim) _prop.start();
}

void RigObject::update(double seconds) {
    if (_locked) return;
    for (RigActions& action : _actions) action.update(seconds);
}

void RigObject::setAnimation(const std::string& name, Playing playing, PassCallback onPass,
                             std::size_t track) {
    if (onPass) _onPass[track] = std::move(onPass);
    const auto several = _rig->extras.tracks.find(name);
    if (several == _rig->extras.tracks.end()) {
        const auto named = _rig->animations.find(name);
        (void)_prop.setAnimation(named == _rig->animations.end() ? name : named->second, playing, track);
        return;
    }
    for (std::size_t i = 0; i < several->second.size(); ++i) {
        const RigTrack& part = several->second[i];
        (void)_prop.setAnimation(part.animation, playing, i);
        if (part.start) _prop.setStartTime(*part.start, i);
        if (part.force) _prop.setForcedTime(*part.force, i);
        if (part.setup) _prop.setToBindPose();
    }
}

bool RigObject::hasAnimation(const std::string& name) const {
    return _rig->animations.contains(name) || _rig->extras.tracks.contains(name) || _prop.hasAnimation(name);
}

void RigObject::completePass(std::size_t track) {
    const auto found = _onPass.find(track);
    if (found == _onPass.end()) return;
    // Taken out while it runs, since it may set another one in its place.
    PassCallback callback = std::move(found->second);
    _onPass.erase(found);
    const std::weak_ptr<void> alive = _alive;
    if (callback() && !alive.expired()) _onPass.try_emplace(track, std::move(callback));
}

void RigObject::setSkin(const std::string& name) {
    const auto wornIn = [this](const Place& place) { return _prop.attachmentOn(place.slot); };
    std::vector<Place*> worn;
    for (const auto& [place, guest] : _guests) {
        if (wornIn(*place) == place->attachment) worn.push_back(place);
    }
    if (!_prop.setSkin(name)) return logger.error("Skin not found:", name, "in", _rig->file);
    // What stands in a slot stays there, whatever the skin has for it.
    for (Place* place : worn) {
        const pelk::RegionAttachment* now = wornIn(*place);
        if (!now || now == place->attachment) continue;
        const auto guest = std::move(_guests.extract(place).mapped());
        place->prop = nullptr;
        stand(guest, _prop.placeOf(place->slot, *now));
    }
    makeTexts();
}

void RigObject::setString(const std::string& tag, const LocalizedString& text) {
    _rig->extras.tags[tag].string = text;
    if (const auto box = _texts.find(tag); box != _texts.end()) box->second->setString(text.get());
}

void RigObject::setShader(std::shared_ptr<pelk::Shader> shader) {
    for (const auto& [tag, box] : _texts) box->setShader(shader);
    _prop.setShader(std::move(shader));
}

void RigObject::setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) {
    _scissor = std::move(rect);
    _prop.setScissorRect(_scissor);
    for (const auto& [place, guest] : _guests) guest->setScissorRect(_scissor);
}

void RigObject::onTouch(const std::string& slot, const std::string& attachment, Touch::Type type,
                        TouchCallback callback) {
    if (Place* place = findPlace(slot, attachment))
        _touchHandlers.push_back(
            std::make_shared<TouchHandler>(TouchHandler{place, type, std::move(callback)}));
}

void RigObject::onTap(const std::string& slot, const std::string& attachment, TouchCallback callback) {
    const TouchCallback take = [](const std::shared_ptr<Touch>&) { return true; };
    for (const Touch::Type type : {Touch::Type::down, Touch::Type::move, Touch::Type::cancel}) {
        onTouch(slot, attachment, type, take);
    }
    onTouch(slot, attachment, Touch::Type::up, std::move(callback));
}

void RigObject::clearTouch(const std::string& slot, const std::string& attachment,
                           std::optional<Touch::Type> type) {
    const Place* place = findPlace(slot, attachment);
    std::erase_if(_touchHandlers, [&](const auto& handler) {
        return handler->place == place && (!type || handler->type == *type);
    });
}

bool RigObject::holds(const Place& place, const std::shared_ptr<Touch>& touch) const {
    if (!_layer) return false;
    _prop.forceUpdate();
    return pelk::Rect::centered(place.size).contains(place.worldToModel(touch->getWorldPosition(*_layer)));
}

bool RigObject::isTouched(const std::string& slot, const std::string& attachment,
                          const std::shared_ptr<Touch>& touch) {
    const Place* place = findPlace(slot, attachment);
    return place && holds(*place, touch);
}

bool RigObject::callHandlers(const Place* place, Touch::Type type, const std::shared_ptr<Touch>& touch) {
    bool taken = false;
    const std::weak_ptr<void> alive = _alive;
    // A copy: callbacks may register others.
    for (const auto& handler : std::vector(_touchHandlers)) {
        if (alive.expired()) break;
        if (handler->place == place && handler->type == type) taken |= handler->callback(touch);
    }
    return taken;
}

template <class Feedback>
bool RigObject::answer(const Place* place, Touch::Type type, const std::shared_ptr<Touch>& touch,
                       Feedback feedback) {
    const std::weak_ptr<void> alive = _alive;
    const bool taken = place && callHandlers(place, type, touch);
    if (alive.expired() || _locked) return taken;
    for (RigActions& action : _actions) feedback(action);
    return taken;
}

bool RigObject::onTouchEnter(const std::shared_ptr<Touch>& touch) {
    if (!_layer) return false;
    _selected = nullptr;
    for (const auto& handler : _touchHandlers) {
        if (handler->type == Touch::Type::down && holds(*handler->place, touch)) _selected = handler->place;
    }
    return answer(_selected, Touch::Type::down, touch,
                  [&touch](RigActions& action) { action.onTouchEnter(touch); });
}

bool RigObject::onTouchMove(const std::shared_ptr<Touch>& touch) {
    return _selected && callHandlers(_selected, Touch::Type::move, touch);
}

bool RigObject::onTouchCancel(const std::shared_ptr<Touch>& touch) {
    return answer(std::exchange(_selected, nullptr), Touch::Type::cancel, touch,
                  [](RigActions& action) { action.onTouchEnd(); });
}

bool RigObject::onTouchRelease(const std::shared_ptr<Touch>& touch) {
    if (!_layer) return false;
    const Place* place = std::exchange(_selected, nullptr);
    const bool isTap = place && !_locked && holds(*place, touch);
    return answer(place, isTap ? Touch::Type::up : Touch::Type::cancel, touch,
                  [](RigActions& action) { action.onTouchEnd(); });
}

}  // namespace quarlo
