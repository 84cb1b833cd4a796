/*
 * Shows one slot of a skeleton as a prop of its own: a text box, a picture, a masked picture, or a
 * prop or guest that someone else made. The constructor chooses which, and hangs it below two
 * nodes, _bone for the bone's place and _place for the attachment's within it. Each call of follow
 * then copies a pose into these nodes, at once or as moves over some seconds. The slot's colour
 * goes to _place and a colour from the owner to the prop itself; _colored tells which of them
 * counts.
 */
#include "quarlo/rig/SlotProp.h"

#include "pelk/base/findValue.h"
#include "pelk/scene/Layer.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/MaskShader.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/rig/TextSlot.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/Unpacker.h"

#include <cmath>

namespace quarlo {
namespace {

using pelk::findIn, pelk::findValue;

constinit const Logger slotPropLog("quarlo.rig.SlotProp");

/// Fonts of slots are loaded at this size, which strokes are measured by.
constexpr double TEXT_BASE_SIZE = 32;

// The settings give a tag the name of a font, and the config gives that name a file. A tag without
// a name, or a name without a file, ends at the default font, and at an empty text when that is
// missing too.
std::string fontFileOf(const RigSettings& rig, const std::string& tag) {
    const auto& fonts = config().fonts;
    const auto* chosen = findIn(fonts, findValue(rig.fonts, tag).value_or("default"));
    return chosen ? *chosen : findValue(fonts, "default").value_or("");
}

// Keeps small values from vanishing: 0.3 becomes 1 and -1.2 becomes -2, while 0 stays 0.
double awayFromZero(double value) { return value < 0 ? std::floor(value) : std::ceil(value); }

/// Outlines are drawn around letters of the base size and grow with them; this is their strength on the
/// drawings.
constexpr double strokeScale = 0.5;

void placeShadow(SlotTextBox& box, const TextSlotShadow& shadow, const std::string& fontFile, double scale) {
    // On small scales the factor stops at the multiplier, so shadows don't shrink further. With a
    // factor of 0.6 an offset of 2 downwards is 1.2, rounded to 2 and turned over to -2.
    const double factor = std::max(scale, unpacker().multiplier("shadow_scale"));
    const pelk::Vec2 offset{shadow.offset.x * factor, -awayFromZero(shadow.offset.y * factor)};
    box.setupShadow(fontFactory().getFont(fontFile, TEXT_BASE_SIZE, shadow.stroke * strokeScale),
                    shadow.color, offset);
}

/// Tells its shader where the mask is now, whatever has moved since the skeleton took its pose.
class MaskedProp : public pelk::Prop {
public:
    MaskedProp() { this->setShader(mask.getShader()); }

    void draw(pelk::Painter& painter) const override {
        if (getLayer()) mask.update(*getLayer());
        Prop::draw(painter);
    }

