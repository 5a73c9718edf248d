#pragma once

#include <string>

#include "framework/data/Primitive.h"

namespace Zemlo {

// For members that open the player's account. Live data is only ever written to be looked at, in a developer's log or
// console, and logs leave the device.
struct SecretText {
  static Primitive<std::string> Read(JsonReader& reader) {
    Primitive<std::string> text;
    text.ReadJson(reader);
    return text;
  }
  static void Write(JsonWriter& writer, const Primitive<std::string>&) { WriteValue(writer, std::string("***")); }
};

}  // namespace Zemlo
