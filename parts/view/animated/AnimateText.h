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

// Types a text letter by letter. The letters to come keep their room, so that lines don't break anew.
class AnimateText : public Component {
 public:
  enum class AnimationType { ColorTags, MeshAlpha };

  // Starts at once, or when its object is switched on.
  void Setup(std::string translationTag);
  void SetupTranslated(std::string translatedText);
  // For this text only, said after SetupTranslated. A pause comes before the character of that position.
  void SetSpeedAtPosition(int position, float charactersPerSecond) { _speedChanges[position] = charactersPerSecond; }
  void SetDelayAtPosition(int position, float delayInSeconds) { _delayChanges[position] = delayInSeconds; }
  void SetDefaultSpeed(float charactersPerSecond) { _speed = charactersPerSecond; }

  // Shows all of it, without the event.
  void StopAnimation();
  IWeakObservable<>& OnAnimationFinished() { return _onAnimationFinished; }

  // The text with all but its first characters hidden. Its colour tags count for nothing.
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
