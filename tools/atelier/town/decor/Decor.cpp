/*
 * Turns the "kind" string of a decor recipe into a finished Puppet. A static table maps each
 * string to a maker with one common signature, and small adapters fit factories that take no
 * argument, a SpanPart or a ShellUse into it. A call checks the recipe's keys against one list,
 * looks the maker up and runs it at once with the name and the recipe.
 */
#include "atelier/town/decor/Decor.h"

#include "atelier/draw/ColourNames.h"
#include "atelier/recipes/words.h"
#include "atelier/town/building/emptyLots.h"
#include "atelier/town/decor/company.h"
#include "atelier/town/decor/flags.h"
#include "atelier/town/decor/greenery.h"
#include "atelier/town/decor/overstreet.h"
#include "atelier/town/decor/stands.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <map>

namespace atelier {

Puppet decorPuppet(const std::string& name, const nlohmann::json& recipe) {
    using Json = nlohmann::json;
    using Maker = std::function<Puppet(const std::string&, const Json&)>;
    // The adapters capture by value because their closures live on in the static table, after the
    // locals of the first call are gone.
    const auto plain = [](Puppet (*make)()) {
        return [make](const std::string&, const Json&) { return make(); };
    };
    const auto span = [](Puppet (*make)(SpanPart), SpanPart part) {
        return [=](const std::string&, const Json&) { return make(part); };
    };
    const auto shell = [](ShellUse use) {
        return [use](const std::string&, const Json& json) { return greyShell(use, json.at("cells")); };
    };
    static const std::map<std::string, Maker> makers = {
        {"building site", plain(constructionSite)},
        {"grey home", shell(ShellUse::home)},
        {"grey venue", shell(ShellUse::venue)},
        {"bushes", plain(bushes)},
        {"trees", plain(trees)},
        {"lamp posts", plain(lampPosts)},
        {"flags", plain(flagPole)},
        {"bench", plain(chatBench)},
        {"band", plain(streetBand)},
        {"photo booth", plain(photoBooth)},
        {"stand",
         [](const std::string& name, const Json& json) {
             // The first two colours are read and a third would be ignored; with fewer than two,
             // at() throws.
             const auto& colours = json.at("colours");
             return stand(name, {colourNamed(colours.at(0)), colourNamed(colours.at(1)), json.at("goods")});
         }},
        {"banners, back", span(banners, SpanPart::back)},
        {"banners, front", span(banners, SpanPart::front)},
        {"banners, top", span(banners, SpanPart::top)},
        {"led garlands", plain(ledGarlands)},
        {"billboards, back", span(billboards, SpanPart::back)},
        {"billboards, front", span(billboards, SpanPart::front)},
        {"billboards, top", span(billboards, SpanPart::top)},
        {"billboards, overlay", plain(billboardOverlay)},
        {"billboards, preview", plain(billboardPreview)},
        {"billboards, preview overlay", plain(billboardPreviewOverlay)},
    };
    // One list serves all kinds, so "goods" on a bench is on it too, although plain makers ignore
    // the recipe.
    allowOnly(recipe, {"kind", "colours", "goods", "cells"});
    return choose(makers, recipe.at("kind"), "kind of decor")(name, recipe);
}

}  // namespace atelier
