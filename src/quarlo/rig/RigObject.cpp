/*
 * Builds a skeleton from its settings and keeps texts, pictures, nested skeletons and touch areas
 * in step with it. `init` loads the model and fills the slots; each thing put into a slot goes
 * through `stand`, which ties it to a place of the main prop, and `_guests` keeps it alive.
 * Touches are matched to places, passed to the registered callbacks, and then to the buttons in
 * `_actions`. Callbacks may destroy this object, so code that runs after one checks `_alive`
 * before it uses a member. `destroy` clears `_initialized`, and the next `show` on a layer builds
 * everything again.
 */
#include "quarlo/rig/RigObject.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "pelk/scene/Painter.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/rig/TextSlot.h"
#include "quarlo/system/FontFactory.h"

#include <algorithm>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger rigObjectLog(RigObject::kClassName);

constexpr double defaultFontSize = 16;

// A key that the configuration lacks gives an empty file name.
std::string fontFileOf(const std::string& key) { return pelk::findValue(config().fonts, key).value_or(""); }

/// Shows how much room its letters have.
class FramedTextBox : public pelk::TextBox {
public:
    void draw(pelk::Painter& painter) const override {
        // The frame is drawn first, so that the letters lie on top of it.
        painter.fillRect(getRect(), {0, 0, 0, 0.25F});
        TextBox::draw(painter);
    }
};

}  // namespace

RigObject::RigObject(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<RigSettings> rig)
    : _layer(std::move(layer)), _rig(std::move(rig)), _locked(_rig->extras.lock) {
    // Called here and not left to `show`, which returns before building when there is no layer.
    // Nested skeletons are made that way and still need their model.
    init();
    show();
    setAnimation("idle");
}

RigObject::~RigObject() = default;

void RigObject::init() {
    // Set before the model is loaded, so a failed load also counts as built: `show` does not try
    // again until `end` has cleared the flag.
    _initialized = true;
    // All of this belongs to the places of the last build.
    _selected = nullptr;
    _touchHandlers.clear();
    _texts.clear();
    _guests.clear();
    _actions.clear();
    const auto model = skeletonFiles().load(_rig->file, _rig->atlas, _rig->scale.value_or(1));
    if (!model) return;
    _prop.init(model);
    _prop.setFlip(_rig->flip.x, _rig->flip.y);
    _prop.setLoc(_rig->extras.offset);
    if (!_rig->extras.noAnimationCallbacks) {
        _prop.setOnComplete([this](std::size_t track, int passes) { completePass(track, passes); });
    }
    // Shader and skin come before the texts: `makeText` falls back to the prop's shader, and the
    // skin decides which attachments the slots show.
    if (_rig->extras.shader) _prop.setShader(_rig->extras.shader);
    if (!_rig->skin.empty()) (void)_prop.setSkin(_rig->skin);

    makeTexts();
    // After the texts, so that an attachment from the settings replaces a text in the same place.
    // The buttons come last because their constructor already looks up slots in the model and sets
    // their tint and size.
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
    // Dereferenced without a check: call this just for slots whose name `TextSlot::ofProp`
    // accepts, as `makeTexts` does.
    const TextSlot look = *TextSlot::ofProp(_prop.getModel()->data()->slots[slot].name);
    const RigText text = pelk::findValue(_rig->extras.tags, look.tag).value_or(RigText{});
    const double scale = _rig->scale.value_or(1);
    // The settings' size wins over the one in the slot's name. Either is multiplied by the
    // skeleton's scale, while the default is taken as it is: 20 at scale 0.5 gives 10, no size at
    // all gives 16.
    const std::optional<double> chosenSize = text.size ? text.size : look.size;
    const double size = chosenSize ? *chosenSize * scale : defaultFontSize;
    const std::string fontFile = fontFileOf(text.font);

    const bool isFramed = text.debug || _rig->extras.debug;
    const auto box = isFramed ? std::make_shared<FramedTextBox>() : std::make_shared<pelk::TextBox>();
    box->setFont(fontFactory().getFont(fontFile, size));
    box->setTextSize(size);
    // The slot's frame grows upwards, and already has the attachment's own scale.
    box->setYFlip(true);
    // Undoes the attachment's scale for the letters, and the box is enlarged by the same factor to
    // make up for it. For a width of 100 and a `scaleX` of 2 the box is 200 wide and scaled by
    // 0.5, so it covers 100 in the slot's frame, as the attachment does, but the text is not
    // stretched.
    box->setScl({1 / attachment.scaleX, 1 / attachment.scaleY});
    box->setRect(pelk::Rect::centered({attachment.width * attachment.scaleX * text.scale.x,
                                       attachment.height * attachment.scaleY * text.scale.y}));
    box->setAlignment(look.horizontal, look.vertical);
    if (look.lineSpacing) box->setLineSpacing(*look.lineSpacing * scale);
    // The shadow's y offset changes sign for the flipped frame: an offset of (2, 3) at scale 0.5
    // becomes (1, -1.5).
    if (look.shadow) {
        box->setupShadow(fontFactory().getFont(fontFile, size, look.shadow->stroke * scale),
                         look.shadow->color,
                         pelk::Vec2{look.shadow->offset.x, -look.shadow->offset.y} * scale);
    }
    box->setLoc(text.offset);
    box->setColorInheritance(true);
    // Another skin brings another box for what was written there.
    const auto former = _texts.find(look.tag);
    // What the former box said comes first, then the settings' string, then the tag itself. After
    // `init` has cleared `_texts` the settings decide again.
    box->setString(former != _texts.end() ? former->second->getString()
                   : text.string          ? text.string->get()
                                          : look.tag);
    box->setShader(text.shader ? text.shader : _prop.getShader());
    _texts[look.tag] = box;
    stand(box, _prop.placeOf(slot, attachment));
}

