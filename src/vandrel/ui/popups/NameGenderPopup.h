#pragma once

#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// The first form: what the mayor is called, and how. It tells its end by "interest_gathered".
class NameGenderPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.popups.NameGenderPopup";
    /// In bytes, as servers count them: letters outside ASCII take two to four.
    static constexpr std::size_t MAX_NAME_CHARACTERS = 18;

    NameGenderPopup();
    /// Who is logged in to Facebook has a name there, and is asked nothing.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

    void setGender(const std::string& gender);

private:
    void addAnswers();
    void type();
    void hearText(const std::string& text);
    void setName(const std::string& name);
    void finish();

    std::optional<std::string> _name;
    std::string _selectedGender;
    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
