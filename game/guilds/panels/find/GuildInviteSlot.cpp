/*
 * Shows one guild invitation and carries out the player's answer to it. Setup copes with missing
 * parts by using 0 for ids and empty texts, and stores the guild's id in a property that Accept
 * reads later. Accept checks the requirements before it starts joining, while Reject sends the
 * refusal and hides the row at once.
 */
#include "game/guilds/panels/find/GuildInviteSlot.h"

#include "engine/controls/SightGuard.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/guilds/GuildRequirements.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(GuildInviteSlot, Component) {
  Field("_avatar", &GuildInviteSlot::_avatar);
  Field("_description", &GuildInviteSlot::_description);
  Field("_message", &GuildInviteSlot::_message);
  Field("_messageActiveSwitch", &GuildInviteSlot::_messageActiveSwitch);
  Field("_guildId", &GuildInviteSlot::_guildId);
  Handler("Accept", &GuildInviteSlot::Accept);
  Handler("Reject", &GuildInviteSlot::Reject);
}

void GuildInviteSlot::Setup(const std::shared_ptr<GuildInvitation>& invitation) {
  _invitation = invitation;
  // An invitation without a guild is looked up as id 0, the value this class uses for "none".
  const auto guild = FindGuild(invitation && invitation->Guild ? invitation->Guild->Id : 0);
  const std::int64_t senderId = invitation && invitation->Sender ? invitation->Sender->Id : 0;
  const auto sender = FindPlayerInfo(senderId);
  // The id comes from the guild that was found, not from the invitation. If the lookup fails, the
  // property holds 0 and Accept stops there.
  _guildId->SetValue(guild ? guild->Id : 0);
  _avatar->Setup(UserAvatarConfig(senderId, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  _description->SetText(PlayerText(sender ? sender->Name() : ""));
  const std::string message = invitation ? invitation->Message.Value() : "";
  _message->SetText(message);
  // An invitation without a message turns the message area off instead of showing it empty.
  _messageActiveSwitch->SetState(!message.empty());
}

void GuildInviteSlot::Accept() {
  if (!_invitation) {
    Services::Log()->Warning("Invitation is null");
    return;
  }
  const std::int64_t guildId = _guildId->Value();
  if (guildId == 0) {
    Services::Log()->Warning("Guild id in invitation equals 0");
    return;
  }
  // An empty result means that nothing stands in the way. With any other result the invitation
  // stays as it is and can be accepted later.
  if (!CheckGuildRequirements(guildId, MaxGuildSize(), /*apply=*/false).empty()) return;
  // The invitation's id goes along with the guild's, so the join is tied to this invitation.
  ShowGuildJoin(guildId, _invitation->Id);
}

void GuildInviteSlot::Reject() {
  // The null test comes first because the id can be read only from an existing invitation. The
  // same order picks the right warning below.
  if (!_invitation || _invitation->Id == 0) {
    Services::Log()->Warning(_invitation ? "Invitation id is 0" : "Invitation is null");
    return;
  }
  GameServices::Game()->GuildActions->RejectInvitationToGuild(_invitation->Id);
  // The row doesn't wait for an answer to the refusal. The object is only made inactive, so its
  // parent can still be reached on the next line.
  Host().SetActive(false);                                                // until the list is rebuilt
  if (Host().Parent() != nullptr) SightGuard::Restart(*Host().Parent());  // the next invitation moves up
}

}  // namespace Zemlo
