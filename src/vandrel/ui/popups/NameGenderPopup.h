#pragma once

#include "vandrel/game/base/Screens.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <optional>
#include <string>

namespace vandrel {

/// The first form: what the mayor is called, and how.
class NameGenderPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.popups.NameGenderPopup";
    /// In bytes, as servers count them: letters outside ASCII take two to four.
    static constexpr std::size_t MAX_NAME_CHARACTERS = 18;

    /// Who is logged in to Facebook has a name there, and is asked nothing.
    static void ask(Then then);

    explicit NameGenderPopup(Then then);

    void setGender(const std::string& gender);

private:
    void addAnswers();
    void type();
    void hearText(const std::string& text);
    void setName(const std::string& name);
    void finish();

    Then _then;
    std::optional<std::string> _name;
    std::string _selectedGender;
    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
