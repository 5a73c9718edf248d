#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// A small persistent key-value store. The file is replaced atomically by Save, on pause and on exit. Reading a value as
// the wrong type returns the default. Main thread only.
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

  // Returns false if writing failed; the next call tries again.
  static bool Save();
};

}  // namespace Engine
