#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Parts {

// Implemented by the controller that knows the features which open with the player's level:
//
//   PartsContainer::Get<IFeatureIcons>()
class IFeatureIcons {
 public:
  // Returns the graphic file of the feature's icon, or 0 if it has none.
  virtual std::uint64_t GetFeatureIconId(std::string_view featureName) const = 0;

 protected:
  ~IFeatureIcons() = default;
};

}  // namespace Parts
