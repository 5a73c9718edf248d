#include "framework/data/Json.h"

#include "framework/data/BoolConverter.h"

namespace Halvik {

void Json::LogError(std::string_view message, std::string_view path) {
  LoggerFor("JSON")->Error("error parsing jason", {message, path});
}

bool BoolConverter::Read(JsonReader& reader) {
  JsonKind kind = reader.Kind();
  if (kind != JsonKind::Bool && kind != JsonKind::Number && kind != JsonKind::Text) return false;
  std::string_view text = reader.ReadText();
  auto isSame = [](char a, char b) { return (a | 0x20) == b; };
  return text == "1" || std::ranges::equal(text, std::string_view("true"), isSame);
}

}  // namespace Halvik
