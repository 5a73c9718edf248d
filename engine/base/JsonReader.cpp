#include <algorithm>
#include <array>
#include <bit>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstring>
#include <deque>
#include <vector>

#include <simdjson.h>
#include <unicode/utf16.h>

#include "engine/base/Json.h"
#include "engine/base/Type.h"
#include "engine/base/UndeclaredKeys.h"
#include "engine/base/Utf8.h"

// Parses JSON directly into objects in one pass. This is faster than a general parser because messages are compact,
// members usually arrive in declaration order, and no intermediate tree is built.

namespace Engine {
namespace {

// Deeper than any real message, yet safe for the stack.
constexpr int MaxDepth = 200;
// Each report is logged with a call stack, so a document full of faults would take long and fill the disk.
constexpr int MaxReportedFaults = 20;

struct PathStep {
  PathStep* Above;
  std::string_view Key;
  int Index = -1;
};

constexpr std::string_view KindNames[] = {"null", "a boolean", "a number", "a string", "an array", "an object"};

constexpr std::string_view EscapeLetters = "\"\\/bfnrt";
constexpr const char* InvalidValueMessage = "the value is not valid JSON";

constexpr bool IsBlank(char c) {
  return c == ' ' || c == '\n' || c == '\r' || c == '\t';
}

// The characters that can follow a number or literal. The input is padded with zeros.
constexpr auto EndsWord = [] {
  std::array<bool, 256> ends{};
  for (char c : {',', ':', '}', ']', '"', '{', '[', ' ', '\n', '\r', '\t', '\0'})
    ends[static_cast<unsigned char>(c)] = true;
  return ends;
}();

const char* SkipBlanks(const char* at) {
  while (IsBlank(*at)) ++at;
  return at;
}

const char* WordEnd(const char* at) {
  while (!EndsWord[static_cast<unsigned char>(*at)]) ++at;
  return at;
}

bool IsWord(const char* at, std::string_view word) {
  return std::memcmp(at, word.data(), word.size()) == 0 && EndsWord[static_cast<unsigned char>(at[word.size()])];
}

bool IsEmptyContainer(const char* at) {
  return (*at == '{' && *SkipBlanks(at + 1) == '}') || (*at == '[' && *SkipBlanks(at + 1) == ']');
}

// Finds the first quote, backslash or zero byte, scanning eight bytes at a time.
[[gnu::always_inline]] inline const char* TextEnd(const char* at) {
  constexpr std::uint64_t ones = 0x0101010101010101;
  auto equal = [](std::uint64_t word, char c) {
    std::uint64_t difference = word ^ (ones * static_cast<unsigned char>(c));
    return (difference - ones) & ~difference & (ones << 7);
  };
  static_assert(std::endian::native == std::endian::little);
  for (;; at += 8) {
    std::uint64_t word;
    std::memcpy(&word, at, sizeof(word));
    if (std::uint64_t found = equal(word, '"') | equal(word, '\\') | equal(word, '\0')) {
      return at + std::countr_zero(found) / 8;
    }
  }
}

// The strict grammar, for text that is kept as it is and written out again. Each function returns the end of the value
// at `at`, or null if the value is not valid JSON. The zeros behind the text stop every loop.

const char* ValidDigitsEnd(const char* at) {
  const char* start = at;
  while (*at >= '0' && *at <= '9') ++at;
  return at == start ? nullptr : at;
}

const char* ValidNumberEnd(const char* at) {
  at += *at == '-';
  at = *at == '0' ? at + 1 : ValidDigitsEnd(at);
  if (at != nullptr && *at == '.') at = ValidDigitsEnd(at + 1);
  if (at != nullptr && (*at == 'e' || *at == 'E')) at = ValidDigitsEnd(at + 1 + (at[1] == '+' || at[1] == '-'));
  return at != nullptr && EndsWord[static_cast<unsigned char>(*at)] ? at : nullptr;
}

const char* ValidStringEnd(const char* at) {
  if (*at != '"') return nullptr;
  for (++at; *at != '"'; ++at) {
    if (static_cast<unsigned char>(*at) < ' ') return nullptr;
    if (*at != '\\') continue;
    if (*++at == 'u') {
      if (!std::all_of(at + 1, at + 5, [](unsigned char c) { return std::isxdigit(c) != 0; })) return nullptr;
    } else if (EscapeLetters.find(*at) == std::string_view::npos) {
      return nullptr;
    }
  }
  return at + 1;
}

const char* ValidValueEnd(const char* at, int depth = 0) {
  if (*at == '"') return ValidStringEnd(at);
  if (*at != '{' && *at != '[') {
    if (IsWord(at, "true") || IsWord(at, "null")) return at + 4;
    return IsWord(at, "false") ? at + 5 : ValidNumberEnd(at);
  }
  if (depth >= MaxDepth) return nullptr;
  const char closing = *at == '{' ? '}' : ']';
  at = SkipBlanks(at + 1);
  if (*at == closing) return at + 1;
  for (;; at = SkipBlanks(at + 1)) {
    if (closing == '}') {
      at = ValidStringEnd(at);
      if (at == nullptr) return nullptr;
      at = SkipBlanks(at);
      if (*at != ':') return nullptr;
      at = SkipBlanks(at + 1);
    }
    at = ValidValueEnd(at, depth + 1);
    if (at == nullptr) return nullptr;
    at = SkipBlanks(at);
    if (*at != ',') return *at == closing ? at + 1 : nullptr;
  }
}

// Decodes the digits of \uXXXX. An unpaired surrogate becomes U+FFFD.
std::uint32_t ReadEscapedCharacter(const char*& at, const char* end) {
  auto digits = [&](const char* from) -> std::uint32_t {
    std::uint32_t number = 0;
    auto [stop, error] = std::from_chars(from, std::min(from + 4, end), number, 16);
    if (error != std::errc() || stop != from + 4) throw JsonError("invalid escape sequence");
    return number;
  };
  std::uint32_t first = digits(at);
  at += 4;
  if (!U16_IS_SURROGATE(first)) return first;
  if (!U16_IS_LEAD(first) || end - at < 6 || at[0] != '\\' || at[1] != 'u') return Utf8::ReplacementCharacter;
  std::uint32_t second = digits(at + 2);
  if (!U16_IS_TRAIL(second)) return Utf8::ReplacementCharacter;
  at += 6;
  return U16_GET_SUPPLEMENTARY(first, second);
}

std::string Unescape(const char* at, const char* end) {
  constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";
  std::string text;
  while (at < end) {
    const char* next = std::find(at, end, '\\');
    text.append(at, next);
    if (next == end) break;
    at = next + 2;
    if (next[1] == 'u') {
      Utf8::Append(text, ReadEscapedCharacter(at, end));
    } else {
      std::size_t letter = EscapeLetters.find(next[1]);
      if (letter == std::string_view::npos) throw JsonError("invalid escape sequence");
      text += meanings[letter];
    }
  }
  return text;
}

}  // namespace

// The parser state for one document.
struct JsonSource {
  JsonErrorHandler OnError;
  const char* End;
  const char* At = nullptr;  // just past the last value read
  PathStep* Path = nullptr;
  int Depth = 0;
  int Faults = 0;
  std::string BrokenAt;           // path of the value with the syntax error
  std::deque<std::string> Texts;  // unescaped strings; all others are views into the input

