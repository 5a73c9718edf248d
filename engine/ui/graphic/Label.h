#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/graphic/Graphic.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

// Draws text in a theme style. Properties set on the label override the style.
class Label : public Graphic, public ILayoutElement {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string text);
  void SetText(const WrapsValue auto& value) { SetText(Engine::TextOf(value)); }
  // Enables tags such as <b> and <link="…">. Turn it off for player-written text.
  void SetRich(bool isRich);

  const std::string& StyleName() const { return _style; }
  void SetStyle(std::string name);
  float FontSize() const;  // after auto-sizing
  void SetFontSize(float size);
  // Uses the largest size in the range at which the text fits.
  void SetAutoSize(float min, float max);
  void SetAlign(TextAlign align);
  void SetAnchor(TextAnchor anchor);
  void SetWrapped(bool isWrapped);
  void SetMaxLines(int count);
  void SetOverflow(TextOverflow overflow);

  // Characters are grapheme clusters, not counting tags.
  std::size_t CharacterCount() const { return TextBox().CharacterCount(); }
  void SetVisibleCharacters(std::size_t count);
  void SetCharacterTints(std::vector<Color> tints);

  // Returns the id of the <link> at a screen point, if any.
  std::optional<std::string> LinkAt(Vector2 screenPoint) const;
  Vector2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;
  void SetNativeSize() override;

  // Reapplies the style after a theme change.
  void RefreshStyle() { OnFieldsChanged(); }

  // Returns the text layout. Its coordinates are relative to the label's lower left corner.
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
  std::optional<float> _minSize;  // enables auto-sizing up to _maxSize, or the font size if that is unset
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
  mutable TextPaint _paint;  // without the label's own tint
  mutable bool _isStyled = false;
};

}  // namespace Engine
