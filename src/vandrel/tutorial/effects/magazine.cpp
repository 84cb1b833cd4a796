#include "vandrel/tutorial/effects/magazine.h"

#include "vandrel/config/reading/TableRow.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/hud/book/BookScreen.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

struct ClosingAtEnd : StepEffect {
    ~ClosingAtEnd() override { bookScreen().close(); }
};

std::vector<Book::PageAnimation> animationsOf(const MagazineSettings& settings) {
    std::vector<Book::PageAnimation> animations;
    for (const MagazineSettings::Animation& page : settings.animations) {
        animations.push_back({.side = page.side,
                              .startAnimation = page.start,
                              .loop = page.loop,
                              .finishAnimation = page.finish,
                              .moving = page.moving});
    }
    return animations;
}

std::vector<Book::PageText> textsOf(const MagazineSettings& settings) {
    std::vector<Book::PageText> texts;
    for (const MagazineSettings::Text& page : settings.texts) {
        texts.push_back({.side = page.side,
                         .label = page.label,
                         .text = page.text.english,
                         .textKey = page.text.key,
                         .moving = page.moving});
    }
    return texts;
}

}  // namespace

static void readFields(TableRow& row, MagazineSettings::Animation& animation) {
    row.require({{"side", animation.side}, {"start_anim", animation.start}});
    row.read({{"moving", animation.moving}, {"loop", animation.loop}, {"finish_anim", animation.finish}});
}
static void readFields(TableRow& row, MagazineSettings::Text& text) {
    row.require({{"side", text.side}, {"label", text.label}, {"text", text.text}});
    row.read("moving", text.moving);
}

void readFields(TableRow& row, MagazineSettings& settings) {
    row.read({{"force_set_mission_done", settings.missionDone},
              {"advance_ftue_level", settings.advancesChapter},
              {"ftue_book_level_override", settings.chapter},
              {"reset_book_open_status", settings.showsCoverAgain},
              {"open_book", settings.opens},
              {"can_show_cover", settings.canShowCover},
              {"close_book_on_finish", settings.closesOnFinish},
              {"close_book", settings.closes},
              {"book_anim", settings.animations},
              {"book_text", settings.texts},
              {"close_book_on_start_button", settings.startCloses},
              {"disable_book_close_button", settings.hidesCloseButton},
              {"mission_start_button_text", settings.startText}});
}

StepEffectPointer turnPages(const MagazineSettings& settings) {
    if (settings.advancesChapter) getBook().advanceFTUELevel();
    if (settings.chapter) getBook().advanceFTUELevel(settings.chapter);

    BookScreen& screen = bookScreen();
    if (settings.missionDone) screen.forceSetMissionDone(*settings.missionDone);
    if (settings.showsCoverAgain) screen.resetBookOpenStatus();
    if (settings.opens) {
        screen.open(settings.canShowCover ? BookScreen::Cover::allowed : BookScreen::Cover::none);
    } else if (settings.closes) {
        screen.close();
    }
    if (!settings.animations.empty()) screen.setBookAnim(animationsOf(settings));
    if (!settings.texts.empty()) screen.setBookTexts(textsOf(settings));
    if (settings.startCloses) screen.setStartButtonFunction(nullptr);
    if (settings.hidesCloseButton) screen.disableCloseButton();
    if (settings.startText) screen.setStartButtonText(settings.startText->key, settings.startText->english);
    return settings.opens && settings.closesOnFinish ? std::make_unique<ClosingAtEnd>() : nullptr;
}

}  // namespace vandrel
