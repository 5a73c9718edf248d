#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"
#include "game/tutorial/narrative/dialogues/Dialogues.h"

namespace Zemlo {

enum class DialoguePanelType : std::int32_t { DialoguePanel = 0 };

struct DialoguePanelConfig : PanelConfig {
  Ref<DialoguesSO> Dialogues;
  std::function<void()> OnFinish;  // called once, after the last entry
};

}  // namespace Zemlo