// The place gets a plain pointer and `_guests` the owning one, so both must change together. A
// guest that stood in this place before loses its entry here.
void RigObject::stand(const std::shared_ptr<pelk::Prop>& prop, Place& place) {
    prop->setParent(&place);
    if (_scissor) prop->setScissorRect(_scissor);
    place.prop = prop.get();
    _guests[&place] = prop;
}

void RigObject::setAttachment(const RigAttachment& attachment) {
    // When the attachment is not found, an error is logged and whatever stood in the slot stays.
    Place* place = getInternalAttachment(attachment.slot, attachment.attachment);
    if (!place) {
        rigObjectLog.error(
            "No internal attachment in", attachment.slot, attachment.attachment,
            "found. Common causes are that the rig does have skins and it is switched to either the default "
            "skin or a skin which doesn't have this slot. Or just a typo.");
        return;
    }
    const auto guest = makeGuest(attachment, place->size);
    // A guest with a shader of its own keeps it.
    if (!guest->getShader() && _prop.getShader()) guest->setShader(_prop.getShader());
    stand(guest, *place);
}

std::shared_ptr<pelk::Prop> RigObject::makeGuest(const RigAttachment& attachment, pelk::Size size) const {
    if (const auto* prop = std::get_if<std::shared_ptr<pelk::Prop>>(&attachment.prop)) return *prop;
    if (const auto* settings = std::get_if<std::shared_ptr<RigSettings>>(&attachment.prop)) {
        if ((*settings)->runtime == RigRuntime::native) {
            rigObjectLog.warn("Rig runtime not marked", "extended", "in attachment. Please fix");
        }
        // Works on a copy, because settings are shared: scale and shader taken over from this
        // skeleton must not show up in others made from the same description.
        const auto adapted = std::make_shared<RigSettings>(**settings);
        if (!adapted->scale) adapted->scale = _rig->scale;
        if (!adapted->extras.shader) adapted->extras.shader = _rig->extras.shader;
        const auto nested = std::make_shared<RigObject>(nullptr, adapted);
        nested->start();
        // This pointer refers to the nested skeleton's prop but shares ownership of the whole
        // `RigObject`, which therefore lives as long as the guest is held.
        return {nested, &nested->prop()};
    }
    if (const auto* described = std::get_if<ImageDescription>(&attachment.prop)) {
        ImageDescription image = *described;
        // A picture without a size fills the place. One with a size and a scale of 1 takes the
        // skeleton's scale, and any other scale is kept.
        if (image.size == pelk::Size{}) {
            image.size = size;
        } else if (image.scale == 1) {
            image.scale = _rig->scale.value_or(1);
        }
        return PropFactory::imageObject(nullptr, image);
    }
    return PropFactory::imageObject(nullptr,
                                    {.textures = {std::get<std::string>(attachment.prop)}, .size = size});
}

