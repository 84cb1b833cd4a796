#include "vandrel/ui/avatar/attachments.h"

#include <gtest/gtest.h>

namespace vandrel {
namespace {

TEST(Attachments, AreNamedByPartPhysiqueAndWhatCoversThem) {
    DesignerTables designer;
    designer.attachmentsPaths = {{"shirt", "P/"},  {"hat", "H/"},   {"eyes", "E/"},    {"eyes_closed", "C/"},
                                 {"tights", "T/"}, {"scarf", "S/"}, {"physique", "B/"}};
    designer.attachmentsSuffix = {{"eyes_closed", "closed"}};
    designer.skinSlots = {{"shirt", {"shirt", "sleeve"}}, {"hat", {"hat"}},      {"eyes", {"eyes"}},
                          {"eyes_closed", {"lids"}},      {"tights", {"trim"}},  {"scarf", {"scarf"}},
                          {"physique", {"head"}},         {"shadow", {"shadow"}}};
    designer.forcedAttachments = {
        {"physique", {.affectedAttachments = {"scarf"}, .images = {}, .suffix = {{"skinny", "_skinny"}}}},
        {"scarf", {.affectedAttachments = {"trim"}, .images = {{"sash", "general/empty"}}, .suffix = {}}}};

    struct Case {
        const char *name, *category, *part;
        WornParts worn;
        std::vector<SlotLook> looks;
    };
    const Case cases[] = {
        {"clothes are cut for the physique",
         "shirt",
         "top_05",
         {{"physique", "skinny"}},
         {{"shirt", "P/top_05_skinny_shirt"}, {"sleeve", "P/top_05_skinny_sleeve"}}},
        {"hats fit everybody", "hat", "hat_01", {{"physique", "skinny"}}, {{"hat", "H/hat_01_hat"}}},
        {"eyes are one picture", "eyes", "eyes_02", {}, {{"eyes", "E/eyes_02_"}}},
        {"lids", "eyes_closed", "normal", {}, {{"lids", "C/normal_closed"}}},
        {"a body", "physique", "curvy", {{"physique", "curvy"}}, {{"head", "B/curvy_head"}}},
        {"a scarf is cut, too",
         "scarf",
         "sash",
         {{"physique", "skinny"}},
         {{"scarf", "S/sash_scarf_skinny"}}},
        {"a sash hides the trim",
         "tights",
         "top_05",
         {{"physique", "normal"}, {"scarf", "sash"}},
         {{"trim", "general/empty"}}},
        {"without a part nothing changes", "hat", "", {}, {}},
        {"a category of no known kind dresses nothing", "shadow", "dark", {}, {}},
    };
    for (const Case& c : cases) EXPECT_EQ(looksOf(designer, c.worn, c.category, c.part), c.looks) << c.name;
}

}  // namespace
}  // namespace vandrel
