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

// A value that cannot be read as what was asked for. Its reader reports it and goes on with the next value.
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The text itself is broken from here on: nothing after it can be read.
class BrokenJson : public JsonError {
 public:
  using JsonError::JsonError;
};

enum class JsonKind : std::uint8_t { Null, Bool, Number, Text, Array, Object };

// One value of a JSON text, read once and forward only. Reading it as another kind throws JsonError; a value that is
// left unread, or half read, is skipped. Numbers are also read from text that holds one, as some senders quote ids.
class JsonReader {
 public:
  JsonKind Kind();
  bool IsNull() { return *_value == 'n' && Kind() == JsonKind::Null; }

  bool ReadBool();  // true, false, or a number other than 0
  std::int64_t ReadInt(std::int64_t lowest = INT64_MIN, std::int64_t highest = INT64_MAX);
  std::uint64_t ReadUnsigned(std::uint64_t highest = UINT64_MAX);
  double ReadNumber();
  std::string_view ReadText();  // valid until the text that is being read ends

  // The value's own text, to be read later.
  std::string_view ReadRaw();

  // Calls for each member or item in order. An exception in a call is reported with its path and skips that one only.
  void ReadObject(FunctionRef<void(std::string_view key, JsonReader& value)> member);
  void ReadArray(FunctionRef<void(JsonReader& item)> item);

  // The members that the table names, into the object; undeclared keys go to the object if it keeps them.
  void ReadMembers(const Type& type, void* object);

 private:
  friend struct JsonSource;
  JsonReader() = default;
  [[gnu::cold]] std::int64_t ReadOddInt();
  [[gnu::cold]] std::uint64_t ReadOddUnsigned();
  void ReadPositions(const Type& type, void* object);

  const char* _value = nullptr;
  struct JsonSource* _source = nullptr;
};

// What was wrong with a value; most who hear of it want the message only.
struct JsonFault {
  std::string_view Message;
  const std::type_info* Converter = nullptr;  // the member's type, where that reads itself

  operator std::string_view() const { return Message; }
};
using JsonErrorHandler = FunctionRef<void(JsonFault fault, std::string_view path)>;

// Reads one text: `read` gets its outermost value. Each bad value gives one error; what is broken as a whole (cut off,
// invalid UTF-8) gives one error too, and what could be read before it counts. False when nothing could be read.
bool ReadJsonText(std::string_view text, FunctionRef<void(JsonReader&)> read, JsonErrorHandler onError);

// Writes compact JSON, or indented by two blanks. Call it in the order of the text.
class JsonWriter {
 public:
  explicit JsonWriter(bool isIndented = false);
  JsonWriter(JsonWriter&&) noexcept;
  ~JsonWriter();

  void Null();
  void Bool(bool value);
  void Int(std::int64_t value);
  void Unsigned(std::uint64_t value);
  void Number(double value);  // shortest text that reads back the same; whole numbers as 2.0
  void Number(float value);
  void Text(std::string_view value);
  void Raw(std::string_view json);

  void BeginObject();
  void Key(std::string_view key);
  void EndObject();
  void BeginArray();
  void EndArray();

  // All members that the table names and that hold something, then what the object keeps of undeclared keys.
  void Members(const Type& type, const void* object);

  std::string Take();

 private:
  struct Output;
  std::unique_ptr<Output> _output;
};

}  // namespace Engine
