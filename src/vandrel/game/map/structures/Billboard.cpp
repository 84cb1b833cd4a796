#include "vandrel/game/map/structures/Billboard.h"

#include "quarlo/base/hexToRgb.h"
#include "quarlo/system/FontFactory.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/Banner.h"

namespace vandrel {
namespace {

constexpr double textStep = 10100;
constexpr double textScale = 2.2;
constexpr double unitsPerSecond = 60;

/// The face of a billboard is seen from the side: the text climbs along it.
struct Face {
    double slant;
    pelk::Vec2 start;
    double end;  ///< where a text of no width has left it
    pelk::Rect visible;
};
constexpr Face alongY{0.65, {250, 385 + 250 * 0.65}, 0, {40, -360, 225, 1000}};
constexpr Face alongX{-0.65, {0, 385}, -265, {-225, -1360, -30, 1500}};

const Face& faceOf(const Billboard& billboard) { return billboard.getRotation() == 1 ? alongY : alongX; }

/// From other players' records come any numbers.
template <class T>
T entryOr(const std::vector<T>& list, int number, T fallback) {
    const bool exists = number >= 1 && number <= static_cast<int>(list.size());
    return exists ? list[static_cast<std::size_t>(number) - 1] : fallback;
}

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

void Billboard::setBillboardStyle(BillboardStyle style) {
    const BillboardStyles& styles = tables().social.billboards;
    setSkin(entryOr(styles.variants, style.styleIndex, std::string()));
    if (!_text) {
        const Face& face = faceOf(*this);
        _face = std::make_shared<pelk::ScissorRect>(face.visible);
        _face->setParent(&getProp());
        _text = std::make_unique<pelk::TextBox>();
        _text->setTextSize(42);
        _text->setYFlip(true);
        _text->setAlignment(pelk::HAlign::left, pelk::VAlign::center);
        _text->setShear(face.slant);
        _text->setParent(&getProp());
        _text->setScissorRect(_face);
        _text->setScl(textScale);
        _text->setLoc(face.start);
        _text->setPriority(getPriority() + textStep);
        getLayer()->insert(*_text);
    }
    _text->setFont(quarlo::fontFactory().getFont(entryOr(styles.fonts, style.fontIndex, std::string()), 15));
    _text->setColor(
        quarlo::hexToRgb(entryOr(styles.colors, style.styleIndex, std::string())).value_or(pelk::Color{}));
    _text->setString(style.text);
    _style = std::move(style);
    setVisible(isVisible());
}

void Billboard::scroll(double seconds) {
    const Face& face = faceOf(*this);
    if (_text->getLoc().x < face.end - _text->getStringSize().width * textScale)
        _text->setLoc(face.start + entryOr(tables().social.billboards.fontOffsets, _style->fontIndex, {}));
    const double way = unitsPerSecond * seconds;
    _text->addLoc({-way, -way * face.slant});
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
    if (!visible) {
        _scrolling.stop();
    } else if (_text && !_scrolling.isBusy()) {
        _scrolling = quarlo::GameLoop([this](double seconds) { scroll(seconds); });
    }
}

void Billboard::setPriority(double priority) {
    Banner::setPriority(priority);
    if (_text) _text->setPriority(getPriority() + textStep);
}

void Billboard::destroy() {
    _scrolling.stop();
    _text = nullptr;
    Banner::destroy();
}

pelk::Json Billboard::serialize() const {
    pelk::Json record = Banner::serialize();
    if (_clubId) record["clubid"] = *_clubId;
    if (_style) {
        record["style"] = {
            {"text", _style->text}, {"fontIndex", _style->fontIndex}, {"styleIndex", _style->styleIndex}};
    }
    return record;
}

void Billboard::deserialize(const quarlo::SavedRecord& record) {
    Banner::deserialize(record);
    record.read("clubid", _clubId);
    if (record.has("style")) setBillboardStyle(readBillboardStyle(record.at("style").json()));
}

}  // namespace vandrel
