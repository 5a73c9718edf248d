#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/text/RichText.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextStyle.h"

namespace Engine {

// One text in its box: set what changes, then ask; only what a change concerns is worked out again. Points count from
// the box's lower left corner. A character is what a reader takes for one: a letter with its accents, a whole emoji.
class TextLayout {
 public:
  void SetText(std::string_view text);
  void SetStyle(const TextStyle& style);
  void SetBox(Vector2 size);

  // At the style's size, at MaxSize if auto-sized; of the longest line that `width` allows.
  Vector2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;

  // Without tags.
  const std::string& PlainText() const { return _rich.Plain; }
  float FontSize() const;    // the one found, if auto-sized
  Vector2 TextSize() const;  // what the lines really take
  std::size_t LineCount() const;
  bool IsCut() const;  // some of the text does not show

  std::size_t CharacterCount() const;
  std::optional<Rect> CharacterBox(std::size_t character) const;  // none for what does not show
  // The id of the <link> that the point lies on.
  std::optional<std::string> LinkAt(Vector2 point) const;

  // Carets stand between characters: 0 is before the first, CharacterCount() after the last.
  Rect CaretBox(std::size_t caret) const;  // has no width
  std::size_t CaretAt(Vector2 point) const;
  std::size_t CaretAbove(std::size_t caret) const;
  std::size_t CaretBelow(std::size_t caret) const;
  std::size_t ByteOfCaret(std::size_t caret) const;  // in PlainText()
  std::size_t CaretOfByte(std::size_t byte) const;
  std::vector<Rect> SelectionBoxes(std::size_t from, std::size_t to) const;

  // Looks.
  void SetPaint(const TextPaint& paint);
  void SetVisibleCharacters(std::size_t count);
  // Multiplied into the characters' own colours; characters beyond the end keep theirs.
  void SetCharacterTints(std::vector<Color> tints);

  // The box's lower left corner lies at the origin of the list's place. While the text grows or shrinks from frame to
  // frame it is drawn from glyphs of a near size: false then, and it looks sharper when it is drawn once more.
  bool Draw(DrawList& list, const Color& tint = Colors::White) const;

 private:
  struct Line {
    std::uint32_t Begin = 0;  // characters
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
    std::int32_t Line = -1;  // none: does not show
    float X = 0;
    float Width = 0;
  };

  const ShapedText& Shaped() const;
  const TextRun& RunOf(const TextCharacter& character) const { return _rich.Runs[character.Run]; }
  float SizeOf(const TextCharacter& character, float fontSize) const;
  float WidthOf(const TextCharacter& character, float fontSize) const;
  // Where a character goes that would follow at `x`: further right if an indent begins with it.
  float Indented(std::size_t character, float x, const Line& line, float fontSize) const;

  Lines Break(float fontSize, float width) const;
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
  mutable std::vector<Place> _places;  // of each character
  mutable Vector2 _textSize;
  mutable bool _isCut = false;

  mutable DrawList _mesh;  // in pixels
  mutable float _meshZoom = 0;
  mutable float _lastZoom = 0;
};

}  // namespace Engine
