/*
 * Turns markup into plain UTF-8 text plus a list of runs that say how each stretch of it is
 * formatted. RichText::Parse copies text up to the next "<" and lets Parser apply the tag found
 * there; if Parser reports 0, the bracket is kept as a literal character. Parser holds the current
 * run and the list of open tags, and writes runs, links and icons straight into the result. Its
 * Begin needs a result that already holds a run, so Parse seeds one.
 */
#include "engine/text/RichText.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Utf8.h"

namespace Engine {

namespace {

constexpr std::size_t MaxTagLength = 256;
constexpr std::string_view IconMark = "\xEF\xBF\xBC";         // U+FFFC
constexpr std::string_view EscapedBracket = "<\xE2\x81\xA0";  // with U+2060 WORD JOINER

std::optional<float> ReadNumber(std::string_view text) {
  // std::from_chars does not accept a leading plus sign.
  if (text.starts_with('+')) text.remove_prefix(1);
  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Leftover characters make the whole text invalid, so "12x" is not read as 12.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

std::optional<float> ReadAlpha(std::string_view text) {
  if (!text.starts_with('#')) return ReadNumber(text);
  unsigned value = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  // Exactly two hex digits are required: "#80" is 128 / 255, about 0.5.
  if (error != std::errc() || end != text.data() + text.size() || text.size() != 3) return {};
  return static_cast<float>(value) / 255;
}

// Returns the index of a name, appending it if it is new.
int IndexIn(std::vector<std::string>& names, std::string_view name) {
  const auto found = std::find(names.begin(), names.end(), name);
  if (found != names.end()) return static_cast<int>(found - names.begin());
  names.emplace_back(name);
  return static_cast<int>(names.size()) - 1;
}

template <class T, class U>
bool Take(std::optional<T> value, U& target) {
  if (value) target = *value;
  return value.has_value();
}

// Apply returns false for an invalid value; the tag is then kept as literal text.
struct Tag {
  std::string_view Name;
  bool (*Apply)(std::string_view value, RichText& text, TextRun& run);
};
// A plain switch such as b takes no value: with one, its Apply stores and returns false, and Open
// then drops the changed run.
constexpr Tag KnownTags[] = {
    {"b", [](std::string_view value, RichText&, TextRun& run) { return run.IsBold = value.empty(); }},
    {"i", [](std::string_view value, RichText&, TextRun& run) { return run.IsItalic = value.empty(); }},
    {"u", [](std::string_view value, RichText&, TextRun& run) { return run.IsUnderlined = value.empty(); }},
    {"s", [](std::string_view value, RichText&, TextRun& run) { return run.IsStruck = value.empty(); }},
    {"nobr", [](std::string_view value, RichText&, TextRun& run) { return run.IsUnbroken = value.empty(); }},
    {"color", [](std::string_view value, RichText&, TextRun& run) { return Take(Color::Parse(value), run.Tint); }},
    {"alpha", [](std::string_view value, RichText&, TextRun& run) { return Take(ReadAlpha(value), run.Alpha); }},
    {"size", [](std::string_view value, RichText&, TextRun& run) { return Take(TextLength::Parse(value), run.Size); }},
    {"indent",
     [](std::string_view value, RichText&, TextRun& run) { return Take(TextLength::Parse(value), run.Indent); }},
    {"link",
     [](std::string_view value, RichText& text, TextRun& run) {
       // Reapplying an open link finds the same name again, so its index does not change.
       run.Link = IndexIn(text.Links, value);
       return true;
     }},
};

const Tag* FindTag(std::string_view name) {
  const auto found = std::ranges::find(KnownTags, name, &Tag::Name);
  return found == std::end(KnownTags) ? nullptr : found;
}

struct OpenTag {
  const Tag* Kind;
  std::string Value;
};

class Parser {
 public:
  explicit Parser(RichText& result) : _result(result) {}

  // Applies the tag at the start of the text and returns its length, or 0 if there is no valid tag.
  std::size_t ReadTag(std::string_view text) {
    // Only the first 256 bytes are searched, so a stray bracket in a long text costs little. An
    // end below 2 means an empty tag, "<>".
    const std::size_t end = text.substr(0, MaxTagLength).find('>');
    if (end == std::string_view::npos || end < 2) return 0;
    std::string_view body = text.substr(1, end - 1);
    const bool isEnd = body.starts_with('/');
    if (isEnd) body.remove_prefix(1);

    const std::size_t nameEnd = std::min(body.find_first_of("= "), body.size());
    std::string name(body.substr(0, nameEnd));
    for (char& c : name) c = static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
    std::string_view value = body.substr(nameEnd);
    // Without an equals sign find returns npos, and npos + 1 wraps to 0, so the value stays as it
    // is. For <sprite name="coin"> this leaves "coin" with its quotes, which go next.
    value.remove_prefix(std::min(value.find('=') + 1, value.size()));
    if (value.size() >= 2 && value.front() == value.back() && (value.front() == '"' || value.front() == '\'')) {
      value = value.substr(1, value.size() - 2);
    }

    const bool isKnown = isEnd              ? Close(name)
                         : name == "br"     ? AddBreak()
                         : name == "sprite" ? AddIcon(value)
                                            : Open(name, value);
    return isKnown ? end + 1 : 0;
  }

 private:
  bool Open(std::string_view name, std::string_view value) {
    const Tag* tag = FindTag(name);
    TextRun run = _run;
    // Apply works on a copy, so a rejected value leaves the current run unchanged.
    if (tag == nullptr || !tag->Apply(value, _result, run)) return false;
    _open.push_back({tag, std::string(value)});
    Begin(run);
    return true;
  }

  // Tags may overlap, so reapply those that are still open.
  bool Close(std::string_view name) {
    // Removes the innermost open tag of this kind and rebuilds the run from a default one: after
    // <b><i></b> only italics remain. An end tag with nothing to close is swallowed, while one
    // with an unknown name stays literal.
    const Tag* tag = FindTag(name);
    if (tag == nullptr) return false;
    const auto last = std::find_if(_open.rbegin(), _open.rend(), [&](const OpenTag& open) { return open.Kind == tag; });
    if (last == _open.rend()) return true;
    _open.erase(std::next(last).base());
    TextRun run;
    for (const OpenTag& open : _open) open.Kind->Apply(open.Value, _result, run);
    Begin(run);
    return true;
  }

  bool AddBreak() {
    _result.Plain += '\n';
    return true;
  }

  bool AddIcon(std::string_view name) {
    if (name.empty()) return false;
    const TextRun around = _run;
    TextRun icon = _run;
    icon.Icon = IndexIn(_result.Icons, name);
    // The icon gets a run of its own that covers just the 3 bytes of the mark; the surrounding
    // formatting resumes after it.
    Begin(icon);
    _result.Plain += IconMark;
    Begin(around);
    return true;
  }

  void Begin(TextRun run) {
    run.Begin = static_cast<std::uint32_t>(_result.Plain.size());
    _run = run;
    // Tags without text between them share an offset, so replace the run instead of leaving an
    // empty one.
    if (_result.Runs.back().Begin == run.Begin) {
      _result.Runs.back() = run;
    } else {
      _result.Runs.push_back(run);
    }
  }

  RichText& _result;
  TextRun _run;
  std::vector<OpenTag> _open;
};

}  // namespace

std::optional<TextLength> TextLength::Parse(std::string_view text) {
  const bool isAdded = text.starts_with('+') || text.starts_with('-');
  float unit = 0;
  if (text.ends_with('%')) {
    unit = 0.01f;
    text.remove_suffix(1);
  } else if (text.ends_with("em")) {
    unit = 1;
    text.remove_suffix(2);
  } else if (text.ends_with("px")) {
    text.remove_suffix(2);
  }
  const std::optional<float> number = ReadNumber(text);
  // Written so that NaN is rejected too.
  if (!number || !(std::abs(*number) < 10000)) return {};
  if (unit != 0) return TextLength{*number * unit, 0};
  // With a base size of 20, "+4" gives 1 * 20 + 4 = 24, while "40" has no share and stays 40.
  return TextLength{isAdded ? 1.f : 0.f, *number};
}

RichText RichText::Parse(std::string_view text) {
  RichText result{.Runs = {TextRun{}}};
  result.Plain.reserve(text.size());
  Parser parser(result);
  while (!text.empty()) {
    const std::size_t next = std::min(text.find('<'), text.size());
    // Cutting at "<" cannot split a valid character, because the bytes of multi-byte UTF-8
    // sequences are all above 0x7F.
    result.Plain += Utf8::ReplaceInvalid(text.substr(0, next));
    text.remove_prefix(next);
    if (text.empty()) break;
    if (text.starts_with(EscapedBracket)) {
      result.Plain += '<';
      text.remove_prefix(EscapedBracket.size());
      continue;
    }
    const std::size_t tagLength = parser.ReadTag(text);
    if (tagLength == 0) result.Plain += '<';
    // Consume at least the bracket itself, otherwise an invalid tag would be read again forever.
    text.remove_prefix(std::max<std::size_t>(tagLength, 1));
  }
  return result;
}

std::string RichText::Escape(std::string_view text) {
  std::string escaped;
  escaped.reserve(text.size());
  for (const char c : text) {
    if (c == '<') {
      escaped += EscapedBracket;
    } else {
      escaped += c;
    }
  }
  return escaped;
}

RichText RichText::FromPlain(std::string_view text) {
  RichText result{.Runs = {TextRun{}}};
  result.Plain += Utf8::ReplaceInvalid(text);
  return result;
}

}  // namespace Engine
