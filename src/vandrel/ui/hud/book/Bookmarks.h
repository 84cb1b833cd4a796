#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// Friends' marks at the edges of the magazine: on the left those who have yet to read the chapter, on the
/// right those who are further.
class Bookmarks {
public:
    /// They stand in the magazine's view.
    explicit Bookmarks(std::shared_ptr<quarlo::UIElement> view) : _view(std::move(view)) {}

    /// Friends who stay on their side keep their places.
    void show(int chapter);
    /// After the finger was lifted: the name that it opened closes.
    void release();

private:
    struct Mark {
        std::string user;
        std::shared_ptr<quarlo::Rig> rig;
    };
    struct Friend {
        std::string user;
        int level = 0;
    };
    enum class Side { left, right };

    void fill(Side side, std::vector<Mark>& marks, const std::vector<Friend>& friends, int chapter);
    [[nodiscard]] std::shared_ptr<quarlo::Rig> makeMark(Side side, const std::string& user);
    void open(const std::shared_ptr<quarlo::Rig>& mark, Side side);

    std::shared_ptr<quarlo::UIElement> _view;
    /// On the left and on the right.
    static constexpr std::size_t MAX_BOOKMARKS[] = {7, 5};
    std::vector<Mark> _left{MAX_BOOKMARKS[0]}, _right{MAX_BOOKMARKS[1]};
    std::shared_ptr<quarlo::Rig> _opened;
    Side _openedSide = Side::left;
};

}  // namespace vandrel
