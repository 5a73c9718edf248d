/*
 * Reads and writes catalogue rows as positional JSON arrays and picks the row that applies to a
 * game version and platform. One table of member pointers drives both directions, and overloads
 * chosen by the member's type convert each field. Reading also derives VersionNumber, which
 * IsValid compares, so changing Version in code does not affect validity.
 */
#include "framework/assets/catalogue/GraphicFile.h"

#include <variant>

#include "engine/base/Values.h"

namespace Halvik {

namespace {

using GraphicFileField = std::variant<std::string GraphicFile::*, std::int64_t GraphicFile::*>;

// The position in this table is the position in the JSON array, so reordering or inserting entries
// breaks stored rows.
constexpr GraphicFileField GraphicFileFields[] = {
    &GraphicFile::Version,       &GraphicFile::HashPng,       &GraphicFile::HashAndroid, &GraphicFile::HashIos,
    &GraphicFile::HashAndroidSd, &GraphicFile::HashIosSd,     &GraphicFile::SizePng,     &GraphicFile::SizeAndroid,
    &GraphicFile::SizeIos,       &GraphicFile::SizeAndroidSd, &GraphicFile::SizeIosSd,   &GraphicFile::HashSound,
    &GraphicFile::SizeSound};

void ReadRowField(JsonReader& reader, std::string& text) {
  if (reader.Kind() == JsonKind::Text) {
    text = reader.ReadText();
  } else {
    // An unquoted value keeps its raw spelling, so a version written as 1.10 stays "1.10" and does
    // not become 1.1.
    const std::string_view token = reader.ReadRaw();
    text = token.substr(0, token.find_first_of(" \t\r\n"));
  }
}
void ReadRowField(JsonReader& reader, std::int64_t& size) {
  size = reader.ReadInt();
}

void WriteRowField(JsonWriter& writer, const std::string& text) {
  text.empty() ? writer.Null() : writer.Text(text);
}
void WriteRowField(JsonWriter& writer, std::int64_t size) {
  writer.Int(size);
}

}  // namespace

bool GraphicFile::IsValid(const Halvik::Version& gameVersion, Platform platform) const {
  static const Halvik::Version lowest{{0, 0}};
  // A game version below 0.0 counts as 0.0, so that rows without a version remain usable.
  if (VersionNumber > std::max(gameVersion, lowest)) return false;
  // A PNG or sound digest suits every platform; the other digests count only on their own.
  if (!HashPng.empty() || !HashSound.empty()) return true;
  if (platform == Platform::IOS) return !HashIos.empty() || !HashIosSd.empty();
  return platform == Platform::Android && (!HashAndroid.empty() || !HashAndroidSd.empty());
}

void GraphicFile::ReadJson(JsonReader& reader) {
  if (reader.Kind() != JsonKind::Array) return;
  std::size_t next = 0;
  reader.ReadArray([&](JsonReader& item) {
    // The position advances for skipped items too, which keeps later fields aligned: ["1.2", null,
    // "ab"] sets Version and HashAndroid and leaves HashPng as it was.
    const std::size_t position = next++;
    const JsonKind kind = item.Kind();
    const bool isAbsent = kind == JsonKind::Null || kind == JsonKind::Array || kind == JsonKind::Object;
    if (isAbsent || position >= std::size(GraphicFileFields)) return;
    std::visit([&](auto field) { ReadRowField(item, this->*field); }, GraphicFileFields[position]);
  });
  try {
    if (!Version.empty()) VersionNumber = Halvik::Version::Parse(Version);
  } catch (const std::invalid_argument&) {  // an unparsable version counts as 0.0
  }
}

void GraphicFile::WriteJson(JsonWriter& writer) const {
  writer.BeginArray();
  for (const GraphicFileField& field : GraphicFileFields) {
    std::visit([&](auto member) { WriteRowField(writer, this->*member); }, field);
  }
  writer.EndArray();
}

const GraphicFile* GraphicFileVersions::FindValid(const Version& gameVersion, Platform platform) const {
  // Row order decides: for game version 1.5, rows 2.0, 1.2 and 1.0 give the 1.2 row. The returned
  // pointer is into Rows and lasts only until Rows changes.
  for (const GraphicFile& row : Rows) {
    if (row.IsValid(gameVersion, platform)) return &row;
  }
  return nullptr;
}

void GraphicFileVersions::ReadJson(JsonReader& reader) {
  if (reader.Kind() == JsonKind::Array) ReadValue(reader, Rows);
}

void GraphicFileVersions::WriteJson(JsonWriter& writer) const {
  WriteValue(writer, Rows);
}

}  // namespace Halvik
