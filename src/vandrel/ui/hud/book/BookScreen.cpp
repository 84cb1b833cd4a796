#include "vandrel/ui/hud/book/BookScreen.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"
#include "vandrel/ui/hud/book/bookSize.h"
#include "vandrel/ui/hud/book/leaderboard.h"
#include "vandrel/ui/hud/book/storyMission.h"
#include "vandrel/ui/hud/parade/ParadeController.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// How far the chapter row begins above the lower edge of a screen that is twice as high, in units.
constexpr double rowHeightFromBelow = 935;
constexpr double rowPixels = 140;
// Of a place in the list of what one unlocks, in units of the magazine.
constexpr double unlockWidth = 190, unlockHeight = 200;

const char* const startTag = "BTN_START";

LocalizedString startText() { return tr("START_CHAPTER_MISSION", "Start!"); }

enum class Label { start, none };
UIDescription button(const char* id, const char* globalId, const char* slot, Label label) {
    RigSettings settings{.file = "ui/magazine/magazine_" + std::string(id).substr(7) + "_button.json",
                         .scale = bookScale(),
                         .animations = {{"show", "appear"}, {"idle", "idle"}},
                         .highlighting = {pressable(slot, {std::string(slot) + "_icon"})}};
    if (label == Label::start) {
        settings.strings = {{startTag, startText()}};
        settings.animations["hide"] = "disappear";
    }
    return {.id = id,
            .globalId = globalId,
            .position = {center, center},
            .depth = 1500,
            .method = UI_METHOD,
            .comesAndGoes = true,
            .rig = rig(std::move(settings))};
}

UIDescription layout() {
    const pelk::Size screen = renderService().getWindowSize();
    const double rowTop = screen.height * 1.5 - unpacker().unpack(UI_METHOD, rowHeightFromBelow);
    return {.id = "magazine",
            .globalId = "vandrel_book",
            .size = screen,
            .children = {
                {.id = "magazine_back",
                 .position = {center, center},
                 .method = UI_METHOD,
                 .rig = rig({.file = "ui/magazine/magazine_bg.json", .scale = bookScale()})},
                {.id = "magazine_back_string",
                 .position = {center, bottom},
                 .depth = 1000,
                 .method = UI_METHOD,
                 .rig = rig({.file = "ui/magazine/magazine_bg_string.json",
                             .scale = bookScale(),
                             .strings = {{"STORY_NUMBER_OUT_OF_MAX_NUMBER", ""}}})},
                {.id = "bottom_row",
                 .position = {0.0, rowTop},
                 .size = {screen.width, rowPixels},
                 .depth = 1000,
                 .scroll = ScrollSettings{.clipping = false}},
                button("button_start", "book_mission_start_button", "parade", Label::start),
                button("button_next", "book_mission_next_button", "next", Label::start),
                button("button_cancel", "", "cancel", Label::none),
                screenTint(),
            }};
}

void setShown(UIElement& element, bool isShown) {
    element.setVisible(isShown);
    isShown ? element.show(element.getParent()->getLayer()) : element.hide();
}

void setActive(Rig& button, bool isActive) {
    button.setShader(isActive ? nullptr : uiGrayscaleShader().getShader());
}

}  // namespace

BookScreen::BookScreen(HudController& hud, ParadeController& parade) : _parade(parade) {
    hud.neighbours.openBook = _parade.reopenBook = _whileAlive([this] { open(); });
    _server.on(ServerEvents::SCORES, [this](const pelk::Json& answer) {
        if (isGuesting()) return;
        onScoresUpdated(answer);
        if (_pages) _pages->spread().showScores();
    });
    events().addEventHandler(*this, {GameEvents::STARTUP, FriendManager::FRIENDS_REFRESH});
}

// A book that is still open ends with the stack of windows, after the HUD.
BookScreen::~BookScreen() = default;

void BookScreen::handleEvent(const Event& event) {
    if (event != FriendManager::FRIENDS_REFRESH) return readAhead();
    if (!isGuesting()) askForScores();
}

// Opening and closing

