/*
 * Each switch picks the entry for its state from a list given in the template and writes it to a
 * visual component. Where one value goes to one target, VALUE_SWITCH supplies the class and the
 * body only applies `value` to `target`. The classes written out in full add something to that: a
 * public setter, several targets or a choice of which properties to write. The strings in the TYPE
 * tables are the names templates use, so they can differ from the C++ members and must not be
 * renamed with them.
 */
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/graphic/ParticleEffect.h"
#include "engine/ui/graphic/Trail.h"
#include "framework/ui/switches/MultiSwitchSprite.h"
#include "framework/ui/switches/ValueSwitch.h"

// Switches that change colors, opacity and sprites.

namespace Halvik {

VALUE_SWITCH(MultiSwitchColor, Graphic, "_graphic", Color, "_colors") {
  target.SetTint(value);
}

TYPE(MultiSwitchSprite, BasicMultiSwitch) {
  // The target and the list are inherited from ValueSwitch, and this table gives them their
  // template names.
  Field("_image", &MultiSwitchSprite::_target);
  Field("_sprites", &MultiSwitchSprite::_values);
}
void MultiSwitchSprite::SetSprite(std::size_t state, std::shared_ptr<Sprite> sprite) {
  // The gap is filled with null sprites: setting state 4 in a list of two makes it five long, with
  // entries 2 and 3 null.
  if (state >= _values.size()) _values.resize(state + 1);
  _values[state] = std::move(sprite);
  // Setting the current state again would be ignored as no change, so the new sprite is applied
  // directly. For other states it is only stored.
  if (_target && State() == static_cast<int>(state)) Apply(*_target, _values[state]);
}

// Sprites in the world are images too: the engine has no separate sprite renderer.
VALUE_SWITCH(MultiSwitchSpriteRenderedSprite, Image, "_spriteRenderer", std::shared_ptr<Sprite>, "_sprites") {
  target.SetSprite(value);
}
VALUE_SWITCH(MultiSwitchSpriteRendererColor, Image, "_spriteRenderer", Color, "_colors") {
  target.SetTint(value);
}
VALUE_SWITCH(MultiSwitchLabelAlignment, Label, "_text", TextAlign, "_objects") {
  target.SetAlign(value);
}
VALUE_SWITCH(MultiSwitchCanvasGroupAlpha, CanvasGroup, "_canvasGroup", float, "_objects") {
  target.SetAlpha(value);
}

enum class ImageMaterial { Normal, Grey, Additive };
ENUM(ImageMaterial, Normal, Grey, Additive);
VALUE_SWITCH(MultiSwitchImageMaterial, Image, "_image", ImageMaterial, "_materials") {
  // Both properties are written for every material, so nothing is left over from the previous
  // state. Going from Additive to Grey turns grey on and also puts the blend mode back to Normal.
  target.SetGrey(value == ImageMaterial::Grey);
  target.SetBlend(value == ImageMaterial::Additive ? BlendMode::Additive : BlendMode::Normal);
}

using Gradient = std::vector<Color>;
// The value of one state is a whole list of colors, not a single color.
VALUE_SWITCH(MultiSwitchTrailColor, Trail, "_trailRenderer", Gradient, "_colors") {
  target.SetGradient(value);
}
VALUE_SWITCH(MultiSwitchParticleColorOverLifeTime, ParticleEffect, "_particleSystem", Gradient, "_gradients") {
  target.SetColorOverLife(value);
}
VALUE_SWITCH(MultiSwitchParticleStartColor, ParticleEffect, "_particleSystem", Color, "_colors") {
  target.SetStartColors({value});
}

// The pair of colors that makes up one state of the random start color switch below.
struct ColorMinMax {
  Color Color1;
  Color Color2;
};
TYPE(ColorMinMax, void) {
  Field("_color1", &ColorMinMax::Color1);
  Field("_color2", &ColorMinMax::Color2);
}
VALUE_SWITCH(MultiSwitchParticleStartColorRandomBetweenTwoColors, ParticleEffect, "_particleSystem", ColorMinMax,
             "_colors") {
  target.SetStartColors({value.Color1, value.Color2});
}

// Gives several graphics the same color, chosen by the state. Empty references in the list are
// skipped.
class MultiSwitchColorMultipleGraphics : public BasicMultiSwitch {
  friend struct MultiSwitchColorMultipleGraphicsType;