  JsonReader Reader(const char* at) {
    JsonReader reader;
    reader._value = at;
    reader._source = this;
    return reader;
  }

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

  [[gnu::cold]] void Report(const JsonFault& fault) {
    if (++Faults <= MaxReportedFaults) OnError(fault, PathText());
  }

  [[noreturn, gnu::cold]] void Break(const char* at, const char* message) {
    BrokenAt = PathText();
    throw JsonSyntaxError(at >= End ? "unexpected end of input" : message);
  }

  // Returns the first item of a container, or null if it is empty.
  const char* Enter(const char* opening, char closing) {
    const char* at = SkipBlanks(opening + 1);
    if (*at != closing) return at;
    At = at + 1;
    return nullptr;
  }
  // Advances from the end of an item to the next one. Returns null after the last.
  const char* Next(const char* at, char closing) {
    if (at[0] == ',' && at[1] > ' ') [[likely]]
      return at + 1;
    at = SkipBlanks(at);
    if (*at == ',') return SkipBlanks(at + 1);
    if (*at != closing) Break(at, "expected a comma");
    At = at + 1;
    return nullptr;
  }
  // Advances from the end of a key to its value.
  const char* ToValue(const char* at) {
    if (IsBlank(*at)) at = SkipBlanks(at);
    if (*at != ':') Break(at, "expected a colon");
    return IsBlank(*++at) ? SkipBlanks(at) : at;
  }

