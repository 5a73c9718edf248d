#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class Label;
}

namespace Parts {

// Reveals text one character at a time. Hidden characters keep their space, so line breaks do not change.
class AnimateText : public Component {
 public:
  enum class AnimationType { ColorTags, MeshAlpha };

  // Starts immediately, or when the object is activated.
  void Setup(std::string translationTag);
  void SetupTranslated(std::string translatedText);
  // Call after SetupTranslated; they apply to that text only. A delay precedes the character at `position`.
  void SetSpeedAtPosition(int position, float charactersPerSecond) { _speedChanges[position] = charactersPerSecond; }
  void SetDelayAtPosition(int position, float delayInSeconds) { _delayChanges[position] = delayInSeconds; }
  void SetDefaultSpeed(float charactersPerSecond) { _speed = charactersPerSecond; }

  // Shows the full text without raising the finished event.
  void StopAnimation();
  IWeakObservable<>& OnAnimationFinished() { return _onAnimationFinished; }

  // Returns the text with all but the first characters hidden. Colour tags do not count as characters.
  static std::string PartialText(std::string_view text, int visibleCharacters);

 protected:
  void OnEnable() override;
  void OnDisable() override { StopSequence(_reveal); }

 private:
  friend struct AnimateTextType;

  void Reveal();
  Sequence RevealWithColorTags(std::string text);
  Sequence RevealWithMeshAlpha(std::string text);
  Sequence WaitBefore(int position);
  Sequence WaitAfterCharacter();
  Sequence WaitFor(float seconds);
  std::string FinalText() const;

  Ref<Label> _label;
  std::string _translationTag;
  std::string _translatedText;
  AnimationType _type = AnimationType::ColorTags;
  float _speed = 10;

  SequenceHandle _reveal;
  float _currentSpeed = 0;
  double _nextCharacterTime = 0;
  std::map<int, float> _speedChanges;
  std::map<int, float> _delayChanges;
  WeakEvent<> _onAnimationFinished;
};

}  // namespace Parts
