/*
 * Decides when a requested sound is really played. Some wrappers hold back requests and pass the
 * rest to an inner sound, by time or once per frame, while others drive an audio source directly.
 * They share PlaySound as their entry, which the base class also calls on enabling if
 * _playOnEnable is set.
 */
#include "minigames/arithmetic_run/view/effects/SoundWrappers.h"

#include <map>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"

namespace Zemlo::ArithmeticRun {

TYPE(SoundWrapperBase, Component) {
  Field("_playOnEnable", &SoundWrapperBase::_playOnEnable);
  Handler("PlaySound", &SoundWrapperBase::PlaySound);
}
TYPE(SoundWrapperEveryXSeconds, SoundWrapperBase) {
  Field("_innerSound", &SoundWrapperEveryXSeconds::_innerSound).Optional();
  Field("_seconds", &SoundWrapperEveryXSeconds::_seconds);
  Field("_group", &SoundWrapperEveryXSeconds::_group);
}
TYPE(SoundWrapperGroupSoundsInOneFrame, SoundWrapperBase) {
  Field("_innerSound", &SoundWrapperGroupSoundsInOneFrame::_innerSound).Optional();
}
TYPE(SoundWrapperEngineMultiple, SoundWrapperBase) {
  Field("_audioSource", &SoundWrapperEngineMultiple::_audioSource).Optional();
}
TYPE(SoundWrapperEngineInstantiate, SoundWrapperEngineMultiple) {}
TYPE(SoundWrapperEngineSingle, SoundWrapperBase) {
  Field("_audioSource", &SoundWrapperEngineSingle::_audioSource).Optional();
  Field("_playOnlyWhenFinished", &SoundWrapperEngineSingle::_playOnlyWhenFinished);
}

void SoundWrapperBase::OnEnable() {
  if (_playOnEnable) PlaySound();
}

double& SoundWrapperEveryXSeconds::NextTime() {
  // Wrappers with the same group name share one time, which starts at 0 and outlives the
  // components. The result is a reference because PlaySound writes the next time through it.
  static std::map<std::string, double> ofGroups;
  return _group.empty() ? _nextTime : ofGroups[_group];
}

void SoundWrapperEveryXSeconds::OnEnable() {
  // Must come before the base call, which may play and set a new time. The time of a group is left
  // alone, as other wrappers use it.
  _nextTime = 0;
  SoundWrapperBase::OnEnable();
}

void SoundWrapperEveryXSeconds::PlaySound() {
  const double now = Time::Now();
  double& next = NextTime();
  // With _seconds at 0.5, a sound at 10 sets the next time to 10.5, so a request at 10.2 is
  // dropped and one at 10.5 plays. If the clock starts again at 0, the gap of 10.5 is more than
  // 0.5 and the sound plays.
  if (now < next && next - now <= _seconds) return;  // a later time is left from another run of the clock
  next = now + _seconds;
  if (_innerSound) _innerSound->PlaySound();
}

void SoundWrapperGroupSoundsInOneFrame::OnEnable() {
  _requests = 0;
  SoundWrapperBase::OnEnable();
}

void SoundWrapperGroupSoundsInOneFrame::LateUpdate() {
  // Any number of requests gives one sound: with _requests at 3, the inner sound is played once
  // and the count is back at 0.
  if (std::exchange(_requests, 0) > 0 && _innerSound) _innerSound->PlaySound();
}

void SoundWrapperEngineMultiple::PlaySound() {
  if (_audioSource) _audioSource->PlayOneShot();
}

void SoundWrapperEngineSingle::PlaySound() {
  // With _playOnlyWhenFinished, a request during playback is dropped, not queued.
  if (!_audioSource || (_playOnlyWhenFinished && _audioSource->IsPlaying())) return;
  _audioSource->Play();
}

}  // namespace Zemlo::ArithmeticRun