  void SetStateInternal(int, int newValue, MultiSwitchAnimationMode) override {
    // A state without a color leaves the current tint alone. With three colors, states 0 to 2
    // apply one, while -1 and 3 change nothing.
    if (newValue < 0 || newValue >= static_cast<int>(_colors.size())) return;
    for (const Ref<Graphic>& graphic : _graphics) {
      if (graphic) graphic->SetTint(_colors[static_cast<std::size_t>(newValue)]);
    }
  }

  std::vector<Ref<Graphic>> _graphics;
  std::vector<Color> _colors;
};
TYPE(MultiSwitchColorMultipleGraphics, BasicMultiSwitch) {
  Field("_graphics", &MultiSwitchColorMultipleGraphics::_graphics);
  Field("_colors", &MultiSwitchColorMultipleGraphics::_colors);
}

// Enables the renderers in states above 0.
class MultiSwitchSpriteRenderersEnabled : public BasicMultiSwitch {
  friend struct MultiSwitchSpriteRenderersEnabledType;

  // State -1 disables the renderers just as 0 does. A bool works as the state too: false is 0 and
  // true is 1.
  void SetStateInternal(int, int newValue, MultiSwitchAnimationMode) override {
    for (const Ref<Graphic>& renderer : _spriteRenderers) {
      if (renderer) renderer->SetEnabled(newValue > 0);
    }
  }

  std::vector<Ref<Graphic>> _spriteRenderers;
};
TYPE(MultiSwitchSpriteRenderersEnabled, BasicMultiSwitch) {
  Field("_spriteRenderers", &MultiSwitchSpriteRenderersEnabled::_spriteRenderers);
}

// The defaults describe a fully opaque group that accepts input and follows its parent groups.
struct CanvasGroupData {
  float Alpha = 1;
  bool Interactable = true;
  bool BlockRaycasts = true;
  bool IgnoreParentGroups = false;
};
TYPE(CanvasGroupData, void) {
  Field("Alpha", &CanvasGroupData::Alpha);
  Field("Interactable", &CanvasGroupData::Interactable);
  Field("BlockRaycasts", &CanvasGroupData::BlockRaycasts);
  Field("IgnoreParentGroups", &CanvasGroupData::IgnoreParentGroups);
}
// Sets several properties of a canvas group at once, but only those whose `_control` flag is on.
// The flags start off, so the template has to enable at least one for the switch to have an
// effect.
class MultiSwitchCanvasGroupValues : public ValueSwitch<CanvasGroup, CanvasGroupData> {
  friend struct MultiSwitchCanvasGroupValuesType;

  void Apply(CanvasGroup& target, const CanvasGroupData& value) override {
    // With only `_controlAlpha` on, an entry with alpha 0.5 and Interactable false sets the alpha
    // to 0.5 and leaves interactability to whatever else controls it.
    if (_controlAlpha) target.SetAlpha(value.Alpha);
    if (_controlInteractable) target.SetInteractable(value.Interactable);
    if (_controlBlockRaycasts) target.SetBlocksRaycasts(value.BlockRaycasts);
    if (_controlIgnoreParentGroups) target.SetIgnoresParentGroups(value.IgnoreParentGroups);
  }

  bool _controlAlpha = false;
  bool _controlInteractable = false;
  bool _controlBlockRaycasts = false;
  bool _controlIgnoreParentGroups = false;
};
TYPE(MultiSwitchCanvasGroupValues, BasicMultiSwitch) {
  using Switch = MultiSwitchCanvasGroupValues;
  Field("_canvasGroup", &Switch::_target);
  Field("_values", &Switch::_values);
  Field("_controlAlpha", &Switch::_controlAlpha);
  Field("_controlInteractable", &Switch::_controlInteractable);
  Field("_controlBlockRaycasts", &Switch::_controlBlockRaycasts);
  Field("_controlIgnoreParentGroups", &Switch::_controlIgnoreParentGroups);
}

}  // namespace Halvik
