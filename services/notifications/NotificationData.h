#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/base/Json.h"
#include "engine/base/Namespaces.h"

namespace Halvik {

// A pending notification.
struct NotificationData {
  std::int32_t BadgeNumber = 0;
  std::chrono::system_clock::time_point FireDate;
  bool IncreaseBadge = false;
  std::string Message;  // translated
  std::string Title;    // translated
  std::string Type;

  // A missing or invalid member keeps its default.
  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
  bool operator==(const NotificationData&) const = default;
};

}  // namespace Halvik
