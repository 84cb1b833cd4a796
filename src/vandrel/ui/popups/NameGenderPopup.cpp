#include "vandrel/ui/popups/NameGenderPopup.h"

#include "pelk/Platform.h"
#include "pelk/base/letters.h"
#include "quarlo/base/strings.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr std::size_t shortestName = 2;
constexpr pelk::Size answer{280, 104};
constexpr double answerStep = 310, answersMiddle = -142;

LocalizedString DEFAULT_NAME_TEXT() {
    return tr("NAME_GENDER_POPUP_HOW_WE_SHOULD_CALL_YOU", "How we should call you?");
}
LocalizedString CHARACTER_LIMIT_TEXT() {
    return tr("NAME_GENDER_POPUP_CHARACTER_LIMIT", "You've hit the character limit!");
}

UIDescription questionLayout() {
    return {.id = "namegender_popup",
            .position = {center, center},
            .depth = 200,
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_name_gender.json",
                        .animations = {{"idle", "idle"}},
                        .strings = {{"POPUP_TITLE", tr("NAME_GENDER_POPUP_WELCOME_MAYOR", "Welcome, Mayor!")},
                                    {"STEP_1_3", tr("NAME_GENDER_POPUP_ENTER_NAME_CHOOSE_GENDER",
                                                    "Please enter your name and choose gender")},
                                    {"ENTER_NAME", tr("NAME_GENDER_POPUP_YOUR_NAME", "Your name:")},
                                    {"ENTER_A_NAME", DEFAULT_NAME_TEXT()},
                                    {"CHOOSE_GENDER",
                                     tr("NAME_GENDER_POPUP_INFO", "How do you wish to be identified?")},
                                    {"BTN_NEXT", tr("BTN_NEXT", "Next")},
                                    {"ERROR_MESSAGE", ""}},
                        .highlighting = {pressable("next")}})};
}

UIDescription answersLayout() {
    const double width = 2 * answerStep + answer.width;
    return {.id = "checkboxes",
            .position = popupPlace(-width / 2, answersMiddle + answer.height / 2),
            .size = popupSize(width, answer.height),
            .depth = 2000,
            .list = ListSettings{.spaceBetweenItems = popupSize(answerStep - answer.width, 0).width}};
}

UIDescription layoutOf(const std::string& gender, const LocalizedString& label) {
    return {.id = "namegender_popup_checkbox_" + gender,
            .size = popupSize(answer.width, answer.height),
            .offset = {answer.width / 2, answer.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_name_gender_item.json",
                        .skin = "checkbox_off",
                        .animations = {{"idle", "idle"}},
                        .strings = {{"MALE", label}},
                        .highlighting = {{.tappable = {"settings_sound_checkbox"},
                                          .highlight = {"settings_sound_additive"},
                                          .zoom = {"settings_sound_additive", "settings_sound_checkbox"},
                                          .sound = {"click"}}}})};
}

}  // namespace

NameGenderPopup::NameGenderPopup()
    : Screen({.name = "Name Gender Popup",
              .backdrop = Backdrop::big,
              .openSound = "",
              .closeSound = "",
              .children = {questionLayout(), answersLayout()}}),
      _keyboard(view()) {
    addAnswers();
    setGender(persona().getGender().value_or("male"));
    onTap("enter_a_name_clickable", [this] { type(); });
    onTap("next", [this] { finish(); });
}

void NameGenderPopup::show(std::shared_ptr<pelk::Layer> layer) {
    if (isLoggedIn(pelk::SocialNetwork::facebook)) return skipForm(GameEvents::INTERESTS_GATHERED);
    Screen::show(std::move(layer));
}

void NameGenderPopup::addAnswers() {
    const std::pair<const char*, LocalizedString> answers[] = {
        {"male", tr("SEX_CHECKBOX_MALE", "Him")},
        {"female", tr("SEX_CHECKBOX_FEMALE", "Her")},
        {"their", tr("SEX_CHECKBOX_THEIR", "Their")},
    };
    const auto list = view().getElementById("checkboxes");
    for (const auto& [gender, label] : answers) {
        const auto item = UIFactory().createUI<Rig>(layoutOf(gender, label));
        item->onTap("settings_sound_checkbox", [this, chosen = std::string(gender)] { setGender(chosen); });
        list->addElement(item);
    }
}

void NameGenderPopup::setGender(const std::string& gender) {
    _selectedGender = gender;
    for (const auto& item : view().getElementById("checkboxes")->getElements()) {
        const bool isChosen = item->getId().ends_with("_" + gender);
        std::static_pointer_cast<Rig>(item)->setSkin(isChosen ? "checkbox_on" : "checkbox_off");
    }
}

void NameGenderPopup::type() {
    panel().setString("ERROR_MESSAGE", "");
    _keyboard.start(
        [this](const std::string& text) { hearText(text); },
        [this](const std::string& text) { setName(pelk::firstLetters(text, MAX_NAME_CHARACTERS)); },
        _name.value_or(""));
}

void NameGenderPopup::hearText(const std::string& text) {
    if (text.size() > MAX_NAME_CHARACTERS) {
        pelk::platform().keyboard.setText(_name.value_or(""));
        return panel().setString("ERROR_MESSAGE", CHARACTER_LIMIT_TEXT());
    }
    panel().setString("ERROR_MESSAGE", "");
    setName(text);
}

void NameGenderPopup::setName(const std::string& name) {
    _name = name == DEFAULT_NAME_TEXT().get() ? "" : name;
    panel().setString("ENTER_A_NAME", _name->empty() ? DEFAULT_NAME_TEXT() : LocalizedString(*_name));
}

void NameGenderPopup::finish() {
    // A desktop may have no keyboard that the game hears.
    if (system().isMobilePlatform() && trim(_name.value_or("")).size() < shortestName)
        return panel().setString("ERROR_MESSAGE", tr("NAME_GENDER_POPUP_ERROR", "You must enter a name!"));
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    persona().setData(_name, std::nullopt, std::nullopt);
    persona().setGender(_selectedGender);
    hide();
    events().fire(GameEvents::INTERESTS_GATHERED);
}

}  // namespace vandrel
