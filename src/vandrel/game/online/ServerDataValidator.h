#pragma once

#include "vandrel/game/online/Schema.h"

#include <string>

namespace vandrel {

/// Holds what goes to the server and what comes from there against its schema.
class ServerDataValidator {
public:
    static constexpr const char* kClassName = "quarlo.network.ServerDataValidator";

    struct Result {
        bool status = false;
        std::string msg;  ///< what is wrong with the whole, as in "userid is missing"
        pelk::Json data;  ///< the payload, as far as the schema names it
    };
    /// Elements of another schema are dropped from their list; an empty text counts as none.
    [[nodiscard]] static Result validate(pelk::Json payload, const Schema& schema);
};

}  // namespace vandrel
