#pragma once

#include "pelk/time/Task.h"
#include "quarlo/serialization/Saved.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quarlo {

/// Rebuilds the game from a document: inner objects first, so that each finds its own complete.
class Deserializer {
public:
    static constexpr const char* kClassName = "quarlo.serialization.Deserializer";

    /// Live objects: records with their tags are poured into them. They must live as long as this one.
    void setFillTable(const std::vector<Saved*>& objects);

    /// Makes the object for a record, which is still as it was saved.
    using Factory = std::function<std::shared_ptr<Saved>(const pelk::Json& record)>;
    struct Creation {
        std::string_view className;
        Factory factory;
    };
    void setCreationTable(const std::vector<Creation>& creations);
    template <class T>
    [[nodiscard]] static Creation makes() {
        return {T::kClassName, [](const pelk::Json&) { return std::make_shared<T>(); }};
    }

    /// Only these members of the document are restored, in this order. Without it: all, in their own order.
    void setInitOrder(std::vector<std::string> roots) { _initOrder = std::move(roots); }

    /// For a long list somewhere in the document: makes its objects before all others, some in each frame.
    /// `parent` is the object that holds them. The document must stay as it is until `deserialize` has found
    /// them made.
    [[nodiscard]] pelk::Task restoreAhead(const pelk::Json& records, Saved* parent);
    /// Gives the restored roots by their names. Records that nobody knows are left out with an error line.
    std::map<std::string, std::shared_ptr<Saved>> deserialize(const pelk::Json& document);

    /// Removes the tags at every depth.
    static void stripDeserialization(pelk::Json& value);

private:
    void restore(const pelk::Json& value, Saved* parent);
    void restoreElements(const pelk::Json& value, Saved* parent);
    [[nodiscard]] std::shared_ptr<Saved> objectFor(const std::string& tag, const pelk::Json& record) const;

    std::map<std::string, std::shared_ptr<Saved>, std::less<>> _live;
    std::map<std::string, Factory, std::less<>> _factories;
    std::vector<std::string> _initOrder;
    RestoredObjects _objects;                ///< of the document that is being restored
    const pelk::Json* _madeAhead = nullptr;  ///< the list
};

}  // namespace quarlo
