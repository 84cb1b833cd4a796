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
    std::string ClubNameDescriptionPopup::* text;
    std::size_t shortest, longest;
    LocalizedString (*placeholder)();
    LocalizedString (*emptyTitle)();
    LocalizedString (*empty)();
    LocalizedString (*lengthTitle)();
    LocalizedString (*wrongLength)();
};

namespace {

RigSettings namePanel(ClubStep::Of club) {
    const bool isNew = club == ClubStep::Of::newClub;
    return {.file = "ui/popups/popup_create_a_club_step_1.json",
            .strings = {{"POPUP_TITLE", isNew ? tr("POPUP_CREATE_CLUB_TITLE1_3", "Create Club")
                                              : tr("POPUP_EDIT_CLUB_TITLE1_3", "Edit club description")},
                        {"STEP_1_3", isNew ? tr("POPUP_CREATE_CLUB_STEP1_3", "Step 1/3: Name and Description")
                                           : tr("POPUP_EDIT_CLUB_STEP1_3", "Edit club description")},
                        {"ENTER_A_NAME", isNew ? tr("POPUP_CREATE_CLUB_NAME", "Name a club")
                                               : tr("POPUP_EDIT_CLUB_NAME", "(disabled)")},
                        {"ENTER_A_DESCRIPTION", isNew ? tr("POPUP_CREATE_CLUB_DESCRIPTION", "Description")
                                                      : tr("CLUB_CREATE_DESC_INPUT", "Description")},
                        {"BTN_NEXT",
                         isNew ? tr("POPUP_CREATE_CLUB_NEXT", "Next") : tr("POPUP_EDIT_CLUB_APPLY", "Apply")},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_1",
                         isNew ? tr("POPUP_CREATE_CLUB_DESC_LINE1",
                                    "Please note: hosting a club will cost you 3000 coins a month.")
                               : tr("POPUP_EDIT_CLUB_DESC_LINE1", "")},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_2", isNew ? tr("POPUP_CREATE_CLUB_DESC_LINE2", "")
                                                                  : tr("POPUP_EDIT_CLUB_DESC_LINE2", "")},
                        {"POPUP_BOTTOM_DESCRIPTION_LINE_3", isNew ? tr("POPUP_CREATE_CLUB_DESC_LINE3", "")
                                                                  : tr("POPUP_EDIT_CLUB_DESC_LINE3", "")},
                        {"POPUP_DESCRIPION", ""}},
            .offsets = {{"ENTER_A_DESCRIPTION", {0, 80}}},
            .textboxscale = {{"ENTER_A_NAME", {0.3, 1}}, {"ENTER_A_DESCRIPTION", {0.45, 3}}}};
}

}  // namespace

ClubNameDescriptionPopup::ClubNameDescriptionPopup(Of club)
    : ClubStep({.name = "Club Name Description Popup", .panel = namePanel(club), .next = "next"}),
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
        .emptyTitle = [] { return tr("CLUB_CREATE_NAME_EMPTY_TITLE", "Club name error"); },
        .empty = [] { return tr("CLUB_CREATE_NAME_EMPTY", "You must enter a club name"); },
        .lengthTitle = [] { return tr("CLUB_CREATE_NAME_LENGTH_TITLE", "Club name error"); },
        .wrongLength =
            [] {
                return tr("CLUB_CREATE_NAME_LENGTH",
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
        .emptyTitle = [] { return tr("CLUB_CREATE_DESC_EMPTY_TITLE", "Club description error"); },
        .empty = [] { return tr("CLUB_CREATE_DESC_EMPTY", "You must enter a club description"); },
        .lengthTitle = [] { return tr("CLUB_CREATE_DESC_LENGTH_TITLE", "Club description error"); },
        .wrongLength =
            [] {
                return tr("CLUB_CREATE_DESC_LENGTH",
                          "Description must be at least 8 characters up to 255 characters in length");
            }};
    return field;
}

void ClubNameDescriptionPopup::type(const Field& field) {
    keyboard().start(
        [this, &field](const std::string& text) {
            this->*field.text = text;
            panel().setString(field.tag, text);
        },
        [this](const std::string&) {
            if (_club == Of::newClub) showText(nameField());
            showText(descriptionField());
        },
        this->*field.text);
}

void ClubNameDescriptionPopup::showText(const Field& field) {
    const std::string& text = this->*field.text;
    panel().setString(field.tag, trim(text).empty() ? field.placeholder() : LocalizedString(text));
}

bool ClubNameDescriptionPopup::check(const Field& field, WhenEmpty whenEmpty) {
    showText(field);
    const std::size_t length = withoutSpaces(this->*field.text).size();
    if (length >= field.shortest && length <= field.longest) return true;
    const bool isEmpty = length == 0;
    if (!isEmpty || whenEmpty == WhenEmpty::tell) {
        Popup::open({.title = isEmpty ? field.emptyTitle() : field.lengthTitle(),
                     .text = isEmpty ? field.empty() : field.wrongLength(),
                     .buttons = {{.title = tr("OK", "OK"), .skin = Popup::Style::red}}});
    }
    return false;
}

bool ClubNameDescriptionPopup::checkDesc(WhenEmpty whenEmpty) { return check(descriptionField(), whenEmpty); }

bool ClubNameDescriptionPopup::isComplete() {
    return (_club == Of::ownClub || check(nameField(), WhenEmpty::tell)) && checkDesc();
}

}  // namespace vandrel
