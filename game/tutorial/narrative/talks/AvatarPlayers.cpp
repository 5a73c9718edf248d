/*
 * Drives a speaker's avatar through one interface, either by the triggers of an animator or by a
 * video. The bundle loaders are registered here too.
 */
#include "game/tutorial/narrative/talks/AvatarPlayers.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "game/tutorial/narrative/video/VideoSequence.h"

namespace Zemlo {

TYPE(AvatarPlayer, Component) {}

TYPE(AnimatorAvatarPlayer, AvatarPlayer) {
  Field("_animator", &AnimatorAvatarPlayer::_animator);
}
void AnimatorAvatarPlayer::Play() {
  _animator->SetTrigger("play");
}
void AnimatorAvatarPlayer::Stop() {
  _animator->SetTrigger("stop");
}

TYPE(VideoAvatarPlayer, AvatarPlayer) {
  Field("_videoSequence", &VideoAvatarPlayer::_videoSequence);
}
void VideoAvatarPlayer::Play() {
  _videoSequence->Play();
}
void VideoAvatarPlayer::Stop() {
  // Pausing alone would keep the position; rewinding makes the next Play() start from the first
  // frame.
  _videoSequence->Pause();
  _videoSequence->Rewind();
}

TYPE(AvatarBundleLoader, ObjectLoader) {}
TYPE(EmoteBundleLoader, ObjectLoader) {}

}  // namespace Zemlo
