#include "vandrel/ui/avatar/attachments.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"

namespace vandrel {
namespace {

/// The pieces that follow the category's path in an attachment's name.
enum class ATTACHMENT_NAMING { part, physique, slot, suffix };

const std::vector<ATTACHMENT_NAMING>& stepsOf(const std::string& category) {
    using enum ATTACHMENT_NAMING;
    static const std::vector<ATTACHMENT_NAMING> cutForPhysique{part, physique, slot}, onePicture{part},
        loose{part, slot}, onBody{physique, slot}, hands{physique, slot, suffix}, suffixed{part, suffix},
        none;
    static const std::map<std::string, const std::vector<ATTACHMENT_NAMING>&> NAMING_SEQUENCE = {
        {"shirt", cutForPhysique}, {"pants", cutForPhysique}, {"tights", cutForPhysique},
        {"shoes", cutForPhysique}, {"physique", onBody},      {"hands_profile", hands},
        {"hands_prone", hands},    {"hair", loose},           {"hat", loose},
        {"glasses", loose},        {"scarf", loose},          {"purse", loose},
        {"hand_accessory", loose}, {"wrist", loose},          {"eyes", onePicture},
        {"head", onePicture},      {"lips", onePicture},      {"nose", onePicture},
        {"eyes_closed", suffixed}, {"iris", suffixed},        {"eyebrow", suffixed},
        {"eyes_white", suffixed},
    };
    const auto found = NAMING_SEQUENCE.find(category);
    return found == NAMING_SEQUENCE.end() ? none : found->second;
}

template <class Table>
std::string textOf(const Table& table, const std::string& key) {
    return pelk::findValue(table, key).value_or("");
}

/// A part of another category, such as a sash, may change what the slots under it show.
void applyOthers(const DesignerTables& designer, const WornParts& worn, SlotLook& look) {
    for (const auto& [category, forced] : designer.forcedAttachments) {
        if (!pelk::contains(forced.affectedAttachments, look.slot)) continue;
        const std::string part = textOf(worn, category);
        if (const auto* image = pelk::findIn(forced.images, part)) look.attachment = *image;
        look.attachment += textOf(forced.suffix, part);
    }
}

}  // namespace

std::vector<SlotLook> looksOf(const DesignerTables& designer, const WornParts& worn,
                              const std::string& category, const std::string& partId) {
    const std::vector<ATTACHMENT_NAMING>& steps = stepsOf(category);
    const auto* slots = pelk::findIn(designer.skinSlots, category);
    if (steps.empty() || partId.empty() || !slots) return {};

    std::vector<SlotLook> looks;
    for (const std::string& slotName : *slots) {
        SlotLook look{slotName, textOf(designer.attachmentsPaths, category)};
        for (const ATTACHMENT_NAMING step : steps) {
            switch (step) {
                case ATTACHMENT_NAMING::part:
                    look.attachment += partId + "_";
                    break;
                case ATTACHMENT_NAMING::physique:
                    look.attachment += textOf(worn, "physique") + "_";
                    break;
                case ATTACHMENT_NAMING::slot:
                    look.attachment += slotName;
                    break;
                case ATTACHMENT_NAMING::suffix:
                    look.attachment += textOf(designer.attachmentsSuffix, category);
                    break;
            }
        }
        applyOthers(designer, worn, look);
        looks.push_back(std::move(look));
    }
    return looks;
}

}  // namespace vandrel
