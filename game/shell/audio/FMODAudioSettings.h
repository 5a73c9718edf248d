#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/sound/AudioEventId.h"
#include "framework/audio/FMODAudioSettings.h"

namespace Halvik {
class GamePanelBase;
}

namespace Zemlo {

struct PanelMusic {
  std::string PanelType;
  AudioEventId EventName;
  bool SetAsMainOnUse = false;  // the track goes on playing in panels that have none of their own
};

// A global audio parameter that is 1 after this panel opens, and 0 after any other.
struct PanelParameter {
  std::string PanelType;
  std::string ParameterName;
};

// Which music, ambient track and audio parameters belong to each panel: content/settings/game/AudioSettings.json.
class FMODAudioSettings : public Halvik::FMODAudioSettings {
 public:
  struct Choice {
    AudioEventId Event;        // empty: start nothing
    bool StopCurrent = false;  // applies if there is no event
  };

  // The panel may be null.
  Choice GetMusicByPanel(const GamePanelBase* panel, AudioEventId currentMusic);
  Choice GetAmbientByPanel(const GamePanelBase* panel, AudioEventId currentAmbient);

  AudioEventId InitialMainMusic;
  AudioEventId InitialMainAmbient;
  std::vector<PanelMusic> PanelMusics;
  std::vector<PanelMusic> PanelAmbients;
  std::vector<PanelParameter> PanelParameters;
  // Panels that leave the music, the ambient track or the parameters as they are.
  std::vector<std::string> SkipPanels;
  std::vector<std::string> SkipAmbientPanels;
  std::vector<std::string> SkipPanelsParameters;

  // The tracks of panels without an entry, once a panel has replaced the initial ones.
  std::optional<AudioEventId> MainMusic;
  std::optional<AudioEventId> MainAmbient;
};

}  // namespace Zemlo
