/*
 * Shows finished battles by the gift that rewards them. BattleRewardSlot puts the gift's id into
 * its property, whose change reaches the views through OnPropertyChanged; the base class looks up
 * the gift and calls the view's Setup. Setup also runs with null for an unknown gift, so a view
 * needs a fallback for that. Claiming from the slot opens the battle summary with the same id.
 */
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/text/ILocalization.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/home/battles/BattleRewardCollectable.h"
#include "game/home/battles/BattleRewardSlot.h"
#include "game/model/battle/BattleGifts.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

// The slot of a battle reward, and views that each show one fact about the finished battle. They show the player's view
// of the battle, which the gift records.

namespace Zemlo {

TYPE(BattleRewardSlot, Component) {
  Field("_id", &BattleRewardSlot::_id);
  Handler("Claim", &BattleRewardSlot::Claim);
}

void BattleRewardSlot::Claim() {
  PanelsManager::Show(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(_id->Value()));
}

TYPE(BattleRewardCollectable, Collectable) {
  Handler("OnPropertyChanged", &BattleRewardCollectable::OnPropertyChanged);
}

std::shared_ptr<Gift> BattleRewardCollectable::CurrentGift() const {
  // Looked up by id at each call rather than stored, so a gift that is no longer known gives null
  // instead of an old state.
  return _giftId ? FindGift(*_giftId) : nullptr;
}

void BattleRewardCollectable::OnPropertyChanged(Ref<GiftIdProperty> property) {
  if (!property) return;
  _giftId = property->Value();
  Setup(CurrentGift());
}

class BattleRewardGuildNames : public ListeningTo<BattleRewardCollectable, LocalizationChangedEvent> {
 public:
  void OnEvent(LocalizationChangedEvent&) override { Setup(CurrentGift()); }  // countries have translated names

 private:
  friend struct BattleRewardGuildNamesType;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // The language may have changed while the view was disabled, so the names are set anew. Before
    // the first id arrives they are set from a null gift.
    Setup(CurrentGift());
  }

  void Setup(const std::shared_ptr<Gift>& gift) override {
    const BattleTeams teams = TeamsOf(gift.get());
    _guildName1->SetText(teams.Left.Name);
    _guildName2->SetText(teams.Right.Name);
  }

  Ref<Label> _guildName1;
  Ref<Label> _guildName2;
};

TYPE(BattleRewardGuildNames, BattleRewardCollectable) {
  Field("_guildName1", &BattleRewardGuildNames::_guildName1);
  Field("_guildName2", &BattleRewardGuildNames::_guildName2);
}

class BattleRewardGuildBanners : public BattleRewardCollectable {
  friend struct BattleRewardGuildBannersType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    const BattleTeams teams = TeamsOf(gift.get());
    // Both banners are dereferenced, so TeamsOf has to supply them even for a null gift.
    _guildBanner1->Setup(*teams.Left.Banner);
    _guildBanner2->Setup(*teams.Right.Banner);
  }

  Ref<Abstracts::GuildBanner> _guildBanner1;
  Ref<Abstracts::GuildBanner> _guildBanner2;
};

TYPE(BattleRewardGuildBanners, BattleRewardCollectable) {
  Field("_guildBanner1", &BattleRewardGuildBanners::_guildBanner1);
  Field("_guildBanner2", &BattleRewardGuildBanners::_guildBanner2);
}

class BattleRewardScore : public BattleRewardCollectable {
  friend struct BattleRewardScoreType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    if (gift) {
      // Both calls get the same guild, so that the two scores follow one point of view.
      _score1->SetText(gift->GetScore1(PlayersGuildIn(gift.get())));
      _score2->SetText(gift->GetScore2(PlayersGuildIn(gift.get())));
    } else {
      // Clears the texts, as the view may have shown another gift before.
      _score1->SetText("");
      _score2->SetText("");
    }
  }

  Ref<TextSetter> _score1;
  Ref<TextSetter> _score2;
};

TYPE(BattleRewardScore, BattleRewardCollectable) {
  Field("_score1", &BattleRewardScore::_score1);
  Field("_score2", &BattleRewardScore::_score2);
}

