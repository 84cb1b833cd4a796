#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/text/TextBox.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// Coins that fly into the purse whenever the player wins some, from the house or gift that paid them. What
/// is won while something covers the purse comes as soon as it can be seen.
class CoinFlights : public quarlo::EventHandler {
public:
    /// `findPurse` tells where the purse's coin lies on the layer, as long as the player sees it.
    CoinFlights(std::shared_ptr<pelk::Layer> layer, std::function<std::optional<pelk::Vec2>()> findPurse);
    ~CoinFlights() override;

    /// Coins that the player owns but hasn't seen in the purse yet.
    [[nodiscard]] double getExpected() const;
    /// After each change of that.
    std::function<void()> onChange = [] {};
    /// A screen that told of coins closes: those that wait for the purse leave from there, a place in the
    /// window.
    void leaveFrom(pelk::Vec2 place);

    void handleEvent(const quarlo::Event& event) override;

private:
    struct Flight {
        pelk::Vec2 from;
        double coins = 0;
        double time = 0;
        int arrived = 0;
    };

    void send(pelk::Vec2 from, double coins);
    void step(double seconds);
    void draw(pelk::Painter& painter) const;
    void drawCoin(pelk::Painter& painter, const Flight& flight, double time) const;

    std::shared_ptr<pelk::Layer> _layer;
    std::function<std::optional<pelk::Vec2>()> _findPurse;
    std::shared_ptr<pelk::Deck> _coin, _trail;
    pelk::Prop _air;
    pelk::TextBox _sum;  ///< stands under the purse until the last coin has come

    double _waiting = 0;  ///< coins won while the purse was covered
    pelk::Vec2 _waitingAt;
    double _purseSeen = 0;  ///< seconds for which nothing has covered it
    std::vector<Flight> _flights;
    double _sinceArrival = 1;
    pelk::Vec2 _purse;
    quarlo::GameLoop _loop;  ///< runs only while coins are on their way
};

}  // namespace vandrel