void BookScreen::open(Cover cover) {
    if (_view) return;
    _cover = cover;
    getWindowController().push(shared_from_this());
}

void BookScreen::close() { getWindowController().remove(*this); }

void BookScreen::makeView() {
    _view = UIFactory().createUI(layout());
    _view->setOwner(weak_from_this());
    _back = _view->getElementById<Rig>("magazine_back");
    _progress = _view->getElementById<Rig>("magazine_back_string");
    _start = _view->getElementById<Rig>("button_start");
    _next = _view->getElementById<Rig>("button_next");
    _cancel = _view->getElementById<Rig>("button_cancel");
    _row = _view->getElementById<Scroll>("bottom_row");
    for (UIElement* element :
         std::initializer_list<UIElement*>{_start.get(), _next.get(), _cancel.get(), _row.get()}) {
        element->setVisible(false);
    }
    _chapters = std::make_shared<BookChapterScrollAdapter>([this](int chapter) { turnTo(chapter); });
    _chapters->initialize(_layer);
    _row->setAdapter(_chapters);
    _bookmarks = std::make_unique<Bookmarks>(_view);

    _start->onTap("parade", [this] {
        const auto startFunction = _startFunction;  // which may put another one in its place
        if (!isWon() || isBuildingMissing()) startFunction();
    });
    _next->onTap("next", [this] { advance(); });
    _cancel->onTap("cancel", [this] {
        if (!_pages->isTurning()) close();
    });
}

void BookScreen::show(std::shared_ptr<pelk::Layer> layer) {
    _layer = std::move(layer);
    gameController().stopRenderingAndObjects();
    _missingBuildings.hide();
    getBook().clampCurrentChapter();
    makeView();
    _view->show(_layer);
    _pages = std::make_unique<TurningPages>(_layer, _shaders, getBook().getDesiredChapter());
    prepare();
    refresh();
    audioService().playSound("magazine_open");
    const bool isClosed = _cover == Cover::allowed && _coverSeenOf.lock() != gameController().getBook();
    if (isClosed) {
        _coverSeenOf = gameController().getBook();
        _pages->slideIn(_back, [this] {
            turnPage();
            tell<Book::EVENTS::CoverOpened>();
        });
        applyTutorial();
        tell<Book::EVENTS::StartOpenBook>();
    } else {
        _pages->lieOpen();
        openPages();
        tell<Book::EVENTS::StartOpenBook, Book::EVENTS::OpenBook>();
    }
}

/// Whoever hears of it may close the book.
template <const char* const&... news>
void BookScreen::tell() const {
    const auto view = _view;
    ((view == _view ? events().fire(EventOf<Book, news>{getBook()}) : void()), ...);
}

void BookScreen::hide() {
    if (!_view) return;
    gameLoops().removeFastUIObject(*this);
    gameController().resumeRenderingAndObjects();
    getBook().clampCurrentChapter();
    _isOpen = false;
    if (const auto card = std::exchange(_card, nullptr)) card->hide();
    _view->hide();
    _pages.reset();
    _bookmarks.reset();
    _view.reset();
    events().fire(EventOf<Book, Book::EVENTS::CloseBook>{getBook()});
}

// Turning pages

void BookScreen::turnTo(int chapter) {
    if (!_isOpen || _pages->isTurning()) return;
    if (getBook().setDesiredChapter(chapter)) startTurn(chapter);
}

void BookScreen::startTurn(int chapter) {
    _pages->turnTo(chapter);
    resetButtons();
    setShown(*_cancel, true);
    _bookmarks->show(chapter);
    turnPage();
    refresh();
    // For the tutorial every page is a book of its own, which opens as the last one was left.
    if (!getBook().hasFinishedFTUELevels()) applyAnimations(Pages::lying);
    tell<Book::EVENTS::CloseBook, Book::EVENTS::StartOpenBook, Book::EVENTS::OpenBook>();
}

void BookScreen::turnPage() {
    setShown(*_start, false);
    setShown(*_next, false);
    gameLoops().addFastUIObject(*this);
    audioService().playSound("page_flip");
}