    // Mutable because draw is const and still has to update it.
    mutable MaskShader mask;
};

}  // namespace

SlotProp::SlotProp(const pelk::SkeletonData& data, std::size_t slot, const pelk::RegionAttachment& attachment,
                   const RigSettings& rig, double scale, const std::shared_ptr<pelk::Layer>& layer)
    : _slot(slot), _attachment(attachment), _slotName(data.slots[slot].name) {
    if (const auto rgb = findValue(rig.colorOverride, _slotName)) {
        // Settings give channels from 0 to 255, colours here go from 0 to 1: 51 becomes 0.2.
        _slotRgb = pelk::Color{rgb->red / 255.0f, rgb->green / 255.0f, rgb->blue / 255.0f};
    }
    _place.setParent(&_bone);
    _upright.setParent(&_place);
    // The bone's node turns y over, see follow. Guests are drawn upright by themselves, so this
    // turns them back.
    _upright.setScl({1, -1});
    if (TextSlot::ofScreen(_slotName) && !rig.ignoreText.contains(_slotName)) {
        makeText(rig, scale);
    } else {
        makePicture(rig, layer);
        _prop->setParent(_guest ? &_upright : &_place);
    }
    if (data.slots[slot].additive) _prop->setBlend(pelk::Blend::add);
}

SlotProp::~SlotProp() {
    _glowing.stop();
    _growing.stop();
    // The prop has to be out of its layer before it loses its parent, and both before the nodes it
    // hangs on go with this object.
    leaveLayer();
    // Guests live on without this skeleton.
    if (isHere()) _prop->setParent(nullptr);
}

void SlotProp::enter(const std::shared_ptr<pelk::Layer>& layer) {
    // A guest puts itself into the layer, perhaps with more than this one prop.
    if (!_guest) return layer->insert(*_prop);
    if (isHere()) _guest->showInSlot(layer);
}

void SlotProp::leaveLayer() {
    if (!isHere()) return;
    if (_guest) _guest->leaveSlot();
    if (pelk::Layer* layer = _prop->getLayer()) layer->remove(*_prop);
}

void SlotProp::rank(double priority, double room) {
    // Added before the comparison, because the prop keeps the sum. An unchanged priority ends
    // here, and the guest isn't ranked anew.
    if (_textBox) priority += _textBox->extraPriority;
    if (_prop->getPriority() == priority) return;
    _prop->setPriority(priority);
    if (_guest) _guest->rankInSlot(priority, room);
}

// Only for slots whose name TextSlot::ofScreen can read; the constructor has checked that, and the
// result is used here without another look.
void SlotProp::makeText(const RigSettings& rig, double scale) {
    const TextSlot slot = *TextSlot::ofScreen(_slotName);
    if (!slot.hasAlignment) slotPropLog.warn("Couldnt parse tag or align for:", _slotName);
    _textTag = slot.tag;

    // A size in the settings goes before the one from the slot's name.
    const std::optional<double> size =
        rig.textSize.contains(slot.tag) ? findValue(rig.textSize, slot.tag) : slot.size;
    const TextSlotBox layout =
        layOutTextSlot(slot.horizontal, {_attachment.width, _attachment.height}, size, scale,
                       findValue(rig.offsets, slot.tag).value_or(pelk::Vec2{}) * scale,
                       findValue(rig.textboxscale, slot.tag).value_or(pelk::Vec2{1, 1}));

    const auto box = std::make_shared<SlotTextBox>();
    const std::string fontFile = fontFileOf(rig, slot.tag);
    box->setFont(fontFactory().getFont(fontFile, TEXT_BASE_SIZE));
    box->setAlignment(slot.horizontal, slot.vertical);
    box->setRect(layout.rect);
    box->setTextScale(scale);
    // The layout's size already contains the scale, which the box applies again, so it is divided
    // out: 48 at a scale of 1.5 is set as 32. A scale of 0 would divide by zero.
    box->setTextSize(scale != 0 ? layout.textSize / scale : 0);
    // Names and other languages come in all lengths. Smaller letters couldn't be read.
    if (hasRoom()) box->setSmallestPart(0.6);
    if (const auto spacing = findValue(rig.lineSpacing, slot.tag)) {
        box->setLineSpacing(*spacing);
    } else if (slot.lineSpacing) {
        box->setLineSpacing(*slot.lineSpacing);
    }
    if (slot.shadow) placeShadow(*box, *slot.shadow, fontFile, scale);
    const auto* text = findIn(rig.strings, slot.tag);
    // A tag without a text in the settings shows itself.
    box->setString(text ? text->get() : slot.tag);

    // Letters have the slot's colour, but aren't tinted with the rest of the skeleton.
    _place.setColorParent(nullptr);
    box->setColorInheritance(true);
    box->setParent(&_place);
    // The box belongs to _prop; this pointer is good only as long as that holds it.
    _textBox = box.get();
    _prop = box;
}

void SlotProp::makePicture(const RigSettings& rig, const std::shared_ptr<pelk::Layer>& layer) {
    // Without an override the slot shows the picture named after its attachment.
    const SlotPicture picture =
        findValue(rig.attachmentOverride, _slotName).value_or(_attachment.name + ".png");
    if (const auto* guest = std::get_if<std::shared_ptr<SlotGuest>>(&picture)) {
        // The prop belongs to its guest, which thus lives at least as long.
        _guest = *guest;
        _prop = {_guest, &_guest->showInSlot(layer)};
        return;
    }
    if (const auto* prop = std::get_if<std::shared_ptr<pelk::Prop>>(&picture)) {
        _prop = *prop;
        return;
    }

    _prop = std::make_shared<pelk::Prop>();
    if (const auto* name = std::get_if<std::string>(&picture)) {
        // With an empty name the prop stays without a deck, so it is there to be placed and
        // coloured but has nothing to draw.
        if (!name->empty()) showDeck(deckService().deckForImage(*name));
    } else if (const auto* combined = std::get_if<CombinedPictures>(&picture)) {
        showDeck(deckService().deckForMultiImage(combined->images, {.standIn = combined->standIn}));
        _prop->setShader(combined->shader);
    } else if (const auto* masked = std::get_if<MaskedBy>(&picture)) {
        const auto prop = std::make_shared<MaskedProp>();
        // Points into the prop, which _prop keeps alive.
        _mask = &prop->mask;
        _prop = prop;
        showDeck(deckService().deckForImage(_attachment.name + ".png"));
        // Only the name is kept here; setMask makes the link to the other slot.
        _maskName = masked->slot;
    }
}

void SlotProp::showDeck(const std::shared_ptr<pelk::QuadDeck>& deck) {
    // The picture lies around the prop's origin: 100 by 40 gives -50, 20, 50, -20. Placing and
    // growing thus work from its middle.
    const double right = _attachment.width / 2.0, top = _attachment.height / 2.0;
    deck->setRect({-right, top, right, -top});
    _prop->setDeck(deck);
}

void SlotProp::setRoot(pelk::Node& root) { _bone.setParent(&root); }

// Rotation is set at once even when place and scale take their time. The moves are kept so that
// the next pose can stop them.
void SlotProp::moveTo(pelk::Node& node, pelk::Vec2 loc, double rotation, pelk::Vec2 scale, double seconds) {
    // Moving a node touches everything below it, so what stands still is left alone.
    if (node.getRot() != rotation) node.setRot(rotation);
    if (seconds > 0) {
        _onTheWay.push_back(node.seekLoc(loc, seconds, pelk::ease::linear));
        _onTheWay.push_back(node.seekScl(scale, seconds, pelk::ease::linear));
        return;
    }
    if (node.getLoc() != loc) node.setLoc(loc);
    if (node.getScl() != scale) node.setScl(scale);
}

void SlotProp::follow(const pelk::SkeletonPose& pose, double seconds) {
    // Moves towards the last pose would otherwise go on pulling at the nodes against the new one.
    for (pelk::Move& move : _onTheWay) move.stop();
    _onTheWay.clear();
    const pelk::SkeletonPose::PlacedBone& bone = pose.boneOf(_slot);
    // The y scale is negated, so everything below is mirrored. An attachment at y 10 is placed at
    // -10 and comes out at 10 again, and its rotation is negated for the same reason.
    moveTo(_bone, {bone.x, bone.y}, bone.rotation, {bone.scaleX, -bone.scaleY}, seconds);
    pelk::Vec2 place{_attachment.x, -_attachment.y};
    // Letters are sharp on whole units only.
    if (_textBox) place = {std::floor(place.x), std::floor(place.y)};
    // A text at 10.6 and 3.2 stands at 10 and -4. It gets no time to move there, since on the way
    // it would leave whole units.
    moveTo(_place, place, -_attachment.rotation, {_attachment.scaleX, _attachment.scaleY},
           _textBox ? 0 : seconds);
    // Guests come with a place of their own, which means nothing here.
    if (_guest) {
        // Brings the guest's middle onto the slot's point: a middle of 20, 10 at a scale of 2
        // needs a place of -40, -20. The scale itself is kept, as grow may be changing it.
        const pelk::Vec2 middle = _guest->middleInSlot(), scale = _prop->getScl();
        moveTo(*_prop, {-middle.x * scale.x, -middle.y * scale.y}, 0, scale, 0);
    } else if (!_textBox) {
        moveTo(*_prop, {}, 0, _prop->getScl(), 0);
    }

    // A fade that has ended is noticed here, and the slot's own colour counts again from this pose
    // on.
    if (_colored == Colored::fadingBack && !_glowing.isBusy()) setColor(std::nullopt);
    // While the colour isn't the slot's, the prop shows even where the pose has an alpha of 0.
    if (_colored != Colored::bySlot) return _prop->setVisible(true);

    const pelk::SlotColor color = pose.slots()[_slot].color;
    const pelk::Color rgb = _slotRgb.value_or(pelk::Color{color.r, color.g, color.b});
    _prop->setVisible(color.a > 0);
    // An override replaces red, green and blue, but alpha still comes from the pose. It is
    // multiplied into the channels: 1, 0.5, 0 at 0.5 becomes 0.5, 0.25, 0.
    const pelk::Color shown = rgb * pelk::Color{color.a, color.a, color.a, color.a};
    if (seconds > 0) {
        _onTheWay.push_back(_place.seekColor(shown, seconds, pelk::ease::linear));
    } else {
        _place.setColor(shown);
    }
}

void SlotProp::setMask(SlotProp& mask) {
    // Slots that aren't masked ignore the call.
    if (!_mask) return;
    _mask->getSizeColor() = {mask._attachment.width, mask._attachment.height, 1, 1};
    // Linked to the node and not to the mask's prop, so what that slot shows doesn't matter, only
    // where it stands.
    _mask->linkProp(&mask._place);
}

void SlotProp::setScissorRect(const std::shared_ptr<pelk::ScissorRect>& rect) {
    _prop->setScissorRect(rect);
    if (_guest) _guest->clipInSlot(rect);
}

void SlotProp::setColor(std::optional<pelk::Color> color) {
    _glowing.stop();
    _colored = color ? Colored::byOwner : Colored::bySlot;
    _prop->setColor(color.value_or(pelk::Color{}));
    // The slot's last colour is taken off the node, or it would tint the owner's colour too.
    // Without a colour the node waits for the next follow.
    if (color) _place.setColor({});
}

void SlotProp::glow(double opacity, double seconds) {
    const auto full = static_cast<float>(opacity);
    // Also stops an earlier glow and makes the colour the owner's, so that follow leaves it alone.
    setColor(pelk::Color{0, 0, 0, 0});
    _glowing = _prop->seekColor({full, full, full, full}, seconds, pelk::ease::cubicIn);
}

void SlotProp::stopGlowing(double opacity, double seconds) {
    const auto full = static_cast<float>(opacity);
    setColor(pelk::Color{full, full, full, full});
    _glowing = _prop->seekColor({0, 0, 0, 0}, seconds, pelk::ease::cubicIn);
    // Must come after setColor, which sets byOwner. It lets follow give the slot its colour back
    // when the fade is over.
    _colored = Colored::fadingBack;
}

void SlotProp::grow(double factor, double seconds) {
    _growing.stop();
    _growing = _prop->seekScl({factor, factor}, seconds, pelk::ease::cubicIn);
}

void SlotProp::shrinkBack(double seconds) {
    _growing.stop();
    // Goes back to a scale of 1, from wherever an unfinished grow has come to.
    _growing = _prop->seekScl({1, 1}, seconds, pelk::ease::cubicIn);
}

}  // namespace quarlo
