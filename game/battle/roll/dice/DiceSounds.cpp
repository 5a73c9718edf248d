/*
 * Plays the sounds whose key matches the one reported by the events helper. It listens from
 * OnEnable to OnDisable, so a disabled object stays silent.
 */
#include "game/battle/roll/dice/DiceSounds.h"

#include "engine/base/Type.h"
#include "game/shell/animation/AnimatorEventHelpers.h"

namespace Zemlo {

TYPE(DiceSoundConfig, void) {
  Field("Key", &DiceSoundConfig::Key);
  Field("PlayAudio", &DiceSoundConfig::PlayAudio).Optional();
}
TYPE(DiceSounds, Component) {
  Field("_multiEventsHelper", &DiceSounds::_multiEventsHelper);
  Field("_sounds", &DiceSounds::_sounds);
}

void DiceSounds::OnEnable() {
  _multiEventsHelper->OnEventCalled.Add(this, &DiceSounds::Play);
}

void DiceSounds::OnDisable() {
  if (_multiEventsHelper) _multiEventsHelper->OnEventCalled.Remove(this, &DiceSounds::Play);
}

void DiceSounds::Play(const std::string& key) {
  for (const DiceSoundConfig& sound : _sounds) {
    // There is no early exit, so several entries with the same key sound together.
    if (sound.Key == key && sound.PlayAudio) sound.PlayAudio->Play();
  }
}

}  // namespace Zemlo
