/*
 * Carries out the steps of a sequence. Play fires _started, runs the step's PlayInternal and fires
 * _finished when the returned promise resolves. A clip resolves it when the player reports the
 * end, and runs its timed events from Update on the way; a transition resolves it at once, so the
 * next step can start while the tween is still running. Stop and ResetData end a step from
 * outside, and for clips both go through Forget, which drops the listener and the promise
 * together.
 */
#include "game/tutorial/narrative/video/VideoSteps.h"

#include <utility>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "game/tutorial/narrative/video/VideoPlayer.h"
#include "game/tutorial/narrative/video/VideoSequence.h"

namespace Zemlo {

namespace {

constexpr double LastPictureSeconds = 0.01;  // before the end of a clip
constexpr float WholeImageRadius = 1.5f;

}  // namespace

// --- Timed events

TYPE(VideoTimedEvent, Component) {
  Field("_timeInSeconds", &VideoTimedEvent::_timeInSeconds);
  Field("_isSkipMark", &VideoTimedEvent::_isSkipMark);
  Event("_event", &VideoTimedEvent::_event);
}

void VideoTimedEvent::Execute() {
  ILogger& log = VideoLog();
  if (_hasTriggered) {
    log.Warning("Trying to execute already triggered event", {}, this);
    return;
  }
  log.Info(Format("Executing {0} event at {1}", Host().Name(), _timeInSeconds), this);
  // Set before the listeners run, so that one that leads back here cannot run the event twice.
  _hasTriggered = true;
  _event.Invoke();
}

// --- Steps

TYPE(VideoConfigBase, Component) {
  Field("_timedEvents", &VideoConfigBase::_timedEvents);
  Event("_started", &VideoConfigBase::_started);
  Event("_finished", &VideoConfigBase::_finished);
}

Promise<> VideoConfigBase::Play() {
  _started.Invoke();
  return PlayInternal().Then(this, [this] { _finished.Invoke(); });
}

void VideoConfigBase::ResetData() {
  for (const auto& event : _timedEvents) event->Reset();
}

void VideoConfigBase::Stop(bool fastForward) {
  if (!fastForward) return;
  for (const auto& event : _timedEvents) {
    if (!event->HasTriggered()) event->Execute();
  }
  _finished.Invoke();
}

bool VideoConfigBase::TryGetNextSkip(double& time) {
  // Takes the first open mark in list order, not the earliest, so the list should be in order of
  // time.
  for (const auto& event : _timedEvents) {
    if (event->HasTriggered() || !event->IsSkipMark()) continue;
    time = event->TimeInSeconds();
    return true;
  }
  time = 0;
  return false;
}

void VideoConfigBase::CheckEvents(double time) {
  for (const auto& event : _timedEvents) {
    // A frame that goes from 2.0 s to 2.6 s runs the events at 2.1 and 2.5 s alike.
    if (!event->HasTriggered() && event->TimeInSeconds() <= time) event->Execute();
  }
}

// --- Clips

TYPE(VideoConfig, VideoConfigBase) {
  Field("_video", &VideoConfig::_video);
  Field("_loop", &VideoConfig::_loop);
}

void VideoConfig::Setup(std::shared_ptr<VideoClip> clip, bool loop) {
  _video = std::move(clip);
  _loop = loop;
}

VideoResolution VideoConfig::Resolution() const {
  return _video ? VideoResolution{_video->Width(), _video->Height()} : VideoResolution();
}

Promise<> VideoConfig::PlayInternal() {
  // A step started again while it plays would otherwise listen twice.
  Forget();
  if (!_player || !_video) return Promise<>::Resolved();
  // Kept apart from _player, which SetPlayer may replace, so that Forget removes the listener from
  // the player that has it.
  _playingPlayer = _player;
  _promise = Promise<>();
  _playingPlayer->ClipEnded.Add(this, &VideoConfig::OnClipEnded);
  _playingPlayer->SetLooping(_loop);
  _playingPlayer->SetClip(_video);
  _playingPlayer->Play();
  return _promise;
}

void VideoConfig::Update() {
  if (_playingPlayer && _playingPlayer->IsPlaying()) CheckEvents(_playingPlayer->CurrentTime());
}

// The last frame may have been long.
void VideoConfig::OnClipEnded() {
  CheckEvents(_video->Length());
  // Forget replaces _promise, so a copy is resolved. This comes last because it can start the next
  // step, even on the same player.
  const Promise<> finished = _promise;
  Forget();
  finished.Resolve();
}

// A later clip of the same player must not end this step again.
void VideoConfig::Forget() {
  if (_playingPlayer) _playingPlayer->ClipEnded.Remove(this, &VideoConfig::OnClipEnded);
  _playingPlayer = nullptr;
  _promise = Promise<>();
}

void VideoConfig::Stop(bool fastForward) {
  if (!_playingPlayer) return;
  const Ref<VideoPlayer> player = _playingPlayer;
  // Done before the player stops, so that a ClipEnded raised by stopping finds no listener. The
  // promise stays unresolved, and on a fast-forward the base Stop fires _finished instead.
  Forget();
  player->Stop();
  // An 8 s clip is left at 7.99 s; a length of 0 would give a negative time.
  if (fastForward && player->Length() > 0) player->SetCurrentTime(player->Length() - LastPictureSeconds);
  VideoConfigBase::Stop(fastForward);
}

bool VideoConfig::TryGetNextSkip(double& time) {
  if (!VideoConfigBase::TryGetNextSkip(time)) return false;
  if (_playingPlayer) _playingPlayer->SetCurrentTime(time);
  return true;
}

void VideoConfig::ResetData() {
  VideoConfigBase::ResetData();
  Forget();
}

// --- Transitions

TYPE(VideoTransition, VideoConfigBase) {}

void VideoTransition::ResetData() {
  _tween.Kill();
  Restore();
}

void VideoTransition::Stop(bool fastForward) {
  if (fastForward) {
    // Finishing takes the tween to its end; a killed one stays where it was, so Restore has to
    // show the whole picture.
    _tween.Finish();
  } else {
    _tween.Kill();
    Restore();
  }
  VideoConfigBase::Stop(fastForward);
}

TYPE(CircleWipeTransition, VideoTransition) {
  Field("_duration", &CircleWipeTransition::_duration);
  Field("_easing", &CircleWipeTransition::_easing);
  Field("_edgeSmoothness", &CircleWipeTransition::_edgeSmoothness);
}

Promise<> CircleWipeTransition::PlayInternal() {
  Restore();
  if (!MainImage) return Promise<>::Resolved();
  _instanceMaterial = std::make_shared<CircleWipeMaterial>(CircleWipeMaterial{.Smoothness = _edgeSmoothness});
  MainImage->SetMaterial(_instanceMaterial);
  const auto grow = [this](float radius) {
    _instanceMaterial->Radius = radius;
    if (MainImage) MainImage->SetMaterial(_instanceMaterial);
  };
  _tween =
      Tween::FromTo(this, 0.0f, WholeImageRadius, _duration, grow).SetEase(_easing).OnComplete([this] { Restore(); });
  return Promise<>::Resolved();
}

void CircleWipeTransition::Restore() {
  // A material that other code has set since then is left in place.
  if (MainImage && _instanceMaterial && MainImage->Material() == _instanceMaterial) MainImage->SetMaterial(nullptr);
  _instanceMaterial = nullptr;
}

TYPE(FadeInTransition, VideoTransition) {
  Field("_duration", &FadeInTransition::_duration);
}

Promise<> FadeInTransition::PlayInternal() {
  if (!MainImage) return Promise<>::Resolved();
  // Hides the picture at once, before the tween's first step.
  MainImage->SetAlpha(0);
  _tween = Tween::FromTo(this, 0.0f, 1.0f, _duration, [this](float alpha) {
    if (MainImage) MainImage->SetAlpha(alpha);
  });
  return Promise<>::Resolved();
}

void FadeInTransition::Restore() {
  if (MainImage) MainImage->SetAlpha(1);
}

}  // namespace Zemlo
