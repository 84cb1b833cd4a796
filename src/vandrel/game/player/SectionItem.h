#pragma once

#include "quarlo/serialization/Saved.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class SectionItem;
struct FloatBuilt {
    static constexpr const char* name = "floatBuilt";
    std::shared_ptr<SectionItem> item;  ///< which is ready
};

/// A float that the player owns.
class SectionItem : public quarlo::Saved, public std::enable_shared_from_this<SectionItem> {
public:
    static constexpr const char* kClassName = "vandrel.game.SectionItem";
    static constexpr const char* mayor = "mayor";

    SectionItem();

    void loadConfig(const std::string& floatId);
    [[nodiscard]] const std::string& getId() const { return _id; }

    /// The parades that it still joins; nothing when it lasts for ever.
    [[nodiscard]] std::optional<int> getUsages() const { return _count; }
    void setUsages(std::optional<int> count) { _count = count; }
    [[nodiscard]] bool hasUsages() const { return !_count || *_count > 0; }
    /// false when none was left.
    bool use();

    [[nodiscard]] bool isConstructing() const;
    [[nodiscard]] double getConstructionTimer() const { return _constructionTimer.value_or(0); }
    /// From 0 to 1.
    [[nodiscard]] double getConstructionTimerProgress() const;
    /// Without seconds it is ready at once.
    void startConstructionTimer(double seconds);
    void completeConstruction();
    void update(double seconds);
    void setConstructionUpdateCallback(std::function<void()> callback) { _onUpdate = std::move(callback); }
    void setConstructionFinishCallback(std::function<void()> callback) { _onFinish = std::move(callback); }

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    std::string _id;
    std::optional<int> _count;
    int _price = 0;
    std::optional<double> _constructionTimer = 0;
    double _constructionTimerStart = 0;
    double _creationTime;
    std::function<void()> _onUpdate, _onFinish;
};

}  // namespace vandrel
