/*
 * Reads and switches the music and sound effect settings through the audio manager. The manager is
 * looked up anew for each command, so one that is registered late is still found.
 */
#include "engine/base/Command.h"
#include "engine/base/Format.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"

namespace Zemlo {

// Console commands for the player's sound settings.
struct AudioCommands {
  static std::string Describe() {
    const auto* audio = FindService<IAudioManager>();
    if (audio == nullptr) return "null";
    return Format("music: {0}\nsound: {1}", audio->MusicEnabled(), audio->SoundsEffectsEnabled());
  }

  static bool SetMusic(bool isEnabled) {
    auto* audio = FindService<IAudioManager>();
    if (audio != nullptr) audio->SetMusicEnabled(isEnabled);
    // Answers with the setting read back from the manager, not with the argument. False can
    // therefore mean that the music is off or that there is no audio manager.
    return audio != nullptr && audio->MusicEnabled();
  }

  static bool SetSounds(bool isEnabled) {
    auto* audio = FindService<IAudioManager>();
    if (audio != nullptr) audio->SetSoundsEffectsEnabled(isEnabled);
    // Read back in the same way as the music setting.
    return audio != nullptr && audio->SoundsEffectsEnabled();
  }
};

COMMANDS_AS(AudioCommandList, "audio.") {
  Command("info", &AudioCommands::Describe, "shows whether music and sound effects are on");
  Command("music", &AudioCommands::SetMusic, "turns the music on or off", {"enabled"});
  Command("sound", &AudioCommands::SetSounds, "turns the sound effects on or off", {"enabled"});
}

}  // namespace Zemlo
