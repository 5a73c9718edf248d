/*
 * Holds the views of the summary that follow the gift's id. A change of the property looks up the
 * gift again: the champion and tank view fills names, scores and teams, while the details view
 * builds a row for each scoring entry, which in turn builds a slot for each positive amount. A
 * player who is not known yet is requested, and the answer fills in the name later. An unknown
 * gift shows default values and an empty list.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/home/preview/summary/BattleSummarySkirmishNumber.h"
#include "game/model/battle/BattleGifts.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/identity/UserAvatar.h"

// Parts of the battle's summary.

namespace Zemlo {

class BattleSummaryChampionAndTankInfo : public Collectable {
  friend struct BattleSummaryChampionAndTankInfoType;

  void OnPropertyChanged(Ref<GiftIdProperty> property) {
    _gift = FindGift(property->Value());
    // An empty gift stands in for an unknown one, so the lines below need no null checks and show
    // its default values.
    const Gift none;
    const Gift& gift = _gift ? *_gift : none;
    SetStateSafe(_tankSwitch, gift.TankId.Value() > 0);
    ShowPlayer(gift.ChampionId.Value(), _championUserAvatar, _championName);
    ShowPlayer(gift.TankId.Value(), _tankUserAvatar, _tankName);
    _championScore->SetText(gift.ChampionScore.Value());
    _tankScore->SetText(gift.TankScore.Value());
    _myScoreChampion->SetText(gift.OwnChampionScore.Value());
    _myScoreTank->SetText(gift.OwnTankScore.Value());
    ShowTeams();
  }

  // Shows what is known at once and, if the player is missing, asks for the profile and runs again
  // when the answer comes. The second run passes canDownload as false, so a player who stays
  // unknown costs one request and not an endless chain.
  void ShowPlayer(std::int64_t id, const Ref<UserAvatar>& avatar, const Ref<Label>& name, bool canDownload = true) {
    const auto player = FindPlayerInfo(id);
    avatar->Setup(UserAvatarConfig(id, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
    name->SetText(player ? player->Name() : "");
    if (player || !canDownload || id <= 0) return;
    // The captured pointer keeps the gift alive, so its address cannot be reused by another gift
    // and the comparison below tells reliably whether the view has moved on.
    const auto show = [this, id, avatar, name, gift = _gift](bool) {
      // An answer for an earlier gift must not overwrite the players shown now.
      if (gift == _gift) ShowPlayer(id, avatar, name, /*canDownload=*/false);
    };
    GameServices::Game()->PlayerActions->GetPlayerProfile(id, false, WhileAlive(this, show));
  }

  // The teams are shown again on enabling. This can run before the property has given a gift,
  // which ShowTeams lets pass.
  void OnEnable() override { ShowTeams(); }
  void ShowTeams() {
    if (!_gift) return;
    const BattleTeams teams = TeamsOf(_gift.get());
    // Captures by reference, which holds because both calls are made before ShowTeams returns.
    const auto show = [&](std::int64_t guildId, const Ref<MultiSwitch>& color,
                          const Ref<Abstracts::GuildBanner>& banner) {
      const Team& team = TeamOfGuild(*_gift, teams, guildId);
      SetStateSafe(color, team.Color);
      if (banner) banner->Setup(*team.Banner);
    };
    show(_gift->ChampionGuildId.Value(), _championSideSwitch, _championGuildBanner);
    show(_gift->TankGuildId.Value(), _tankSideSwitch, _tankGuildBanner);
  }

  Ref<MultiSwitch> _tankSwitch;
  Ref<MultiSwitch> _championSideSwitch, _tankSideSwitch;  // take a TeamColor
  Ref<TextSetter> _championScore, _tankScore;
  Ref<TextSetter> _myScoreChampion, _myScoreTank;
  Ref<UserAvatar> _championUserAvatar, _tankUserAvatar;
  Ref<Abstracts::GuildBanner> _championGuildBanner, _tankGuildBanner;
  Ref<Label> _championName, _tankName;
  // Null while the gift is unknown. Kept for OnEnable and for late profile answers.
  std::shared_ptr<Gift> _gift;
};