// On if the player fought on the left side.
class BattleRewardSidesSwitch : public BattleRewardCollectable {
  friend struct BattleRewardSidesSwitchType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    // Without a gift the player counts as being on the left, and TeamsOf is not asked.
    SetStateSafe(_left, !gift || TeamsOf(gift.get()).Left.IsMine);
  }

  Ref<MultiSwitch> _left;
};

TYPE(BattleRewardSidesSwitch, BattleRewardCollectable) {
  Field("_left", &BattleRewardSidesSwitch::_left);
}

// Marks the home and the away side. Hidden if the server did not send the sides.
class RewardHomeAwaySidesSwitch : public BattleRewardCollectable {
  friend struct RewardHomeAwaySidesSwitchType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    const bool hasSides = gift && gift->Guild1Side.IsSent() && gift->Guild2Side.IsSent();
    if (hasSides) {
      // Guild 1 is treated as the home guild. If its side is Left, the left gets _home and the
      // right _away; otherwise they are swapped. The side of guild 2 follows from this, so its
      // value is not read.
      const bool isHomeLeft = gift->Guild1Side.Value() == BattleGuildSide::Left;
      Show(_leftSide, _leftName, isHomeLeft);
      Show(_rightSide, _rightName, !isHomeLeft);
    }
    // Without sides the sprites keep their earlier state, and this switch hides them.
    SetStateSafe(_enabledSwitch, hasSides);
  }

  void Show(const Ref<Image>& side, const Ref<MultiSwitch>& name, bool isHome) const {
    side->SetSprite(isHome ? _home : _away);
    SetStateSafe(name, isHome);
  }

  Ref<MultiSwitch> _enabledSwitch;
  Ref<Image> _leftSide;
  Ref<Image> _rightSide;
  Ref<MultiSwitch> _leftName;
  Ref<MultiSwitch> _rightName;
  std::shared_ptr<Sprite> _home;
  std::shared_ptr<Sprite> _away;
};

TYPE(RewardHomeAwaySidesSwitch, BattleRewardCollectable) {
  Field("_enabledSwitch", &RewardHomeAwaySidesSwitch::_enabledSwitch);
  Field("_leftSide", &RewardHomeAwaySidesSwitch::_leftSide);
  Field("_rightSide", &RewardHomeAwaySidesSwitch::_rightSide);
  Field("_leftName", &RewardHomeAwaySidesSwitch::_leftName).Optional();
  Field("_rightName", &RewardHomeAwaySidesSwitch::_rightName).Optional();
  Field("_home", &RewardHomeAwaySidesSwitch::_home);
  Field("_away", &RewardHomeAwaySidesSwitch::_away);
}

// Counts down to the end of the time to claim, with a warning in the last day. A reward without an end never expires.
class BattleRewardExpirationComponent : public BattleRewardCollectable {
  friend struct BattleRewardExpirationComponentType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    // The view can get another gift while the call for the previous one still waits; that call
    // would turn the warning on for the wrong reward.
    _warning.Cancel();
    SetStateSafe(_warningSwitch, false);
    // NoEnd is a marker, not a time, so it must not reach the timer or the subtraction below.
    if (!gift || gift->EndTimestamp() == Award::NoEnd) {
      _timer->StopAndHideTimer();
      return;
    }
    const std::int64_t end = gift->EndTimestamp();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
    // The setting covers the warning alone; the countdown has already been set.
    if (!IsSettingOn(&StaticGameSettings::BattleRewardExpirationClaim)) return;

    const std::int64_t warningStart = end - TimeFormatter::SECONDS_PER_DAY;
    const auto warn = [this] { SetStateSafe(_warningSwitch, true); };
    // With an end of 200000 the warning starts at 113600, a day of 86400 seconds earlier. From
    // that second on it is shown at once; before it, a scheduled call turns it on.
    if (GameServices::GetCurrentTimestamp() >= warningStart) {
      warn();
    } else {
      _warning.Schedule(warningStart, warn);
    }
  }

  Ref<MultiSwitch> _warningSwitch;
  Ref<GenericTimerBehaviour> _timer;
  TimedCall _warning;
};

TYPE(BattleRewardExpirationComponent, BattleRewardCollectable) {
  Field("_warningSwitch", &BattleRewardExpirationComponent::_warningSwitch);
  Field("_timer", &BattleRewardExpirationComponent::_timer);
}

}  // namespace Zemlo
