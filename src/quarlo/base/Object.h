#pragma once

namespace quarlo {

/// What others hold without knowing its class: they ask for the one that they know.
class Object {
public:
    virtual ~Object() = default;
};

}  // namespace quarlo
