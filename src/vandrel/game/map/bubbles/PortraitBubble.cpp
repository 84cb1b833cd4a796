#include "vandrel/game/map/bubbles/PortraitBubble.h"

#include "quarlo/rig/SlotTextBox.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/player/people/maskedPicture.h"

#include <utility>

namespace vandrel {
namespace {

quarlo::DrawableDescription scaled(quarlo::DrawableDescription look, double scale) {
    for (quarlo::LayerDescription& layer : look.layers) {
        if (auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind)) skeleton->scale = scale;
    }
    return look;
}

}  // namespace

PortraitBubble::PortraitBubble(std::shared_ptr<pelk::Layer> layer,
                               const std::shared_ptr<quarlo::GameObject>& owner, const char* id, Place place,
                               double skeletonScale, BubbleMotion motion)
    : BubbleBase(std::move(layer), owner, id,
                 scaled(place == Place::house ? tables().overlays.friendBubble
                                              : tables().overlays.friendParadeBubble,
                        skeletonScale),
                 motion),
      _place(place) {
    // Over a house it belongs to that: those in front hide it.
    setPriorityOffset(0);
}

void PortraitBubble::show() {
    BubbleBase::show();
    refresh();
}

void PortraitBubble::update(double seconds) {
    BubbleBase::update(seconds);
    if (_place == Place::parade) return getProp().setColor({_opacity, _opacity, _opacity, _opacity});
    // Letters don't take their skeleton's colour.
    const float opacity = getProp().getColor().a;
    if (std::exchange(_nameOpacity, opacity) == opacity) return;
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        if (auto* name = skeleton->getTextBox("FRIENDS_NAME"))
            name->setColor({opacity, opacity, opacity, opacity});
    }
}

void PortraitBubble::destroy() {
    quarlo::events().removeEventHandler(*this);
    BubbleBase::destroy();
}

void PortraitBubble::showProfile(const Profile& profile) {
    _name = profile.name;
    if (!profile.picture.empty()) _picture = profile.picture;
    if (!profile.mood.empty()) _mood = profile.mood;
    refresh();
}

void PortraitBubble::setPicture(const std::string& address) {
    if (address.empty()) return;
    _picture = address;
    refresh();
}

void PortraitBubble::setMood(const std::string& mood) {
    if (mood.empty()) return;
    _mood = mood;
    refresh();
}

void PortraitBubble::refresh() {
    if (!isShown()) return;
    if (!_picture.empty())
        showIn("avatar_icon_image", "ui/main_screen/user/avatar_icon", maskedFace(_picture));
    if (_place == Place::parade) return;
    if (!_mood.empty())
        showIn("mood_icon_image", "ui/main_screen/user/mood_image_temp_rounded",
               maskedPicture(moodPicture(_mood)));
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) skeleton->setString("FRIENDS_NAME", _name);
}

void PortraitBubble::showIn(const char* slot, const char* attachment, const quarlo::SlotPicture& picture) {
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons())
        skeleton->setAttachment(slot, attachment, picture);
}

}  // namespace vandrel
