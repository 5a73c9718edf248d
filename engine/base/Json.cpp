/*
 * Reads JSON text with simdjson's on-demand parser and writes it with RapidJSON. ReadJsonText puts
 * the text in brackets, mends a few kinds of damage and hands the first element to a callback as a
 * JsonReader; ReadObject, ReadArray and ReadMembers descend from there in document order. The
 * readers of one text share a JsonSource, which holds the current path and depth. An error that
 * concerns one value is reported with its path and reading goes on behind it, while BrokenText
 * unwinds up to ReadJsonText. JsonWriter forwards to a compact or an indented output chosen at
 * construction, and Take hands out the text.
 */
#include "engine/base/Json.h"

#include <charconv>
#include <cmath>
#include <memory>
#include <vector>

#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <simdjson.h>

#include "engine/base/Type.h"

namespace Engine {
namespace {

using simdjson::ondemand::value;

// Far deeper than any message, far less than the stack.
constexpr int MaxDepth = 200;

// The text itself is broken from here on: nothing after it can be read.
class BrokenText : public JsonError {
 public:
  using JsonError::JsonError;
};

// One step of the current path, linked to the step around it. An Index of 0 or more marks a place
// in a list; at -1 the Key counts.
struct PathStep {
  PathStep* Above;
  std::string_view Key;
  int Index = -1;
};

// After these errors the structure around the value is still intact, so its neighbours can be
// read. Any other code is treated as fatal for the whole text.
bool ConcernsOneValue(simdjson::error_code error) {
  switch (error) {
    case simdjson::INCORRECT_TYPE:
    case simdjson::NUMBER_ERROR:
    case simdjson::NUMBER_OUT_OF_RANGE:
    case simdjson::STRING_ERROR:
    case simdjson::T_ATOM_ERROR:
    case simdjson::F_ATOM_ERROR:
    case simdjson::N_ATOM_ERROR:
      return true;
    default:
      return false;
  }
}

[[noreturn]] void Throw(simdjson::error_code error) {
  if (ConcernsOneValue(error)) throw JsonError(simdjson::error_message(error));
  throw BrokenText(simdjson::error_message(error));
}

// Unwraps a result or throws; the error code decides whether one value or the whole text is lost.
template <class T>
T Must(simdjson::simdjson_result<T>&& result) {
  T found;
  if (auto error = std::move(result).get(found)) Throw(error);
  return found;
}

// What an iterator gives, where it lies: copying it just after it was written stalls the processor.
template <class T>
T& InPlace(simdjson::simdjson_result<T>& result) {
  if (result.error() != simdjson::SUCCESS) Throw(result.error());
  // Asking through a const view picks the overload that returns a reference into the result. The
  // result itself is not const, so the const may be cast away.
  return const_cast<T&>(std::as_const(result).value_unsafe());
}

// Indexed by the numeric value of JsonKind, so the order must match that enum.
constexpr std::string_view KindNames[] = {"null", "a flag", "a number", "a text", "a list", "an object"};

}  // namespace

// One text while it is being read.
struct JsonSource {
  JsonErrorHandler OnError;
  PathStep* Path = nullptr;
  int Depth = 0;
  std::string BrokenAt;  // path of the innermost value that an exception left

  // The reader keeps the address of the value, not a copy, so the value must stay in place for as
  // long as the reader is used.
  JsonReader Reader(value& at) {
    JsonReader reader;
    reader._value = &at;
    reader._source = this;
    return reader;
  }
  static value& In(JsonReader& reader) { return *static_cast<value*>(reader._value); }

  // Walks from the innermost step outwards, then joins the steps in reverse. Key "items", index 2
  // and key "id" give "items[2].id"; an empty key adds nothing.
  std::string PathText() const {
    std::vector<const PathStep*> steps;
    for (const PathStep* step = Path; step != nullptr; step = step->Above) steps.push_back(step);
    std::string text;
    for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
      if ((*step)->Index >= 0) {
        text += '[' + std::to_string((*step)->Index) + ']';
      } else if (!(*step)->Key.empty()) {
        if (!text.empty()) text += '.';
        text += (*step)->Key;
      }
    }
    return text;
  }

