#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// A few small values that outlive the process. Written by Save, when the application pauses and when it quits; the file
// on disk is always the old or the new one as a whole. A value of another kind reads as the default. Main thread only.
class Preferences {
 public:
  static std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetText(std::string_view key, std::string_view otherwise = {});
  static void SetInt(std::string_view key, std::int32_t value);
  static void SetFloat(std::string_view key, float value);
  static void SetText(std::string_view key, std::string_view value);

  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();

  // False when the disk refused; the values stay and are written next time.
  static bool Save();
};

}  // namespace Engine
