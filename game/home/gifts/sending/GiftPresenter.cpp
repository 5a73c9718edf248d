/*
 * Presents the gifts a player can send, each with the person it would help, and sends the chosen
 * one. SetupAll gives every presenter its choice and returns it to idle; a tap then leads to Show
 * or Hide, and SendGift follows the show animation. The flags _showed and _hidden lock a presenter
 * until the next Idle, and IsAnyChosen reads _showed so that owners can hold back the back button
 * and new selections meanwhile.
 */
#include "game/home/gifts/sending/GiftPresenter.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/BattlePanels.h"

namespace Zemlo {

// The player whom a gift would help.
class PlayerToHelp : public Component {
 public:
  void Setup(std::int64_t playerId) {
    if (_heroIdProperty) _heroIdProperty->SetValue(playerId);
    _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/false, /*showOnline=*/false));
    const auto player = FindPlayerInfo(playerId);
    // An id of 0 stands for no guild, and is also used for an unknown player. It hides the guild's
    // name and banner below.
    const std::int64_t guildId = player ? player->GuildId.Value() : 0;
    const auto guild = FindGuild(guildId);
    _name->SetText(player ? player->Name() : "");
    _guild->SetText(guild ? guild->Name.Value() : "");
    _guildBanner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
    ChangeActive(&_guild->Host(), guildId != 0);
    ChangeActive(&_guildBanner->Host(), guildId != 0);
  }

 private:
  friend struct PlayerToHelpType;

  Ref<HeroIdProperty> _heroIdProperty;
  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<Label> _guild;
  Ref<Abstracts::GuildBanner> _guildBanner;
};

TYPE(PlayerToHelp, Component) {
  Field("_heroIdProperty", &PlayerToHelp::_heroIdProperty).Optional();
  Field("_avatar", &PlayerToHelp::_avatar);
  Field("_name", &PlayerToHelp::_name);
  Field("_guild", &PlayerToHelp::_guild);
  Field("_guildBanner", &PlayerToHelp::_guildBanner);
}

TYPE(GiftPresenter, Component) {
  Field("_giftIcon", &GiftPresenter::_giftIcon);
  Field("_player", &GiftPresenter::_player);
  Field("_rewardAmount", &GiftPresenter::_rewardAmount);
  Field("_animator", &GiftPresenter::_animator);
  Event("_giftSendEvent", &GiftPresenter::_giftSendEvent);
  Handler("Show", &GiftPresenter::Show);
  Handler("Hide", &GiftPresenter::Hide);
  Handler("SendGift", &GiftPresenter::SendGift);
}
static const SwitchStates giftPresenterGiftIcon(typeid(GiftPresenter), "_giftIcon", StatesOf<GiftType>());

void GiftPresenter::SetupAll(const std::vector<Ref<GiftPresenter>>& presenters, const GiftSelect* selection) {
  for (std::size_t index = 0; index < presenters.size(); ++index) {
    // A null entry still uses up its position: in {A, null, C}, C gets selection 2 and number 3.
    if (!presenters[index]) continue;
    const auto position = static_cast<std::int32_t>(index);
    presenters[index]->Setup(selection == nullptr ? nullptr : selection->GetSelection(position), position + 1);
  }
}

bool GiftPresenter::IsAnyChosen(const std::vector<Ref<GiftPresenter>>& presenters) {
  return std::ranges::any_of(presenters, [](const Ref<GiftPresenter>& one) { return one && one->_showed; });
}

void GiftPresenter::Setup(const std::shared_ptr<GiftToSend>& choice, std::int32_t number) {
  _number = number;
  _hasChoice = choice != nullptr;
  _giftIcon->SetState(choice ? choice->Type.Value() : GiftType::None);
  _player->Setup(choice ? choice->PlayerId.Value() : 0);
  _rewardAmount->SetText(choice ? choice->Amount.Value() : 0);
  // The presenter may have been deactivated after an earlier gift, so it is activated before Idle
  // triggers its animation.
  ChangeActive(&Host(), true);
  Idle();
}

void GiftPresenter::Idle() {
  _hidden = _showed = false;
  Play("idle");
}

void GiftPresenter::Show() {
  // Ignores repeated taps, a presenter that has already given way to another, and one with nothing
  // to send.
  if (_hidden || _showed || !_hasChoice) return;
  _showed = true;
  Play("show");
}

void GiftPresenter::Hide() {
  // The chosen presenter must not hide, even if it gets this call too. Unlike Show, this also
  // works without a choice.
  if (_showed || _hidden) return;
  _hidden = true;
  Play("hide");
}

void GiftPresenter::Play(const std::string& trigger) {
  // A trigger that hasn't been consumed yet could still fire after the new one, so all three are
  // reset first.
  for (const char* other : {"idle", "show", "hide"}) _animator->ResetTrigger(other);
  _animator->SetTrigger(trigger);
}

namespace {

// A player who has left the battle is not interrupted.
void OfferGiftsAgain() {
  if (BattlePanels::IsAnyShown()) PanelsManager::Show(PanelType::GiftSend);
}

}  // namespace

void GiftPresenter::SendGift() {
  if (!_hasChoice) return;
  if (IsAnyTutorialActive()) {
    // Nobody receives the gift of a training battle, but it must not be offered again in the next battle.
    if (const auto& selection = Live().GiftSelect) selection->Clear();
  } else if (!GameServices::Game()->GuildActions->SendBattleGift(_number, OfferGiftsAgain)) {
    // Nothing was sent, so the presenter no longer counts as chosen: the back button and updates
    // of the selection work again. The event isn't raised either, so its listeners don't act as if
    // a gift had gone out.
    _showed = false;
    return;
  }
  // Also reached in a tutorial, where the selection was cleared instead of sent.
  _giftSendEvent.Invoke();
}

}  // namespace Zemlo
