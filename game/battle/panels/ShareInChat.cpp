/*
 * Finds the chat tab for sharing a battle and tells the player how the sharing went.
 */
#include "game/battle/panels/ShareInChat.h"

#include "framework/core/FindService.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

// Returns null if the battle has no queries or no chat channel, or if there is no chat service, so
// callers must check the result.
IChatTabController* ChatAbout(const std::shared_ptr<Battle>& battle) {
  BattleActionsBase* queries = QueriesOf(battle);
  const auto channel = queries == nullptr ? nullptr : queries->GetChatConfigToShareInfo();
  auto* chat = FindService<IChatController>();
  return chat == nullptr || !channel ? nullptr : chat->GetControllerForTab(*channel);
}

void ReportShared(const Promise<ChatMessageStatus>& shared, const Component& view, std::function<void()> offerAgain) {
  shared
      .Then(&view,
            [offerAgain](ChatMessageStatus status) {
              if (status == ChatMessageStatus::Ok) {
                ErrorNotifier::ShowAlert("I_INFO_SEND_TO_GUILD_CHAT");
              } else {
                // Any other status ends like a failed promise, with a new offer. The function is
                // called unchecked and must not be empty.
                offerAgain();
              }
            })
      .Catch(&view, offerAgain);
}

}  // namespace Zemlo