pelk::Prop* RigObject::getAttachmentProp(const std::string& slot, const std::string& attachment) {
    const Place* place = getInternalAttachment(slot, attachment);
    return place ? place->prop : nullptr;
}

RigObject::Place* RigObject::getInternalAttachment(const std::string& slotName,
                                                   const std::string& attachmentName) {
    const auto& model = _prop.getModel();
    // A missing model, slot or attachment gives nullptr, and callers have to check for it.
    const auto slot = model ? model->data()->findSlotIndex(slotName) : std::nullopt;
    if (!slot) return nullptr;
    const pelk::RegionAttachment* attachment =
        attachmentName.empty() ? _prop.attachmentOn(*slot) : _prop.findAttachment(*slot, attachmentName);
    return attachment ? &_prop.placeOf(*slot, *attachment) : nullptr;
}

void RigObject::show(std::shared_ptr<pelk::Layer> layer) {
    // Without an argument the layer of the last time is used, which `leaveLayer` does not forget.
    if (layer) _layer = std::move(layer);
    if (!_layer) return rigObjectLog.debug("Trying to show rig with no layer.");
    if (!_initialized) init();
    _layer->insert(_prop);
    // Showing calls off a `hide` or `destroy` that still waits for its animation: the callback
    // left behind finds `_hiding` false and does nothing.
    _hiding = _destroyPending = false;
    if (!_rig->extras.defaultShow) return;
    setAnimation("show", Playing::once, [](RigObject& shown, std::size_t, int) {
        shown.setAnimation("idle");
        return false;
    });
}

void RigObject::hide() {
    // With no "hide" animation to wait for, it leaves the layer at once and `_hiding` stays as it
    // was.
    if (!_rig->extras.defaultHide || !hasAnimation("hide")) return leaveLayer();
    _hiding = true;
    setAnimation("hide", Playing::once, [](RigObject& hidden, std::size_t, int) {
        // Somebody may have shown it again meanwhile.
        if (!std::exchange(hidden._hiding, false)) return false;
        hidden.leaveLayer();
        // The end comes after leaving the layer, and only if `destroy` asked for it; a plain
        // `hide` keeps the build for the next `show`.
        if (std::exchange(hidden._destroyPending, false)) hidden.end();
        return false;
    });
}

void RigObject::destroy() {
    hide();
    // `_hiding` tells whether `hide` is waiting for its animation. If so, its callback does the
    // rest; otherwise the build ends now.
    if (_hiding) {
        _destroyPending = true;
    } else {
        end();
    }
}

void RigObject::end() {
    _prop.stop();
    _initialized = false;
}

void RigObject::leaveLayer() {
    if (_layer) _layer->remove(_prop);
}

void RigObject::start() {
    if (!_rig->extras.noAnim) _prop.start();
}

void RigObject::update(double seconds) {
    // A lock halts the buttons in the middle of their easing, and they go on from there once it is
    // lifted.
    if (_locked) return;
    for (RigActions& action : _actions) action.update(seconds);
}

void RigObject::setAnimation(const std::string& name, Playing playing, PassCallback onPass,
                             std::size_t track) {
    // An empty callback does not remove the one the track already has.
    if (onPass) _onPass[track] = std::move(onPass);
    const auto* several = pelk::findIn(_rig->extras.tracks, name);
    if (!several) {
        (void)_prop.setAnimation(pelk::findValue(_rig->animations, name).value_or(name), playing, track);
        return;
    }
    const bool isOne = several->size() == 1;
    for (std::size_t i = 0; i < several->size(); ++i) {
        const RigTrack& part = (*several)[i];
        // A single animation plays on the track that was asked for, several on 0, 1, 2 and so on
        // by their order in the settings.
        const std::size_t own = isOne ? track : i;
        (void)_prop.setAnimation(part.animation, playing, own);
        if (part.start) _prop.setStartTime(*part.start, own);
        if (part.force) _prop.setForcedTime(*part.force, own);
        if (part.setup) _prop.setToBindPose();
    }
}