  // Runs one read; what goes wrong in it costs that value only.
  template <class F>
  void Guard(F&& read) {
    try {
      read();
    } catch (const BrokenText&) {
      // BrokenText is also a std::exception, so it has to be caught first to get past the handler
      // below.
      throw;
    } catch (const std::exception& error) {
      // The levels that this exception left have noted their path. It is handled here, so the note
      // is dropped to make room for that of a later BrokenText.
      BrokenAt.clear();
      OnError(error.what(), PathText());
    }
  }
};

namespace {

// One level of nesting: its place in paths, and the bound on their length.
class Level {
 public:
  explicit Level(JsonSource& source) : _source(source) {
    // Thrown before anything is changed: the destructor does not run for a constructor that
    // throws, so depth and path would stay wrong.
    if (source.Depth >= MaxDepth) throw JsonError("nested too deeply");
    ++source.Depth;
    Step.Above = source.Path;
    source.Path = &Step;
  }
  ~Level() {
    // While an exception unwinds, the innermost level is destroyed first and records the full
    // path; outer levels find BrokenAt filled and leave it. This must happen before the step is
    // unlinked.
    if (std::uncaught_exceptions() > 0 && _source.BrokenAt.empty()) _source.BrokenAt = _source.PathText();
    _source.Path = Step.Above;
    --_source.Depth;
  }
  PathStep Step{};

 private:
  JsonSource& _source;
};

// The key between its quotes; unescaped only when it holds an escape.
std::string_view KeyOf(simdjson::ondemand::field& field) {
  // The raw key starts just behind its opening quote. Without an escape the result is a view into
  // the text itself, with no copy.
  const char* start = field.key().raw();
  const char* end = start;
  while (*end != '"' && *end != '\\') ++end;
  if (*end == '"') return {start, static_cast<std::size_t>(end - start)};
  return Must(field.unescaped_key());
}

bool StartsWithKey(const char* raw, const MemberInfo& member) {
  std::uint64_t start;
  std::memcpy(&start, raw, sizeof(start));  // the text is padded
  if ((start & member.KeyMask) != member.KeyStart) return false;
  std::size_t size = member.Name.size();
  // For names under eight bytes the masked comparison alone decides, so the mask has to cover the
  // closing quote too, or "id" would match "idle". Longer names are compared in full, quote
  // included. An empty name does not match here and is left to FindMember.
  if (size < sizeof(start)) return size > 0;
  return std::memcmp(raw, member.Name.data(), size) == 0 && raw[size] == '"';
}

}  // namespace

// Looks at the type without consuming the value, so callers can ask first, or after a failed read,
// and still read the value in another form.
JsonKind JsonReader::Kind() {
  switch (Must(JsonSource::In(*this).type())) {
    case simdjson::ondemand::json_type::array:
      return JsonKind::Array;
    case simdjson::ondemand::json_type::object:
      return JsonKind::Object;
    case simdjson::ondemand::json_type::number:
      return JsonKind::Number;
    case simdjson::ondemand::json_type::string:
      return JsonKind::Text;
    case simdjson::ondemand::json_type::boolean:
      return JsonKind::Bool;
    default:
      return JsonKind::Null;
  }
}

namespace {

[[noreturn]] void ThrowKind(JsonReader& reader, std::string_view wanted) {
  throw JsonError(std::string(KindNames[static_cast<int>(reader.Kind())]) + " where " + std::string(wanted) +
                  " belongs");
}

template <class T>
T NumberInText(JsonReader& reader) {
  if (reader.Kind() != JsonKind::Text) ThrowKind(reader, "a number");
  std::string_view text = reader.ReadText();
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the whole text: "12a" stops after two characters and is refused, as is an
  // empty text. The message quotes 40 characters at most.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw JsonError("\"" + std::string(text.substr(0, 40)) + "\" where a number belongs");
  }
  return number;
}

template <class T>
[[noreturn, gnu::cold]] void ThrowOutOfRange(T number) {
  throw JsonError(std::to_string(number) + " is out of range");
}

