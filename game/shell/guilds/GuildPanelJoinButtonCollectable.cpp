/*
 * Chooses which join button a guild panel shows and carries out the press. The panel's config
 * supplies the guild id and two flags, and Refresh turns them, together with the guild's current
 * data, into a ButtonState. JoinGuild and ApplyToGuild check the requirements first and report a
 * refusal to analytics; otherwise they open a further panel or send the request. While an
 * application is on its way, _appliedTo holds the button in the Applied state until the answer
 * comes.
 */
#include "game/shell/guilds/GuildPanelJoinButtonCollectable.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/AnalyticsActions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Setup.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/GuildApplicationMessagePanelConfig.h"
#include "game/shell/contracts/configs/GuildJoinPanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildRequirements.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(GuildPanelJoinButtonCollectable, Collectable) {
  Field("_buttonsSwitch", &GuildPanelJoinButtonCollectable::_buttonsSwitch);
  Field("_buttonEnabledSwitch", &GuildPanelJoinButtonCollectable::_buttonEnabledSwitch).Optional();
  Event("_onGuildJoined", &GuildPanelJoinButtonCollectable::_onGuildJoined);
  Handler("OnPropertyChanged", &GuildPanelJoinButtonCollectable::OnPropertyChanged);
  Handler("JoinGuild", &GuildPanelJoinButtonCollectable::JoinGuild);
  Handler("ApplyToGuild", &GuildPanelJoinButtonCollectable::ApplyToGuild);
}

namespace {

std::int32_t MaxGuildSize() {
  const Root& root = Live();
  // Without a loaded setup the limit is 0, so no guild seems to have room and StateFor offers an
  // application instead of joining.
  return root.Setup ? root.Setup->GuildMembersCount.Value() : 0;
}

}  // namespace

void GuildPanelJoinButtonCollectable::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // The guild may have changed while the component was disabled. Id 0 means that no config has
  // named a guild yet.
  if (_guildId != 0) Refresh();
}

void GuildPanelJoinButtonCollectable::OnPropertyChanged(Ref<GuildPanelConfigProperty> property) {
  const auto config = property ? property->Value() : nullptr;
  // A missing config resets all three values, which leads to ButtonState::Undefined. They are set
  // together before Refresh because StateFor reads _joinEnabled as well as the guild.
  _guildId = config ? config->GuildId : 0;
  _joinEnabled = config && config->JoinEnabled;
  _showConfirmationPopup = config && config->ShowConfirmationPopup;
  Refresh();
}

void GuildPanelJoinButtonCollectable::Refresh() {
  SetupButtons(FindGuild(_guildId));
}

void GuildPanelJoinButtonCollectable::SetupButtons(const std::shared_ptr<Guild>& guild) {
  SetStateSafe(_buttonsSwitch, StateFor(guild.get()));
  // Independent of the state above: that one picks the button, this one tells whether the player
  // can change guild at the moment.
  SetStateSafe(_buttonEnabledSwitch, CanChangeGuildNow(IsOpenedBySearch()));
}

GuildPanelJoinButtonCollectable::ButtonState GuildPanelJoinButtonCollectable::StateFor(const Guild* guild) const {
  const auto mine = FindMyGuild();
  // The null test has to come first, as the lines below read the guild. The player's own guild is
  // recognised by its address, so this relies on both lookups giving the same object.
  if (guild == nullptr || !_joinEnabled || guild == mine.get()) return ButtonState::Undefined;
  // An application outranks an invitation when both exist. _appliedTo covers the time before the
  // server's own ApplicationSent arrives.
  if (guild->ApplicationSent.Value() > 0 || _appliedTo == guild->Id) return ButtonState::Applied;
  if (guild->InvitationExists.Value() > 0) return ButtonState::Invited;
  // A member count that the server has not sent counts as no room. With a limit of 50, an open
  // guild of 49 can be joined, while one of 50 takes applications.
  const bool hasRoom = guild->MembersCountServerData.IsSent() && guild->MembersCount() < MaxGuildSize();
  return guild->GuildType() == GuildType::Open && hasRoom ? ButtonState::CanJoin : ButtonState::CanApply;
}

