#pragma once

#include "quarlo/base/Object.h"
#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The bubbles of the tutorial's helper, one for each corner and some with a button. They remember what they
/// said last: a step without a text of its own shows that of the step before.
class HelperLayouts {
public:
    HelperLayouts();
    /// nullptr when there is none of that name.
    [[nodiscard]] const quarlo::UIDescription* find(const std::string& name) const;

private:
    std::map<std::string, quarlo::UIDescription> _layouts;
};

/// Somebody who speaks to the player: the tutorial, a mission, the chat. A later speaker covers an earlier
/// one.
class HelperLady : public quarlo::Object,
                   public quarlo::EventHandler,
                   public std::enable_shared_from_this<HelperLady> {
public:
    struct Speech {
        std::map<std::string, quarlo::LocalizedString> strings{};
        /// One after the other; the button leads on.
        std::vector<quarlo::LocalizedString> consequentText{};
        /// Hears which of the texts she begins now.
        std::function<void(std::size_t text)> onText{};
        /// Her face with each text; she greets where it is empty.
        std::vector<std::string> moods{};
        /// Otherwise the last one stays until the bubble is hidden.
        bool closePopupOnTextOver = false;
        pelk::Vec2 offset{};
        bool fireworks = false;
        /// As before where nothing is said.
        std::optional<bool> hideOnParade{};
    };

    /// Hides what it said before. Without a layout of that name nothing shows.
    void show(const std::string& layout, const Speech& speech);
    /// `OnlyHide::yes`: off the screen until `unHide`, for example while the settings are open.
    enum class OnlyHide { no, yes };
    void hide(OnlyHide onlyHide = OnlyHide::no);
    void unHide();
    /// false while there is a parade for which she keeps quiet.
    [[nodiscard]] bool canShow() const;
    /// Also while it is hidden for now.
    [[nodiscard]] bool isElementVisible() const { return _view != nullptr; }
    /// When the player has closed the last text.
    void setOnCloseCallback(std::function<void()> callback) { _onClose = std::move(callback); }

    void handleEvent(const quarlo::Event& event) override;

private:
    void turnPage();
    void comeOrGo();
    void say(const quarlo::LocalizedString& text);
    [[nodiscard]] std::shared_ptr<quarlo::Rig> findButton() const;
    [[nodiscard]] bool isLastText() const { return _text + 1 >= _speech.consequentText.size(); }

    std::shared_ptr<quarlo::UIElement> _view;
    Speech _speech;
    std::size_t _text = 0;
    bool _hidesOnParade = false;
    bool _isCovered = false;  ///< by what is more important now
    bool _isQuiet = false;    ///< during a parade
    bool _isAway = false;     ///< for one of these reasons
    std::function<void()> _onClose;
};

}  // namespace vandrel
