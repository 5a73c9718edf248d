/*
 * Lays out and paints text from a theme style combined with the label's own settings. The work is
 * lazy: field changes only clear _isStyled and request a redraw and a new layout. TextBox then
 * reapplies the style if needed and passes on the current size, and measuring, link lookup and
 * drawing all go through it. The number of visible characters and the character tints go straight
 * to the text layout instead, as they need only a redraw.
 */
#include "engine/ui/graphic/Label.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Theme.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

TYPE(Label, Graphic) {
  Field("text", &Label::_text);
  Field("style", &Label::_style);
  Field("font", &Label::_font);
  Field("size", &Label::_size);
  Field("minSize", &Label::_minSize);
  Field("maxSize", &Label::_maxSize);
  Field("align", &Label::_align);
  Field("anchor", &Label::_anchor);
  Field("rich", &Label::_isRich);
  Field("bold", &Label::_isBold);
  Field("italic", &Label::_isItalic);
  Field("wrap", &Label::_isWrapped);
  Field("maxLines", &Label::_maxLines);
  Field("overflow", &Label::_overflow);
  Field("lineSpacing", &Label::_lineSpacing);
  Field("outlineColor", &Label::_outlineTint);
  Field("outlineWidth", &Label::_outlineWidth);
  // The cast picks the string overload, since SetText is also a template.
  Handler("SetText", static_cast<void (Label::*)(std::string)>(&Label::SetText));
}

void Label::SetText(std::string text) {
  if (_text == text) return;
  _text = std::move(text);
  OnFieldsChanged();
}

// Two type parameters let a plain value be compared with and stored in an optional field. An unset
// optional differs from any value, so the first override is stored even if it equals the style's.
template <class T, class V>
void Label::Set(T& value, V next) {
  if (value == next) return;
  value = std::move(next);
  OnFieldsChanged();
}
void Label::SetRich(bool isRich) {
  Set(_isRich, isRich);
}
void Label::SetStyle(std::string name) {
  Set(_style, std::move(name));
}
void Label::SetFontSize(float size) {
  Set(_size, size);
}
void Label::SetAutoSize(float min, float max) {
  // A set minimum is what turns auto-sizing on in ApplyStyle.
  Set(_minSize, min);
  Set(_maxSize, max);
}
void Label::SetAlign(TextAlign align) {
  Set(_align, align);
}
void Label::SetAnchor(TextAnchor anchor) {
  Set(_anchor, anchor);
}
void Label::SetWrapped(bool isWrapped) {
  Set(_isWrapped, isWrapped);
}
void Label::SetMaxLines(int count) {
  Set(_maxLines, count);
}
void Label::SetOverflow(TextOverflow overflow) {
  Set(_overflow, overflow);
}

void Label::SetVisibleCharacters(std::size_t count) {
  _layout.SetVisibleCharacters(count);
  MarkChanged();
}
void Label::SetCharacterTints(std::vector<Color> tints) {
  _layout.SetCharacterTints(std::move(tints));
  MarkChanged();
}

void Label::OnFieldsChanged() {
  _isStyled = false;
  MarkChanged();
  Layout::MarkDirty(Host());
}

// Const because it runs on demand from const getters; it writes only the mutable cache.
void Label::ApplyStyle() const {
  const TextLook look = Theme::Look(_style);
  TextStyle style = look.Style;
  // Without a font of its own, the label keeps the one Theme::Look has already resolved.
  if (_font) style.Font = Theme::FindFont(*_font);
  style.Size = _size.value_or(style.Size);
  style.IsAutoSized = _minSize.has_value();
  style.MinSize = _minSize.value_or(style.Size);
  // With size 32, a minimum of 20 and no maximum, the range is 20 to 32. A minimum of 40 raises
  // the maximum to 40, so the range can't be inverted.
  style.MaxSize = std::max(_maxSize.value_or(style.Size), style.MinSize);
  style.IsRich = _isRich;
  style.IsBold = _isBold;
  style.IsItalic = _isItalic;
  style.IsWrapped = _isWrapped;
  style.MaxLines = _maxLines;
  style.Overflow = _overflow;
  // Limited text ends in dots, rather than run over its neighbours or lose lines without a trace.
  const bool isLimited = _minSize.has_value() || _maxLines > 0;
  // Only Spill is replaced; another overflow mode is kept even for limited text.
  if (isLimited && _overflow == TextOverflow::Spill) style.Overflow = TextOverflow::Ellipsis;
  style.Align = _align;
  style.Anchor = _anchor;
  style.LineSpacing = _lineSpacing;

  _layout.SetStyle(style);
  _layout.SetText(_text);

  _paint = look.Paint;
  _paint.OutlineTint = _outlineTint.value_or(_paint.OutlineTint);
  _paint.OutlineWidth = _outlineWidth.value_or(_paint.OutlineWidth);
  _isStyled = true;
}

const TextLayout& Label::TextBox() const {
  if (!_isStyled) ApplyStyle();
  // Passed on at each call, because the rectangle can change without any field of the label
  // changing.
  _layout.SetBox(Host().Rect().Size());
  return _layout;
}

float Label::FontSize() const {
  return TextBox().FontSize();
}

std::optional<std::string> Label::LinkAt(Vector2 screenPoint) const {
  // The layout counts from the label's lower left corner, so that corner is subtracted from the
  // local point.
  return TextBox().LinkAt(Host().Rect().ToLocal(screenPoint) - Area().LowerLeft());
}

Vector2 Label::PreferredSize(float width) const {
  return TextBox().PreferredSize(width);
}
void Label::SetNativeSize() {
  Host().Rect().SetSize(PreferredSize());
}
float Label::PreferredWidth() const {
  return PreferredSize().X;
}
float Label::PreferredHeight() const {
  // The height of wrapped text depends on the current width. Unwrapped text is measured without a
  // limit.
  return PreferredSize(_isWrapped ? Host().Rect().Width() : std::numeric_limits<float>::infinity()).Y;
}

Rect Label::DrawnArea() const {
  const TextLayout& text = TextBox();
  const Rect area = Area();
  // Overflowing text, outlines and shadows can extend beyond any side of the rectangle.
  const Vector2 size = text.TextSize();
  // Text of 130 by 20 in a 100 by 30 area spills by 30. At font size 20 the bounds then grow by 50
  // on each side.
  const float spill = std::max({size.X - area.Width, size.Y - area.Height, 0.f});
  return area.Grown(spill + text.FontSize());
}

TextPaint Label::OwnPaint(bool isGrey) const {
  TextPaint paint = _paint;
  // Alpha is applied when drawing, so that it also fades the outline and shadow.
  if (_tint) paint.Tint = _tint->WithAlpha(1);
  if (!isGrey) return paint;
  // The outline and shadow are turned grey here too, because Draw hands the layout only white with
  // an alpha.
  for (Color* tint : {&paint.Tint, &paint.OutlineTint, &paint.ShadowTint}) *tint = tint->Grey();
  return paint;
}

void Label::Draw(DrawList& list, const Paint& paint) {
  const Matrix transform = list.Transform();
  list.SetTransform(transform * Matrix::Move(Area().LowerLeft()));
  // Called for its effect: it brings _paint up to date before OwnPaint reads it, and sets the box.
  TextBox();
  _layout.SetPaint(OwnPaint(paint.IsGrey));
  // While the scale is animating the glyphs are approximate, so keep redrawing until they are sharp.
  if (!_layout.Draw(list, Colors::White.WithAlpha(paint.Tint.A))) MarkChanged();
}

}  // namespace Engine
