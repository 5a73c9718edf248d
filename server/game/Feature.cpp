/*
 * Holds the one list of features that FeatureRegistration objects fill from their constructors,
 * and reads numeric command arguments.
 */
#include "server/game/Feature.h"

#include <algorithm>

#include "server/base/Text.h"

namespace Server {

namespace {

// The list is built on first use, so registrations in other source files may run in any order at
// startup.
std::vector<Feature>& FeatureRegistry() {
  static std::vector<Feature> features;
  return features;
}

}  // namespace

Int CommandArguments::Number(std::size_t index, Int fallback) const {
  constexpr Int Limit = 1'000'000'000;
  // The clamp covers the fallback too, so a caller cannot get a default outside the limits.
  return std::clamp(index < Words.size() ? ToNumber(Words[index]).value_or(fallback) : fallback, -Limit, Limit);
}

FeatureRegistration::FeatureRegistration(Feature feature) {
  auto place = std::lower_bound(
      FeatureRegistry().begin(), FeatureRegistry().end(), feature,
      [](const Feature& one, const Feature& other) { return std::string_view(one.Name) < other.Name; });
  FeatureRegistry().insert(place, std::move(feature));
}

const std::vector<Feature>& Features() {
  return FeatureRegistry();
}

}  // namespace Server
