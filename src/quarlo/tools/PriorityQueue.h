#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace quarlo {

/// Always in order: `Before` tells which of two elements comes first.
template <class Element, class Before = std::less<>>
class PriorityQueue {
public:
    explicit PriorityQueue(Before before = {}) : _before(std::move(before)) {}

    void push(Element element) {
        const auto place = std::upper_bound(_data.begin(), _data.end(), element, _before);
        _data.insert(place, std::move(element));
    }
    /// Takes the first element out.
    std::optional<Element> pop() {
        if (_data.empty()) return std::nullopt;
        Element first = std::move(_data.front());
        _data.erase(_data.begin());
        return first;
    }
    /// Wherever it stands.
    void remove(const Element& element) { std::erase(_data, element); }

    [[nodiscard]] std::optional<Element> peek() const {
        return _data.empty() ? std::nullopt : std::optional(_data.front());
    }
    /// The first elements, at most `count`.
    [[nodiscard]] std::vector<Element> peek(std::size_t count) const {
        return {_data.begin(), _data.begin() + static_cast<std::ptrdiff_t>(std::min(count, _data.size()))};
    }
    [[nodiscard]] std::size_t getSize() const { return _data.size(); }
    [[nodiscard]] const std::vector<Element>& getData() const { return _data; }

private:
    Before _before;
    std::vector<Element> _data;
};

}  // namespace quarlo