TYPE(BattleSummaryChampionAndTankInfo, Collectable) {
  using Info = BattleSummaryChampionAndTankInfo;
  Field("_tankSwitch", &Info::_tankSwitch);
  Field("_championSideSwitch", &Info::_championSideSwitch);
  Field("_tankSideSwitch", &Info::_tankSideSwitch);
  Field("_championScore", &Info::_championScore);
  Field("_tankScore", &Info::_tankScore);
  Field("_myScoreChampion", &Info::_myScoreChampion);
  Field("_myScoreTank", &Info::_myScoreTank);
  Field("_championUserAvatar", &Info::_championUserAvatar);
  Field("_tankUserAvatar", &Info::_tankUserAvatar);
  Field("_championGuildBanner", &Info::_championGuildBanner).Optional();
  Field("_tankGuildBanner", &Info::_tankGuildBanner).Optional();
  Field("_championName", &Info::_championName);
  Field("_tankName", &Info::_tankName);
  Handler("OnPropertyChanged", &Info::OnPropertyChanged);
}

// One amount of a row.
class BattleReward : public Component {
 public:
  enum class Kind { Xp, Energy, SeasonPoints };

  void Setup(Kind kind, std::int64_t amount) {
    SetStateSafe(_switch, kind);
    _amount->SetText(amount);
  }

 private:
  friend struct BattleRewardType;

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _amount;
};

TYPE(BattleReward, Component) {
  Field("_switch", &BattleReward::_switch);
  Field("_amount", &BattleReward::_amount);
}

// What one achievement has earned.
class BattleRewards : public Component {
 public:
  void Setup(const std::string& name, const std::string& description, std::int64_t xp, std::int64_t energy,
             std::int64_t seasonPoints) {
    _name->SetText(name);
    _description->SetText(description);
    ChangeActive(&_description->Host(), !description.empty());
    std::vector<std::pair<BattleReward::Kind, std::int64_t>> amounts = {
        {BattleReward::Kind::Xp, xp},
        {BattleReward::Kind::Energy, energy},
        {BattleReward::Kind::SeasonPoints, seasonPoints}};
    // Must run before the switch is set. With 50 XP, 0 energy and 10 season points, two slots
    // remain, XP and then season points; with nothing above 0 the switch goes off and the list is
    // empty.
    std::erase_if(amounts, [](const auto& amount) { return amount.second <= 0; });
    SetStateSafe(_hasRewardsSwitch, !amounts.empty());
    _rewards->RebuildSlots<BattleReward>(
        amounts, [](BattleReward& slot, const auto& reward) { slot.Setup(reward.first, reward.second); });
  }

 private:
  friend struct BattleRewardsType;

  Ref<Label> _name, _description;
  Ref<Slots> _rewards;
  Ref<MultiSwitch> _hasRewardsSwitch;
};

TYPE(BattleRewards, Component) {
  Field("_name", &BattleRewards::_name);
  Field("_description", &BattleRewards::_description);
  // The slot type must match the one that Setup passes to RebuildSlots.
  Field("_rewards", &BattleRewards::_rewards).ListOf<BattleReward>();
  Field("_hasRewardsSwitch", &BattleRewards::_hasRewardsSwitch);
}

// The rewards by what has earned them.
class BattleSummaryDetails : public Collectable {
  friend struct BattleSummaryDetailsType;

  void OnPropertyChanged(Ref<GiftIdProperty> property) {
    const auto gift = FindGift(property->Value());
    const auto details = gift ? gift->Details : nullptr;
    // An unknown gift, or one without details, gives an empty list, which clears the rows of the
    // gift before.
    const auto rows = details ? details->GetAllOrDefaults(GiftDetails::ScoringMode::Default) : GiftDetails::Rewards();
    _rewards->RebuildSlots<BattleRewards>(rows, [](BattleRewards& slot, const auto& row) {
      const std::string description(row->DescriptionTag());
      // An empty description tag is passed on as empty text instead of being translated, and
      // BattleRewards then hides the label.
      slot.Setup(ClientStringsExt::Translate(std::string(row->TypeTag())),
                 description.empty() ? "" : ClientStringsExt::Translate(description), row->Xp.Value(),
                 row->Energy.Value(), row->SeasonPoints.Value());
    });
  }

  Ref<Slots> _rewards;
};

TYPE(BattleSummaryDetails, Collectable) {
  Field("_rewards", &BattleSummaryDetails::_rewards).ListOf<BattleRewards>();
  Handler("OnPropertyChanged", &BattleSummaryDetails::OnPropertyChanged);
}

TYPE(BattleSummarySkirmishNumber, BattleRewardCollectable) {
  Field("_skirmishNumber", &BattleSummarySkirmishNumber::_skirmishNumber);
}

void BattleSummarySkirmishNumber::Setup(const std::shared_ptr<Gift>& gift) {
  // On day 12 the text gets 12 and 30; without a gift it gets 0 and 30.
  _skirmishNumber->ShowTag("T_SKIRMISH_NUMBER", gift ? gift->SeasonDay.Value() : 0, SeasonDays);
}

}  // namespace Zemlo
