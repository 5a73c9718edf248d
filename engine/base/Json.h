#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/FunctionRef.h"
#include "engine/base/Namespaces.h"

namespace Engine {

class Type;

// A value does not have the expected type or range. The reader reports it and continues with the next value.
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A syntax error: the rest of the input cannot be read.
class JsonSyntaxError : public JsonError {
 public:
  using JsonError::JsonError;
};

enum class JsonKind : std::uint8_t { Null, Bool, Number, Text, Array, Object };

// A forward-only reader for one JSON value. Reading it as the wrong type throws JsonError; unread parts are skipped.
// Numbers are also accepted as strings, because some senders quote ids.
class JsonReader {
 public:
  JsonKind Kind();
  bool IsNull() { return *_value == 'n' && Kind() == JsonKind::Null; }

  bool ReadBool();  // also accepts a number; non-zero is true
  std::int64_t ReadInt(std::int64_t lowest = INT64_MIN, std::int64_t highest = INT64_MAX);
  std::uint64_t ReadUnsigned(std::uint64_t highest = UINT64_MAX);
  double ReadNumber();
  std::string_view ReadText();  // valid until the whole document has been read

  // Returns the value's raw JSON, for parsing later.
  std::string_view ReadRaw();

  // Invokes the callback for each member or item in order. An exception is reported with its path and skips only that
  // value.
  void ReadObject(FunctionRef<void(std::string_view key, JsonReader& value)> member);
  void ReadArray(FunctionRef<void(JsonReader& item)> item);

  // Reads the members declared by `type` into the object. Undeclared keys are passed to the object if it keeps them.
  void ReadMembers(const Type& type, void* object);

 private:
  friend struct JsonSource;
  JsonReader() = default;
  [[gnu::cold]] std::int64_t ReadIntInAnyForm();
  [[gnu::cold]] std::uint64_t ReadUnsignedInAnyForm();
  std::string_view ReadUnchecked();  // like ReadRaw, without validating the text
  void ReadPositions(const Type& type, void* object);

  const char* _value = nullptr;
  struct JsonSource* _source = nullptr;
};

// Describes an invalid value. Converts to its message, which is all most handlers need.
struct JsonFault {
  std::string_view Message;
  const std::type_info* Converter = nullptr;  // the member's type, if it has its own ReadJson

  operator std::string_view() const { return Message; }
};
using JsonErrorHandler = FunctionRef<void(JsonFault fault, std::string_view path)>;

// Parses a document and passes its root value to `read`. Reports one error per invalid value and one for a malformed
// document (truncated, invalid UTF-8); values read before the error are kept. Returns false if nothing could be read.
bool ReadJsonText(std::string_view text, FunctionRef<void(JsonReader&)> read, JsonErrorHandler onError);

// A streaming JSON writer. Output is compact or indented by two spaces.
class JsonWriter {
 public:
  explicit JsonWriter(bool isIndented = false);
  JsonWriter(JsonWriter&&) noexcept;
  ~JsonWriter();

  void Null();
  void Bool(bool value);
  void Int(std::int64_t value);
  void Unsigned(std::uint64_t value);
  void Number(double value);  // shortest round-trip form; whole numbers are written as 2.0
  void Number(float value);
  void Text(std::string_view value);
  void Raw(std::string_view json);

  void BeginObject();
  void Key(std::string_view key);
  void EndObject();
  void BeginArray();
  void EndArray();

  // Writes the declared members that have a value, then any undeclared keys that the object kept.
  void Members(const Type& type, const void* object);

  std::string Take();

 private:
  struct Output;
  std::unique_ptr<Output> _output;
};

}  // namespace Engine