bool RigObject::hasAnimation(const std::string& name) const {
    // A name in the settings counts even if the file has no animation to go with it.
    return _rig->animations.contains(name) || _rig->extras.tracks.contains(name) || _prop.hasAnimation(name);
}

void RigObject::completePass(std::size_t track, int passes) {
    const auto found = _onPass.find(track);
    if (found == _onPass.end()) return;
    // Taken out while it runs, since it may set another one in its place.
    PassCallback callback = std::move(found->second);
    _onPass.erase(found);
    const std::weak_ptr<void> alive = _alive;
    // The order of the conditions matters: `_onPass` is gone if the callback destroyed the
    // skeleton, so `_alive` is asked first. `try_emplace` leaves alone a callback that was set
    // meanwhile for the same track.
    if (callback(*this, track, passes) && !alive.expired()) _onPass.try_emplace(track, std::move(callback));
}

void RigObject::setSkin(const std::string& name) {
    const auto wornIn = [this](const Place& place) { return _prop.attachmentOn(place.slot); };
    std::vector<Place*> worn;
    // Collected before the skin changes, since afterwards the slots no longer tell which guests
    // were on show. Guests of attachments that were not showing are left where they are.
    for (const auto& [place, guest] : _guests) {
        if (wornIn(*place) == place->attachment) worn.push_back(place);
    }
    if (!_prop.setSkin(name)) return rigObjectLog.error("Skin not found:", name, "in", _rig->file);
    // What stands in a slot stays there, whatever the skin has for it.
    for (Place* place : worn) {
        const pelk::RegionAttachment* now = wornIn(*place);
        // If the new skin shows nothing in the slot, or the same attachment, the guest keeps its
        // place. Otherwise it is taken out of `_guests` under its old place and entered under the
        // new one, and the local pointer keeps it alive in between.
        if (!now || now == place->attachment) continue;
        const auto guest = std::move(_guests.extract(place).mapped());
        place->prop = nullptr;
        stand(guest, _prop.placeOf(place->slot, *now));
    }
    makeTexts();
}

void RigObject::setString(const std::string& tag, const LocalizedString& text) {
    if (const auto box = _texts.find(tag); box != _texts.end()) return box->second->setString(text.get());
    _rig->extras.tags[tag] = RigText{.string = text};
}

void RigObject::setShader(std::shared_ptr<pelk::Shader> shader) {
    // The texts go first, because the shader is moved away below. Other guests keep the shader
    // they have.
    for (const auto& [tag, box] : _texts) box->setShader(shader);
    _prop.setShader(std::move(shader));
}

void RigObject::setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) {
    // Remembered as well, so that `stand` can give it to guests that come later.
    _scissor = std::move(rect);
    _prop.setScissorRect(_scissor);
    for (const auto& [place, guest] : _guests) guest->setScissorRect(_scissor);
}

void RigObject::onTouch(const std::string& slot, const std::string& attachment, Touch::Type type,
                        TouchCallback callback) {
    // The name is resolved now and the handler stays with that place. If there is no such
    // attachment, nothing is registered.
    if (Place* place = getInternalAttachment(slot, attachment))
        _touchHandlers.push_back(
            std::make_shared<TouchHandler>(TouchHandler{place, type, std::move(callback)}));
}

void RigObject::onTap(const std::string& slot, const std::string& attachment, TouchCallback callback) {
    const TouchCallback take = [](const std::shared_ptr<Touch>&) { return true; };
    // The handler for `down` is what makes the place selectable in `onTouchEnter`; without it the
    // later events would not reach it. A finger lifted outside arrives as `cancel`, so the
    // caller's callback is not run.
    for (const Touch::Type type : {Touch::Type::down, Touch::Type::move, Touch::Type::cancel}) {
        onTouch(slot, attachment, type, take);
    }
    onTouch(slot, attachment, Touch::Type::up, std::move(callback));
}

