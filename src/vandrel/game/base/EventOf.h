#pragma once

namespace vandrel {

/// An event that brings whom it tells of: `events().fire(EventOf<Book, Book::EVENTS::OpenBook>{getBook()})`.
template <class Subject, const char* const& text>
struct EventOf {
    static constexpr const char* name = text;
    Subject& subject;
};

}  // namespace vandrel
