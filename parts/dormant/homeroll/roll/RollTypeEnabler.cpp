/*
 * Shows one of two tracks of a shared timeline, depending on the type of a roll, and passes
 * playback commands on to that timeline. Setup mutes one track and unmutes the other, while
 * Timeline advances a single clock in Update and applies it to its animators through Evaluate.
 * Muting and time are plain state until Evaluate runs, so code that changes either one calls
 * Evaluate to make the change visible at once.
 */
#include "parts/dormant/homeroll/roll/RollTypeEnabler.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Services.h"

namespace Parts {

ENUM_AS(RollTypeNames, RollAnimator::RollType, Normal, Almost);

TYPE(TimelineTrack, void) {
  Field("name", &TimelineTrack::Name);
  Field("animator", &TimelineTrack::Player);
  Field("state", &TimelineTrack::State);
  Field("muted", &TimelineTrack::IsMuted);
}
TYPE(Timeline, Component) {
  Field("_tracks", &Timeline::_tracks);
  Field("_seconds", &Timeline::_seconds);
}
TYPE(RollTypeEnabler, Component) {
  Field("_director", &RollTypeEnabler::_director);
  Field("_trackNormalName", &RollTypeEnabler::_trackNormalName);
  Field("_trackAlmostName", &RollTypeEnabler::_trackAlmostName);
  Handler("Setup", &RollTypeEnabler::Setup);
  Handler("Play", &RollTypeEnabler::Play);
  Handler("Pause", &RollTypeEnabler::Pause);
  Handler("Resume", &RollTypeEnabler::Resume);
}

void Timeline::Stop() {
  _isPlaying = false;
  _time = 0;
}

// Changes every track with this name. The objects keep their old visibility until the next
// Evaluate.
void Timeline::SetMuted(const std::string& track, bool isMuted) {
  for (TimelineTrack& entry : _tracks) {
    if (entry.Name == track) entry.IsMuted = isMuted;
  }
}

void Timeline::Evaluate() {
  for (const TimelineTrack& track : _tracks) {
    if (!track.Player) continue;
    track.Player->Host().SetActive(!track.IsMuted);
    if (track.IsMuted) continue;
    // Speed 0 stops the animator from advancing by itself, so its pose follows the timeline's
    // clock. The position is a fraction of the length: 2 seconds of 5 give 0.4, and a length of 0
    // gives the end of the state, 1, instead of a division by zero.
    track.Player->SetSpeed(0);
    track.Player->Play(track.State, _seconds > 0 ? _time / _seconds : 1);
  }
}

void Timeline::Update() {
  if (!_isPlaying) return;
  // Clamping to the length lets the last Evaluate show the exact end before playback stops.
  _time = std::min(_time + Time::DeltaTime(), _seconds);
  Evaluate();
  if (_time >= _seconds) _isPlaying = false;
}

void RollTypeEnabler::Setup(RollAnimator::RollType rollType) {
  if (Services::Initialized()) {
    Services::Log()->Info(Format("RollTypeEnabler: rollType={0}", static_cast<int>(rollType)));
  }
  const bool isAlmost = rollType == RollAnimator::RollType::Almost;
  _director->SetMuted(_trackNormalName, isAlmost);
  _director->SetMuted(_trackAlmostName, !isAlmost);
  _director->Evaluate();
  _director->Play();
}

void RollTypeEnabler::Play() {
  _director->Stop();
  _director->Evaluate();
  _director->Play();
}

void RollTypeEnabler::Pause() {
  _director->Pause();
}

void RollTypeEnabler::Resume() {
  _director->Play();
}

}  // namespace Parts
