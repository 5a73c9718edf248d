#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// What a bank's event or snapshot is known by. It follows from the path alone, so settings and templates may name one
// whose bank comes later.
struct AudioEventId {
  std::uint64_t High = 0;
  std::uint64_t Low = 0;

  // "event:/ui/click" or "snapshot:/battle"; every other text gives none.
  static AudioEventId Of(std::string_view path);

  explicit operator bool() const { return High != 0 || Low != 0; }
  auto operator<=>(const AudioEventId&) const = default;
};

// The path if its bank is there, else 32 hexadecimal digits; none is an empty text.
bool ParseText(std::string_view text, AudioEventId& id);
std::string WriteText(const AudioEventId& id);

}  // namespace Engine

template <>
struct std::hash<Engine::AudioEventId> {
  std::size_t operator()(const Engine::AudioEventId& id) const noexcept { return id.Low; }
};
