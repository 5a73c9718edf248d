#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/text/TextLayout.h"
#include "engine/ui/graphic/Graphic.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

// A text in a style of the theme. What is set on the label itself goes before the style.
class Label : public Graphic, public ILayoutElement {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string text);
  // Reads tags such as <b> and <link="…">. Switch it off for what players wrote.
  void SetRich(bool isRich);

  const std::string& StyleName() const { return _style; }
  void SetStyle(std::string name);
  void SetFont(std::string name);
  float FontSize() const;  // as it shows
  void SetFontSize(float size);
  void SetBold(bool isBold);
  void SetItalic(bool isItalic);
  void SetOutline(const Color& tint, float width);
  // The largest size at which the text fits.
  void SetAutoSize(float min, float max);
  void SetAlign(TextAlign align);
  void SetAnchor(TextAnchor anchor);
  void SetWrapped(bool isWrapped);
  void SetMaxLines(int count);
  void SetOverflow(TextOverflow overflow);

  // Characters are what a reader takes for one, without tags.
  std::size_t CharacterCount() const { return TextBox().CharacterCount(); }
  void SetVisibleCharacters(std::size_t count);
  void SetCharacterTints(std::vector<Color> tints);

  // The id of the <link> at a point of the screen.
  std::optional<std::string> LinkAt(Vector2 screenPoint) const;
  Vector2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;
  void SetNativeSize() override;

  // Takes over what the theme says by now.
  void RefreshStyle() { OnFieldsChanged(); }

  // Lines, carets and boxes, counted from the lower left corner of the label's rectangle.
  const TextLayout& TextBox() const;

  float MinWidth() const override { return 0; }
  float MinHeight() const override { return 0; }
  float PreferredWidth() const override;
  float PreferredHeight() const override;

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;
  void OnFieldsChanged() override;

 private:
  friend struct LabelType;

  template <class T, class V>
  void Set(T& value, V next);
  void ApplyStyle() const;
  TextPaint OwnPaint(bool isGrey) const;

  std::string _text;
  std::string _style = "body";
  std::optional<std::string> _font;
  std::optional<float> _size;
  std::optional<float> _minSize;  // auto-sized from here to _maxSize, or to the size
  std::optional<float> _maxSize;
  TextAlign _align = TextAlign::Left;
  TextAnchor _anchor = TextAnchor::Middle;
  bool _isRich = true;
  bool _isBold = false;
  bool _isItalic = false;
  bool _isWrapped = true;
  int _maxLines = 0;
  TextOverflow _overflow = TextOverflow::Spill;
  float _lineSpacing = 1;
  std::optional<Color> _outlineTint;
  std::optional<float> _outlineWidth;

  mutable TextLayout _layout;
  mutable TextPaint _paint;  // without its own colour
  mutable bool _isStyled = false;
};

}  // namespace Engine
