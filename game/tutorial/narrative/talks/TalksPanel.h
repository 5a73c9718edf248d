#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Promise.h"
#include "framework/ui/panels/PanelSettings.h"
#include "game/tutorial/narrative/talks/Dialogue.h"

namespace Zemlo {

enum class TalksPanelType : std::int32_t { Talk = 0 };

struct ConversationPanelConfig : PanelConfig {
  std::shared_ptr<const Zemlo::Dialogue> Dialogue;
  Promise<> OnFinished;  // rejected if the panel is closed before the end
  bool CloseOnFinish = false;
};

}  // namespace Zemlo
