/*
 * Keeps one preference in memory and writes it back as JSON when it changes. The constructor reads
 * the stored text once, so later changes made to the preference elsewhere are not seen.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/app/Preferences.h"
#include "engine/base/Values.h"

namespace Halvik {

// A value stored in the player's preferences as {"Value": ...}.
template <class TType>
class PersistentSetting {
 public:
  explicit PersistentSetting(std::string_view name, TType defaultValue = {})
      : _key("halvik_utils_" + std::string(name)), _cached(std::move(defaultValue)) {
    if (!Preferences::Has(_key)) return;
    const auto read = [this](std::string_view name, JsonReader& value) {
      // Other keys and a null value leave the default in place.
      if (name == "Value" && !value.IsNull()) ReadValue(value, _cached);
    };
    ReadJsonText(
        Preferences::GetText(_key), [&](JsonReader& reader) { reader.ReadObject(read); },
        [](std::string_view, std::string_view) {});  // keep the default on a parse error
  }

  const TType& Value() const { return _cached; }
  void SetValue(TType value) {
    // An equal value is not written, so setting the default on a fresh device stores nothing.
    if (value == _cached) return;
    _cached = std::move(value);
    JsonWriter writer;
    writer.BeginObject();
    writer.Key("Value");
    WriteValue(writer, _cached);
    writer.EndObject();
    Preferences::SetText(_key, writer.Take());
  }

 private:
  std::string _key;
  TType _cached;
};

}  // namespace Halvik
