#include "pelk/outside/DeskMemory.h"
#include "pelk/outside/Outside.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <memory>
#include <random>
#include <set>
#include <sstream>
#include <utility>

namespace pelk {
namespace {

/// Writes calls down. While it is silent the services answer that they are not available; with a listener
/// they play along, so that every path of the game can be walked on a desk.
class Recorder {
public:
    explicit Recorder(std::function<void(const std::string&)> listener) : _listener(std::move(listener)) {}

    [[nodiscard]] bool plays() const { return _listener != nullptr; }

    template <class... Arguments>
    void note(const char* call, const Arguments&... arguments) const {
        if (!_listener) return;
        std::ostringstream line;
        line << call;
        ((line << ' ' << arguments), ...);
        _listener(line.str());
    }

private:
    std::function<void(const std::string&)> _listener;
};

class DesktopAnalytics : public Analytics {
public:
    explicit DesktopAnalytics(Recorder recorder) : _recorder(std::move(recorder)) {}

    void init(const std::string& trackingId) override { _recorder.note("analytics.init", trackingId); }
    void event(const std::string& category, const std::string& action, const std::string& label,
               std::optional<double> value) override {
        if (value) {
            _recorder.note("analytics.event", category, action, label, *value);
        } else {
            _recorder.note("analytics.event", category, action, label);
        }
    }
    void timing(const std::string& category, double timing, const std::string& name,
                const std::string& label) override {
        _recorder.note("analytics.timing", category, timing, name, label);
    }
    void screen(const std::string& name) override { _recorder.note("analytics.screen", name); }
    void dimension(int index, const std::string& value) override {
        _recorder.note("analytics.dimension", index, value);
    }
    void metric(int index, double value) override { _recorder.note("analytics.metric", index, value); }
    void purchase(const Purchase& sold) override {
        _recorder.note("analytics.purchase", sold.transaction, sold.revenue, sold.tax, sold.shipping,
                       sold.currencyCode, sold.name, sold.sku, sold.price, sold.quantity);
    }

private:
    Recorder _recorder;
};

class DesktopStore : public Store {
public:
    DesktopStore(Recorder recorder, std::shared_ptr<DeskMemory> memory)
        : _recorder(std::move(recorder)), _memory(std::move(memory)) {}

    [[nodiscard]] bool available() const override { return _recorder.plays(); }
    void requestProducts(const std::vector<std::string>& ids,
                         std::function<void(bool, std::vector<StoreProduct>)> done) override {
        _recorder.note("store.requestProducts", ids.size());
        std::vector<StoreProduct> products;
        if (available()) {
            for (const std::string& id : ids) products.push_back(offerOf(id, products.size()));
        }
        done(available(), std::move(products));
        for (const auto& [id, productId] : _memory->openPurchases()) report(purchaseOf(id, productId));
    }
    void buy(const std::string& productId) override {
        _recorder.note("store.buy", productId);
        using State = StoreTransaction::State;
        const std::string fate = available() ? _memory->takeFate() : "failed";
        if (!fate.empty()) {
            return report(
                {.state = fate == "cancelled" ? State::cancelled : State::failed, .productId = productId});
        }
        // Unlike all those that a server may remember.
        std::random_device chance;
        const std::string id = "desk-" + std::to_string(chance()) + std::to_string(chance());
        _memory->addPurchase(id, productId);
        report(purchaseOf(id, productId));
    }
    void finalize(const StoreTransaction& transaction) override {
        _recorder.note("store.finish", transaction.transactionId);
        _memory->removePurchase(transaction.transactionId);
    }
    void restore() override { _recorder.note("store.restore"); }
    void reportAppsFlyer(const StoreProduct& sold) override {
        _recorder.note("store.reportAppsFlyer", sold.id, sold.floatPrice, sold.currencyCode);
    }

private:
    /// "com.vandrel.gems_bag" is sold as "Bag of Gems".
    static StoreProduct offerOf(const std::string& id, std::size_t place) {
        const auto capital = [](std::string word) {
            if (!word.empty()) word.front() = static_cast<char>(std::toupper(word.front()));
            return word;
        };
        std::string title = capital(id.substr(id.rfind('.') + 1));
        const std::size_t gap = title.find('_');
        if (gap != std::string::npos) title = capital(title.substr(gap + 1)) + " of " + title.substr(0, gap);
        constexpr std::array<double, 4> prices = {0.99, 2.49, 4.99, 9.99};
        const double price = prices[std::min(place, prices.size() - 1)];
        return {.id = id,
                .name = title,
                .price = "$" + std::to_string(price).substr(0, 4),
                .floatPrice = price,
                .currencyCode = "USD"};
    }
    static StoreTransaction purchaseOf(const std::string& id, const std::string& productId) {
        return {.state = StoreTransaction::State::purchased,
                .productId = productId,
                .transactionId = id,
                .receipt = "receipt of " + id};
    }
    void report(const StoreTransaction& transaction) const {
        if (onTransaction) onTransaction(transaction);
    }

    Recorder _recorder;
    std::shared_ptr<DeskMemory> _memory;
};

class DesktopSocial : public Social {
public:
    DesktopSocial(Recorder recorder, std::shared_ptr<DeskMemory> memory)
        : _recorder(std::move(recorder)), _memory(std::move(memory)) {}

