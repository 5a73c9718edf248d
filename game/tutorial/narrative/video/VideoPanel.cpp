/*
 * Registers a panel that adds nothing to GamePanel, and a "video" command that shows "VideoStory"
 * and answers with a hint if that fails.
 */
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// A story told by a VideoSequence.
class VideoPanel : public GamePanel {};

TYPE(VideoPanel, GamePanel) {}

namespace {

std::string ShowVideo() {
  return PanelsManager::Show("VideoStory") ? "" : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("") {
  Command("video", &ShowVideo, "shows the story of the first match");
}

}  // namespace Zemlo
