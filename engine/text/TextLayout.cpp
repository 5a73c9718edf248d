/*
 * Lays out a text in a box: it picks a font size, breaks and cuts lines, balances centred ones and
 * gives the remaining characters their places. The setters parse markup at once, but shaping and
 * arranging wait until a result is asked for and are then cached. A setter drops just the stages
 * that its change affects, and getters that need positions call Arrange first. Helpers such as
 * Measure and Balance read _shaped and _fontSize directly, so Arrange sets these before it calls
 * them.
 */
#include "engine/text/TextLayout.h"

#include <numeric>

#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include "engine/base/Utf8.h"

namespace Engine {

namespace {

constexpr float Slack = 0.01f;                // keeps rounding from wrapping text in a box of its preferred size
constexpr float SpareWidth = 1;               // text that is this much too wide need not be shortened
constexpr float SpareHeight = 0.5f;           // so much of the font size is empty above and below the letters of a line
constexpr std::size_t MostBalancedLines = 6;  // in a longer paragraph, uneven lines hardly show
// The estimate is the square of the breaks times the length: 251 * 251 * 250 is 15.75 million,
// just below the limit of 16.78 million.
constexpr std::size_t MostBalancingSteps = 1 << 24;  // enough for 250 Chinese characters
constexpr std::string_view EllipsisText = "…";

float WidthOfEllipsis(const TextStyle& style, float fontSize) {
  float width = 0;
  for (const ShapedGlyph& glyph : style.Font->Shape(EllipsisText, style.IsBold, style.IsItalic, false)) {
    width += glyph.Advance * fontSize;
  }
  return width;
}

// Digits without words: "1 234", "+12.3k", "#7", "2/10" and "3d 12h".
bool IsNumber(std::string_view text) {
  bool hasDigit = false;
  bool isAfterLetter = false;
  for (std::size_t at = 0; at < text.size();) {
    const auto character = static_cast<UChar32>(Utf8::Next(text, at));
    const bool isLetter = u_isalpha(character) != 0;
    // Two letters in a row make a word, so "12kg" is not a number.
    if (isLetter && isAfterLetter) return false;
    hasDigit |= u_isdigit(character) != 0;
    isAfterLetter = isLetter;
  }
  return hasDigit;
}

bool IsLetterAt(std::string_view text, std::size_t byte) {
  return u_isalpha(static_cast<UChar32>(Utf8::Next(text, byte))) != 0;
}

// Rates a line break after this text: best between sentences, worst after a short word, which belongs to the next one.
float BreakPenalty(std::string_view text) {
  while (text.ends_with(' ')) text.remove_suffix(1);
  const auto endsWithOneOf = [&](std::string_view signs) {
    return !text.empty() && signs.find(text.back()) != std::string_view::npos;
  };
  if (endsWithOneOf(".!?") || text.ends_with(EllipsisText)) return 0;
  if (endsWithOneOf(",;:")) return 0.15f;
  // Without a separator npos + 1 wraps to 0 and the whole text is the last word. "He is" costs
  // 0.6, "the house" 0.4.
  const std::string_view lastWord = text.substr(text.find_last_of(" \n") + 1);
  return Utf8::Utf16Length(lastWord) <= 2 ? 0.6f : 0.4f;
}

}  // namespace

void TextLayout::SetText(std::string_view text) {
  if (text == _text) return;
  _text = text;
  _rich = _style.IsRich ? RichText::Parse(text) : RichText::FromPlain(text);
  // The shaped characters hold byte offsets and run indices into _rich, so they must go when it
  // changes.
  _shaped.reset();
  _isArranged = false;
}

void TextLayout::SetStyle(const TextStyle& style) {
  if (style == _style) return;
  const bool isReadAnew = style.IsRich != _style.IsRich;
  // Shaped glyphs are measured in em, so a change of size, spacing or alignment keeps them and
  // renews only the arrangement.
  const bool isShapedAnew =
      style.Font != _style.Font || style.IsBold != _style.IsBold || style.IsItalic != _style.IsItalic;
  _style = style;
  if (isReadAnew) _rich = style.IsRich ? RichText::Parse(_text) : RichText::FromPlain(_text);
  if (isReadAnew || isShapedAnew) _shaped.reset();
  _isArranged = false;
}

void TextLayout::SetBox(Vector2 size) {
  if (size == _box) return;
  _box = size;
  _isArranged = false;
}

const ShapedText& TextLayout::Shaped() const {
  if (!_shaped) {
    _shaped =
        _style.Font == nullptr ? ShapedText{} : ShapedText::Shape(_rich, *_style.Font, _style.IsBold, _style.IsItalic);
  }
  return *_shaped;
}

float TextLayout::SizeOf(const TextCharacter& character, float fontSize) const {
  // A tag may ask for less than nothing: "-40" on a base size of 20 would give -20, which becomes
  // 1.
  return std::max(RunOf(character).Size.In(fontSize), 1.f);
}

float TextLayout::WidthOf(const TextCharacter& character, float fontSize) const {
  if (character.Advance == 0) return 0;
  return (character.Advance + _style.CharacterSpacing) * SizeOf(character, fontSize);
}

float TextLayout::Indented(std::size_t character, float x, const Line& line, float fontSize) const {
  if (_rich.Runs.size() <= 1) return x;
  const std::vector<TextCharacter>& all = _shaped->Characters;
  const std::optional<TextLength>& indent = RunOf(all[character]).Indent;
  // An indent acts on the first character of a line and where it differs from that of the
  // character before. It never moves text back: an indent of 40 takes x from 0 to 40 but leaves 55
  // as it is.
  if (!indent || (character > line.Begin && RunOf(all[character - 1]).Indent == indent)) return x;
  return std::max(x, indent->In(fontSize));
}

void TextLayout::Measure(Line& line, float fontSize) const {
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  float x = 0;
  // An empty line has no characters to take its height from, so it gets that of the base size.
  float largest = line.Begin == line.End ? fontSize : 0;
  line.Width = 0;
  for (std::size_t i = line.Begin; i < line.End; ++i) {
    x = Indented(i, x, line, fontSize) + WidthOf(characters[i], fontSize);
    largest = std::max(largest, SizeOf(characters[i], fontSize));
    if (!characters[i].IsBlank) line.Width = x;  // trailing whitespace does not count
  }
  line.Ascent = _style.Font->Ascent() * largest;
  line.Descent = _style.Font->Descent() * largest;
}

// Here `previous` is the last permitted break, and so the start of the word before a blank. In
// "mieszka w domu" the w is character 8 and the blank after it 9: 8 + 1 = 9 and w is a letter, so
// the line cannot break there.
bool TextLayout::CanBreakAfter(std::uint32_t character, std::uint32_t previous, std::uint32_t lineBegin) const {
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  if (!characters[character].CanBreakAfter || RunOf(characters[character]).IsUnbroken) return false;
  // A one-letter word such as the Polish "w" belongs to the next one, and only ends a line that it also begins.
  return !characters[character].IsBlank || previous <= lineBegin || previous + 1 != character ||
         !IsLetterAt(_rich.Plain, characters[previous].Byte);
}

TextLayout::Lines TextLayout::Break(float fontSize, float width) const {
  const std::vector<TextCharacter>& characters = Shaped().Characters;
  Lines lines;
  if (_style.Font == nullptr) return lines;
  Line line;
  float x = 0;
  std::uint32_t breakAt = 0;
  const auto endLine = [&](std::uint32_t end) {
    line.End = end;
    Measure(line, fontSize);
    lines.All.push_back(line);
    line = {.Begin = end, .End = end};
    x = 0;
  };
  for (std::uint32_t i = 0; i < characters.size(); ++i) {
    const TextCharacter& character = characters[i];
    x = Indented(i, x, line, fontSize) + WidthOf(character, fontSize);
    // Blanks may hang over the edge, and a line keeps at least one character, so even a very
    // narrow box makes progress.
    if (_style.IsWrapped && !character.IsBlank && x > width + Slack && i > line.Begin) {
      const bool hasBreak = breakAt > line.Begin;
      lines.BreaksWord |= !hasBreak;
      if (hasBreak || _style.Overflow != TextOverflow::Ellipsis) {  // otherwise the word will end in dots
        // With 10 for each character and a width of 50, "aaa bbb" overflows at index 5. breakAt is
        // 4 by then, so the first line is [0, 4) and the next one starts at 4.
        endLine(hasBreak ? breakAt : i);
        // The loop's increment makes up for the - 1. The characters are measured again because an
        // indent depends on where the line begins.
        i = line.Begin - 1;  // rescan from the start of the new line
        continue;
      }
    }
    if (CanBreakAfter(i, breakAt, line.Begin)) breakAt = i + 1;
    if (character.EndsLine) endLine(i + 1);
  }
  // This also gives an empty text its one line, and a text that ends in a line break its empty
  // last line.
  endLine(static_cast<std::uint32_t>(characters.size()));

  lines.Size = SizeOf(lines.All);
  return lines;
}

void TextLayout::Balance(Lines& lines) const {
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  std::vector<Line>& all = lines.All;
  for (std::size_t begin = 0, i = 0; i < all.size(); ++i) {
    // A forced line end closes a paragraph, and balancing must not move text across it.
    if (i + 1 < all.size() && !characters[all[i].End - 1].EndsLine) continue;
    BalanceParagraph({all.begin() + static_cast<std::ptrdiff_t>(begin), i + 1 - begin});
    begin = i + 1;
  }
  lines.Size = SizeOf(all);
}

// Finds breaks that give the same number of lines similar widths and that rarely separate what belongs together.
void TextLayout::BalanceParagraph(std::span<Line> lines) const {
  if (lines.size() < 2 || lines.size() > MostBalancedLines) return;
  const std::uint32_t begin = lines.front().Begin;
  const std::uint32_t end = lines.back().End;
  std::vector<std::uint32_t> breaks = {begin};
  for (std::uint32_t i = begin; i < end; ++i) {
    if (i + 1 == end || CanBreakAfter(i, breaks.back(), begin)) breaks.push_back(i + 1);
  }
  // Only invisible characters make a text of so few lines so long.
  if (breaks.size() * breaks.size() * (end - begin) > MostBalancingSteps) return;
  float average = 0;
  for (const Line& line : lines) average += line.Width / static_cast<float>(lines.size());

  struct Choice {
    float Cost = std::numeric_limits<float>::infinity();  // of all lines so far
    std::size_t From = 0;
    Line Last;
  };
  // choices[n][b] is the cheapest way to fill n lines that end at breaks[b]; an infinite cost
  // means that none was found.
  std::vector<std::vector<Choice>> choices(lines.size() + 1, std::vector<Choice>(breaks.size()));
  choices[0][0].Cost = 0;
  for (std::size_t count = 0; count < lines.size(); ++count) {
    for (std::size_t from = 0; from < breaks.size(); ++from) {
      if (std::isinf(choices[count][from].Cost)) continue;
      for (std::size_t to = from + 1; to < breaks.size(); ++to) {
        Line line{.Begin = breaks[from], .End = breaks[to]};
        Measure(line, _fontSize);
        if (line.Width > _box.X + Slack) break;
        const float unevenness = (line.Width - average) / average;
        // Widths of 100 and 20 average 60 and cost 2 * (40 / 60)^2, about 0.89, while widths of 65
        // and 55 cost just 0.01.
        float cost = choices[count][from].Cost + unevenness * unevenness;
        if (breaks[to] < end) {
          cost += BreakPenalty(std::string_view(_rich.Plain).substr(0, _shaped->Characters[breaks[to]].Byte));
        }
        if (cost < choices[count + 1][to].Cost) choices[count + 1][to] = {cost, from, line};
      }
    }
  }
  // Without a solution the lines stay as Break made them.
  if (std::isinf(choices.back().back().Cost)) return;
  for (std::size_t count = lines.size(), to = breaks.size() - 1; count > 0; --count) {
    lines[count - 1] = choices[count][to].Last;
    to = choices[count][to].From;
  }
}

Vector2 TextLayout::PreferredSize(float width) const {
  Lines lines = Break(_style.IsAutoSized ? _style.MaxSize : _style.Size, width);
  const auto most = static_cast<std::size_t>(std::max(_style.MaxLines, 0));
  if (most == 0 || lines.All.size() <= most) return lines.Size;
  lines.All.resize(most);
  return SizeOf(lines.All);
}

Vector2 TextLayout::SizeOf(const std::vector<Line>& lines) const {
  Vector2 size;
  for (const Line& line : lines) {
    size.X = std::max(size.X, line.Width);
    size.Y += (line.Ascent + line.Descent) * (&line == &lines.back() ? 1 : _style.LineSpacing);
  }
  return size;
}

bool TextLayout::Fits(float fontSize) const {
  const Lines lines = Break(fontSize, _box.X);
  // A broken word counts as not fitting, so auto-sized text shrinks before it splits a word.
  return !lines.BreaksWord && lines.Size.X <= _box.X + Slack && lines.Size.Y <= _box.Y + Slack &&
         (_style.MaxLines == 0 || lines.All.size() <= static_cast<std::size_t>(_style.MaxLines));
}

// Tries whole steps only, so that labels share cached glyphs.
float TextLayout::FindSize() const {
  if (!_style.IsAutoSized) return _style.Size;
  const auto sizeAt = [&](int step) { return std::min(_style.MinSize + static_cast<float>(step), _style.MaxSize); };
  int fitting = 0;
  // Step 0 is MinSize and the last step is capped at MaxSize: from 10 to 14.5, steps 0 to 5 give
  // 10, 11, 12, 13, 14 and 14.5.
  int tooLarge = static_cast<int>(std::ceil(_style.MaxSize - _style.MinSize)) + 1;
  if (Fits(sizeAt(tooLarge - 1))) return sizeAt(tooLarge - 1);
  // A number may shrink below MinSize, because Shorten will not cut it: with a MinSize of 10, step
  // -9 gives size 1.
  if (IsNumber(_rich.Plain)) fitting = std::min(1 - static_cast<int>(_style.MinSize), 0);
  while (tooLarge - fitting > 1) {
    const int middle = (fitting + tooLarge) / 2;
    (Fits(sizeAt(middle)) ? fitting : tooLarge) = middle;
  }
  // The lowest step is never tried, so it is also the answer when nothing fits.
  return sizeAt(fitting);
}

void TextLayout::Arrange() const {
  if (_isArranged) return;
  _isArranged = true;
  _meshZoom = 0;
  Shaped();
  _fontSize = FindSize();
  Lines lines = Break(_fontSize, _box.X);
  CutLines(lines);
  // This must follow CutLines, which sets _isCut. Balancing would lose the ellipsis of a cut line,
  // and a line broken inside a word does not end at a permitted break.
  if (_style.Align == TextAlign::Center && !_isCut && !lines.BreaksWord) Balance(lines);
  _textSize = lines.Size;
  _lines = std::move(lines.All);
  _places.assign(_shaped->Characters.size(), {});

  constexpr float Shares[] = {0, 0.5f, 1};
  // In a box 100 high, a text of 40 anchored in the middle starts at 100 - 60 * 0.5 = 70.
  float top = _box.Y - (_box.Y - _textSize.Y) * Shares[static_cast<int>(_style.Anchor)];
  for (std::size_t i = 0; i < _lines.size(); ++i) {
    _lines[i].BaseY = top - _lines[i].Ascent;
    top -= (_lines[i].Ascent + _lines[i].Descent) * _style.LineSpacing;
    PlaceCharacters(i);
  }
}

void TextLayout::CutLines(Lines& lines) const {
  _isCut = false;
  std::size_t count = lines.All.size();
  if (_style.MaxLines > 0) count = std::min(count, static_cast<std::size_t>(_style.MaxLines));
  if (_style.Overflow != TextOverflow::Spill) {
    float height = 0;
    for (std::size_t i = 0; i < count; ++i) {
      const float own = lines.All[i].Ascent + lines.All[i].Descent;
      // With a font size of 20, a box of 50 admits up to 60: two lines of 24 take 48, but a third
      // would need 72.
      if (i > 0 && height + own > _box.Y + SpareHeight * _fontSize) count = i;  // always keep the first line
      height += own * _style.LineSpacing;
    }
  }
  const bool isFollowed = count < lines.All.size();
  lines.All.resize(count);
  if (_style.Overflow != TextOverflow::Spill) {
    // If lines were dropped, the last one kept must be marked as cut even when it is narrow
    // enough.
    for (Line& line : lines.All) Shorten(line, isFollowed && &line == &lines.All.back());
  }
  _isCut |= isFollowed;
  if (_isCut) lines.Size = SizeOf(lines.All);
}

void TextLayout::Shorten(Line& line, bool isFollowed) const {
  if (!isFollowed && line.Width <= _box.X + SpareWidth) return;
  if (_style.IsAutoSized && IsNumber(_rich.Plain)) return;  // it has shrunk instead
  _isCut = true;
  const bool hasEllipsis = _style.Overflow == TextOverflow::Ellipsis;
  const float needed = hasEllipsis ? WidthOfEllipsis(_style, _fontSize) : 0;
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  const auto cutAt = [&](std::uint32_t end) {
    line.End = end;
    Measure(line, _fontSize);
  };
  // Bisects the end of the line. Starting tooLong at line.End + 1 allows the whole line to be
  // kept, as when only later lines were dropped. If the dots alone are too wide, no character
  // stays.
  std::uint32_t fitting = line.Begin;
  for (std::uint32_t tooLong = line.End + 1; tooLong - fitting > 1;) {
    const std::uint32_t middle = fitting + (tooLong - fitting) / 2;
    cutAt(middle);
    (line.Width + needed > _box.X + Slack ? tooLong : fitting) = middle;
  }
  while (hasEllipsis && fitting > line.Begin && characters[fitting - 1].IsBlank) --fitting;
  cutAt(fitting);
  if (!hasEllipsis) return;
  line.EllipsisX = line.Width;
  // The width includes the dots so that alignment takes them into account.
  line.Width += needed;
}

void TextLayout::PlaceCharacters(std::size_t index) const {
  Line& line = _lines[index];
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  constexpr float Shares[] = {0, 0.5f, 1};
  const float left = (_box.X - line.Width) * Shares[static_cast<int>(_style.Align)];

  const auto put = [&](std::size_t i, float x) {
    _places[i] = {static_cast<std::int32_t>(index), left + x, WidthOf(characters[i], _fontSize)};
    return x + _places[i].Width;
  };
  const auto begin = characters.begin() + line.Begin;
  const auto end = characters.begin() + line.End;
  if (std::all_of(begin, end, [](const TextCharacter& c) { return c.Level == 0; })) {
    float x = 0;
    for (std::size_t i = line.Begin; i < line.End; ++i) x = put(i, Indented(i, x, line, _fontSize));
    if (line.EllipsisX) line.EllipsisX = left + *line.EllipsisX;
    return;
  }

  // Trailing whitespace takes the paragraph direction.
  const UBiDiLevel base = _shaped->IsRightToLeft ? 1 : 0;
  std::vector<UBiDiLevel> levels;
  for (auto c = begin; c != end; ++c) levels.push_back(c->Level);
  float hanging = 0;
  for (std::size_t i = levels.size(); i > 0 && begin[static_cast<std::ptrdiff_t>(i) - 1].IsBlank; --i) {
    levels[i - 1] = base;
    hanging += WidthOf(begin[static_cast<std::ptrdiff_t>(i) - 1], _fontSize);
  }
  std::vector<std::int32_t> order(levels.size());
  ubidi_reorderVisual(levels.data(), static_cast<std::int32_t>(levels.size()), order.data());
  // In a right-to-left paragraph the trailing blanks lie at the left end. Starting at -hanging
  // keeps them outside: blanks 5 wide fill -5 to 0, and the visible text begins at 0.
  float x = base == 0 ? 0 : -hanging;
  if (line.EllipsisX && base == 1) {
    // Right-to-left text ends on the left, so the dots go there and the text moves right by their
    // width.
    const float width = line.Width - *line.EllipsisX;
    line.EllipsisX = left;
    x += width;
  } else if (line.EllipsisX) {
    line.EllipsisX = left + *line.EllipsisX;
  }
  for (const std::int32_t next : order) x = put(line.Begin + static_cast<std::size_t>(next), x);
}

float TextLayout::FontSize() const {
  Arrange();
  return _fontSize;
}

Vector2 TextLayout::TextSize() const {
  Arrange();
  return _textSize;
}

std::size_t TextLayout::LineCount() const {
  Arrange();
  return _lines.size();
}

bool TextLayout::HasMissingGlyph() const {
  // Glyph 0 is the one that fonts reserve for characters they lack. This needs shaping but no
  // arrangement.
  return std::ranges::any_of(Shaped().Glyphs, [](const ShapedGlyph& glyph) { return glyph.Glyph == 0; });
}

bool TextLayout::IsCut() const {
  Arrange();
  // Set when lines were dropped or one was shortened; text that merely spills out of the box does
  // not count.
  return _isCut;
}

}  // namespace Engine
