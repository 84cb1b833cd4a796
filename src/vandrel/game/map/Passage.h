#pragma once

#include <algorithm>

namespace vandrel {

/// An even change from one value to another. It costs no memory, and stands still while nobody updates it:
/// units hold their moves in it, so that they pause together with the loop that drives them.
template <class Value>
class Passage {
public:
    void start(Value from, Value to, double seconds) {
        _from = from, _to = to;
        _seconds = std::max(seconds, 0.0);
        _passed = 0;
        _busy = true;
    }
    void stop() { _busy = false; }
    [[nodiscard]] bool isBusy() const { return _busy; }
    [[nodiscard]] double getSeconds() const { return _seconds; }

    /// The value of this moment. The last one ends it.
    Value update(double seconds) {
        _passed += seconds;
        if (_passed < _seconds) return _from + (_to - _from) * (_passed / _seconds);
        _busy = false;
        return _to;
    }

private:
    Value _from{}, _to{};
    double _seconds = 0, _passed = 0;
    bool _busy = false;
};

}  // namespace vandrel
