#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/assets/views/ResourceLoader.h"
#include "framework/audio/AudioResources.h"
#include "game/tutorial/narrative/talks/AvatarPlayers.h"

namespace Engine {
class Label;
}
namespace Parts {
class AnimateText;
}

namespace Zemlo {

// A text that is revealed at a changing speed. Positions count the characters that the player sees.
struct SpokenText {
  struct Change {
    int Position = 0;
    float Value = 0;  // seconds, or characters a second
    bool IsDelay = false;

    bool operator==(const Change&) const = default;
  };

  std::string Text;
  std::vector<Change> Changes;
  std::optional<float> FinalDelay;  // a pause behind the text
};

// The bubble in which a character says one line.
class CharacterStatement : public Component {
 public:
  std::shared_ptr<const DialogueLine> Line() const { return _dialogueLine; }

  void Setup(std::shared_ptr<const DialogueLine> line);
  // Call it when the object is active. Resolves when the text and the voice have ended.
  Promise<> Play();
  // Shows the whole text and resolves at once.
  void Skip();

  // Replaces [player] by the player's name.
  static std::string ReplaceTags(std::string_view text);
  // Takes out tags such as <speed=20> and <delay=0.5>, and replaces [player] too. The name is never read as a tag.
  static SpokenText ParseSpeedTags(std::string_view text);

  // Starts the avatar. Clips of the bubble can call it too.
  void AnimationFinished();

 private:
  friend struct CharacterStatementType;

  void ShowAvatar();
  void StopAvatar();
  AvatarPlayer* Avatar() const;

  void OnTextAnimationFinished();
  void OnVoiceOverFinished();
  void CheckFinished();
  Sequence FinishAfter(float seconds);
  void Finish();

  Ref<Label> _name;
  Ref<AnimateText> _animateText;
  float _finishDelay = 0;
  Ref<AvatarBundleLoader> _avatarBundleLoader;
  Ref<AssetImageLoaderHalvik> _avatarImage;
  Ref<EmoteBundleLoader> _emoteBundleLoader;
  Ref<AssetImageLoaderHalvik> _emoteImage;

  std::shared_ptr<const DialogueLine> _dialogueLine;
  Promise<> _finished;
  std::unique_ptr<StringAudioResource> _voiceOver;
  bool _textAnimationFinished = false;
  bool _voiceOverFinished = false;
  float _endDelay = 0;
  SequenceHandle _delayedFinish;

  std::unique_ptr<ResourceLoader<const DialogueLine, AvatarPlayer>> _avatarLoader;
  std::unique_ptr<ResourceLoader<const DialogueLine, Component>> _emoteLoader;
  Ref<AvatarPlayer> _avatarPlayer;  // from the controller's template
};

}  // namespace Zemlo
