#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace vandrel {

/// Objects that come and go while somebody walks through them: a walk sees the list as it was when it began.
/// A walk allocates nothing.
template <class Pointer>
class WalkedList {
public:
    using List = std::vector<Pointer>;

    void add(Pointer object) { changeable().push_back(std::move(object)); }
    template <class Condition>
    void removeIf(const Condition& condition) {
        if (std::ranges::any_of(*_objects, condition)) std::erase_if(changeable(), condition);
    }
    void clear() { _objects = std::make_shared<List>(); }

    template <class Visit>
    void forEach(const Visit& visit) const {
        const std::shared_ptr<List> walked = _objects;
        for (const Pointer& object : *walked) visit(object);
    }
    [[nodiscard]] const List& list() const { return *_objects; }

private:
    /// A list that is being walked stays as it is.
    List& changeable() {
        if (_objects.use_count() > 1) _objects = std::make_shared<List>(*_objects);
        return *_objects;
    }

    std::shared_ptr<List> _objects = std::make_shared<List>();
};

}  // namespace vandrel
