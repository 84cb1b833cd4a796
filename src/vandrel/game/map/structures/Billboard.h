#pragma once

#include "vandrel/game/map/structures/Banner.h"

namespace vandrel {

/// What a club writes on its billboard. Font and style count from 1.
struct BillboardStyle {
    std::string text;
    int fontIndex = 1, styleIndex = 1;
};

/// A club's text that runs across the street.
class Billboard : public Banner {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Billboard";

    using Banner::Banner;

    [[nodiscard]] const std::optional<std::string>& getClubId() const { return _clubId; }
    void setClubId(std::optional<std::string> clubId) { _clubId = std::move(clubId); }
    void setBillboardStyle(BillboardStyle style);
    [[nodiscard]] const std::optional<BillboardStyle>& getBillboardStyle() const { return _style; }
    void setSkin(const std::string& name) override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    std::optional<std::string> _clubId;
    std::optional<BillboardStyle> _style;
};

}  // namespace vandrel
