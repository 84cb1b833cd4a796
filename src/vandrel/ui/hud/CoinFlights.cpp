#include "vandrel/ui/hud/CoinFlights.h"

#include "pelk/scene/Painter.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/map/GameObject.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/paintedPictures.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Wallet.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace vandrel {
namespace {

using pelk::Vec2;

// Seconds, and pixels of a screen 640 high.
constexpr int mostCoins = 10;
constexpr double between = 0.05, flight = 0.6, swell = 0.12, textStays = 0.5;
constexpr double startSize = 43, endSize = 28, underPurse = 46;
constexpr double aboveHud = 10000;
/// Seconds in which the next screen may follow the one before.
constexpr double untilNextScreen = 0.1;

double unit() {
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    return std::min(screen.height / 640, screen.width / 1136);
}

int countOf(double coins) { return std::clamp(static_cast<int>(coins / 10), 1, mostCoins); }
double lengthOf(double coins) { return flight + between * (countOf(coins) - 1); }

/// From the object's middle on the map to the layer of the screen; nothing when it is out of view.
std::optional<Vec2> placeOf(const std::shared_ptr<quarlo::Object>& source, const pelk::Layer& layer) {
    const auto object = std::dynamic_pointer_cast<quarlo::GameObject>(source);
    if (!object || object->isDestroyed()) return std::nullopt;
    Vec2 place = object->getProp().getWorldLoc();
    if (const auto house = std::dynamic_pointer_cast<quarlo::MapObject>(source))
        place.y += 90.0 * house->getVerticalSize();
    const Vec2 window = mapController().getMap().getObjectLayer()->worldToWnd(place);
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    if (!pelk::Rect{0, 0, screen.width, screen.height}.contains(window)) return std::nullopt;
    return layer.wndToWorld(window);
}

}  // namespace

CoinFlights::CoinFlights(std::shared_ptr<pelk::Layer> layer,
                         std::function<std::optional<pelk::Vec2>()> findPurse)
    : _layer(std::move(layer)), _findPurse(std::move(findPurse)) {
    constexpr pelk::Color gold{1, 0.8F, 0.18F, 1}, edge{0.25F, 0.16F, 0.31F, 1};
    constexpr double textSize = 26, edgeSize = 3;
    const std::string& font = quarlo::config().fonts["default"];
    _sum.setFont(quarlo::fontFactory().getFont(font, textSize * unit()));
    _sum.setupShadow(quarlo::fontFactory().getFont(font, textSize * unit(), edgeSize * unit()), edge, {});
    _sum.setTextSize(textSize * unit());
    _sum.setColor(gold);
    _sum.setRect(pelk::Rect::centered({300 * unit(), 40 * unit()}));
    _sum.setAlignment(pelk::HAlign::center, pelk::VAlign::center);
    _sum.setYFlip(true);
    _sum.setPriority(aboveHud + 1);
    _sum.setVisible(false);

    const pelk::Size screen = quarlo::renderService().getWindowSize();
    _air.setDeck(std::make_shared<pelk::CallbackDeck>(pelk::Rect::centered(screen),
                                                      [this](pelk::Painter& painter) { draw(painter); }));
    _air.setPriority(aboveHud);
    _air.setVisible(false);
    _layer->insert(_air);
    _layer->insert(_sum);
    quarlo::events().addEventHandler(*this, {ReceivedCoins::name, GameEvents::LEAVING_CITY});
}

CoinFlights::~CoinFlights() = default;

double CoinFlights::getExpected() const {
    double coins = _waiting;
    for (const Flight& sent : _flights) coins += sent.coins * (1 - 1.0 * sent.arrived / countOf(sent.coins));
    return coins;
}