  // Calls `read` and returns the position after the value, however much of it was consumed. An error discards only this
  // value.
  template <class F>
  const char* Read(const char* at, F&& read, const std::type_info* converter = nullptr) {
    At = at;
    JsonReader reader = Reader(at);
    try {
      read(reader);
      if (At != at) return At;
    } catch (const JsonSyntaxError&) {
      throw;
    } catch (const std::exception& error) {
      Report({error.what(), converter});
    }
    return Skip(at);
  }

  const char* Skip(const char* at) {
    int depth = 0;
    do {
      at = SkipBlanks(at);
      if (*at == '"') {
        at = SkipText(at);
      } else if (*at == '{' || *at == '[') {
        ++depth;
        ++at;
      } else if (depth > 0 && (*at == '}' || *at == ']')) {
        --depth;
        ++at;
      } else if (depth > 0 && (*at == ',' || *at == ':')) {
        ++at;
      } else {
        const char* end = WordEnd(at);
        if (end == at) Break(at, "expected a value");
        at = end;
      }
    } while (depth > 0);
    return at;
  }

  // `at` points to the opening quote.
  const char* SkipText(const char* at) {
    for (++at;;) {
      at = TextEnd(at);
      if (*at == '"') return at + 1;
      if (at + 1 >= End) Break(End, "");
      at += *at == '\\' ? 2 : 1;
    }
  }
  std::string_view ReadText(const char*& at) {
    const char* start = at + 1;
    const char* end = TextEnd(start);
    if (*end == '"') {
      at = end + 1;
      return {start, static_cast<std::size_t>(end - start)};
    }
    at = SkipText(at);
    return Texts.emplace_back(Unescape(start, at - 1));
  }
};

namespace {

// Pushes a path step for one nesting level and enforces MaxDepth.
class Level {
 public:
  explicit Level(JsonSource& source) : _source(source) {
    if (source.Depth >= MaxDepth) throw JsonError("nested too deeply");
    ++source.Depth;
    Step.Above = source.Path;
    source.Path = &Step;
  }
  ~Level() {
    _source.Path = Step.Above;
    --_source.Depth;
  }
  PathStep Step{};

