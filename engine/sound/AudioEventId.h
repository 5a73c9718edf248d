#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// Identifies an event or snapshot. The id is a hash of the path, so settings and templates can refer to an event before
// its bank is loaded.
struct AudioEventId {
  std::uint64_t High = 0;
  std::uint64_t Low = 0;

  // Accepts paths such as "event:/ui/click" and "snapshot:/battle". Returns an empty id for anything else.
  static AudioEventId Of(std::string_view path);

  explicit operator bool() const { return High != 0 || Low != 0; }
  auto operator<=>(const AudioEventId&) const = default;
};

// The string form is the path if its bank is loaded, otherwise 32 hex digits. An empty id is an empty string.
bool ParseText(std::string_view text, AudioEventId& id);
std::string WriteText(const AudioEventId& id);

}  // namespace Engine

template <>
struct std::hash<Engine::AudioEventId> {
  std::size_t operator()(const Engine::AudioEventId& id) const noexcept { return id.Low; }
};