void CoinFlights::handleEvent(const quarlo::Event& event) {
    const auto* won = event.as<ReceivedCoins>();
    if (!won) {
        _waiting = 0;
        _flights.clear();
        return onChange();
    }
    if (won->amount < 1) return;
    // Prizes come with a screen, which may open only in a moment.
    if (const auto purse = won->source ? _findPurse() : std::nullopt) {
        _purse = *purse;
        // A venue has its own sound, and several houses that pay together need only one.
        const bool isHeard = std::dynamic_pointer_cast<Venue>(won->source) || !_flights.empty();
        if (!isHeard) quarlo::audioService().playSound("collect_coins");
        send(placeOf(won->source, *_layer).value_or(Vec2{}), won->amount);
    } else {
        _waiting += won->amount;
    }
    if (_loop.isBusy()) return;
    _purseSeen = 0;
    _loop = quarlo::GameLoop([this](double seconds) { step(seconds); });
}

void CoinFlights::leaveFrom(Vec2 place) {
    if (_waiting > 0) _waitingAt = _layer->wndToWorld(place);
}

void CoinFlights::send(Vec2 from, double coins) {
    if (!_coin) {
        _coin = pictureOf("ui/main_screen/resources/coin_icon.png", {1, 1});
        _trail = pictureOf("particles/spark.png", {1, 1});
    }
    _flights.push_back({.from = from, .coins = coins});
    double sum = 0;
    for (const Flight& sent : _flights) sum += sent.coins;
    _sum.setString("+" + quarlo::commaValue(std::floor(sum)));
    _air.setVisible(true);
}

void CoinFlights::step(double seconds) {
    const std::optional<Vec2> purse = _findPurse();
    if (purse) _purse = *purse;
    _purseSeen = purse ? _purseSeen + seconds : 0;
    if (_waiting > 0 && _purseSeen > untilNextScreen) {
        quarlo::audioService().playSound("collect_coins");
        send(std::exchange(_waitingAt, {}), std::exchange(_waiting, 0));
    }
    _sinceArrival += seconds;
    bool hasArrived = false;
    for (Flight& sent : _flights) {
        sent.time += seconds;
        const int arrived =
            std::clamp(static_cast<int>((sent.time - flight) / between) + 1, 0, countOf(sent.coins));
        if (sent.time < flight || arrived == sent.arrived) continue;
        sent.arrived = arrived;
        hasArrived = true;
    }
    if (hasArrived) {
        _sinceArrival = 0;
        onChange();
    }
    std::erase_if(_flights, [](const Flight& sent) { return sent.time > lengthOf(sent.coins) + textStays; });
    const bool isFlying = !_flights.empty() && purse;
    _air.setVisible(isFlying);
    _sum.setVisible(isFlying &&
                    std::ranges::any_of(_flights, [](const Flight& sent) { return sent.arrived > 0; }));
    _sum.setLoc(_purse + Vec2{60, -underPurse} * unit());
    if (_flights.empty() && _waiting <= 0) _loop.stop();
}

void CoinFlights::draw(pelk::Painter& painter) const {
    for (const Flight& sent : _flights) {
        for (int i = countOf(sent.coins) - 1; i >= 0; --i) drawCoin(painter, sent, sent.time - between * i);
    }
    if (_sinceArrival >= swell) return;
    const double swollen = 1 + 0.3 * std::sin(_sinceArrival / swell * std::numbers::pi);
    paint(painter, *_coin, _purse, 50 * unit() * swollen);
}

/// Up and over, fastest in the middle, with a golden trail. It comes from below, where it hides no number.
void CoinFlights::drawCoin(pelk::Painter& painter, const Flight& sent, double time) const {
    if (time < 0 || time >= flight) return;
    constexpr double below = 150;
    const Vec2 turn{sent.from.x, _purse.y - below * unit()};
    const auto placeAt = [&](double moment) {
        const double part = pelk::ease::quadInOut(std::clamp(moment, 0.0, flight), 0, 1, flight),
                     rest = 1 - part;
        return sent.from * (rest * rest) + turn * (2 * part * rest) + _purse * (part * part);
    };
    constexpr int sparks = 5;
    for (int i = sparks; i > 0; --i) {
        const float opacity = 0.7F * static_cast<float>(sparks + 1 - i) / sparks;
        paint(painter, *_trail, placeAt(time - 0.018 * i), (24 - 3 * i) * unit(), faded(opacity));
    }
    paint(painter, *_coin, placeAt(time), std::lerp(startSize, endSize, time / flight) * unit());
}

}  // namespace vandrel