 private:
  JsonSource& _source;
};

bool StartsWithKey(const char* at, const MemberInfo& member) {
  std::uint64_t start[2];
  std::memcpy(start, at, sizeof(start));  // safe because the input is padded
  return (start[0] & member.KeyMask[0]) == member.Key[0] && (start[1] & member.KeyMask[1]) == member.Key[1];
}

[[noreturn, gnu::cold]] void ThrowKind(JsonReader& reader, std::string_view wanted) {
  throw JsonError("expected " + std::string(wanted) + ", got " +
                  std::string(KindNames[static_cast<int>(reader.Kind())]));
}

template <class T>
[[noreturn, gnu::cold]] void ThrowOutOfRange(T number) {
  throw JsonError(std::to_string(number) + " is out of range");
}

template <class T>
T NumberInText(JsonReader& reader) {
  if (reader.Kind() != JsonKind::Text) ThrowKind(reader, "a number");
  std::string_view text = reader.ReadText();
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) {
    throw JsonError("expected a number, got \"" + std::string(text.substr(0, 40)) + "\"");
  }
  return number;
}

// Fast path for a number that consists of at most 18 digits.
[[gnu::always_inline]] inline bool ReadDigits(const char*& at, std::uint64_t& number) {
  const char* start = at;
  number = 0;
  for (unsigned digit; (digit = static_cast<unsigned char>(*at) - unsigned{'0'}) < 10; ++at)
    number = number * 10 + digit;
  return at != start && at - start <= 18 && EndsWord[static_cast<unsigned char>(*at)];
}

// Fast paths for the common form of each scalar type; they advance `at` on success. Everything else, including errors,
// is left to the member's own reader.
template <class T>
[[gnu::always_inline]] inline bool ReadCommonForm(const char*& at, T& value) {
  const char* end = at;
  std::uint64_t number;
  if (!ReadDigits(end, number) || number > static_cast<std::uint64_t>(std::numeric_limits<T>::max())) return false;
  value = static_cast<T>(number);
  at = end;
  return true;
}
[[gnu::always_inline]] inline bool ReadCommonForm(const char*& at, bool& value) {
  const bool isTrue = IsWord(at, "true");
  if (!isTrue && !IsWord(at, "false")) return false;
  value = isTrue;
  at += isTrue ? 4 : 5;
  return true;
}
[[gnu::always_inline]] inline bool ReadCommonForm(const char*& at, std::string& value) {
  if (*at != '"') return false;
  const char* end = TextEnd(at + 1);
  if (*end != '"') return false;
  value.clear();
  value.append(at + 1, static_cast<std::size_t>(end - at - 1));
  at = end + 1;
  return true;
}

template <class T>
[[gnu::always_inline]] inline bool ReadScalar(const char*& at, Scalar<T>& scalar) {
  if (scalar.HasListeners || !ReadCommonForm(at, scalar.Value)) return false;
  scalar.IsSent = true;
  return true;
}

// Matches the key at `at` against the next few members, since some may have been omitted.
[[gnu::always_inline]] inline const MemberInfo* FindKey(const char* at, const MemberInfo* next, const MemberInfo* end) {
  for (int left = 6; left > 0 && next != end; --left, ++next) {
    if (StartsWithKey(at, *next)) [[likely]]
      return next;
  }
  return nullptr;
}

[[gnu::noinline]] const char* KeepUndeclared(JsonSource& source, const char* at, const Type& type, void* object) {
  UndeclaredKeys::OnKey(type, source.Path->Key);
  if (type.KeepUndeclared == nullptr) return source.Skip(at);
  const char* end = ValidValueEnd(at);
  if (end == nullptr) {
    end = source.Skip(at);  // throws if the text breaks off here, which is reported instead
    source.Report({InvalidValueMessage});
    return end;
  }
  type.KeepUndeclared(object, source.Path->Key, {at, static_cast<std::size_t>(end - at)});
  return end;
}

[[gnu::noinline]] const char* ReadMember(JsonSource& source, const char* at, const Type& type, const MemberInfo& member,
                                         void* object) {
  if (member.Read == nullptr || IsWord(at, "null")) return source.Skip(at);
  bool isRead = false;
  const auto read = [&](JsonReader& reader) {
    member.Read(reader, member.In(object));
    isRead = true;
  };
  at = source.Read(at, read, member.Value->ReadsItself ? member.Value->Id : nullptr);
  if (!isRead && type.NoteUnread != nullptr) type.NoteUnread(object, member);
  return at;
}

// For a truncated object: flags as unread the members that do not track whether they were sent.
[[gnu::cold]] void NoteUnreadFrom(std::size_t first, const Type& type, void* object) {
  if (type.NoteUnread == nullptr) return;
  for (const MemberInfo& member : std::span(type.Members).subspan(first)) {
    if (member.Value->HoldsNothing == nullptr) type.NoteUnread(object, member);
  }
}

}  // namespace

JsonKind JsonReader::Kind() {
  const char* at = _value;
  switch (*at) {
    case '{':
      return JsonKind::Object;
    case '[':
      return JsonKind::Array;
    case '"':
      return JsonKind::Text;
    case 't':
    case 'f':
      if (IsWord(at, "true") || IsWord(at, "false")) return JsonKind::Bool;
      break;
    case 'n':
      if (IsWord(at, "null")) return JsonKind::Null;
      break;
    default:
      if (*at == '-' || (*at >= '0' && *at <= '9')) return JsonKind::Number;
  }
  if (WordEnd(at) == at) _source->Break(at, "expected a value");
  throw JsonError("\"" + std::string(at, std::min(WordEnd(at), at + 40)) + "\" is not a JSON value");
}

bool JsonReader::ReadBool() {
  const char* at = _value;
  for (std::string_view word : {"true", "false"}) {
    if (!IsWord(at, word)) continue;
    _source->At = at + word.size();
    return *at == 't';
  }
  if (Kind() != JsonKind::Number) ThrowKind(*this, "a boolean");
  return ReadNumber() != 0;
}

std::int64_t JsonReader::ReadInt(std::int64_t lowest, std::int64_t highest) {
  const char* at = _value;
  const bool isNegative = *at == '-';
  at += isNegative;
  std::uint64_t digits;
  std::int64_t number;
  if (ReadDigits(at, digits)) [[likely]] {
    number = isNegative ? -static_cast<std::int64_t>(digits) : static_cast<std::int64_t>(digits);
    _source->At = at;
  } else {
    number = ReadIntInAnyForm();
  }
  if (number < lowest || number > highest) [[unlikely]]
    ThrowOutOfRange(number);
  return number;
}