// A number with a fraction or exponent where a whole one is wanted: ties go to the even neighbour.
double WholeNumber(value& at) {
  double number = 0;
  if (auto error = at.get_double().get(number)) Throw(error);
  // With the default rounding mode, 2.5 becomes 2 and 3.5 becomes 4.
  return std::nearbyint(number);
}

}  // namespace

// Tries a real flag first, then accepts a number, where only zero means false. Null, texts, lists
// and objects are refused.
bool JsonReader::ReadBool() {
  bool result = false;
  if (JsonSource::In(*this).get_bool().get(result) == simdjson::SUCCESS) return result;
  if (Kind() != JsonKind::Number) ThrowKind(*this, "a flag");
  return ReadNumber() != 0;
}

std::int64_t JsonReader::ReadInt(std::int64_t lowest, std::int64_t highest) {
  std::int64_t number = 0;
  if (JsonSource::In(*this).get_int64().get(number) != simdjson::SUCCESS) [[unlikely]] number = ReadOddInt();
  // Both ways of reading end here, so a quoted "300" is held to the same inclusive bounds as a
  // bare 300.
  if (number < lowest || number > highest) [[unlikely]] ThrowOutOfRange(number);
  return number;
}

std::uint64_t JsonReader::ReadUnsigned(std::uint64_t highest) {
  std::uint64_t number = 0;
  if (JsonSource::In(*this).get_uint64().get(number) != simdjson::SUCCESS) [[unlikely]] number = ReadOddUnsigned();
  if (number > highest) [[unlikely]] ThrowOutOfRange(number);
  return number;
}

// Numbers in quotes or with a fraction. Apart from the usual ones, which a login has a hundred thousand of.
std::int64_t JsonReader::ReadOddInt() {
  if (Kind() != JsonKind::Number) return NumberInText<std::int64_t>(*this);
  double whole = WholeNumber(JsonSource::In(*this));
  // The upper bound is exclusive because 2^63 is one more than the largest int64, while -2^63
  // itself fits. Converting a double outside this range would be undefined; the negated form also
  // refuses NaN.
  if (!(whole >= -0x1p63 && whole < 0x1p63)) throw JsonError("the number is too large");
  return static_cast<std::int64_t>(whole);
}

std::uint64_t JsonReader::ReadOddUnsigned() {
  if (Kind() != JsonKind::Number) return NumberInText<std::uint64_t>(*this);
  double whole = WholeNumber(JsonSource::In(*this));
  // A small negative fraction passes: -0.4 has been rounded to -0, which compares equal to 0.
  if (!(whole >= 0 && whole < 0x1p64)) throw JsonError("the number is out of range");
  return static_cast<std::uint64_t>(whole);
}

double JsonReader::ReadNumber() {
  double number = 0;
  if (JsonSource::In(*this).get_double().get(number) == simdjson::SUCCESS) return number;
  return NumberInText<double>(*this);
}

std::string_view JsonReader::ReadText() {
  std::string_view text;
  auto error = JsonSource::In(*this).get_string().get(text);
  if (error == simdjson::SUCCESS) return text;
  if (error == simdjson::INCORRECT_TYPE) {
    // Numbers and flags read as their own text.
    JsonKind kind = Kind();
    // Returned as the sender wrote it, so 1.50 stays "1.50".
    if (kind == JsonKind::Number || kind == JsonKind::Bool) return ReadRaw();
    ThrowKind(*this, "a text");
  }
  Throw(error);
}

// Consumes the value. The view points into the text held by the parser, so it must be copied if it
// is needed after ReadJsonText returns.
std::string_view JsonReader::ReadRaw() {
  return Must(simdjson::to_json_string(JsonSource::In(*this)));
}

void JsonReader::Report(std::string_view message) {
  _source->OnError(message, _source->PathText());
}

void JsonReader::ReadObject(FunctionRef<void(std::string_view, JsonReader&)> member) {
  if (Kind() != JsonKind::Object) ThrowKind(*this, "an object");
  Level level(*_source);
  for (auto result : Must(JsonSource::In(*this).get_object())) {
    simdjson::ondemand::field& field = InPlace(result);
    // The parser only moves forward, so the key is taken before the value. Storing it in the step
    // first also puts it into the path of whatever goes wrong in the value.
    level.Step.Key = KeyOf(field);
    JsonReader reader = _source->Reader(field.value());
    _source->Guard([&] { member(level.Step.Key, reader); });
  }
}

