#pragma once

#include <string>

#include "framework/data/Primitive.h"

namespace Halvik {

// Converter that masks credentials on output. Live data is only serialized for logs and the console, and logs leave the
// device.
struct SecretText {
  static Primitive<std::string> Read(JsonReader& reader) {
    Primitive<std::string> text;
    text.ReadJson(reader);
    return text;
  }
  static void Write(JsonWriter& writer, const Primitive<std::string>&) { WriteValue(writer, std::string("***")); }
};

}  // namespace Halvik