std::uint64_t JsonReader::ReadUnsigned(std::uint64_t highest) {
  const char* at = _value;
  std::uint64_t number;
  if (ReadDigits(at, number)) [[likely]] {
    _source->At = at;
  } else {
    number = ReadUnsignedInAnyForm();
  }
  if (number > highest) [[unlikely]]
    ThrowOutOfRange(number);
  return number;
}

// Slow path for long, quoted, fractional and exponent forms. Rounds half to even.
std::int64_t JsonReader::ReadIntInAnyForm() {
  if (Kind() != JsonKind::Number) return NumberInText<std::int64_t>(*this);
  std::string_view word = ReadUnchecked();
  std::int64_t number = 0;
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  if (error == std::errc() && end == word.data() + word.size()) return number;
  double whole = std::nearbyint(ReadNumber());
  // The exact minimum was handled above; numbers just below it round to the same double.
  if (!(whole > -0x1p63 && whole < 0x1p63)) throw JsonError("the number is too large");
  return static_cast<std::int64_t>(whole);
}

std::uint64_t JsonReader::ReadUnsignedInAnyForm() {
  if (Kind() != JsonKind::Number) return NumberInText<std::uint64_t>(*this);
  std::string_view word = ReadUnchecked();
  std::uint64_t number = 0;
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  if (error == std::errc() && end == word.data() + word.size()) return number;
  double whole = std::nearbyint(ReadNumber());
  if (!(whole >= 0 && whole < 0x1p64)) throw JsonError("the number is out of range");
  return static_cast<std::uint64_t>(whole);
}

double JsonReader::ReadNumber() {
  if (Kind() != JsonKind::Number) return NumberInText<double>(*this);
  std::string_view word = ReadUnchecked();
  double number = 0;
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  if (error == std::errc::result_out_of_range) throw JsonError("the number is out of range");
  if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number)) {
    throw JsonError("\"" + std::string(word.substr(0, 40)) + "\" is not a number");
  }
  return number;
}

std::string_view JsonReader::ReadText() {
  const char* at = _value;
  if (*at != '"') {
    // Numbers and booleans are returned as written.
    JsonKind kind = Kind();
    if (kind != JsonKind::Number && kind != JsonKind::Bool) ThrowKind(*this, "a string");
    return ReadRaw();
  }
  std::string_view text = _source->ReadText(at);
  _source->At = at;
  return text;
}

std::string_view JsonReader::ReadRaw() {
  const std::string_view raw = ReadUnchecked();
  if (ValidValueEnd(_value) == nullptr) throw JsonError(InvalidValueMessage);
  return raw;
}

std::string_view JsonReader::ReadUnchecked() {
  const char* at = _value;
  _source->At = _source->Skip(at);
  return {at, static_cast<std::size_t>(_source->At - at)};
}

void JsonReader::ReadObject(FunctionRef<void(std::string_view, JsonReader&)> member) {
  if (*_value != '{') ThrowKind(*this, "an object");
  Level level(*_source);
  JsonSource& source = *_source;
  for (const char* at = source.Enter(_value, '}'); at != nullptr; at = source.Next(at, '}')) {
    if (*at != '"') source.Break(at, "expected a key");
    level.Step.Key = source.ReadText(at);
    at = source.Read(source.ToValue(at), [&](JsonReader& reader) { member(level.Step.Key, reader); });
  }
}

void JsonReader::ReadArray(FunctionRef<void(JsonReader&)> item) {
  if (*_value != '[') ThrowKind(*this, "an array");
  Level level(*_source);
  JsonSource& source = *_source;
  for (const char* at = source.Enter(_value, ']'); at != nullptr; at = source.Next(at, ']')) {
    ++level.Step.Index;
    at = source.Read(at, item);
  }
}