void JsonReader::ReadArray(FunctionRef<void(JsonReader&)> item) {
  if (Kind() != JsonKind::Array) ThrowKind(*this, "a list");
  Level level(*_source);
  for (auto result : Must(JsonSource::In(*this).get_array())) {
    // Index starts at -1, so the first item gets 0.
    ++level.Step.Index;
    JsonReader reader = _source->Reader(InPlace(result));
    _source->Guard([&] { item(reader); });
  }
}

void JsonReader::ReadMembers(const Type& type, void* object) {
  if (type.IsPositional) return ReadPositions(type, object);
  simdjson::ondemand::object members;
  if (JsonSource::In(*this).get_object().get(members) != simdjson::SUCCESS) ThrowKind(*this, "an object");
  Level level(*_source);
  // Senders write members in one order, which tends to be that of the table: look there first.
  std::size_t next = 0;
  const std::size_t count = type.Members.size();
  for (auto result : members) {
    simdjson::ondemand::field& field = InPlace(result);
    const MemberInfo* member = nullptr;
    // Comparing the raw key with the expected member saves a lookup by name. If the table holds
    // Id, Name and Age and the sender leaves out Name, Age fails this test and is found by
    // FindMember.
    if (next < count && StartsWithKey(field.key().raw(), type.Members[next])) {
      member = &type.Members[next];
      level.Step.Key = member->Name;
    } else {
      level.Step.Key = KeyOf(field);
      member = type.FindMember(level.Step.Key);
    }
    value& at = field.value();
    if (member == nullptr) {
      // Handled before the test for null, so an undeclared null is passed on as well.
      if (type.KeepUndeclared != nullptr) {
        type.KeepUndeclared(object, level.Step.Key, Must(simdjson::to_json_string(at)));
      }
      continue;
    }
    // Continues behind the member just found, so one omitted member costs one lookup and not one
    // for every key that follows.
    next = static_cast<std::size_t>(member - type.Members.data()) + 1;
    // Null leaves the member as it was.
    if (Must(at.is_null())) continue;
    JsonReader reader = _source->Reader(at);
    if (member->Read == nullptr) continue;
    _source->Guard([&] { member->Read(reader, member->In(object)); });
  }
}

// What comes after a position that cannot be read may mean something else: it is left out.
void JsonReader::ReadPositions(const Type& type, void* object) {
  bool isReadable = true;
  ReadArray([&](JsonReader& item) {
    // During the callback the innermost step is the one that ReadArray pushed, so its Index is the
    // position of this item.
    auto index = static_cast<std::size_t>(_source->Path->Index);
    if (!isReadable || index >= type.Members.size() || item.IsNull()) return;
    const MemberInfo& member = type.Members[index];
    // Stays false if Read throws. The guard in ReadArray then reports the error and goes on, but
    // the remaining items return early above: if the second of three items fails, the first is
    // kept and the third is ignored.
    isReadable = false;
    if (member.Read != nullptr && member.IsMerged) member.Read(item, member.In(object));
    isReadable = true;
  });
}

namespace {

struct Parser {
  simdjson::ondemand::parser Parser;
  // Kept with its parser because the document being read refers to both. It must not change while
  // values are being read.
  std::string Text;
};

// A read may start another one (a kept value, a nested text): each has a parser of its own, kept for the next time.
class ParserLease {
 public:
  ParserLease() {
    auto& free = Free();
    if (free.empty()) free.push_back(std::make_unique<Parser>());
    _parser = std::move(free.back());
    free.pop_back();
  }
  ~ParserLease() {
    // One huge message must not hold its memory for good.
    if (_parser->Text.capacity() <= (4u << 20)) Free().push_back(std::move(_parser));
  }
  Parser* operator->() const { return _parser.get(); }

