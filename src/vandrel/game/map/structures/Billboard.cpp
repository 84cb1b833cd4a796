#include "vandrel/game/map/structures/Billboard.h"

namespace vandrel {

void Billboard::setBillboardStyle(BillboardStyle style) { _style = std::move(style); }
void Billboard::setSkin(const std::string& name) { Banner::setSkin(name); }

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
}

}  // namespace vandrel
