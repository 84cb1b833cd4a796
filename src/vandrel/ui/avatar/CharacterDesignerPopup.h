#pragma once

#include "pelk/time/Task.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/avatar/ClothesShelf.h"
#include "vandrel/ui/base/Screen.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Dresses the player's figure. Each choice is on it at once; "Save" keeps what the player owns of it.
/// Colours are kept as they are chosen, and what is bought stays bought.
class CharacterDesignerPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.CharacterDesignerPopup";

    CharacterDesignerPopup();
    ~CharacterDesignerPopup() override;

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;

private:
    pelk::Task setUp();

    /// `group` holds categories, such as all clothes; `animation` raises its tab on the panel.
    void openGroup(const std::string& group, const std::string& animation);
    void selectTab(const std::string& category);
    void leaveTab();

    void choose(const std::string& part);
    void tryOn(const std::string& part);
    void buy(const std::string& part);
    void takeBought(const std::string& category, const std::string& part);
    void save();

    enum class Swatches { keepColor, startAnew };
    void showColors(Swatches swatches);
    void pickColor(int color);

    bool _isOpen = false;         // the panel has come to rest
    std::string _groupAnimation;  // of the open group
    std::string _category;        // empty until the clothes have come
    std::shared_ptr<AvatarFigure> _figure;
    std::map<std::string, std::string> _keptParts;  // by category: what "Save" writes, all of it owned
    std::shared_ptr<ClothesShelf> _shelf;
    std::vector<std::shared_ptr<quarlo::Rig>> _colors;
    std::vector<std::optional<pelk::Color>> _shades;  // of each of these
    pelk::TaskHandle _settingUp;
};

}  // namespace vandrel
