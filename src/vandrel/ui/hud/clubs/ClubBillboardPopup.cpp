#include "vandrel/ui/hud/clubs/ClubBillboardPopup.h"

#include "pelk/base/letters.h"
#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/popups/Popup.h"

#include <utility>
#include <vector>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

// What the tabs lead to.
constexpr const char *boardsTab = "TAB_STYLE", *lettersTab = "TAB_FONT", *wordsTab = "TAB_TEXT";
const std::string tabOf = "_tab";
/// How many letters of the words fit into their field.
constexpr std::size_t longestInField = 22;

// Pictures of the styles and fonts, in their order.
constexpr const char* ICONS[] = {"billboard_icon_a", "billboard_icon_b", "billboard_icon_c",
                                 "billboard_icon_d", "billboard_icon_e"};
constexpr const char* FONT_IMAGES[] = {
    "billboard_font_icon_bazaronite", "billboard_font_icon_carbon_phyber", "billboard_font_icon_fake_receipt",
    "billboard_font_icon_kimberley",  "billboard_font_icon_pouttu",        "billboard_font_icon_qarmic_sans"};

/// The middle of what the open tab offers, from the popup's middle.
constexpr pelk::Vec2 choices{486, 18};

RigSettings billboardPanel(ClubStep::Of club) {
    const bool isNew = club == ClubStep::Of::newClub;
    return {.file = "ui/popups/popup_create_a_club_step_2.json",
            .strings = {{"POPUP_TITLE", isNew ? tr("POPUP_CREATE_CLUB_TITLE2_3", "Create Club")
                                              : tr("POPUP_CREATE_BILLBOARD_TITLE2_3", "Billboard")},
                        {"STEP_2_3", isNew ? tr("POPUP_CREATE_CLUB_STEP2_3", "Step 2/3: Create a Billboard")
                                           : tr("POPUP_CREATE_BILLBOARD_STEP2_3", "Edit your Billboard")},
                        {"BTN_UPGRADE", isNew ? tr("POPUP_CREATE_CLUB_STEP2_NEXT", "Next")
                                              : tr("POPUP_CREATE_BILLBOARD_STEP2_NEXT", "Done")},
                        {"BOTTOM_TIP", isNew ? tr("POPUP_CREATE_CLUB_STEP2_DESC",
                                                  "You can change the style and size at anytime.")
                                             : tr("POPUP_CREATE_BILLBOARD_STEP2_DESC",
                                                  "You can change the style and size at anytime.")}}};
}

/// Stands `place` away from the popup's middle, y up.
UIDescription at(pelk::Vec2 place, const std::string& id, RigSettings settings) {
    settings.animations.insert({"idle", "idle"});
    return {.id = id,
            .position = {center, center},
            .depth = 3000,
            .offset = place,
            .method = popupMethod,
            .rig = rig(std::move(settings))};
}

UIDescription wordsField() {
    return at(choices, wordsTab,
              {.file = "ui/popups/popup_create_a_club_step_2_text.json",
               .strings = {{"DESCRIPTION_LINE_1", ""},
                           {"DESCRIPTION_LINE_2", ""},
                           {"DESCRIPTION_LINE_3", ""},
                           {"TYPE_HERE", ""}}});
}

/// The choices stand two in a row, beginning at the upper left.
pelk::Vec2 placeOf(std::size_t choice) {
    constexpr double columnWidth = 166, rowHeight = 150, top = 150;
    return choices + pelk::Vec2{(choice % 2 == 0 ? -0.5 : 0.5) * columnWidth,
                                top - rowHeight * static_cast<double>(choice / 2)};
}

}  // namespace

ClubBillboardPopup::ClubBillboardPopup(Of club, BillboardStyle look)
    : ClubStep({.name = "Club Billboard Popup",
                .panel = billboardPanel(club),
                .next = "upgrade",
                .others = {wordsField()}}),
      _club(club),
      _look(std::move(look)),
      _preview(view(), {.words = {0, -10}, .restart = {100, -76}, .board = {-30, -39}}) {
    _preview.createPreview();
    addTabs();
    addChoices(boardsTab, ICONS, &BillboardStyle::styleIndex);
    addChoices(lettersTab, FONT_IMAGES, &BillboardStyle::fontIndex);
    view().getElementById<Rig>(wordsTab)->onTap("type_here_clickable", [this] { type(); });
    showText();
}

