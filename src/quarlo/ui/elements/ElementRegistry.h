#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

class UIElement;

/// Finds elements for those who don't know their screen.
class ElementRegistry {
public:
    /// The element that shows under this global id, such as the target of the tutorial's arrow; the last one
    /// where several do. nullptr when none does.
    [[nodiscard]] std::shared_ptr<UIElement> find(const std::string& globalId) const;

    /// After a pack of pictures has arrived: what showed a placeholder until now shows itself.
    void updatePlaceholders();

    // Called by the elements.
    void enter(const std::string& globalId, const std::shared_ptr<UIElement>& element);
    void leave(const std::string& globalId, const UIElement& element);
    void addPlaceholder(const std::shared_ptr<UIElement>& element) { _placeholders.push_back(element); }

private:
    std::map<std::string, std::vector<std::weak_ptr<UIElement>>> _globals;
    std::vector<std::weak_ptr<UIElement>> _placeholders;
};

[[nodiscard]] ElementRegistry& elementRegistry();

}  // namespace quarlo
