#include "game/tutorial/narrative/video/VideoPlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"

namespace Zemlo {

TYPE(VideoPlayer, Component) {}

void VideoPlayer::SetClip(std::shared_ptr<VideoClip> clip) {
  if (clip == _clip) return;
  Stop();
  _clip = std::move(clip);
  _decoder = _clip ? std::make_unique<VideoDecoder>(_clip) : nullptr;
}

void VideoPlayer::SetTargetTexture(std::shared_ptr<Texture> target) {
  _target = std::move(target);
}

void VideoPlayer::Play() {
  if (!IsPrepared()) return;
  if (_state == State::Stopped) _time = 0;
  _state = State::Playing;
  ShowPicture();
}

void VideoPlayer::Pause() {
  if (IsPlaying()) _state = State::Paused;
}

void VideoPlayer::Stop() {
  _state = State::Stopped;
  _time = 0;
}

void VideoPlayer::SetCurrentTime(double seconds) {
  _time = std::clamp(seconds, 0.0, Length());
  ShowPicture();
}

void VideoPlayer::Update() {
  if (!IsPlaying()) return;
  _time += Time::DeltaTime();
  const bool hasEnded = _time >= Length();
  if (hasEnded && _isLooping) {
    _time = std::fmod(_time, Length());
  } else if (hasEnded) {
    _time = Length();
    _state = State::Stopped;
  }
  ShowPicture();
  if (hasEnded) ClipEnded.Invoke();
}

void VideoPlayer::ShowPicture() {
  if (!_decoder || !_target) return;
  if (const Picture* picture = _decoder->Decode(_time)) _target->Write(0, 0, *picture);
}

}  // namespace Zemlo
