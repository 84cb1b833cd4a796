#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/ui/hud/book/BookChapterScrollAdapter.h"
#include "vandrel/ui/hud/book/Bookmarks.h"
#include "vandrel/ui/hud/book/MissingBuildings.h"
#include "vandrel/ui/hud/book/TurningPages.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class HudController;
class ParadeController;

/// The magazine over the city. Its pages turn, and the story on them leads into a parade.
class BookScreen : public quarlo::Window,
                   public quarlo::EventHandler,
                   public Updated,
                   public std::enable_shared_from_this<BookScreen> {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.book.BookScreen";

    BookScreen(HudController& hud, ParadeController& parade);
    ~BookScreen() override;

    /// The first time after a load it lies closed and opens before the player's eyes.
    enum class Cover { allowed, none };
    void open(Cover cover = Cover::allowed);
    void close();
    /// Whether it is open and takes touches.
    [[nodiscard]] bool isShowing() const { return _isOpen; }
    /// Turns to a chapter that is open and isn't on the pages yet.
    void turnTo(int chapter);
    /// Leads into the parade, or to the buildings that it needs and that don't stand yet. A mission under
    /// test has no chapter.
    void play(const BookMission& mission, std::optional<int> chapter = {});
    /// Closes the book and lets the player choose floats for the parade, whatever stands in the city.
    void startMission(const BookMission& mission, std::optional<int> chapter);
    /// The row of chapters below the magazine, when it doesn't show yet.
    void showBottomRow();
    /// After a chapter was opened or won: tells how far the player has read.
    void updateProgressIndicator();

    // What the tutorial does to it. Functions, texts and buttons are the normal ones again at every opening
    // and after every turn of a page.

    void setBookTexts(std::vector<Book::PageText> texts);
    void setBookAnim(std::vector<Book::PageAnimation> animations);
    void forceSetMissionDone(bool done);
    /// Without a function the start button closes the book.
    void setStartButtonFunction(std::function<void()> function);
    void setStartButtonText(const std::string& key, const std::string& text);
    void disableCloseButton();
    /// The cover is seen again next time.
    void resetBookOpenStatus() { _coverSeenOf.reset(); }

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;
    void update(double seconds) override;
    /// A city was loaded, and the book belongs to its player; or friends have arrived.
    void handleEvent(const quarlo::Event& event) override;

private:
    void makeView();
    template <const char* const&... news>
    void tell() const;
    void openPages();
    void startTurn(int chapter);
    void turnPage();
    void endTurn();
    void advance();
    void start();
    [[nodiscard]] bool isWon() const;
    [[nodiscard]] bool isBuildingMissing() const;
    void prepare();
    void readAhead();
    void resetButtons();
    void showButtons();
    void refresh();
    void applyTutorial() const;
    void applyTexts() const;
    enum class Pages { all, lying };
    void applyAnimations(Pages pages) const;
    void showCard(const quarlo::Touch& touch);

    ParadeController& _parade;
    std::weak_ptr<Book> _coverSeenOf;
    Cover _cover = Cover::allowed;
    bool _isOpen = false;

    std::shared_ptr<pelk::Texture> _picture, _nextPicture;  // of the pages, also before they are seen

    // While it shows.
    std::shared_ptr<pelk::Layer> _layer;
    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _back, _progress, _start, _next, _cancel, _card;
    std::shared_ptr<quarlo::Scroll> _row;
    std::shared_ptr<BookChapterScrollAdapter> _chapters;
    std::unique_ptr<Bookmarks> _bookmarks;
    std::unique_ptr<TurningPages> _pages;
    std::optional<BookMission> _mission;
    std::function<void()> _startFunction;

    TurningPages::Shaders _shaders;
    MissingBuildings _missingBuildings;
    ServerListener _server;
    pelk::WhileAlive _whileAlive;
};
[[nodiscard]] BookScreen& bookScreen();

}  // namespace vandrel
