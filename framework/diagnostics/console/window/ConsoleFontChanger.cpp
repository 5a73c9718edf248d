#include "framework/diagnostics/console/window/ConsoleFontChanger.h"

#include <algorithm>

#include "engine/app/Preferences.h"
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"
#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/console/ConsoleEvents.h"

namespace Halvik::DevConsole {

TYPE(ConsoleFontChanger, Component) {}

COMMANDS_AS(ConsoleFontCommands, "console.") {
  Command("font.size", &ConsoleFontChanger::SetFontSize, {}, {"size"});
}

int ConsoleFontChanger::GetFontSize() {
  const int stored = Preferences::GetInt(SETTING_KEY);
  return stored < 1 ? DEFAULT_FONT_SIZE : std::min(stored, MaxFontSize);
}

void ConsoleFontChanger::SetFontSize(int size) {
  if (auto* changer = SceneTree::Find<ConsoleFontChanger>(true)) changer->SetSetting(size);
}

void ConsoleFontChanger::SetSetting(int fontSize) {
  Preferences::SetInt(SETTING_KEY, fontSize);
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Rise(std::make_shared<ConsoleFontSizeChangedEvent>(GetFontSize()));
}

void ConsoleFontChanger::Start() {
  StartSequence(AnnounceNextFrame());
}

// Waits until all listeners have started.
Sequence ConsoleFontChanger::AnnounceNextFrame() {
  co_await NextFrame();
  SetSetting(GetFontSize());
}

}  // namespace Halvik::DevConsole