void BookScreen::update(double seconds) {
    if (_pages && _pages->update(seconds)) endTurn();
}

void BookScreen::endTurn() {
    gameLoops().removeFastUIObject(*this);
    prepare();
    if (_isOpen) {
        showButtons();
        events().fire(Book::EVENTS::PageFlipped);
    } else {  // it was the cover
        openPages();
        tell<Book::EVENTS::StartOpenBook, Book::EVENTS::OpenBook>();
        if (_isOpen) events().fire(Book::EVENTS::PageFlipped);
    }
}

void BookScreen::advance() {
    if (_pages->isTurning() || !getBook().isMissionDone()) return;
    getBook().advanceChapter();
    if (getBook().getDesiredChapter() != _pages->spread().chapter()) {
        startTurn(getBook().getDesiredChapter());
    } else {
        refresh();
    }
    events().fire(AdvancedChapter{playerLevel()});
}

// What the pages lead to

void BookScreen::openPages() {
    _isOpen = true;
    resetButtons();
    showBottomRow();
    setShown(*_cancel, true);
    showButtons();
    _bookmarks->show(_pages->spread().chapter());
    applyTutorial();
}

void BookScreen::showBottomRow() {
    if (_row && !_row->isShowing()) setShown(*_row, true);
}

/// Reads the picture of this page and of the next, so that the page can be turned at once.
void BookScreen::readAhead() {
    const int chapter = getBook().getDesiredChapter();
    _picture = readPictureAhead(chapter);
    _nextPicture = readPictureAhead(chapter + 1);
}

/// The chapter on the pages is the one that is played.
void BookScreen::prepare() {
    readAhead();
    const Chapter* chapter = getBook().getChapter(_pages->spread().chapter());
    _mission = missionOf(chapter);
    if (!chapter) return;
    for (const std::string& trigger : chapter->permanentTriggers) getPlayer().setPermanentTrigger(trigger);
}

void BookScreen::resetButtons() {
    _startFunction = [this] { start(); };
    _start->setString(startTag, startText());
}

void BookScreen::showButtons() {
    const bool isNewest = _pages->spread().chapter() == getBook().getCurrentChapterIndex();
    setShown(*_start, true);
    setShown(*_next, isNewest || !getBook().hasFinishedFTUELevels());
    refresh();
}

void BookScreen::updateProgressIndicator() {
    if (!_view) return;
    const std::vector<Chapter>& chapters = getBook().getChapterTable();
    _progress->setString(
        "STORY_NUMBER_OUT_OF_MAX_NUMBER",
        format(tr("BOOK_PROGRESS_INDICATOR", "Story ${currentChapterIdx} of ${totalChapters}"),
               {{"currentChapterIdx", getBook().getDesiredChapter()}, {"totalChapters", chapters.size()}}));
    if (_chapters->getElementCount() != chapters.size()) {
        _row->setCenterElements(!getBook().hasFinishedFTUELevels());
        _chapters->setElements(chapters);
    }
    _chapters->updateChapterStates();
}

void BookScreen::refresh() {
    updateProgressIndicator();
    const bool isTutorial = !getBook().hasFinishedFTUELevels();
    const bool isMissing = isBuildingMissing();
    const bool canAdvance = getBook().isMissionDone() && !isMissing;
    setActive(*_start, isMissing || ((isTutorial || _mission) && !isWon()));
    setActive(*_next, canAdvance);
    _next->setTouchable(canAdvance);
}

/// The next chapter waits to be opened from this one.
bool BookScreen::isWon() const {
    return getBook().isMissionDone() && _pages->spread().chapter() == getBook().getCurrentChapterIndex();
}

/// The button for the start leads to it then, also after the mission was won: the next chapter waits for it.
bool BookScreen::isBuildingMissing() const { return _mission && !checkMeetsCityRequirements(*_mission); }

void BookScreen::start() {
    if (!_mission) return;
    const BookMission mission = *_mission;
    play(mission, _pages->spread().chapter());
}

