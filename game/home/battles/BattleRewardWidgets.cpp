#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleRewardCollectable.h"
#include "game/home/battles/BattleRewardSlot.h"
#include "game/model/guilds/GuildBanner.h"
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

const std::shared_ptr<Gift>& BattleRewardCollectable::CurrentGift() {
  const Root* root = GameServices::Data();
  if (!_gift && _giftId && root != nullptr) _gift = GetOrDefault(root->Gifts, *_giftId);
  return _gift;
}

void BattleRewardCollectable::OnPropertyChanged(Ref<GiftIdProperty> property) {
  if (!property) return;
  _gift = nullptr;
  _giftId = property->Value();
  Setup(CurrentGift());
}

namespace {

std::int64_t MyGuildId() {
  const Root* root = GameServices::Data();
  return root == nullptr || !root->Player ? 0 : root->Player->GuildId.Value();
}

bool IsBetweenCountries(const Gift& gift) {
  return gift.Team1CountryCode.IsSent() && gift.Team2CountryCode.IsSent();
}

std::string NameOfCountry(const std::string& code) {
  std::string name;
  ILocalization* localization = GameServices::Localization();
  return localization != nullptr && localization->TryTranslate(name, "T_" + code) ? name : code;
}

std::string NameOfGuild(std::int64_t id) {
  const Root* root = GameServices::Data();
  const auto guild = root == nullptr ? nullptr : GetOrDefault(root->Guilds, id);
  return guild ? guild->Name.Value() : "";
}

}  // namespace

class BattleRewardGuildNames : public BattleRewardCollectable {
  friend struct BattleRewardGuildNamesType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    if (gift && IsBetweenCountries(*gift)) {
      _guildName1->SetText(NameOfCountry(gift->Team1CountryCode.Value()));
      _guildName2->SetText(NameOfCountry(gift->Team2CountryCode.Value()));
    } else {
      _guildName1->SetText(gift ? NameOfGuild(gift->GetGuild1(MyGuildId())) : "");
      _guildName2->SetText(gift ? NameOfGuild(gift->GetGuild2(MyGuildId())) : "");
    }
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
    if (gift && IsBetweenCountries(*gift)) {
      _guildBanner1->Setup(GuildBannerNational(gift->Team1CountryCode.Value()));
      _guildBanner2->Setup(GuildBannerNational(gift->Team2CountryCode.Value()));
    } else {
      _guildBanner1->Setup(gift ? gift->GetGuild1(MyGuildId()) : 0, /*showCap=*/true, /*joinEnabled=*/false);
      _guildBanner2->Setup(gift ? gift->GetGuild2(MyGuildId()) : 0, /*showCap=*/true, /*joinEnabled=*/false);
    }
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
      _score1->SetText(gift->GetScore1(MyGuildId()));
      _score2->SetText(gift->GetScore2(MyGuildId()));
    } else {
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

  void Setup(const std::shared_ptr<Gift>& gift) override { SetStateSafe(_left, !gift || IsOnLeftSide(*gift)); }

  static bool IsOnLeftSide(const Gift& gift) {
    if (!IsBetweenCountries(gift)) {
      return gift.PlayerGuild.IsSent() && gift.PlayerGuild.Value() == gift.GetGuild1(gift.PlayerGuild.Value());
    }
    if (!gift.PlayerCountryCode.Value().empty()) return gift.Team1CountryCode.Value() == gift.PlayerCountryCode.Value();
    const Root* root = GameServices::Data();
    return root != nullptr && root->Player && gift.Team1CountryCode.Value() == root->Player->CountryCode.Value();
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
      Show(_leftSide, _leftName, gift->IsGuild1HomeSide(MyGuildId()));
      Show(_rightSide, _rightName, gift->IsGuild2HomeSide(MyGuildId()));
    }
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
    auto* runner = GameServices::CoroutineRunner();
    if (runner != nullptr) runner->Stop(_warning);
    SetStateSafe(_warningSwitch, false);
    if (!gift || gift->EndTimestamp() == Award::NoEnd) {
      _timer->StopAndHideTimer();
      return;
    }
    const std::int64_t end = gift->EndTimestamp();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
    if (!IsSettingOn(&StaticGameSettings::BattleRewardExpirationClaim)) return;

    const std::int64_t warningStart = end - TimeFormatter::SECONDS_PER_DAY;
    if (GameServices::GetCurrentTimestamp() >= warningStart) {
      SetStateSafe(_warningSwitch, true);
    } else if (runner != nullptr) {
      const auto warn = [self = Ref(this)] {
        if (self) SetStateSafe(self->_warningSwitch, true);
      };
      _warning = runner->ScheduleWithTimestamp(warn, warningStart, GameServices::GetCurrentTimestamp);
    }
  }

  Ref<MultiSwitch> _warningSwitch;
  Ref<GenericTimerBehaviour> _timer;
  SequenceHandle _warning;
};

TYPE(BattleRewardExpirationComponent, BattleRewardCollectable) {
  Field("_warningSwitch", &BattleRewardExpirationComponent::_warningSwitch);
  Field("_timer", &BattleRewardExpirationComponent::_timer);
}

}  // namespace Zemlo
