#pragma once

#include "first_hour/GameRun.h"
#include "missions/Driver.h"
#include "quarlo/ui/Window.h"
#include "vandrel/tutorial/Step.h"

#include <initializer_list>
#include <memory>
#include <optional>
#include <set>
#include <string>

/// Plays the first hour by touches alone: reads what the helper says, touches what the arrows point at, and
/// answers what comes up.
class NewPlayer {
public:
    explicit NewPlayer(GameRun& game) : _game(game) {}

    /// Of the tutorial's steps: "ftue_3 17". Empty when it is over.
    [[nodiscard]] static std::string place();
    /// Whether the arrow stands on the screen, close to its house where it points at one, and the helper, her
    /// bubble and her button whole, no word under a notch, and they hide nothing that it points at.
    [[nodiscard]] bool seesAll() const;
    /// One thing, and the time that it takes a player. false when there was nothing to do but wait.
    bool act();

    /// Seconds to read what the helper says at a time; a spread of the magazine takes twice as long.
    double reading = 2;
    /// Of her texts so far.
    [[nodiscard]] int getPagesRead() const { return _pagesRead; }

    void tap(pelk::Vec2 place);
    /// A button of a screen, by the global id of its element; false when there is none or it may not be
    /// touched.
    bool tapSlot(const std::string& globalId, const std::string& slot);
    /// Whatever covers the town or keeps its houses from answering, by its cross; false when nothing can be
    /// closed.
    bool close();

private:
    void drag(pelk::Vec2 from, pelk::Vec2 to);
    /// Along the streets of a direction.
    void swipe(int direction);
    /// The first of these that the open popup has.
    bool tapPopup(std::initializer_list<const char*> slots);
    bool closeWindow();
    bool leaveMarket();
    bool closeMagazine();
    bool tidyUp();
    bool read();
    bool tapIn(const quarlo::Window* shown, std::initializer_list<const char*> slots);
    bool claim();
    bool deselect();
    bool placeStructure();
    bool tapTarget(const vandrel::Step& step);
    void tapHouse(quarlo::Cell cell);
    bool tapMap(const vandrel::Step& step);
    bool look(quarlo::Cell cell);
    bool upgradeHouses(const pelk::Json& task);
    bool driveParade();
    bool steerToHouses(const vandrel::Flotilla& flotilla);
    bool fillLineUp();
    bool openMagazine();

    GameRun& _game;
    std::weak_ptr<const void> _bubble;  // that was read last
    std::set<const void*> _spreads;     // of the magazine, that were read
    int _pagesRead = 0;
    std::optional<vandrel::Driver> _driver;  // through a mission of the book
    std::string _lastPlace;
    double _since = 0;  // when the player came there
    double _tidied = 0;
    std::size_t _taps = 0;  // there, on what the arrow points at
    int _tries = 0;         // there, to tap a house
};
