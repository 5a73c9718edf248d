/*
 * Opens a conversation for the dialogue in its config and passes the outcome on to the config's
 * promise, which is what the code that asked for the panel waits for. On success it also closes
 * itself if the config says so.
 */
#include "game/tutorial/narrative/talks/TalksPanel.h"

#include <exception>

#include "engine/base/Type.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "game/tutorial/narrative/talks/CharactersConversation.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Zemlo {

ENUM(TalksPanelType, Talk);

// Characters talk to each other.
class TalksPanel
    : public Halvik::ConfiguredPanel<ConversationPanelConfig, Halvik::GamePanel<Parts::PartsPanelSettings>> {
 private:
  friend struct TalksPanelTable;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    if (!config.Dialogue) {
      ForceClose();
      return;
    }
    const auto finish = [this, finished = config.OnFinished, closes = config.CloseOnFinish] {
      // Resolved before Close, so the outcome is already settled when the panel goes away.
      finished.Resolve();
      if (closes) Close();
    };
    // The Catch handler holds only the promise and not the panel, so it can report the failure
    // without touching the panel.
    _conversation->Setup(*config.Dialogue)
        .Then(this, finish)
        .Catch([finished = config.OnFinished](std::exception_ptr error) { finished.Reject(std::move(error)); });
  }

  Ref<CharactersConversation> _conversation;
};

TYPE_AS(TalksPanelTable, TalksPanel, Halvik::GamePanel<Parts::PartsPanelSettings>) {
  Field("_conversation", &TalksPanel::_conversation);
}

}  // namespace Zemlo
