/*
 * Decides whether the viewed hero can be invited to the player's guild, sends the invitation and
 * reports the outcome. The hero arrives through OnPropertyChanged, and Refresh turns two separate
 * tests into the states of two switches. A press runs the same tests again, this time with an
 * explanation, and then either sends at once or opens a panel for a message first. The answer
 * comes back later, when another hero may be on view, so it carries the id of the hero it belongs
 * to.
 */
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Answers.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/configs/PlayerInvitationMessagePanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/overlays/Refusal.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// Invites the hero to the player's guild. Wire it to a HeroIdProperty.
class HeroInviteComponent : public RefreshedOn<Collectable, PlayersInfo, LatestViewedPlayerProfile> {
  friend struct HeroInviteComponentType;

  // A null property counts as hero 0, for whom CanInvitePlayerToGuild returns false.
  void OnPropertyChanged(Ref<HeroIdProperty> property);
  void Refresh() override;

  bool CanInvitePlayerToGuild() const;
  bool IsHeroMetRequirementsToGuild(bool showAlert) const;
  void InviteToGuild();
  void SendInvitation(const std::string& message);
  // Takes the id of the invited hero, because _heroId may have changed while the request was under
  // way.
  void OnInvitationAnswered(std::int64_t heroId, bool isSuccess);
  static void ShowInvitationResult();

  Ref<MultiSwitch> _inviteButtonSwitch;
  Ref<MultiSwitch> _inviteButtonEnabledSwitch;

  std::int64_t _heroId = 0;
};

TYPE(HeroInviteComponent, Collectable) {
  Field("_inviteButtonSwitch", &HeroInviteComponent::_inviteButtonSwitch);
  Field("_inviteButtonEnabledSwitch", &HeroInviteComponent::_inviteButtonEnabledSwitch);
  Handler("OnPropertyChanged", &HeroInviteComponent::OnPropertyChanged);
  Handler("InviteToGuild", &HeroInviteComponent::InviteToGuild);
}

void HeroInviteComponent::OnPropertyChanged(Ref<HeroIdProperty> property) {
  _heroId = property ? property->Value() : 0;
  Refresh();
}

// The first switch tells whether an invitation makes sense at all, the second whether the
// requirements are met. No alert is allowed here, since this runs without the player having asked
// for anything.
void HeroInviteComponent::Refresh() {
  _inviteButtonSwitch->SetState(CanInvitePlayerToGuild());
  _inviteButtonEnabledSwitch->SetState(IsHeroMetRequirementsToGuild(/*showAlert=*/false));
}

bool HeroInviteComponent::CanInvitePlayerToGuild() const {
  const Root& root = Live();
  // The server's answer about the hero says whether an invitation exists.
  if (_heroId <= 0 || _heroId == MyPlayerId() || !root.LatestViewedPlayerProfile) return false;
  // Only a guild id that has been sent can prove that the player has no guild; until then the test
  // is left open.
  if (root.Player && root.Player->GuildId.IsSent() && root.Player->GuildId.Value() < 1) return false;
  const auto guild = FindMyGuild();
  // Missing guild data or a missing member list does not block the invitation; only a hero found
  // among the members does.
  return !guild || !guild->Members || !guild->Members->Has(_heroId);
}

// Returns false at the first requirement that fails, so at most one reason is shown. Data that has
// not arrived counts as met.
bool HeroInviteComponent::IsHeroMetRequirementsToGuild(bool showAlert) const {
  const Root& root = Live();
  const auto guild = FindMyGuild();
  const auto refuse = [&](std::string_view tag) {
    // Reads the guild unchecked, so refuse may be called only inside the branch where the guild
    // was found.
    if (showAlert) ShowRefusal(tag, guild->ReqLevel.Value());
    return false;
  };
  if (guild) {
    // Without player data the rank is unknown, and the player is treated as a leader rather than
    // refused.
    const bool isLeader =
        !root.Player || root.Player->AmIGuildMaster(root.Guilds.get()) || root.Player->AmIDeputy(root.Guilds.get());
    // Rank matters only when the guild is closed and the setting is on; otherwise any member
    // passes.
    if (!isLeader && guild->GuildType() == GuildType::Close && IsSettingOn(&StaticGameSettings::InvitationGmOnly)) {
      return refuse("I_GUILD_INVITE_POS_REQ_NOT_MET");
    }
    const auto hero = FindPlayerInfo(_heroId);
    // The required level itself is enough: with 10 required, level 9 is refused and level 10
    // passes.
    if (hero && hero->Level.IsSent() && hero->Level.Value() < guild->ReqLevel.Value()) {
      return refuse("I_GUILD_INVITE_LEVEL_REQ_NOT_MET");
    }
  }
  const auto& profile = root.LatestViewedPlayerProfile;
  if (profile && profile->InvitationExists.Value() > 0) {
    if (showAlert) ShowRefusal("I_GUILD_INVITE_ALREADY_INVITED");
    return false;
  }
  return true;
}

void HeroInviteComponent::InviteToGuild() {
  // The requirements come first because they can tell the player why nothing happens; the second
  // test fails silently.
  if (!IsHeroMetRequirementsToGuild(/*showAlert=*/true) || !CanInvitePlayerToGuild()) return;
  if (!IsSettingOn(&StaticGameSettings::InvitationMessageEnabled)) {
    SendInvitation("");
    return;
  }
  // The message panel can outlive this component, so the callback is bound to its lifetime.
  const auto send = WhileAlive(this, [this](const std::string& message) { SendInvitation(message); });
  PanelsManager::Show(PanelType::PlayerInvitationMessagePanel,
                      std::make_shared<PlayerInvitationMessagePanelConfig>(_heroId, send));
}

void HeroInviteComponent::SendInvitation(const std::string& message) {
  // Switched off before the request leaves, so that the button does not invite a second press; a
  // failure restores it through Refresh.
  _inviteButtonSwitch->SetState(false);
  // The result is shown even if the profile has been closed.
  const auto onAnswered = [self = Ref(this), heroId = _heroId](bool isSuccess) {
    // The invitation is recorded before the result is shown, and only if the component still
    // exists.
    if (self) self->OnInvitationAnswered(heroId, isSuccess);
    if (isSuccess) ShowInvitationResult();
  };
  GameServices::Game()->GuildActions->InviteToGuild(_heroId, message, onAnswered);
}

void HeroInviteComponent::OnInvitationAnswered(std::int64_t heroId, bool isSuccess) {
  const auto& profile = Live().LatestViewedPlayerProfile;
  if (!isSuccess) {
    Refresh();  // the server's reason is shown, and the player may try again
  } else if (heroId == _heroId && profile) {
    // Marks the hero as invited without asking the server again, so IsHeroMetRequirementsToGuild
    // refuses from now on. The id test keeps the mark off the profile of another hero.
    profile->InvitationExists.Update(1);
  }
}

void HeroInviteComponent::ShowInvitationResult() {
  auto& status = GameServices::Data()->GuildInvitationStatus;
  const std::string problem = ClientStringsExt::ReplaceTags(status.Value());
  // Cleared only after the text has been copied out, so that an old status is not shown for the
  // next invitation.
  status.Clear();
  // A successful request can still carry a status text; it then replaces the standard message.
  if (problem.empty()) {
    ErrorNotifier::ShowAlert("I_GUILD_INVITE_SENT");
  } else {
    ErrorNotifier::ShowAlertTranslated(problem);
  }
}

}  // namespace Zemlo
