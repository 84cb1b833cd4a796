#pragma once

#include "quarlo/base/GameLoop.h"
#include "vandrel/game/map/structures/Banner.h"
#include "vandrel/game/map/structures/RunningText.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// Reads a text as clubs and saves keep it. A font or style that can't be read becomes the first one.
[[nodiscard]] BillboardStyle readBillboardStyle(const pelk::Json& record);
/// The skin of a style's frame; empty when there is no such style.
[[nodiscard]] std::string billboardSkin(int styleIndex);

/// A club's text that runs across the street.
class Billboard : public Banner {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Billboard";

    using Banner::Banner;

    [[nodiscard]] const std::optional<std::string>& getClubId() const { return _clubId; }
    void setClubId(std::optional<std::string> clubId) { _clubId = std::move(clubId); }
    /// Ids of the friends who will hear of the club as soon as the server has founded it.
    [[nodiscard]] const std::vector<std::string>& getInvited() const { return _invited; }
    void setInvited(std::vector<std::string> friendIds) { _invited = std::move(friendIds); }
    void setBillboardStyle(BillboardStyle style);
    [[nodiscard]] const std::optional<BillboardStyle>& getBillboardStyle() const { return _style; }
    /// Lets the text run while the billboard is seen. false without a text.
    bool refresh();

    /// The skin is that of a style: see `billboardSkin`.
    void setSkin(const std::string& name) override;
    void setVisible(bool visible) override;
    void setPriority(double priority) override;
    void destroy() override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    std::optional<std::string> _clubId;
    std::vector<std::string> _invited;
    std::optional<BillboardStyle> _style;
    std::unique_ptr<RunningText> _text;
    quarlo::GameLoop _scrolling;
};

}  // namespace vandrel
