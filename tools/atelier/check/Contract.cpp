#include "atelier/check/Contract.h"

#include "atelier/check/BundleIndex.h"
#include "atelier/recipes/readRecipe.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <functional>

namespace atelier {
namespace {

using Json = nlohmann::json;

class Check {
public:
    explicit Check(const BundleIndex& bundle) : _bundle(bundle) {}

    void skeletons(const Json& section) {
        forEachEntry(section, [&](const std::string& name, const Json& entry) { skeleton(name, entry); });
    }

    void files(const Json& contract) {
        forEachEntry(contract["images"], [&](const std::string& name, const Json&) {
            if (!_bundle.hasPicture(name)) report(name);
        });
        forEachEntry(contract["atlases"], [&](const std::string& name, const Json& entry) {
            const std::string format = _bundle.formatOf(name);
            if (format.empty())
                report(name);
            else if (entry["format"] != format)
                report(name, "must hold " + entry["format"].get<std::string>());
        });
        for (const char* kind : {"particles", "sounds", "fonts"}) {
            forEachEntry(contract[kind], [&](const std::string& name, const Json&) {
                if (!_bundle.hasFile(name)) report(name);
            });
        }
        forEachEntry(contract["frame_animations"],
                     [&](const std::string& name, const Json& entry) { frameAnimation(name, entry); });
    }

    std::vector<std::string> take() { return std::move(_missing); }

private:
    void report(const std::string& file, const std::string& what = "") {
        _missing.push_back(what.empty() ? file : file + ": " + what);
    }

    void skeleton(const std::string& name, const Json& wanted) {
        const auto skeleton = _bundle.readJson(name);
        if (!skeleton) return report(name);
        const Json& skins = (*skeleton)["skins"];
        for (const auto& [animation, text] : wanted["animations"].items()) {
            if (!(*skeleton)["animations"].contains(animation)) report(name, "animation " + animation);
        }
        for (const Json& skin : wanted.value("skins", Json::array())) {
            if (!skins.contains(skin)) report(name, "skin " + skin.get<std::string>());
        }
        const Json slots = wanted.value("slots", Json::object());
        for (const auto& [slot, text] : slots.items()) {
            const bool isText = text.get<std::string>().starts_with("text");
            if (isText ? !hasTextSlot(*skeleton, slot) : !hasSlot(*skeleton, slot))
                report(name, "slot " + slot);
        }
        const Json attachments = wanted.value("attachments", Json::object());
        for (const auto& entry : attachments.items()) {
            const std::string& slot = entry.key();
            const Json& attachment = entry.value();
            const bool isThere = std::any_of(skins.begin(), skins.end(), [&](const Json& skin) {
                return skin.contains(slot) && skin[slot].contains(attachment);
            });
            if (!isThere) report(name, "attachment " + attachment.get<std::string>() + " on slot " + slot);
        }
        pictures(name, skins, wanted.value("atlas", ""));
    }

    static bool hasSlot(const Json& skeleton, const std::string& slot) {
        return std::any_of(skeleton["slots"].begin(), skeleton["slots"].end(),
                           [&](const Json& entry) { return entry["name"] == slot; });
    }

    // Text slots carry their tag in the name, between "_text-" or "_text_" and their measures.
    static bool hasTextSlot(const Json& skeleton, const std::string& tag) {
        return std::any_of(skeleton["slots"].begin(), skeleton["slots"].end(), [&](const Json& entry) {
            const std::string slot = entry["name"];
            if (!slot.starts_with("_text-" + tag) && !slot.starts_with("_text_" + tag)) return false;
            const size_t end = 6 + tag.size();
            return end == slot.size() || slot[end] == '[' || slot[end] == '-';
        });
    }

    // Whatever the skeleton itself wants to draw must be there too.
    void pictures(const std::string& name, const Json& skins, const std::string& atlas) {
        std::set<std::string> lost;
        for (const Json& skin : skins) {
            for (const auto& [slot, attachments] : skin.items()) {
                if (slot.starts_with("_text")) continue;
                for (const auto& [key, attachment] : attachments.items()) {
                    const std::string picture = attachment.value("name", key);
                    const bool isThere = atlas.empty() ? _bundle.hasPicture(picture + ".png")
                                                       : _bundle.hasRegion(atlas, picture);
                    if (!isThere) lost.insert(picture);
                }
            }
        }
        for (const std::string& picture : lost) report(name, "picture " + picture);
    }

    void frameAnimation(const std::string& name, const Json& wanted) {
        const auto file = _bundle.readJson(name);
        if (!file) return report(name);
        for (const Json& animation : wanted["animations"]) {
            const bool isThere = std::any_of(file->begin(), file->end(), [&](const Json& entry) {
                return entry.contains("meta") && animation == entry["meta"].value("name", "");
            });
            if (!isThere) report(name, "animation " + animation.get<std::string>());
        }
        std::set<std::string> lost;
        for (const Json& entry : *file) {
            for (const Json& part : wanted["parts"]) {
                for (const std::string& picture : framesOf(entry["animation"], part)) {
                    if (!_bundle.hasPicture(picture)) lost.insert(picture);
                }
            }
        }
        for (const std::string& picture : lost) report(name, "picture " + picture);
    }

    static std::vector<std::string> framesOf(const Json& animation, const std::string& part) {
        std::vector<std::string> pictures;
        for (const Json& frame : animation.value("frames", Json::array()))
            pictures.push_back(frame["texture"]);
        if (!animation.contains("frame_data")) return pictures;
        const Json& data = animation["frame_data"];
        const int increment = data["increment"], last = data["last"];
        for (int i = data["first"]; increment > 0 ? i <= last : i >= last; i += increment) {
            std::string index = std::to_string(i), picture = data["texture"];
            index.insert(0, std::max(0, data["digits"].get<int>() - int(index.size())), '0');
            for (const auto& [mark, word] : {std::pair{"${index}", index}, std::pair{"${part}", part}}) {
                const size_t at = picture.find(mark);
                if (at != std::string::npos) picture.replace(at, std::string(mark).size(), word);
            }
            pictures.push_back(picture);
        }
        return pictures;
    }

    const BundleIndex& _bundle;
    std::vector<std::string> _missing;
};

}  // namespace

void forEachEntry(const Json& section, const std::function<void(const std::string&, const Json&)>& visit) {
    for (const auto& [name, entry] : section.items()) {
        if (!entry.contains("each")) {
            visit(name, entry);
        } else if (entry["each"].is_array()) {
            for (const Json& word : entry["each"]) {
                std::string member = name;
                visit(member.replace(member.find("{}"), 2, word.get<std::string>()), entry);
            }
        } else {
            for (const auto& [member, own] : entry["each"].items()) {
                Json whole = entry;
                whole.erase("each");
                whole.merge_patch(own);
                visit(member, whole);
            }
        }
    }
}

/// Screens are drawn from layouts: that is the file to mend.
static std::string withLayout(std::string line, const std::filesystem::path& art) {
    const std::string skeleton = line.substr(0, line.find(".json"));
    const std::filesystem::path layout = art / (skeleton + ".layout");
    return std::filesystem::exists(layout) ? line + " (" + layout.string() + ")" : line;
}

std::vector<std::string> findMissing(const std::filesystem::path& contract,
                                     const std::filesystem::path& bundle) {
    const BundleIndex index(bundle);
    Check check(index);
    check.skeletons(readRecipe(contract / "skeletons.json"));
    check.files(readRecipe(contract / "files.json"));
    std::vector<std::string> missing = check.take();
    for (std::string& line : missing) line = withLayout(std::move(line), contract.parent_path());
    return missing;
}

}  // namespace atelier