void RigObject::clearTouch(const std::string& slot, const std::string& attachment,
                           std::optional<Touch::Type> type) {
    const Place* place = getInternalAttachment(slot, attachment);
    // An unknown attachment gives a null place, which matches no handler, as `onTouch` does not
    // store null.
    std::erase_if(_touchHandlers, [&](const auto& handler) {
        return handler->place == place && (!type || handler->type == *type);
    });
}

bool RigObject::isPointInAttachment(const Place& place, pelk::Vec2 world) const {
    // Brings the pose up to date first, since the place moves with the skeleton. The point is then
    // compared in the place's own frame: a size of 40 by 20 reaches from -20 to 20 and from -10 to
    // 10.
    _prop.forceUpdate();
    return pelk::Rect::centered(place.size).contains(place.worldToModel(world));
}

bool RigObject::isPointInAttachment(const Place& place, const std::shared_ptr<Touch>& touch) const {
    return _layer && isPointInAttachment(place, touch->getWorldPosition(*_layer));
}

bool RigObject::isTouched(const std::string& slot, const std::string& attachment,
                          const std::shared_ptr<Touch>& touch) {
    const Place* place = getInternalAttachment(slot, attachment);
    return place && isPointInAttachment(*place, touch);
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

bool RigObject::answer(const std::vector<Place*>& places, Touch::Type type,
                       const std::shared_ptr<Touch>& touch, Feedback feedback) {
    const std::weak_ptr<void> alive = _alive;
    bool taken = false;
    for (const Place* place : places) {
        taken |= callHandlers(place, type, touch);
        // Returns before `_locked` and `_actions` are read, which no longer exist if a callback
        // destroyed the skeleton.
        if (alive.expired()) return taken;
    }
    // The lock keeps the touch from the buttons, but the handlers above have already been called.
    if (_locked) return taken;
    for (RigActions& action : _actions) (action.*feedback)(touch);
    return taken;
}

bool RigObject::onTouchEnter(const std::shared_ptr<Touch>& touch) {
    if (!_layer) return false;
    std::vector<Place*> touched;
    for (const auto& handler : _touchHandlers) {
        // Each place is listed once, because `callHandlers` runs all its handlers for the type; a
        // second entry would run them twice.
        if (handler->type != Touch::Type::down || pelk::contains(touched, handler->place)) continue;
        if (isPointInAttachment(*handler->place, touch)) touched.push_back(handler->place);
    }
    // Every touched place hears `down`, but move, release and cancel go to the last one found. It
    // is stored before the callbacks run, as they may destroy this object.
    _selected = touched.empty() ? nullptr : touched.back();
    return answer(touched, Touch::Type::down, touch, &RigActions::onTouchEnter);
}

bool RigObject::onTouchMove(const std::shared_ptr<Touch>& touch) {
    // With nothing selected the place is null and no handler matches, yet the buttons still get
    // the event.
    return answer({_selected}, Touch::Type::move, touch, &RigActions::onTouchMove);
}

bool RigObject::onTouchCancel(const std::shared_ptr<Touch>& touch) {
    return answer({std::exchange(_selected, nullptr)}, Touch::Type::cancel, touch,
                  &RigActions::onTouchCancel);
}

bool RigObject::onTouchRelease(const std::shared_ptr<Touch>& touch) {
    if (!_layer) return false;
    Place* place = std::exchange(_selected, nullptr);
    // A release counts as a tap if it falls inside the selected place while unlocked; otherwise
    // the handlers get `cancel`. The buttons get their release either way unless locked, so a
    // pressed one eases back even when the finger has left it.
    const bool isTap = place && !_locked && isPointInAttachment(*place, touch);
    return answer({place}, isTap ? Touch::Type::up : Touch::Type::cancel, touch, &RigActions::onTouchRelease);
}

bool RigObject::handleTouch(const std::shared_ptr<Touch>& /*touch*/) {
    rigObjectLog.todo("handle touches properly for rigobjects not in UI");
    return false;
}

}  // namespace quarlo
