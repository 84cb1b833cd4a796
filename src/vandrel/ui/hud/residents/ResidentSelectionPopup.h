#pragma once

#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/PlayerLookup.h"
#include "vandrel/ui/hud/residents/ResidentPicker.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace vandrel {

class SpinnerNotification;

/// Players whom nobody here knows yet, found on the server.
class ResidentSelectionPopup : public ResidentPicker {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.residents.ResidentSelectionPopup";
    static constexpr int USER_COUNT = 20;
    struct EVENTS {
        static constexpr const char* search = "search_friends";
        static constexpr const char* selected_friend = "select_friend";
    };
    /// What can be searched for.
    struct Option {
        const char* id;
        const char *textKey, *text;
        bool isGender;
    };
    static std::span<const Option> CHECKBOXES();

    ResidentSelectionPopup();

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;
    /// Whether players are being searched; a spinner turns meanwhile, and answers are wanted only then.
    void setFetching(bool fetching);

private:
    void select(const Candidate& candidate) override;
    void close();

    void search();
    [[nodiscard]] bool isSearching() const { return _spinner != nullptr; }
    void showSpinner();
    void hearPlayers(const pelk::Json& list);
    void hearRecords(const std::vector<std::string>& userIds, const PlayerLookup::Records& records);

    void addCheckbox(const Option& option);
    void toggle(const Option& option);
    void setOption(const std::string& option, bool on);
    void askWhere();

    std::shared_ptr<SpinnerNotification> _spinner;  ///< there only while a search is under way
    std::optional<PlayerLookup> _lookup;            ///< asks about those whom the last search found
    bool _isLocating = false;
    std::optional<Persona::GeoLocation> _location;
    ServerListener _server;
};

}  // namespace vandrel
