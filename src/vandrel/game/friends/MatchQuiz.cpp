#include "vandrel/game/friends/MatchQuiz.h"

#include "vandrel/game/base/tables.h"

namespace vandrel {

static std::string keyOf(std::size_t answer) { return "answer" + std::to_string(answer + 1); }

pelk::Json noteOf(const QuizAnswer& answer) {
    return {{"question", answer.question}, {"answer", keyOf(answer.answer)}};
}

std::optional<QuizAnswer> readQuizAnswer(const pelk::Json& note) {
    const std::string question = pelk::readText(note, "question").value_or("");
    const std::string key = pelk::readText(note, "answer").value_or("");
    const QuizTopic* topic = tables().social.friendQuiz.find(question);
    for (std::size_t answer = 0; topic && answer < topic->answers.size(); ++answer) {
        if (key == keyOf(answer)) return QuizAnswer{question, answer};
    }
    return std::nullopt;
}

}  // namespace vandrel