 private:
  static std::vector<std::unique_ptr<Parser>>& Free() {
    // One pool for each thread, so no lock is needed.
    thread_local std::vector<std::unique_ptr<Parser>> free;
    return free;
  }
  std::unique_ptr<Parser> _parser;
};

// What the reader cannot take in strings is replaced, so that the rest can still be read.
void ReplaceInvalidBytes(std::string& text) {
  std::string valid;
  valid.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    auto lead = static_cast<unsigned char>(text[at]);
    // The lead byte gives the length of the sequence: 0xC3 means two bytes, 0xE2 three. Bytes from
    // 0x80 to 0xBF cannot start one and give 0. The validation below still rejects sequences with
    // a wrong continuation.
    std::size_t length = lead < 0x80 ? 1 : lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : lead >= 0xC0 ? 2 : 0;
    if (length != 0 && at + length <= text.size() && simdjson::validate_utf8(text.data() + at, length)) {
      valid.append(text, at, length);
      at += length;
    } else {
      // One bad byte becomes one U+FFFD, and the scan resumes at the very next byte. In C3 41 only
      // the C3 is replaced and the letter A survives.
      valid += "\xEF\xBF\xBD";
      ++at;
    }
  }
  text = std::move(valid);
}

void BlankControlCharacters(std::string& text) {
  for (char& c : text) {
    // This also turns line breaks and tabs between values into blanks, which mean the same in
    // JSON. The length does not change.
    if (static_cast<unsigned char>(c) < 0x20) c = ' ';
  }
}

// Cuts the text at the last quote that opened a string; a quote behind a backslash does not count.
// Call it only when a string is known to be open, because it would cut off the last string even if
// that one were closed.
void CutOpenString(std::string& text) {
  std::size_t opened = text.size();
  bool isOpen = false;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '\\' && isOpen) {
      ++at;
    } else if (text[at] == '"') {
      isOpen = !isOpen;
      if (isOpen) opened = at;
    }
  }
  text.resize(opened);
}

}  // namespace

bool ReadJsonText(std::string_view text, FunctionRef<void(JsonReader&)> read, JsonErrorHandler onError) {
  ParserLease parser;
  std::string& padded = parser->Text;
  // In brackets a bare number or text is a value like any other.
  padded.reserve(text.size() + 2 + simdjson::SIMDJSON_PADDING);
  padded.assign(1, '[').append(text).append(1, ']');

  JsonSource source{onError};
  bool hasRead = false;
  // An error code is returned only before the loop over the elements starts; later failures are
  // thrown. So trying again after a repair does not call `read` a second time.
  auto attempt = [&]() -> simdjson::error_code {
    // A repair may have put a new string with less room in place of the old one, so the padding is
    // reserved for each attempt.
    padded.reserve(padded.size() + simdjson::SIMDJSON_PADDING);
    simdjson::ondemand::document document;
    // The string owns one byte beyond its capacity, for the terminator.
    simdjson::padded_string_view view(padded.data(), padded.size(), padded.capacity() + 1);
    if (auto error = parser->Parser.iterate(view).get(document)) return error;
    simdjson::ondemand::array outer;
    if (auto error = document.get_array().get(outer)) return error;
    for (auto result : outer) {
      // The brackets turn "1 , 2" into a list of two, so a second element means that more text
      // follows the value.
      if (hasRead) throw BrokenText("text behind the end of the value");
      JsonReader reader = source.Reader(InPlace(result));
      hasRead = true;
      source.Guard([&] { read(reader); });
    }
    return simdjson::SUCCESS;
  };

  bool isRepaired = false;
  try {
    simdjson::error_code error = attempt();
    // One repair can uncover the next kind of damage; there are three kinds, hence three rounds.
    for (int repairs = 0; error != simdjson::SUCCESS && repairs < 3; ++repairs) {
      if (error == simdjson::UTF8_ERROR) {
        ReplaceInvalidBytes(padded);
      } else if (error == simdjson::UNESCAPED_CHARS) {
        BlankControlCharacters(padded);
      } else if (error == simdjson::UNCLOSED_STRING) {
        CutOpenString(padded);
        // The closing bracket lay inside the open string and was cut off with it: `["a","b]`
        // became `["a",` and needs its end back.
        padded += ']';
      } else {
        break;
      }
      // Only the first repair is reported. For the same reason BrokenText is not reported below
      // once the text has been repaired.
      if (!std::exchange(isRepaired, true)) onError(simdjson::error_message(error), "");
      error = attempt();
    }
    if (error != simdjson::SUCCESS) onError(simdjson::error_message(error), "");
    if (error == simdjson::SUCCESS && !hasRead) onError("the text is empty", "");
  } catch (const BrokenText& broken) {
    if (!isRepaired) onError(broken.what(), source.BrokenAt);
  }
  // True once `read` has been called, even if it failed or the text broke off later.
  return hasRead;
}

