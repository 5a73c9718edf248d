#pragma once

#include <memory>

#include "framework/assets/views/ObjectLoader.h"
#include "game/tutorial/narrative/talks/Dialogue.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

class VideoSequence;

// Moves a speaker's avatar while the speaker talks.
class AvatarPlayer : public Component {
 public:
  virtual void Play() = 0;
  virtual void Stop() = 0;
};

// Triggers "play" and "stop" of an animator.
class AnimatorAvatarPlayer : public AvatarPlayer {
 public:
  void Play() override;
  void Stop() override;

 private:
  friend struct AnimatorAvatarPlayerType;

  Ref<Animator> _animator;
};

class VideoAvatarPlayer : public AvatarPlayer {
 public:
  void Play() override;
  void Stop() override;

 private:
  friend struct VideoAvatarPlayerType;

  Ref<VideoSequence> _videoSequence;
};

// Shows the avatar that comes with a line.
class AvatarBundleLoader : public BundleLoader<const DialogueLine, AvatarPlayer> {
 protected:
  std::uint64_t GetFileId(const DialogueLine& line) const override { return line.AvatarFileId; }
  void SetupBundle(const std::shared_ptr<const DialogueLine>& /*line*/, AvatarPlayer& /*avatar*/) override {}
};

// Shows how the speaker feels.
class EmoteBundleLoader : public BundleLoader<const DialogueLine, Component> {
 protected:
  std::uint64_t GetFileId(const DialogueLine& line) const override { return line.EmotionFileId; }
  void SetupBundle(const std::shared_ptr<const DialogueLine>& /*line*/, Component& /*emote*/) override {}
};

}  // namespace Zemlo
