/*
 * Logs JSON faults, naming the converter's type if there is one, and reads lenient booleans.
 */
#include "framework/data/Json.h"

#include "engine/base/Format.h"
#include "framework/data/BoolConverter.h"

namespace Halvik {

void Json::LogError(JsonFault fault, std::string_view path) {
  if (fault.Converter == nullptr) {
    LoggerFor("JSON")->Error("error parsing jason", {fault.Message, path});
    return;
  }
  LoggerFor("JSON_BRIDGE")
      ->Error(Format("error {0} json path: {1} type: {2} message: {3}", "reading", path,
                     ShortTypeName(*fault.Converter), fault.Message));
}

bool BoolConverter::Read(JsonReader& reader) {
  JsonKind kind = reader.Kind();
  if (kind != JsonKind::Bool && kind != JsonKind::Number && kind != JsonKind::Text) return false;
  std::string_view text = reader.ReadText();
  // Setting bit 0x20 lowers ASCII letters: 'T' (0x54) becomes 't' (0x74). Only the input needs it,
  // as the pattern is lower case.
  auto isSame = [](char a, char b) { return (a | 0x20) == b; };
  return text == "1" || std::ranges::equal(text, std::string_view("true"), isSame);
}

}  // namespace Halvik
