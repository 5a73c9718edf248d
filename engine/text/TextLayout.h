#pragma once

#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/text/RichText.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextStyle.h"

namespace Engine {

// Lays out and draws one text in a box. Results are computed lazily, and only the stages affected by a change are
// redone. Points are relative to the box's lower left corner. A character is a grapheme cluster.
class TextLayout {
 public:
  void SetText(std::string_view text);
  void SetStyle(const TextStyle& style);
  void SetBox(Vector2 size);

  // Returns the text's size when wrapped to `width`, at the style's Size, or at MaxSize if auto-sized.
  Vector2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;

  // Without tags.
  const std::string& PlainText() const { return _rich.Plain; }
  float FontSize() const;    // after auto-sizing
  Vector2 TextSize() const;  // the size of the laid-out lines
  std::size_t LineCount() const;
  bool IsCut() const;  // true if the text is truncated
  bool HasMissingGlyph() const;

  std::size_t CharacterCount() const;
  std::optional<Rect> CharacterBox(std::size_t character) const;  // nullopt if the character is cut off
  // Returns the id of the <link> at the point, if any.
  std::optional<std::string> LinkAt(Vector2 point) const;

  // Caret positions are between characters: 0 is before the first, CharacterCount() after the last.
  Rect CaretBox(std::size_t caret) const;  // zero width
  std::size_t CaretAt(Vector2 point) const;
  std::size_t CaretAbove(std::size_t caret) const;
  std::size_t CaretBelow(std::size_t caret) const;
  std::vector<Rect> SelectionBoxes(std::size_t from, std::size_t to) const;

  // Appearance.
  void SetPaint(const TextPaint& paint);
  void SetVisibleCharacters(std::size_t count);
  // Per-character colour multipliers. Characters beyond the end of the list are unaffected.
  void SetCharacterTints(std::vector<Color> tints);

  // Draws with the box's lower left corner at the list's origin. While the scale is animating, it reuses glyphs of a
  // similar size and returns false; draw again to get a sharp result.
  bool Draw(DrawList& list, const Color& tint = Colors::White) const;

 private:
  struct Line {
    std::uint32_t Begin = 0;  // character index
    std::uint32_t End = 0;
    float Width = 0;
    float Ascent = 0;
    float Descent = 0;
    float BaseY = 0;
    std::optional<float> EllipsisX;
  };
  struct Lines {
    std::vector<Line> All;
    Vector2 Size;
    bool BreaksWord = false;
  };
  struct Place {
    std::int32_t Line = -1;  // -1 if the character is cut off
    float X = 0;
    float Width = 0;
  };

  const ShapedText& Shaped() const;
  const TextRun& RunOf(const TextCharacter& character) const { return _rich.Runs[character.Run]; }
  float SizeOf(const TextCharacter& character, float fontSize) const;
  float WidthOf(const TextCharacter& character, float fontSize) const;
  // Returns `x`, moved right if an indent starts at this character.
  float Indented(std::size_t character, float x, const Line& line, float fontSize) const;

  // `previous` is the last place before this character at which the line could end.
  bool CanBreakAfter(std::uint32_t character, std::uint32_t previous, std::uint32_t lineBegin) const;
  Lines Break(float fontSize, float width) const;
  void Balance(Lines& lines) const;
  void BalanceParagraph(std::span<Line> lines) const;
  Vector2 SizeOf(const std::vector<Line>& lines) const;
  void Measure(Line& line, float fontSize) const;
  float FindSize() const;
  bool Fits(float fontSize) const;

  void Arrange() const;
  void CutLines(Lines& lines) const;
  void Shorten(Line& line, bool isFollowed) const;
  void PlaceCharacters(std::size_t line) const;
  Rect BoxOf(const Place& place) const;
  std::size_t LineOfCaret(std::size_t caret) const;
  std::size_t CaretIn(std::size_t line, float x) const;

  void BuildMesh(float zoom) const;
  void DrawGlyph(const ShapedGlyph& glyph, Vector2 pen, float size, float zoom, float outline, const Color& tint) const;
  void DrawIcon(const TextRun& run, const Rect& box, float zoom, const Color& tint) const;
  Color TintOf(std::size_t character) const;

  std::string _text;
  TextStyle _style;
  Vector2 _box;
  TextPaint _paint;
  std::size_t _visibleCharacters = std::numeric_limits<std::size_t>::max();
  std::vector<Color> _tints;

  RichText _rich;
  mutable std::optional<ShapedText> _shaped;

  mutable bool _isArranged = false;
  mutable float _fontSize = 0;
  mutable std::vector<Line> _lines;
  mutable std::vector<Place> _places;  // one per character
  mutable Vector2 _textSize;
  mutable bool _isCut = false;

  mutable DrawList _mesh;  // in pixels
  mutable float _meshZoom = 0;
  mutable float _lastZoom = 0;
};

}  // namespace Engine