void BookScreen::play(const BookMission& mission, std::optional<int> chapter) {
    if (unfinishedBuildings(mission).empty()) return startMission(mission, chapter);
    close();
    _missingBuildings.showRequiredBuildingsPositionsOnMap(mission);
}

void BookScreen::startMission(const BookMission& mission, std::optional<int> chapter) {
    close();
    _parade.show(ParadeController::Mission{mission, chapter});
}

// The tutorial

void BookScreen::setBookTexts(std::vector<Book::PageText> texts) {
    getBook().setTexts(std::move(texts));
    if (_pages) applyTexts();
}

void BookScreen::setBookAnim(std::vector<Book::PageAnimation> animations) {
    getBook().setAnimations(std::move(animations));
    if (_pages) applyAnimations(Pages::all);
}

/// The tutorial's chapters look as it has left them.
void BookScreen::applyTutorial() const {
    if (getBook().hasFinishedFTUELevels()) return;
    applyAnimations(Pages::all);
    applyTexts();
}

void BookScreen::applyTexts() const {
    for (const Book::PageText& text : getBook().getTexts()) {
        Rig* page = _pages->findPage(text.side, text.moving);
        if (!page) continue;
        page->setString(text.label,
                        text.textKey.empty() ? LocalizedString(text.text) : tr(text.textKey, text.text));
    }
}

void BookScreen::applyAnimations(Pages pages) const {
    for (const Book::PageAnimation& animation : getBook().getAnimations()) {
        if (animation.moving && pages == Pages::lying) continue;
        Rig* page = _pages->findPage(animation.side, animation.moving);
        if (!page) continue;
        page->switchAnimation(animation.startAnimation, animation.loop ? Playing::inLoop : Playing::once, {},
                              animation.finishAnimation);
        page->forceUpdate();
    }
}

void BookScreen::forceSetMissionDone(bool done) {
    getBook().forceSetMissionDone(done);
    if (_isOpen) refresh();
}

void BookScreen::setStartButtonFunction(std::function<void()> function) {
    _startFunction = function ? std::move(function) : [this] { close(); };
}

void BookScreen::setStartButtonText(const std::string& key, const std::string& text) {
    if (_start) _start->setString(startTag, tr(key, text));
}

void BookScreen::disableCloseButton() {
    if (_cancel) setShown(*_cancel, false);
}

// Touches

bool BookScreen::handleTouch(const std::shared_ptr<Touch>& touch) {
    const bool isLift = touch->getType() == Touch::Type::up;
    if (isLift && _card) std::exchange(_card, nullptr)->hide();
    if (isLift && _bookmarks) _bookmarks->release();
    if (!_isOpen) return false;
    const auto view = _view;  // a button may close the book
    if (view->handleTouch(touch)) return true;
    if (touch->getType() == Touch::Type::down && !_pages->isTurning()) showCard(*touch);
    return _card != nullptr;
}

/// What a new thing is, for as long as the finger stays on it.
void BookScreen::showCard(const Touch& touch) {
    const pelk::Vec2 point = _layer->wndToWorld(touch.getScreenPosition());
    for (const Unlock& unlock : _pages->spread().unlocks()) {
        const pelk::Vec2 place{bookPixels(unlock.place.x), bookPixels(unlock.place.y)};
        if (std::abs(point.x - place.x) > bookPixels(unlockWidth) / 2 ||
            std::abs(point.y - place.y) > bookPixels(unlockHeight) / 2) {
            continue;
        }
        audioService().playSound("click");
        _card = UIFactory().createUI<Rig>(
            {.depth = TurningPages::priority,
             .method = "ui",
             .comesAndGoes = true,
             .rig = rig({.file = "ui/popups/tooltip.json",
                         .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}},
                         .strings = {{"NAME", unlock.name}, {"DESCRIPTION", unlock.description}}})});
        _card->show(_layer);
        _card->getTransformation().setLoc(place + pelk::Vec2{0, bookPixels(unlockHeight) / 2});
        return;
    }
}

}  // namespace vandrel
