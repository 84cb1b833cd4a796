#pragma once

#include "pelk/base/Json.h"
#include "pelk/skeleton/SkeletonModel.h"
#include "pelk/time/Task.h"
#include "quarlo/map/DrawableDescription.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The skeletons of the structures that a save holds. They are read before the city is made, some in each
/// frame, so that the loading picture keeps moving; whoever shows them within this object's life finds them.
class SavedLooks {
public:
    /// `structures`: their saved records. Both must stay until it is done.
    pelk::Task read(const pelk::Json& structures);

private:
    void read(const quarlo::DrawableDescription& look);

    std::vector<std::shared_ptr<const pelk::SkeletonModel>> _models;
};

}  // namespace vandrel
