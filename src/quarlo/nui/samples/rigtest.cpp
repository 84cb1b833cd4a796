/*
 * Shows one large rig with a row of buttons that play, dress and question it. The settings are put
 * together first, with a second rig nested in a slot of the main one; create() then makes the
 * panel, and the callbacks are attached to the RigObject that it holds. Counters and positions
 * live inside the callbacks, so each sample that is built has its own.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/rig/RigObject.h"
#include "quarlo/shaders/GrayscaleShader.h"

#include <array>
#include <cstdio>

namespace quarlo::nui::samples {
namespace {

// Shared by the main rig and by the one nested in it, as figure() gives it to both.
const std::vector<RigTrack> idle = {{.animation = "idle"},         {.animation = "animated_text"},
                                    {.animation = "ffd"},          {.animation = "rgba_mixed_1"},
                                    {.animation = "rgba_mixed_2"}, {.animation = "rgba_single"}};

RigSettings figure(double scale, RigExtras extras) {
    // Replaces whatever the caller put under "idle"; the other tracks stay as they were given.
    extras.tracks["idle"] = idle;
    return {.file = "ui_test.json",
            .atlas = "debug_spritesheet.atlas",
            .runtime = RigRuntime::extended,
            .scale = scale,
            .extras = std::move(extras)};
}

std::shared_ptr<RigSettings> settings() {
    const auto grayscale = grayscaleShader().getShader();
    // Two rigs from the same file and atlas: the outer at 0.7 with show and hide tracks, and one
    // at 2 for its insert slot, which has the idle tracks alone. The one grayscale shader serves
    // both the title and the nested rig.
    return rig(figure(
        0.7, {.tracks = {{"show", {{.animation = "appear", .setup = true}}},
                         {"hide", {{.animation = "disappear"}}}},
              .tags = {{"TITLE",
                        {.string = tr("RIGTEST_LOCALIZATION", "Localized Title"),
                         .scale = {3, 1},
                         .shader = grayscale,
                         .debug = true}}},
              .attachments = {{.slot = "slot_prop_rig_insert", .prop = rig(figure(2, {.shader = grayscale}))},
                              {.slot = "slot_prop_image_replacement", .prop = "debug_img.png"}},
              .touch = {{.slot = "button_click",
                         .alpha = {"button_additive"},
                         .expand = {"button_additive", "green_left", "green_right", "green_middle",
                                    "_text_BUTTON[fs_42]"},
                         .shrink = {"button_icon"},
                         .expandValue = 0.5,
                         .sounds = {"click"}}},
              .defaultShow = true,
              .defaultHide = true}));
}

// No two neighbours are alike, not even the last and the first, so each tap changes the skin. One
// round takes in all six changes between two different skins, such as "default" to "skin_02" and
// back.
constexpr std::array skins = {"default", "skin_01", "skin_02", "default", "skin_02", "skin_01",
                              "default", "skin_01", "skin_02", "skin_01", "skin_02"};
constexpr std::array mixes = {"animation_mixing_scaling_1", "animation_mixing_scaling_2",
                              "animation_mixing_translation_x_1", "animation_mixing_translation_x_2",
                              "animation_mixing_translation_y"};
// Used for playing and for fading alike, so that the fades apply to the track on which the mixes
// run.
constexpr std::size_t mixTrack = 9;

void report(RigObject& rig) {
    const pelk::SkeletonProp& prop = rig.prop();
    // Without a model there is no slot, and without a slot no attachment, so the answer ends up as
    // an empty name. The test below asks whether a slot was found, so index 0 counts as found.
    const auto slot =
        prop.getModel() ? prop.getModel()->data()->findSlotIndex("button_additive") : std::nullopt;
    const auto* attachment = slot ? prop.attachmentOn(*slot) : nullptr;
    const auto yesNo = [](bool yes) { return std::string(yes ? "true" : "false"); };
    // The questions count tracks from 1, the calls from 0.
    const std::pair<const char*, std::string> answers[] = {
        {"has animation \"animated_text\"?", yesNo(rig.hasAnimation("animated_text"))},
        {"has animation \"none_animated_text\"?", yesNo(rig.hasAnimation("none_animated_text"))},
        {"current animation on track 1:", prop.getCurrentAnimation(0)},
        {"current animation on track 2:", prop.getCurrentAnimation(1)},
        {"attachment name for slot:", attachment ? attachment->name : ""}};
    for (const auto& [question, answer] : answers) std::printf("%s\t%s\n", question, answer.c_str());
}

}  // namespace

std::shared_ptr<Panel> rigtest() {
    PanelDescription row = buttons({"show", "hide", "skin", "mix", "query"});
    row.align = Align::Top;
    const auto sample = create(
        {.scaler = Scaler::UI,
         .size = ScreenSize,
         .children = {
             row,
             {.debug = true,
              .children = {
                  {.id = "main", .flags = Flags::TouchBlock, .size = ScreenSize, .rig = settings()}}}}});
    // Lives in the sample, as all that is called there.
    RigObject& rig = *sample->find("main")->getRig();
    rig.setString("ANIMATED_TEXT", "!!! ANIMATED_TEXT !!!");
    // The count is kept in the callback and raised before it is shown, so the first tap writes
    // "1".
    rig.onTap("button_click", "", [&rig, taps = 0](const std::shared_ptr<Touch>&) mutable {
        rig.setString("BUTTON", std::to_string(++taps));
        return true;
    });

    onTap(*sample, "show", [&rig](Panel&) { rig.show(); });
    onTap(*sample, "hide", [&rig](Panel&) { rig.hide(); });
    // Steps before it sets: the first tap gives skins[1], and the eleventh comes back to skins[0].
    onTap(*sample, "skin", [&rig, place = std::size_t{0}](Panel& all) mutable {
        place = (place + 1) % skins.size();
        rig.setSkin(skins[place]);
        all.find("skin")->getDebug()->setText("skin: " + std::string(skins[place]));
    });
    // Plays before it steps. The first tap plays mixes[0] and sets the fade from there to
    // mixes[1], so it is in place when the second tap asks for that one. The fifth sets the fade
    // from mixes[4] back to mixes[0].
    onTap(*sample, "mix", [&rig, place = std::size_t{0}](Panel&) mutable {
        const char* played = mixes[place];
        rig.setAnimation(played, Playing::inLoop, {}, mixTrack);
        place = (place + 1) % mixes.size();
        (void)rig.prop().setFade(played, mixes[place], 1, mixTrack);
    });
    onTap(*sample, "query", [&rig](Panel&) { report(rig); });
    return sample;
}

}  // namespace quarlo::nui::samples