    [[nodiscard]] bool available(SocialNetwork) const override { return _recorder.plays(); }
    [[nodiscard]] bool isLoggedIn(SocialNetwork network) const override {
        return _loggedIn.contains(network);
    }
    [[nodiscard]] bool hasSavedLogin(SocialNetwork network) const override {
        return _memory->isKnownTo(networkId(network));
    }
    void login(SocialNetwork network, bool withDialog, std::function<void(bool)> done) override {
        _recorder.note("social.login", networkId(network), withDialog);
        if (available(network) && (withDialog || hasSavedLogin(network))) {
            _loggedIn.insert(network);
            _memory->setKnownTo(networkId(network), true);
        }
        if (done) done(isLoggedIn(network));
    }
    void logout(SocialNetwork network) override {
        _recorder.note("social.logout", networkId(network));
        _loggedIn.erase(network);
        _memory->setKnownTo(networkId(network), false);
    }
    [[nodiscard]] SocialUser user(SocialNetwork network) const override {
        if (!isLoggedIn(network)) return {};
        return {.id = "desk", .firstName = "Desk", .lastName = "Player", .alias = "Desk", .gender = "female"};
    }
    void friends(SocialNetwork network, std::function<void(bool, std::vector<SocialUser>)> done) override {
        _recorder.note("social.friends", networkId(network));
        if (done) done(isLoggedIn(network), friendsOn(network));
    }
    void invite(SocialNetwork network, const SocialInvitation& invitation,
                std::function<void(std::vector<SocialUser>)> done) override {
        _recorder.note("social.invite", networkId(network), invitation.title, invitation.message);
        if (done) done(friendsOn(network));
    }
    void share(SocialNetwork network, const SocialStory& story, std::function<void(bool)> done) override {
        _recorder.note("social.share", networkId(network), story.name);
        if (done) done(isLoggedIn(network));
    }
    void postDeed(SocialNetwork network, const SocialDeed& deed) override {
        _recorder.note("social.postDeed", networkId(network), deed.action, deed.type, deed.description);
    }
    void reportScore(SocialNetwork network, const std::string& board, double score) override {
        _recorder.note("social.reportScore", networkId(network), board, score);
    }
    void reportAchievement(SocialNetwork network, const std::string& id, double percent) override {
        _recorder.note("social.reportAchievement", networkId(network), id, percent);
    }
    void showLeaderboard(SocialNetwork network) override {
        _recorder.note("social.showLeaderboard", networkId(network));
    }
    void showAchievements(SocialNetwork network) override {
        _recorder.note("social.showAchievements", networkId(network));
    }

private:
    [[nodiscard]] std::vector<SocialUser> friendsOn(SocialNetwork network) const {
        if (!isLoggedIn(network)) return {};
        return {{.id = "neighbour", .firstName = "Desk", .lastName = "Neighbour", .alias = "Neighbour"}};
    }

    Recorder _recorder;
    std::shared_ptr<DeskMemory> _memory;
    std::set<SocialNetwork> _loggedIn;
};

class DesktopNotifications : public Notifications {
public:
    explicit DesktopNotifications(Recorder recorder) : _recorder(std::move(recorder)) {}

    void notify(const std::string& text, double inSeconds) override {
        _recorder.note("notifications.notify", text, inSeconds);
    }
    void cancelAll() override { _recorder.note("notifications.cancelAll"); }
    void badge(int count) override { _recorder.note("notifications.badge", count); }
    void registerForPush(const std::string& sender, std::function<void(const std::string&)> done) override {
        _recorder.note("notifications.registerForPush", sender);
        // What the server would push, its log tells.
        if (done) done(_recorder.plays() ? "desktop" : "");
    }

private:
    Recorder _recorder;
};

class DesktopBrowser : public Browser {
public:
    explicit DesktopBrowser(Recorder recorder) : _recorder(std::move(recorder)) {}

    [[nodiscard]] bool canOpen(const std::string& url) const override {
        return _recorder.plays() && (url.starts_with("https://") || url.starts_with("http://"));
    }
    bool open(const std::string& url) override {
        if (!canOpen(url)) return false;
        _recorder.note("browser.open", url);
        return true;
    }
    bool show(const Rect&, const std::string&) override { return false; }
    void hide() override {}

private:
    Recorder _recorder;
};

class NoLocation : public Location {
public:
    [[nodiscard]] bool available() const override { return false; }
    void request(std::function<void(Answer, double, double)> done) override {
        if (done) done(Answer::failed, 0, 0);
    }
};

class NoMail : public Mail {
public:
    [[nodiscard]] bool available() const override { return false; }
    bool compose(const std::string&, const std::string&, const std::string&) override { return false; }
};

class NoCrashReporter : public CrashReporter {
public:
    [[nodiscard]] bool available() const override { return false; }
    void report(const std::string&, const std::string&, const std::vector<std::string>&) override {}
};

}  // namespace

Outside desktopOutside(std::function<void(const std::string&)> record) {
    return desktopOutside(std::move(record), "");
}

Outside desktopOutside(std::function<void(const std::string&)> record, const std::string& memoryFile) {
    const Recorder recorder(std::move(record));
    const auto remembered = std::make_shared<DeskMemory>(memoryFile);
    return {.analytics = recorder.plays() ? std::make_unique<DesktopAnalytics>(recorder) : nullptr,
            .store = std::make_unique<DesktopStore>(recorder, remembered),
            .social = std::make_unique<DesktopSocial>(recorder, remembered),
            .notifications = std::make_unique<DesktopNotifications>(recorder),
            .browser = std::make_unique<DesktopBrowser>(recorder),
            .location = std::make_unique<NoLocation>(),
            .mail = std::make_unique<NoMail>(),
            .crashReporter = std::make_unique<NoCrashReporter>()};
}

}  // namespace pelk
