/*
 * Unlinks and lists the player's platform accounts. Clearing goes out as a request through
 * SocialActions, while the listing reads the local model, so a change shows up only once the model
 * has been updated.
 */
#include "engine/base/Command.h"
#include "framework/core/FindService.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/net/StartRequests.h"

namespace Zemlo {

// Console commands for the player's linked accounts.
struct SocialCommands {
  static void Clear() {
    Messages::PlatformIds ids;
    // The Facebook fields stay unset here; fb.clear sends those.
    ids.AppleId = ids.GooglePlayId = "NULL";
    if (const auto* gameplay = FindService<Gameplay>()) gameplay->SocialActions->SetPlatformId(ids, {});
  }

  static std::string DescribeLinks() {
    const auto* data = FindService<DataProvider>();
    const Player* player = data ? data->Root->Player.get() : nullptr;
    constexpr std::string_view Lines = "string: {0}\napple id: {1}\ngoogle play: {2}\nfacebook: {3}";
    // Without a player the four labels appear with empty values, which differs from a player whose
    // accounts are not linked.
    if (player == nullptr) return Format(Lines, "", "", "", "");
    return Format(Lines, player->PlatformString(), player->IsConnectedToAppleId(), player->IsConnectedToGooglePlay(),
                  player->IsConnectedToFacebook());
  }
};

COMMANDS_AS(SocialCommandList, "social.") {
  Command("clear", &SocialCommands::Clear, "unlinks the Apple and Google Play accounts");
  Command("platform", &SocialCommands::DescribeLinks, "shows which accounts are linked");
}

}  // namespace Zemlo