void ClubBillboardPopup::addTabs() {
    constexpr pelk::Vec2 first{-524, 120};
    constexpr double step = 80;
    const std::pair<const char*, LocalizedString> TABS_CONFIG[] = {
        {boardsTab, tr("POPUP_CREATE_CLUB_STEP2_TAB_STYLE", "Style")},
        {lettersTab, tr("POPUP_CREATE_CLUB_STEP2_TAB_FONT", "Font")},
        {wordsTab, tr("POPUP_CREATE_CLUB_STEP2_TAB_TEXT", "Text")}};
    for (pelk::Vec2 place = first; const auto& [id, title] : TABS_CONFIG) {
        UIDescription description = at(
            place, id + tabOf,
            {.file = "ui/popups/popup_character_creation_tab.json",
             .skin = "inactive",
             .animations = {{"show", "appear"}, {"hide", "hide"}},
             .strings = {{"POPUP_CHARACTER_TAB", title}},
             .highlighting = {
                 {.tappable = {"clickable"}, .zoom = {"character_customization_tab"}, .sound = {"click"}}}});
        description.comesAndGoes = true;
        const auto tab = UIFactory().createUI<Rig>(description);
        tab->onTap("clickable", [this, opened = std::string(id)] { open(opened); });
        view().addElement(tab);
        place.y -= step;
    }
}

void ClubBillboardPopup::addChoices(const std::string& id, std::span<const char* const> pictures,
                                    int BillboardStyle::* number) {
    const auto all = UIFactory().createUI({.id = id, .size = view().getSize(), .depth = 3000});
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const std::string picture = std::string("ui/friends/clubs/") + pictures[i] + ".png";
        const auto item = UIFactory().createUI<Rig>(
            at(placeOf(i), id + std::to_string(i + 1),
               {.file = "ui/popups/user_mood_icon.json",
                .scale = id == lettersTab ? 0.9 : 1,
                .skin = _look.*number == static_cast<int>(i) + 1 ? "active" : "inactive",
                .attachmentOverride = {{"mood_icon", picture}},
                .highlighting = {{.tappable = {"mood", "mood_icon"}, .sound = {"click"}}}}));
        for (const char* slot : {"mood", "mood_icon"}) {
            item->onTap(slot, [this, id, number, chosen = static_cast<int>(i) + 1] {
                choose(id, number, chosen);
                _preview.refreshPreview(_look);
            });
        }
        all->addElement(item);
    }
    view().addElement(all);
}

void ClubBillboardPopup::choose(const std::string& tab, int BillboardStyle::* number, int chosen) {
    view().getElementById<Rig>(tab + std::to_string(_look.*number))->setSkin("inactive");
    view().getElementById<Rig>(tab + std::to_string(chosen))->setSkin("active");
    _look.*number = chosen;
}

void ClubBillboardPopup::setData(BillboardStyle look) {
    choose(boardsTab, &BillboardStyle::styleIndex, look.styleIndex);
    choose(lettersTab, &BillboardStyle::fontIndex, look.fontIndex);
    _look.text = std::move(look.text);
    showText();
}

void ClubBillboardPopup::show(std::shared_ptr<pelk::Layer> layer) {
    if (_club == Of::newClub) setData({});
    open(boardsTab);
    _preview.show();
    ClubStep::show(std::move(layer));
}

void ClubBillboardPopup::hide() {
    _preview.hide();
    ClubStep::hide();
}

void ClubBillboardPopup::open(const std::string& tab) {
    for (const char* id : {boardsTab, lettersTab, wordsTab}) {
        const bool isOpen = id == tab;
        view().getElementById<Rig>(id + tabOf)->setSkin(isOpen ? "active" : "inactive");
        const auto content = view().getElementById(id);
        content->setVisible(isOpen);
        if (!isShowing()) continue;
        isOpen ? content->show(view().getLayer()) : content->hide();
    }
}

void ClubBillboardPopup::type() {
    keyboard().start(
        [this](const std::string& text) {
            _look.text = text;
            showText();
        },
        {}, _look.text);
}

void ClubBillboardPopup::showText() {
    if (trim(_look.text).empty()) _look.text.clear();
    const LocalizedString shown = _look.text.empty()
                                      ? tr("CLUB_CREATE_ENTER_TEXT", "Enter billboard text here")
                                      : LocalizedString(pelk::lastLetters(_look.text, longestInField));
    view().getElementById<Rig>(wordsTab)->setString("TYPE_HERE", shown);
    _preview.refreshPreview(_look);
}

bool ClubBillboardPopup::isComplete() {
    if (_club == Of::ownClub || !_look.text.empty()) return true;
    showTextEmptyPopup();
    return false;
}

void ClubBillboardPopup::showTextEmptyPopup() {
    Popup::open({.title = tr("CLUB_CREATE_TEXT_EMPTY_TITLE", "Billboard text is empty"),
                 .text = tr("CLUB_CREATE_TEXT_EMPTY", "You must enter billboard text"),
                 .buttons = {{.title = tr("OK", "OK"), .skin = Popup::Style::red}}});
}

}  // namespace vandrel
