#include "vandrel/game/map/structures/Billboard.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/RunningText.h"

namespace vandrel {
namespace {

constexpr double ADDED_TEXT_PRIORITY = 10100;
/// Neon tubes and the light on a pane: in front of the board, behind the words.
constexpr double addedOverlayPriority = 10050;

using Face = RunningText::Face;

constexpr Face alongY{
    .slant = 0.65, .start = {250, 385 + 250 * 0.65}, .end = 0, .visible = {40, -360, 225, 1000}};
constexpr Face alongX{.slant = -0.65, .start = {0, 385}, .end = -265, .visible = {-225, -1360, -30, 1500}};

const Face& faceOf(const Billboard& billboard) { return billboard.getRotation() == 1 ? alongY : alongX; }

int readNumberUpTo(const pelk::Json& record, const char* key, std::size_t count) {
    const int number = pelk::readInt(record, key).value_or(1);
    return number >= 1 && number <= static_cast<int>(count) ? number : 1;
}

}  // namespace

BillboardStyle readBillboardStyle(const pelk::Json& record) {
    const BillboardStyles& styles = tables().social.billboards;
    BillboardStyle style{.fontIndex = readNumberUpTo(record, "fontIndex", styles.fonts.size()),
                         .styleIndex = readNumberUpTo(record, "styleIndex", styles.variants.size())};
    if (const auto text = pelk::readText(record, "text")) {
        style.text = *text;
    } else if (const auto number = pelk::readNumber(record, "text")) {
        style.text = quarlo::textOf(*number);
    }
    return style;
}

std::string billboardSkin(int styleIndex) {
    const std::vector<std::string>& skins = tables().social.billboards.variants;
    const bool exists = styleIndex >= 1 && styleIndex <= static_cast<int>(skins.size());
    return exists ? skins[static_cast<std::size_t>(styleIndex) - 1] : "";
}

void Billboard::setBillboardStyle(BillboardStyle style) {
    setSkin(billboardSkin(style.styleIndex));
    if (!_text) {
        _text = std::make_unique<RunningText>(faceOf(*this), getProp(), *getLayer());
        _text->setPriority(getPassingPriority() + ADDED_TEXT_PRIORITY);
    }
    _text->write(style);
    _style = std::move(style);
    refresh();
}

bool Billboard::refresh() {
    if (!_text) return false;
    if (isVisible() && !_scrolling.isBusy())
        _scrolling = quarlo::GameLoop([this](double seconds) { _text->run(seconds); });
    return true;
}

void Billboard::setSkin(const std::string& name) {
    for (const auto& layer : getLayers()) {
        quarlo::SkeletonObject* const skeleton = layer->skeleton();
        if (!skeleton) continue;
        // Only two of the styles have something on top.
        const bool isBare = layer->id() == "overlay" && name != "billboard_03" && name != "billboard_04";
        skeleton->setSkin(isBare ? "default" : name);
    }
}

void Billboard::setVisible(bool visible) {
    Banner::setVisible(visible);
    if (visible) {
        refresh();
    } else {
        _scrolling.stop();
    }
}

void Billboard::setPriority(double priority) {
    Banner::setPriority(priority);
    if (quarlo::DrawnLayer* const overlay = findLayer("overlay"))
        overlay->skeleton()->setPriority(getPassingPriority() + addedOverlayPriority);
    if (_text) _text->setPriority(getPassingPriority() + ADDED_TEXT_PRIORITY);
}

void Billboard::destroy() {
    _scrolling.stop();
    _text = nullptr;
    Banner::destroy();
}

pelk::Json Billboard::serialize() const {
    pelk::Json record = Banner::serialize();
    if (_clubId) record["clubid"] = *_clubId;
    if (!_invited.empty()) record["invited"] = _invited;
    if (_style) {
        record["style"] = {
            {"text", _style->text}, {"fontIndex", _style->fontIndex}, {"styleIndex", _style->styleIndex}};
    }
    return record;
}

void Billboard::deserialize(const quarlo::SavedRecord& record) {
    Banner::deserialize(record);
    record.read("clubid", _clubId);
    record.read("invited", _invited);
    if (record.has("style")) setBillboardStyle(readBillboardStyle(record.at("style").json()));
}

}  // namespace vandrel