// The writers differ only in type: one small wall between them and the header.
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

template <class TBase, class TWriter>
struct WriterOutput : TBase {
  // The buffer lives in the base, which is constructed first, so the writer can refer to it here.
  TWriter Writer{this->Buffer};

  static rapidjson::SizeType Size(std::string_view text) { return static_cast<rapidjson::SizeType>(text.size()); }
  void Null() override { Writer.Null(); }
  void Bool(bool value) override { Writer.Bool(value); }
  void Int(std::int64_t value) override { Writer.Int64(value); }
  void Unsigned(std::uint64_t value) override { Writer.Uint64(value); }
  // A default string_view has a null pointer, which RapidJSON does not accept even for length 0.
  void Text(std::string_view value) override { Writer.String(value.data() ? value.data() : "", Size(value)); }
  // The text goes out unchecked, so it must be one complete JSON value. RapidJSON uses the type
  // only to check that names in objects are strings.
  void Raw(std::string_view json) override { Writer.RawValue(json.data(), json.size(), rapidjson::kNullType); }
  void BeginObject() override { Writer.StartObject(); }
  void Key(std::string_view key) override { Writer.Key(key.data(), Size(key)); }
  void EndObject() override { Writer.EndObject(); }
  void BeginArray() override { Writer.StartArray(); }
  void EndArray() override { Writer.EndArray(); }
};

template <class T>
std::string ShortestNumber(T value) {
  char text[64];
  auto [end, error] = std::to_chars(text, text + sizeof(text), value);
  std::string number(text, end);
  // Only digits and a sign means a whole number: 2 becomes "2.0", while 0.5 and 1e+30 stay as they
  // are.
  if (number.find_first_not_of("-0123456789") == std::string::npos) number += ".0";
  return number;
}

}  // namespace

JsonWriter::JsonWriter(bool isIndented) {
  if (isIndented) {
    auto output = std::make_unique<WriterOutput<Output, rapidjson::PrettyWriter<rapidjson::StringBuffer>>>();
    // The indent has to be set while the concrete type is known, as Output has no such method.
    output->Writer.SetIndent(' ', 2);
    _output = std::move(output);
  } else {
    _output = std::make_unique<WriterOutput<Output, rapidjson::Writer<rapidjson::StringBuffer>>>();
  }
}
// Defaulted here and not in the header, because deleting the output needs the complete type. A
// writer that was moved from has no output and must not be used.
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
void JsonWriter::Number(double value) {
  // JSON has no form for NaN and infinity, so they are written as null.
  std::isfinite(value) ? _output->Raw(ShortestNumber(value)) : _output->Null();
}
// Separate from the double version because widening 0.1f would print 0.10000000149011612.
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
      // HoldsNothing is not asked for positional types: leaving out an empty value would shift the
      // values behind it.
      if (member.Write != nullptr && member.IsMerged) member.Write(*this, member.In(object));
    }
    return EndArray();
  }
  BeginObject();
  for (const MemberInfo& member : type.Members) {
    const void* value = member.In(object);
    // Decided before the key is written, since a key without a value would break the object.
    if (member.Write == nullptr || (member.Value->HoldsNothing != nullptr && member.Value->HoldsNothing(value)))
      continue;
    Key(member.Name);
    member.Write(*this, value);
  }
  // These keys belong to the same object, so they have to come before it is closed.
  if (type.WriteUndeclared != nullptr) type.WriteUndeclared(object, *this);
  EndObject();
}

// Copies the text out and empties the buffer. Called before the outermost value is closed, it
// returns only the part written so far.
std::string JsonWriter::Take() {
  std::string text(_output->Buffer.GetString(), _output->Buffer.GetSize());
  _output->Buffer.Clear();
  return text;
}

}  // namespace Engine
