/*
 * Two independent scene components for videos with speech and subtitles. One plays a sound, named
 * by a translated tag, from its enabling to its disabling. The other keeps a label's font size in
 * proportion to the width of a reference object, and can take that proportion from the current
 * layout.
 */
#include <cmath>
#include <memory>

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Plays the sound that a text names, such as a voice in the player's language, while it is enabled.
class PlaySoundLocalized : public Component {
 protected:
  void OnEnable() override {
    // The name is looked up at the first enabling only. A later change of language does not change
    // the sound of this component.
    if (!_audioResource) _audioResource = std::make_shared<StringAudioResource>(SoundName());
    if (auto* audio = FindService<IAudioManager>()) audio->PlaySound(_audioResource.get(), this);
  }
  void OnDisable() override {
    // Takes the same resource and owner as PlaySound did, which is why the resource is kept in a
    // member.
    if (auto* audio = FindService<IAudioManager>()) audio->StopSound(_audioResource.get(), this);
  }

 private:
  friend struct PlaySoundLocalizedType;

  std::string SoundName() const {
    std::string name;
    ILocalization* localization = GameServices::Localization();
    // An unknown tag, an empty translation or missing localization all lead to _default.
    const bool isKnown = localization != nullptr && localization->TryTranslate(name, _tag);
    return isKnown && !name.empty() ? name : _default;
  }

  std::string _tag;
  std::string _default;
  std::shared_ptr<StringAudioResource> _audioResource;
};

TYPE(PlaySoundLocalized, Component) {
  Field("_tag", &PlaySoundLocalized::_tag);
  Field("_default", &PlaySoundLocalized::_default);
}

// Scales a subtitle with the width of the video.
class FontSizeAdjuster : public Component {
 protected:
  void Awake() override { Adjust(); }
  void OnRectChanged() override { Adjust(); }

 private:
  friend struct FontSizeAdjusterType;

  void Adjust() {
    // Excludes a reference width of 0, by which the size is divided below.
    if (!_referenceRectTransform || !_textComponent || _referenceWidth <= 0) return;
    const double width = _referenceRectTransform->Rect().Width();
    // With the reference 640 and 36, a width of 960 gives 54, and 500 gives 28.125, rounded down
    // to 28.
    const auto size = static_cast<float>(std::floor(width * _referenceFontSize / _referenceWidth));
    // A width of 0 gives size 0, and the label then keeps its old size. An unchanged size is not
    // set again.
    if (size > 0 && size != _textComponent->FontSize()) _textComponent->SetFontSize(size);
  }

  // For designers: takes the current sizes as the reference.
  void ReadCurrentValues() {
    // Halves go to the even neighbour in the default rounding mode: 36.5 becomes 36, and 37.5
    // becomes 38.
    const auto rounded = [](float value) { return static_cast<std::int32_t>(std::nearbyint(value)); };
    // Each value is read only if its object is set; otherwise the old reference stays.
    if (_referenceRectTransform) _referenceWidth = rounded(_referenceRectTransform->Rect().Width());
    if (_textComponent) _referenceFontSize = rounded(_textComponent->FontSize());
    Console::Write(LogType::Log, Format("Values updated: Reference Width = {0}, Reference Font Size = {1}",
                                        _referenceWidth, _referenceFontSize));
  }

  Ref<SceneObject> _referenceRectTransform;
  Ref<Label> _textComponent;
  std::int32_t _referenceWidth = 640;
  std::int32_t _referenceFontSize = 36;
};

TYPE(FontSizeAdjuster, Component) {
  Field("_referenceRectTransform", &FontSizeAdjuster::_referenceRectTransform);
  Field("_textComponent", &FontSizeAdjuster::_textComponent);
  Field("_referenceWidth", &FontSizeAdjuster::_referenceWidth);
  Field("_referenceFontSize", &FontSizeAdjuster::_referenceFontSize);
  Handler("ReadCurrentValues", &FontSizeAdjuster::ReadCurrentValues);
}

}  // namespace Zemlo
