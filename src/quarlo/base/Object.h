#pragma once

namespace quarlo {

/// What may travel as the value of an event: receivers ask for the class they know.
class Object {
public:
    virtual ~Object() = default;
};

}  // namespace quarlo
