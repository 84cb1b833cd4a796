#pragma once

#include "pelk/base/Json.h"

#include <cstddef>
#include <optional>
#include <string>

namespace vandrel {

/// Two players answer a question apart. When they think alike, both are paid.
struct QuizAnswer {
    std::string question;    ///< id of the `QuizTopic`
    std::size_t answer = 0;  ///< its place among the question's answers

    friend bool operator==(const QuizAnswer&, const QuizAnswer&) = default;
};

/// The content of the note that takes the answer to the other player.
[[nodiscard]] pelk::Json noteOf(const QuizAnswer& answer);
/// Nothing for a question or an answer that this game doesn't have.
[[nodiscard]] std::optional<QuizAnswer> readQuizAnswer(const pelk::Json& note);

}  // namespace vandrel
