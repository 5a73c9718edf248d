#pragma once

#include <string>
#include <vector>

#include "framework/audio/PlayAudio.h"

namespace Zemlo {

class AnimatorMultiEventsHelper;

struct DiceSoundConfig {
  std::string Key;
  Ref<Halvik::PlayAudio> PlayAudio;  // optional
};

// Plays the sounds that a die's clips ask for by key.
class DiceSounds : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct DiceSoundsType;

  void Play(const std::string& key);

  Ref<AnimatorMultiEventsHelper> _multiEventsHelper;
  std::vector<DiceSoundConfig> _sounds;
};

}  // namespace Zemlo
