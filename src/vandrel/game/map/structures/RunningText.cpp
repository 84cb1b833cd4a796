#include "vandrel/game/map/structures/RunningText.h"

#include "pelk/scene/Layer.h"
#include "quarlo/base/hexToRgb.h"
#include "quarlo/system/FontFactory.h"
#include "vandrel/game/base/tables.h"

#include <vector>

namespace vandrel {
namespace {

constexpr double SCROLL_SPEED = 60;

/// Other players' records may hold any number.
template <class T>
T entryOr(const std::vector<T>& list, int number, T fallback) {
    const bool exists = number >= 1 && number <= static_cast<int>(list.size());
    return exists ? list[static_cast<std::size_t>(number) - 1] : fallback;
}

}  // namespace

RunningText::RunningText(const Face& face, pelk::Node& board, pelk::Layer& layer)
    : _face(face), _clip(std::make_shared<pelk::ScissorRect>(face.visible)) {
    _clip->setParent(&board);
    _box.setTextSize(42);
    _box.setYFlip(true);
    _box.setAlignment(pelk::HAlign::left, pelk::VAlign::center);
    _box.setShear(face.slant);
    _box.setParent(&board);
    _box.setColorInheritance(true);  // it steps back with the board
    _box.setScissorRect(_clip);
    _box.setScl(face.textScale);
    _box.setLoc(face.start);
    layer.insert(_box);
}

void RunningText::write(const BillboardStyle& style) {
    const BillboardStyles& styles = tables().social.billboards;
    const std::string font = styles.fontDir + entryOr(styles.fonts, style.fontIndex, std::string());
    _box.setFont(quarlo::fontFactory().getFont(font, 15));
    _box.setColor(
        quarlo::hexToRgb(entryOr(styles.colors, style.styleIndex, std::string())).value_or(pelk::Color{}));
    _box.setString(style.text);
    _fontShift = entryOr(styles.fontOffsets, style.fontIndex, {});
}

void RunningText::run(double seconds) {
    if (_box.getLoc().x < _face.end - _box.getStringSize().width * _face.textScale)
        _box.setLoc(_face.restart.value_or(_face.start + _fontShift));
    const double way = SCROLL_SPEED * seconds;
    _box.addLoc({-way, -way * _face.slant});
}

}  // namespace vandrel
