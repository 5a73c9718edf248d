#pragma once

#include <string_view>

#include "framework/data/Bridge.h"

namespace Parts {

// Reads a member that the host's class does not declare. Returns an empty value if the object is null, is not a data
// object or lacks the member.
template <class T, class TContract>
T FeatureMember(const TContract* object, std::string_view key) {
  const auto* data = dynamic_cast<const Bridge*>(object);
  return data == nullptr ? T{} : data->GetExtensionData<T>(key);
}

}  // namespace Parts
