/*
 * Registers two commands that pass a catalogue file id to the audio manager, one to play it as a
 * sound and one as music. Without a registered audio manager they do nothing.
 */
#include "engine/base/Command.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {
namespace {

void PlaySoundFile(std::uint64_t fileId) {
  if (auto* audio = Services::Core()->GetService<IAudioManager>()) audio->PlaySound(fileId);
}

void PlayMusicFile(std::uint64_t fileId) {
  if (auto* audio = Services::Core()->GetService<IAudioManager>()) audio->PlayMusic(fileId);
}

COMMANDS("fmod.") {
  Command("play.sound", PlaySoundFile, "plays a sound bank as a sound", {Arg("fileId", "its id in the catalogue")});
  Command("play.music", PlayMusicFile, "plays a sound bank as music", {Arg("fileId", "its id in the catalogue")});
}

}  // namespace
}  // namespace Halvik