void JsonReader::ReadMembers(const Type& type, void* object) {
  if (type.IsPositional) {
    ReadPositions(type, object);
    return;
  }
  if (*_value != '{') ThrowKind(*this, "an object");
  JsonSource& source = *_source;
  Level level(source);
  // Members usually arrive in declaration order, so try the next one first.
  const MemberInfo* next = type.Members.data();
  const MemberInfo* const end = next + type.Members.size();
  try {
    for (const char* at = source.Enter(_value, '}'); at != nullptr; at = source.Next(at, '}')) {
      const MemberInfo* member = FindKey(at, next, end);
      if (member != nullptr) [[likely]] {
        at += member->KeySize;
      } else {
        if (*at != '"') source.Break(at, "expected a key");
        level.Step.Key = source.ReadText(at);
        at = source.ToValue(at);
        member = type.FindMember(level.Step.Key);
        if (member == nullptr) {
          at = KeepUndeclared(source, at, type, object);
          continue;
        }
      }
      next = member + 1;
      if (WithScalar(member->ReadAs, member->In(object), [&](auto& scalar) { return ReadScalar(at, scalar); }))
        continue;
      level.Step.Key = member->Name;
      at = ReadMember(source, SkipBlanks(at), type, *member, object);
    }
  } catch (const JsonSyntaxError&) {
    NoteUnreadFrom(0, type, object);
    throw;
  }
}

// Positions after an unreadable one are skipped, because their meaning is uncertain.
void JsonReader::ReadPositions(const Type& type, void* object) {
  if (*_value != '[') ThrowKind(*this, "an array");
  JsonSource& source = *_source;
  Level level(source);
  std::size_t read = 0;
  const auto readNext = [&](JsonReader& item) {
    const MemberInfo& member = type.Members[read];
    const bool hasValue = !item.IsNull() && !IsEmptyContainer(item._value);
    if (member.Read != nullptr && member.IsMerged && hasValue) member.Read(item, member.In(object));
    ++read;
  };
  try {
    for (const char* at = source.Enter(_value, ']'); at != nullptr; at = source.Next(at, ']')) {
      const bool isWanted = static_cast<std::size_t>(++level.Step.Index) == read && read < type.Members.size();
      at = isWanted ? source.Read(at, readNext, type.Id) : source.Skip(at);
    }
  } catch (const JsonSyntaxError&) {
    NoteUnreadFrom(read, type, object);
    throw;
  }
  if (read < static_cast<std::size_t>(level.Step.Index + 1)) NoteUnreadFrom(read, type, object);
}

namespace {

// Borrows a buffer for the zero-padded input from a per-thread pool. Nested reads each get their own.
class TextLease {
 public:
  TextLease() {
    if (Free().empty()) return;
    _text = std::move(Free().back());
    Free().pop_back();
  }
  ~TextLease() {
    // Do not keep the buffer of an unusually large message.
    if (_text.capacity() <= (4u << 20)) Free().push_back(std::move(_text));
  }
  std::string& operator*() { return _text; }

 private:
  static std::vector<std::string>& Free() {
    thread_local std::vector<std::string> free;
    return free;
  }
  std::string _text;
};

// Drops a trailing partial token, so that 1234 truncated to 12 is not accepted.
void DropCutOffWord(std::string& text) {
  if (text.empty() || text.back() == '}' || text.back() == ']') return;
  const std::size_t last = text.find_last_of(",:{}[]\" \n\r\t");
  if (last != std::string::npos && std::string_view(",:[").find(text[last]) != std::string_view::npos) {
    text.resize(last + 1);
  }
}

}  // namespace

bool ReadJsonText(std::string_view text, FunctionRef<void(JsonReader&)> read, JsonErrorHandler onError) {
  constexpr std::size_t padding = 32;
  TextLease lease;
  std::string& padded = *lease;
  padded.assign(text);
  const bool isValid = simdjson::validate_utf8(text.data(), text.size());
  if (!isValid) {
    padded = Utf8::ReplaceInvalid(text);  // so that the rest can still be read
    onError({"invalid UTF-8"}, "");
  }
  DropCutOffWord(padded);
  const std::size_t size = padded.size();
  padded.append(padding, '\0');

  JsonSource source{.OnError = onError, .End = padded.data() + size};
  const char* at = SkipBlanks(padded.data());
  if (at == source.End) {
    if (isValid) onError({"the input is empty"}, "");
    return false;
  }
  try {
    at = SkipBlanks(source.Read(at, read));
    if (at != source.End && isValid) onError({"unexpected data after the value"}, "");
  } catch (const JsonSyntaxError& broken) {
    if (isValid) onError({broken.what()}, source.BrokenAt);
  }
  if (source.Faults > MaxReportedFaults) {
    onError({"invalid values not reported: " + std::to_string(source.Faults - MaxReportedFaults)}, "");
  }
  return true;
}

}  // namespace Engine
