#pragma once

#include <vector>

#include "framework/audio/PlayAudio.h"
#include "game/model/battle/BattleMove.h"

namespace Zemlo {

// The sounds of one reward, by the number of symbols that match it.
struct RewardTierSounds {
  RollSlotType Type = RollSlotType::None;
  std::vector<Ref<PlayAudio>> SoundTiers;  // the first is for one symbol
};

class RewardSounds : public Component {
 public:
  void Play(RollSlotType type, int amount);

 private:
  friend struct RewardSoundsType;

  std::vector<RewardTierSounds> _sounds;
};

}  // namespace Zemlo
