/*
 * Plays a skeleton's animations by the clock and draws its slots as textured quads, or as props
 * that stand in for them. Changes mostly just clear _posed; pose() then hands the elapsed time to
 * the tracks, applies them in order, places the bones and moves the places, and does so only when
 * drawing or a caller needs it. Ends of passes don't depend on drawing: awaitPassEnd sets a timer
 * for a track, and completePass counts the pass and calls back. The model and pose come from init,
 * so tracks, places and touchups can only be made after it.
 */
#include "pelk/skeleton/SkeletonProp.h"

#include "pelk/scene/Painter.h"
#include "pelk/time/Clock.h"

#include <algorithm>
#include <cmath>

namespace pelk {
namespace {

// Half opaque (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
Color premultiplied(SlotColor c) { return {c.r * c.a, c.g * c.a, c.b * c.a, c.a}; }

// Areas that only touch at an edge count as meeting.
bool meet(const Rect& a, const Rect& b) {
    return a.xMin <= b.xMax && b.xMin <= a.xMax && a.yMin <= b.yMax && b.yMin <= a.yMax;
}

}  // namespace

void SkeletonProp::init(std::shared_ptr<const SkeletonModel> model) {
    // Tracks, places and touchups belong to the old skeleton's animations, slots and attachments,
    // so they go before the model is replaced. References from placeOf end here. Mirroring, units
    // and whether it runs are kept.
    _tracks.clear();
    _places.clear();
    _touchups.clear();
    _model = std::move(model);
    _pose.emplace(_model->data());
    _pose->setFlip(_flipX, _flipY);
    _posed = false;
    // The first unit is the model's page, so the combined texture has to be built again for the
    // new model.
    setUnits(std::move(_units));
}

void SkeletonProp::start() {
    // Setting the start again while running would lose the time that the tracks haven't been given
    // yet.
    if (isRunning()) return;
    _runningSince = clock().elapsed();
    for (std::size_t track = 0; track < _tracks.size(); ++track) awaitPassEnd(track);
}

void SkeletonProp::stop() {
    // Must come before the reset, as it measures the last stretch from _runningSince.
    passTime();
    _runningSince.reset();
    for (Track& track : _tracks) track.passEnd.stop();
}

bool SkeletonProp::setAnimation(std::string_view name, Playing playing, std::size_t track) {
    if (!hasAnimation(name)) return false;
    // What the last animation leaves behind counts, also when nobody saw it.
    pose();
    // pose() has already given the tracks the time up to now, so none of it is added to the new
    // animation.
    Track& played = makeTrack(track);
    (void)played.state.setAnimation(name, playing);
    played.forcedTime.reset();
    played.passes = 0;
    _posed = false;
    awaitPassEnd(track);
    return true;
}

bool SkeletonProp::hasAnimation(std::string_view name) const {
    return _model && _model->data()->findAnimation(name);
}

std::optional<double> SkeletonProp::getAnimationLength(std::string_view name) const {
    if (!hasAnimation(name)) return std::nullopt;
    return _model->data()->findAnimation(name)->duration;
}

std::string SkeletonProp::getCurrentAnimation(std::size_t track) const {
    const SkeletonAnimation* current = track < _tracks.size() ? _tracks[track].state.current() : nullptr;
    return current ? current->name : "";
}

bool SkeletonProp::setFade(std::string_view from, std::string_view to, double seconds, std::size_t track) {
    // Makes the track if need be, so a fade can be set before anything plays on it.
    return _model && makeTrack(track).state.setMix(from, to, seconds);
}

// Fills up the tracks below as well: asking for track 2 first makes 0, 1 and 2. Growing may move
// the tracks in memory, so don't keep a reference across a call that can make one.
SkeletonProp::Track& SkeletonProp::makeTrack(std::size_t track) {
    while (_tracks.size() <= track) _tracks.push_back({.state = AnimationState(_model->data())});
    return _tracks[track];
}

void SkeletonProp::setStartTime(double seconds, std::size_t track) {
    Track* started = findTrack(track);
    if (!started || !started->state.current()) return;
    // Time from before the jump has to be spent first, or it would be added to the new start.
    passTime();
    started->state.setStartTime(seconds);
    const double length = started->state.current()->duration;
    // A 2 second loop started at 5 seconds counts as having made 2 passes, so its next end is at
    // 6. The check of the length avoids a division by zero.
    started->passes = started->state.isLooping() && length > 0 ? static_cast<int>(seconds / length) : 0;
    _posed = false;
    awaitPassEnd(track);
}

void SkeletonProp::setForcedTime(std::optional<double> seconds, std::size_t track) {
    Track* forced = findTrack(track);
    if (!forced) return;
    // Comes before forcedTime changes: passTime skips a held track, so the time spent holding is
    // dropped and not made up for after the release.
    passTime();
    forced->forcedTime = seconds;
    if (seconds) forced->state.setStartTime(*seconds);
    _posed = false;
    awaitPassEnd(track);
}

void SkeletonProp::setOnComplete(std::function<void(std::size_t, int)> callback) {
    _onComplete = std::move(callback);
    // Timers are only set while there is a callback, so tracks already playing need theirs now;
    // without a callback this stops them.
    for (std::size_t track = 0; track < _tracks.size(); ++track) awaitPassEnd(track);
}

void SkeletonProp::setToBindPose() {
    if (!_pose) return;
    // The tracks are applied on top again with the next pose().
    _pose->setToBindPose();
    _posed = false;
}

void SkeletonProp::setFlip(bool x, bool y) {
    _flipX = x;
    _flipY = y;
    if (_pose) _pose->setFlip(x, y);
    _posed = false;
}

bool SkeletonProp::setSkin(std::string_view name) {
    _posed = false;
    return _pose && _pose->setSkin(name);
}

void SkeletonProp::setUnits(std::vector<std::shared_ptr<TextureSource>> textures) {
    _units = std::move(textures);
    // Without a model the units are only remembered, and init calls this again.
    if (_units.empty() || !_model) return setTexture(nullptr);
    const auto all = std::make_shared<MultiTexture>(_units.size() + 1);
    all->set(0, _model->page());
    for (std::size_t i = 0; i < _units.size(); ++i) all->set(i + 1, _units[i]);
    setTexture(all);
}

SkeletonProp::Place& SkeletonProp::placeOf(std::size_t slot, const RegionAttachment& attachment) {
    const auto known = std::find_if(_places.begin(), _places.end(), [&](const auto& place) {
        return place->slot == slot && place->attachment == &attachment;
    });
    if (known != _places.end()) return **known;

    // Each place is allocated on its own, so references to it survive when the list grows. It gets
    // its position only in movePlaces, hence the cleared _posed.
    Place& place = *_places.emplace_back(std::make_unique<Place>());
    place.slot = slot;
    place.attachment = &attachment;
    place.size = {attachment.width, attachment.height};
    place.setParent(this);
    _posed = false;
    return place;
}

const RegionAttachment* SkeletonProp::findAttachment(std::size_t slot, std::string_view key) const {
    return _pose ? _pose->attachmentOf(_model->data()->findLook(slot, key)) : nullptr;
}

const RegionAttachment* SkeletonProp::attachmentOn(std::size_t slot) const {
    if (!_pose) return nullptr;
    // Animations may change attachments, so the slot is only up to date after posing.
    pose();
    return _pose->slots()[slot].attachment;
}

SkeletonProp::Touchup& SkeletonProp::touchupOf(std::size_t slot) {
    // The list is either empty or has an entry for every slot; drawSlot and movePlaces rely on
    // this and test only for empty. Resizing again keeps what was set.
    _touchups.resize(_model->data()->slots.size());
    _posed = false;
    return _touchups[slot];
}

void SkeletonProp::setSlotTint(std::size_t slot, Color color) { touchupOf(slot).color = color; }
void SkeletonProp::setSlotSize(std::size_t slot, double factor) { touchupOf(slot).scale = factor; }

std::optional<Rect> SkeletonProp::getBounds() const {
    if (!_pose) return std::nullopt;
    pose();
    return _pose->bounds();
}

SkeletonProp::Track* SkeletonProp::findTrack(std::size_t track) {
    return track < _tracks.size() ? &_tracks[track] : nullptr;
}

void SkeletonProp::passTime() const {
    if (!_runningSince) return;
    const double now = clock().elapsed(), passed = now - *_runningSince;
    // Further calls at the same clock time end here and leave a finished pose valid.
    if (passed <= 0) return;
    _runningSince = now;
    for (Track& track : _tracks) {
        // A held track doesn't ask for a new pose, so a skeleton with nothing but held tracks
        // isn't posed again as time passes.
        if (track.forcedTime) continue;
        track.state.update(passed);
        _posed = false;
    }
}

void SkeletonProp::pose() const {
    // Has to come before the check, since passing time may clear _posed.
    passTime();
    if (_posed || !_pose) return;
    // Later tracks are applied last and so prevail over earlier ones.
    for (const Track& track : _tracks) track.state.apply(*_pose);
    _pose->updateWorldTransform();
    movePlaces();
    _posed = true;
}

void SkeletonProp::awaitPassEnd(std::size_t track) {
    Track& awaited = _tracks[track];
    // Leaves at most one timer per track, whatever led here.
    awaited.passEnd.stop();
    const SkeletonAnimation* animation = awaited.state.current();
    if (!_onComplete || !isRunning() || !animation || awaited.forcedTime) return;

    // A loop without length would end endlessly often, so it gets no timer. An animation that
    // doesn't loop is done after its first pass.
    const bool isOver = awaited.state.isLooping() ? animation->duration <= 0 : awaited.passes > 0;
    if (isOver) return;

    passTime();
    // Counted from the begin: timers may be a frame early, and no pass must end twice.
    const double end = animation->duration * (awaited.passes + 1);
    // With 2 seconds, one pass made and a time of 2.9, the end is at 4 and the wait 1.1 seconds.
    // The timer remembers the track's index, since the track itself may move when others are made.
    awaited.passEnd =
        performAfterDelay(std::max(end - awaited.state.time(), 0.0), [this, track] { completePass(track); });
}

void SkeletonProp::completePass(std::size_t track) {
    Track& completed = _tracks[track];
    ++completed.passes;
    if (!completed.state.isLooping()) {
        // The last keys must not be missed because the timer was early.
        completed.state.setStartTime(std::max(completed.state.time(), completed.state.current()->duration));
        _posed = false;
    } else {
        // After a standstill those that ended meanwhile are told as one.
        passTime();
        // Division is possible because awaitPassEnd sets no timer for a loop without length. If a
        // 2 second loop with 1 pass wakes at 9 seconds, the count goes to 2, ended is 4.5 and a
        // single call reports 4.
        const double ended = completed.state.time() / completed.state.current()->duration;
        // The larger count wins, as an early timer finds the pass not quite ended: 1.99 of 2
        // seconds gives 0 and must not undo the pass just counted. The limit of 1e9 keeps the
        // number within an int.
        completed.passes = std::max(completed.passes, static_cast<int>(std::min(ended, 1e9)));
        awaitPassEnd(track);
    }
    // The callback may replace itself, or end this skeleton.
    const auto callback = _onComplete;
    // Must stay the last step, because this prop may be gone when the callback returns.
    callback(track, completed.passes);
}

bool SkeletonProp::isInView(const Painter& painter) const {
    if (!_places.empty()) return true;  // who knows how large their contents are
    // Uses the area for all animations and not the present bounds, which would need the very
    // posing that is to be saved. It is a copy, as the model's own is shared and must not be
    // mirrored.
    std::optional<Rect> reach = _model->reach(_pose->skin());
    if (!reach) return false;
    // Negating swaps the ends: -10 to 40 becomes -40 to 10.
    if (_flipX) reach = Rect{-reach->xMax, reach->yMin, -reach->xMin, reach->yMax};
    if (_flipY) reach = Rect{reach->xMin, -reach->yMax, reach->xMax, -reach->yMin};
    return meet(*reach, painter.visibleArea());
}

void SkeletonProp::draw(Painter& painter) const {
    if (!_model || !isInView(painter)) return;
    pose();
    const std::vector<std::optional<UVQuad>>& uvs = _model->uvs();
    // Slots are stored from back to front, so drawing in this order lets later ones cover earlier
    // ones.
    for (std::size_t slot = 0; slot < _pose->slots().size(); ++slot) {
        const SkeletonPose::Slot& shown = std::as_const(*_pose).slots()[slot];
        if (shown.attachment && shown.color.a > 0) drawSlot(painter, slot, uvs[shown.attachment->number]);
    }
}

void SkeletonProp::drawSlot(Painter& painter, std::size_t slot, const std::optional<UVQuad>& uv) const {
    const SkeletonPose::Slot& shown = std::as_const(*_pose).slots()[slot];
    // Comes before the check of uv, so a prop can stand in for a picture that the atlas lacks.
    if (const Place* place = findPlace(slot, shown.attachment); place && place->prop) {
        return painter.draw(*place->prop);
    }
    if (!uv) return;

    Color color = premultiplied(shown.color);
    std::array<Vec2, 4> corners;
    const SkeletonPose::PlacedBone& bone = _pose->boneOf(slot);
    // Corners run from upper left by way of upper right to lower left, the same order as in uvs(),
    // so each meets its own point on the page.
    for (std::size_t i = 0; i < corners.size(); ++i) corners[i] = bone.model(shown.attachment->corners[i]);
    if (!_touchups.empty()) {
        const Touchup& touchup = _touchups[slot];
        color = color * touchup.color;
        // Halfway between opposite corners lies the centre, so resizing leaves the picture where
        // it is: with factor 2, a corner 10 away from it moves to 20.
        const Vec2 middle = (corners[0] + corners[2]) * 0.5;
        for (Vec2& corner : corners) corner = middle + (corner - middle) * touchup.scale;
    }
    // Without opacity of its own a premultiplied colour is added to what lies below.
    if (_model->data()->slots[slot].additive) color.a = 0;
    painter.quad(_model->page(), corners, *uv, color);
}

const SkeletonProp::Place* SkeletonProp::findPlace(std::size_t slot,
                                                   const RegionAttachment* attachment) const {
    const auto found = std::find_if(_places.begin(), _places.end(), [&](const auto& place) {
        return place->slot == slot && place->attachment == attachment;
    });
    return found == _places.end() ? nullptr : found->get();
}

void SkeletonProp::movePlaces() const {
    for (const auto& place : _places) {
        const SkeletonPose::Slot& slot = std::as_const(*_pose).slots()[place->slot];
        const SkeletonPose::PlacedBone& bone = _pose->boneOf(place->slot);
        const RegionAttachment& attachment = *place->attachment;
        const Touchup touchup = _touchups.empty() ? Touchup{} : _touchups[place->slot];
        // Mirroring a single axis reverses rotation, as in updateWorldTransform. The bone's
        // rotation already has this, so only the attachment's own needs it: mirrored in x, 20
        // degrees count as -20.
        const double turn = _flipX == _flipY ? 1 : -1;
        place->setLoc(bone.model({attachment.x, attachment.y}));
        place->setRot(bone.rotation + turn * attachment.rotation);
        place->setScl(Vec2{bone.scaleX * attachment.scaleX, bone.scaleY * attachment.scaleY} * touchup.scale);
        place->setColor(premultiplied(slot.color) * touchup.color);
        // A place is hidden, not removed, while its slot shows something else. As placeOf makes
        // one for each pair of slot and attachment, no slot shows two at once.
        place->setVisible(slot.attachment == &attachment && slot.color.a > 0);
    }
}

}  // namespace pelk
