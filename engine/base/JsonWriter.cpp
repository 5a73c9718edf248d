/*
 * Builds JSON text in memory, compact or indented by two spaces. Calls that emit values go through
 * the virtual Output interface to a rapidjson writer, which appends to Buffer until Take copies
 * the text out and empties it. Members drives the same calls from a Type's member list. Callers
 * must pair each Begin with its End and put a Key before each value in an object.
 */
#include <charconv>
#include <cmath>

#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/Json.h"
#include "engine/base/Type.h"

namespace Engine {

// Erases the type of the compact or indented writer and keeps it out of the header.
struct JsonWriter::Output {
  virtual ~Output() = default;
  virtual void Null() = 0;
  virtual void Bool(bool) = 0;
  virtual void Int(std::int64_t) = 0;
  virtual void Unsigned(std::uint64_t) = 0;
  virtual void Text(std::string_view) = 0;
  virtual void Raw(std::string_view) = 0;
  virtual void BeginObject() = 0;
  virtual void Key(std::string_view) = 0;
  virtual void EndObject() = 0;
  virtual void BeginArray() = 0;
  virtual void EndArray() = 0;
  rapidjson::StringBuffer Buffer;
};

namespace {

// The base is constructed before Writer, so Buffer already exists when Writer binds to it.
template <class TBase, class TWriter>
struct WriterOutput : TBase {
  TWriter Writer{this->Buffer};

  static rapidjson::SizeType Size(std::string_view text) { return static_cast<rapidjson::SizeType>(text.size()); }
  void Null() override { Writer.Null(); }
  void Bool(bool value) override { Writer.Bool(value); }
  void Int(std::int64_t value) override { Writer.Int64(value); }
  void Unsigned(std::uint64_t value) override { Writer.Uint64(value); }
  // A default string_view has a null data pointer, so it is replaced to write an empty string.
  void Text(std::string_view value) override { Writer.String(value.data() ? value.data() : "", Size(value)); }
  void Raw(std::string_view json) override { Writer.RawValue(json.data(), json.size(), rapidjson::kNullType); }
  void BeginObject() override { Writer.StartObject(); }
  void Key(std::string_view key) override { Writer.Key(key.data(), Size(key)); }
  void EndObject() override { Writer.EndObject(); }
  void BeginArray() override { Writer.StartArray(); }
  void EndArray() override { Writer.EndArray(); }
};

// to_chars gives the fewest digits that read back as the same T. If only digits and a sign result,
// ".0" marks a floating-point number: 3 becomes "3.0", while "1e+20" stays as it is.
template <class T>
std::string ShortestNumber(T value) {
  char text[64];
  auto [end, error] = std::to_chars(text, text + sizeof(text), value);
  std::string number(text, end);
  if (number.find_first_not_of("-0123456789") == std::string::npos) number += ".0";
  return number;
}

}  // namespace

JsonWriter::JsonWriter(bool isIndented) {
  if (isIndented) {
    auto output = std::make_unique<WriterOutput<Output, rapidjson::PrettyWriter<rapidjson::StringBuffer>>>();
    // Must come before the move, because Output gives no access to Writer.
    output->Writer.SetIndent(' ', 2);
    _output = std::move(output);
  } else {
    _output = std::make_unique<WriterOutput<Output, rapidjson::Writer<rapidjson::StringBuffer>>>();
  }
}
JsonWriter::JsonWriter(JsonWriter&&) noexcept = default;
JsonWriter::~JsonWriter() = default;

void JsonWriter::Null() {
  _output->Null();
}
void JsonWriter::Bool(bool value) {
  _output->Bool(value);
}
void JsonWriter::Int(std::int64_t value) {
  _output->Int(value);
}
void JsonWriter::Unsigned(std::uint64_t value) {
  _output->Unsigned(value);
}
// JSON has no NaN or infinity, so these become null.
void JsonWriter::Number(double value) {
  std::isfinite(value) ? _output->Raw(ShortestNumber(value)) : _output->Null();
}
// Kept apart from the double overload so that 0.1f gives "0.1" and not "0.10000000149011612".
void JsonWriter::Number(float value) {
  std::isfinite(value) ? _output->Raw(ShortestNumber(value)) : _output->Null();
}
void JsonWriter::Text(std::string_view value) {
  _output->Text(value);
}
void JsonWriter::Raw(std::string_view json) {
  _output->Raw(json);
}
void JsonWriter::BeginObject() {
  _output->BeginObject();
}
void JsonWriter::Key(std::string_view key) {
  _output->Key(key);
}
void JsonWriter::EndObject() {
  _output->EndObject();
}
void JsonWriter::BeginArray() {
  _output->BeginArray();
}
void JsonWriter::EndArray() {
  _output->EndArray();
}

void JsonWriter::Members(const Type& type, const void* object) {
  if (type.IsPositional) {
    BeginArray();
    for (const MemberInfo& member : type.Members) {
      // Emptiness is not tested here, since leaving out a value would shift the ones after it.
      if (member.Write != nullptr && member.IsMerged) member.Write(*this, member.In(object));
    }
    EndArray();
    return;
  }
  BeginObject();
  for (const MemberInfo& member : type.Members) {
    const void* value = member.In(object);
    // Tested before Key is written, because a key without a value would break the object.
    if (member.Write == nullptr || (member.Value->HoldsNothing != nullptr && member.Value->HoldsNothing(value)))
      continue;
    Key(member.Name);
    member.Write(*this, value);
  }
  // Runs before EndObject so that its output lands in the same object.
  if (type.WriteUndeclared != nullptr) type.WriteUndeclared(object, *this);
  EndObject();
}

std::string JsonWriter::Take() {
  std::string text(_output->Buffer.GetString(), _output->Buffer.GetSize());
  _output->Buffer.Clear();
  return text;
}

}  // namespace Engine
