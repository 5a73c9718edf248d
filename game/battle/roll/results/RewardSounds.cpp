/*
 * Looks up the first entry for a reward type and plays the sound for the number of matching
 * symbols.
 */
#include "game/battle/roll/results/RewardSounds.h"

#include <algorithm>

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(RewardTierSounds, void) {
  Field("Type", &RewardTierSounds::Type);
  Field("SoundTiers", &RewardTierSounds::SoundTiers);
}
TYPE(RewardSounds, Component) {
  Field("_sounds", &RewardSounds::_sounds);
}

void RewardSounds::Play(RollSlotType type, int amount) {
  const auto sounds = std::ranges::find(_sounds, type, &RewardTierSounds::Type);
  // An amount of 3 plays the third sound, at index 2. Unknown types and amounts beyond the list
  // stay silent.
  if (sounds == _sounds.end() || amount < 1 || amount > std::ssize(sounds->SoundTiers)) return;
  const Ref<PlayAudio>& sound = sounds->SoundTiers[static_cast<std::size_t>(amount - 1)];
  if (sound) sound->Play();
}

}  // namespace Zemlo