bool GuildPanelJoinButtonCollectable::IsOpenedBySearch() const {
  const PanelsManager* panels = PanelsManager::Instance();
  if (panels == nullptr) return false;
  // A copy, so the erase below does not touch the manager's stack.
  auto stack = panels->BackStack();
  // The panel that was opened over the search is this one, or is about to become this one.
  const auto* own = Host().GetComponentInParent<GamePanelBase>();
  const auto place = own != nullptr ? std::ranges::find(stack, own->Type()) : stack.end();
  // Cuts off this panel and whatever lies above it, which leaves the panel underneath at the back.
  // A stack of GuildSearch and this panel becomes GuildSearch alone, and the answer is true. If
  // this panel is not on the stack, nothing is cut and the top entry is compared.
  stack.erase(place, stack.end());
  return !stack.empty() && stack.back() == PanelType::GuildSearch;
}

// An empty result means that nothing stands in the way; other text is the reason that goes to
// analytics.
std::string GuildPanelJoinButtonCollectable::CheckRequirements(std::int64_t guildId, std::int32_t maxGuildSize,
                                                               bool apply) {
  return CheckGuildChange(IsOpenedBySearch(), guildId, maxGuildSize, apply);
}

void GuildPanelJoinButtonCollectable::CannotJoinToGuild(const std::string& failReason, std::int64_t guildId,
                                                        bool apply) {
  GameServices::Game()->AnalyticsActions->SendBiGuildJoinFailMessage(guildId, apply, IsAnyTutorialActive(), failReason,
                                                                     {});
}

void GuildPanelJoinButtonCollectable::JoinGuild() {
  const std::string problem = CheckRequirements(_guildId, MaxGuildSize(), false);
  if (!problem.empty()) {
    CannotJoinToGuild(problem, _guildId, false);
    return;
  }
  // With confirmation, nothing is sent from here, and _onGuildJoined is not invoked on this path.
  if (_showConfirmationPopup) {
    PanelsManager::Show(PanelType::GuildJoin, std::make_shared<GuildJoinPanelConfig>(_guildId));
    return;
  }
  // The callback uses members through a plain this pointer, so it is tied to the component's
  // lifetime with WhileAlive.
  GameServices::Game()->GuildActions->JoinGuild(_guildId, {}, IsAnyTutorialActive(),
                                                WhileAlive(this, [this](bool isSuccess) {
                                                  if (!isSuccess) return;
                                                  // Listeners of this event run before the panels
                                                  // react to the new membership.
                                                  _onGuildJoined.Invoke();
                                                  if (PanelsManager* panels = PanelsManager::Instance())
                                                    panels->AfterJoinedGuild();
                                                }));
}

void GuildPanelJoinButtonCollectable::ApplyToGuild() {
  // Passes 0 where JoinGuild passes the size limit; StateFor offers applications to full guilds
  // too.
  const std::string problem = CheckRequirements(_guildId, 0, true);
  if (!problem.empty()) {
    CannotJoinToGuild(problem, _guildId, true);
    return;
  }
  if (!IsSettingOn(&StaticGameSettings::ApplicationMessageEnabled)) {
    // With messages turned off, the application goes out at once with an empty text and no panel.
    SendApplication("");
    return;
  }
  const auto apply = WhileAlive(this, [this](std::int64_t, const std::string& message) { SendApplication(message); });
  PanelsManager::Show(PanelType::GuildApplicationMessagePanel,
                      std::make_shared<GuildApplicationMessagePanelConfig>(_guildId, apply));
}

void GuildPanelJoinButtonCollectable::SendApplication(const std::string& message) {
  // Set before the request, so the button changes to Applied at once and a second press is not
  // offered. Setting it afterwards could undo the reset in onFinish if the answer came during the
  // call.
  _appliedTo = _guildId;
  Refresh();
  // Not wrapped in WhileAlive, unlike the callback in JoinGuild: the shared status must be read
  // and cleared even when this button is gone. Just the part after the self check needs the
  // component.
  const auto onFinish = [self = Ref(this)](bool /*isSuccess*/) {
    Root& root = *GameServices::Data();
    if (root.GuildApplicationStatus.HasBeenSent()) ErrorNotifier::ShowAlert("I_GUILD_APPLY_SENT");
    // Cleared after the alert has been decided, so that this status does not raise it again for a
    // later application.
    root.GuildApplicationStatus.Clear();
    if (!self) return;
    // From here on, only the guild's own ApplicationSent keeps the button in the Applied state.
    self->_appliedTo = 0;
    self->Refresh();  // a failed application can be sent again
  };
  GameServices::Game()->GuildActions->ApplyToGuild(_guildId, message, onFinish);
}

}  // namespace Zemlo
