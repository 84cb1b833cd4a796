#include "vandrel/ui/hud/clubs/ClubNameDescriptionPopup.h"

#include "quarlo/base/strings.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/ui/popups/Popup.h"

#include <cstddef>

namespace vandrel {

using namespace quarlo;

/// One of the two fields. Lengths are in bytes, white space not counted.
struct ClubNameDescriptionPopup::Field {
    const char* tag;
    std::string ClubNameDescriptionPopup::*text;
    std::size_t shortest, longest;
    LocalizedString (*placeholder)();
    LocalizedString (*title)();
    LocalizedString (*empty)();
    LocalizedString (*wrongLength)();
};

namespace {

RigSettings panelFor(ClubStep::Of club) {
    const bool isNew = club == ClubStep::Of::newClub;
    const LocalizedString nothing;
    return {.file = "ui/popups/popup_create_a_club_step_1.json",
            .strings = {{"POPUP_TITLE", isNew ? tr("POPUP_CREATE_CLUB_TITLE1_3", "Create Club")
                                              : tr("POPUP_EDIT_CLUB_TITLE1_3", "Edit club description")},
                        {"STEP_1_3", isNew ? tr("POPUP_CREATE_CLUB_STEP1_3", "Step 1/3: Name and Description")
                                           : tr("POPUP_EDIT_CLUB_STEP1_3", "Edit club description")},
                        {"ENTER_A_NAME", isNew ? tr("CLUB_CREATE_NAME_INPUT", "Name a club")
                                               : tr("POPUP_EDIT_CLUB_NAME", "(disabled)")},
                        {"ENTER_A_DESCRIPTION", tr("CLUB_CREATE_DESC_INPUT", "Description")},
                        {"BTN_NEXT",
                         isNew ? tr("POPUP_CREATE_CLUB_NEXT", "Next") : tr("POPUP_EDIT_CLUB_APPLY", "Apply")},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_1",
                         isNew ? tr("POPUP_CREATE_CLUB_DESC_LINE1",
                                    "Please note: hosting a club will cost you 3000 coins a month.")
                               : nothing},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_2", nothing},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_3", nothing},
                        {"POPUP_DESCRIPION", nothing}},
            .offsets = {{"ENTER_A_DESCRIPTION", {0, 80}}},
            .textboxscale = {{"ENTER_A_NAME", {0.3, 1}}, {"ENTER_A_DESCRIPTION", {0.45, 3}}}};
}

}  // namespace

ClubNameDescriptionPopup::ClubNameDescriptionPopup(Of club)
    : ClubStep({.name = "Club Name Description Popup", .panel = panelFor(club), .next = "next"}),
      _club(club) {
    if (_club == Of::newClub) onTap("enter_a_name_clickable", [this] { type(nameField()); });
    onTap("enter_a_description_clickable", [this] { type(descriptionField()); });
}

const ClubNameDescriptionPopup::Field& ClubNameDescriptionPopup::nameField() {
    static const Field field{
        .tag = "ENTER_A_NAME",
        .text = &ClubNameDescriptionPopup::_name,
        // The server refuses shorter names.
        .shortest = 4,
        .longest = 32,
        .placeholder = [] { return tr("CLUB_CREATE_NAME_INPUT", "Name a club"); },
        .title = [] { return tr("CLUB_CREATE_NAME_EMPTY_TITLE", "Club name error"); },
        .empty = [] { return tr("CLUB_CREATE_NAME_EMPTY", "You must enter a club name"); },
        .wrongLength =
            [] {
                return tr("CLUB_CREATE_NAME_LENGTH_4",
                          "Name must be at least 4 characters up to 32 characters in length");
            }};
    return field;
}

const ClubNameDescriptionPopup::Field& ClubNameDescriptionPopup::descriptionField() {
    static const Field field{
        .tag = "ENTER_A_DESCRIPTION",
        .text = &ClubNameDescriptionPopup::_description,
        .shortest = 8,
        .longest = 255,
        .placeholder = [] { return tr("CLUB_CREATE_DESC_INPUT", "Description"); },
        .title = [] { return tr("CLUB_CREATE_DESC_EMPTY_TITLE", "Club description error"); },
        .empty = [] { return tr("CLUB_CREATE_DESC_EMPTY", "You must enter a club description"); },
        .wrongLength =
            [] {
                return tr("CLUB_CREATE_DESC_LENGTH",
                          "Description must be at least 8 characters up to 255 characters in length");
            }};
    return field;
}

void ClubNameDescriptionPopup::type(const Field& field) {
    // The player may have left the other field empty: its placeholder comes back.
    if (_club == Of::newClub) showText(nameField());
    showText(descriptionField());
    keyboard().start(
        [this, &field](const std::string& text) {
            this->*field.text = text;
            panel().setString(field.tag, text);
        },
        [this, &field](const std::string&) { showText(field); }, this->*field.text);
}

void ClubNameDescriptionPopup::showText(const Field& field) {
    const std::string& text = this->*field.text;
    panel().setString(field.tag, trim(text).empty() ? field.placeholder() : LocalizedString(text));
}

bool ClubNameDescriptionPopup::check(const Field& field) {
    showText(field);
    const std::size_t length = withoutSpaces(this->*field.text).size();
    if (length >= field.shortest && length <= field.longest) return true;
    Popup::open({.title = field.title(),
                 .text = length == 0 ? field.empty() : field.wrongLength(),
                 .buttons = {{.title = tr("OK", "OK"), .skin = Popup::Style::red}}});
    return false;
}

bool ClubNameDescriptionPopup::isComplete() {
    return (_club == Of::ownClub || check(nameField())) && check(descriptionField());
}

}  // namespace vandrel
