/*
 * Fills a fold-out ranking of a battle's fighters, one tab per guild, and refills it only while it
 * is unfolded. BattleDetails holds the fold state; on unfolding, and on a battle change while
 * unfolded, it passes the battle id to both tabs. A tab looks the battle up again, sorts its
 * guild's fighters by score and rebuilds its slots, which ask the battle's queries for the rest by
 * player id. No ranking is kept between fills, so a fill starts from the current battle.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/model/battle/BattleActions.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

// A fighter in the ranking of one guild.
class BattleDetailsRankingSlot : public Component {
 public:
  BattleDetailsRankingSlot() : _place(&Medals) {}

  // Fills the slot for one player. Without queries the slot still gets a defined look: tank and
  // champion flags off, a default score and an empty name.
  void Setup(const std::shared_ptr<Battle>& battle, std::int64_t playerId, std::int32_t place, bool showPlace) {
    auto* queries = QueriesOf<BattleActions>(battle);
    _isMyPlayer = playerId == MyPlayerId();
    // The flags compare the id with the battle's best players, so one fighter can be both tank and
    // champion.
    _isTank = queries != nullptr && playerId == queries->GetBestTankScore().PlayerId;
    _isChampion = queries != nullptr && playerId == queries->GetBestChampionScore().PlayerId;
    _place = place;
    _showPlace = showPlace;
    const auto score = queries == nullptr ? BattleActions::MyScore() : queries->GetMyScore(playerId);
    _score->SetText(score.Champion);
    _destroyedShields->SetText(score.Shields);
    _placeText->SetText(place);
    _userAvatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/false));
    // The fighter is looked up for its name alone. If none is found, the text is cleared so that
    // no earlier name stays.
    const auto fighter = queries == nullptr ? nullptr : queries->GetFighterAtRandomLine(playerId);
    _name->SetText(fighter ? fighter->Name() : "");
  }

 private:
  friend struct BattleDetailsRankingSlotType;

  static inline const InRangeOrDefaultResolver Medals{1, 2};  // the first three places

  BoolMultiSwitchProperty _isChampion;
  BoolMultiSwitchProperty _isTank;
  BoolMultiSwitchProperty _isMyPlayer;
  BoolMultiSwitchProperty _showPlace;
  NumberMultiSwitchProperty _place;
  Ref<UserAvatar> _userAvatar;
  Ref<TextSetter> _placeText, _score, _destroyedShields;
  Ref<Label> _name;
};

TYPE(BattleDetailsRankingSlot, Component) {
  Field("_isChampion", &BattleDetailsRankingSlot::_isChampion);
  Field("_isTank", &BattleDetailsRankingSlot::_isTank);
  Field("_isMyPlayer", &BattleDetailsRankingSlot::_isMyPlayer);
  Field("_showPlace", &BattleDetailsRankingSlot::_showPlace);
  Field("_place", &BattleDetailsRankingSlot::_place);
  Field("_userAvatar", &BattleDetailsRankingSlot::_userAvatar);
  Field("_placeText", &BattleDetailsRankingSlot::_placeText);
  Field("_score", &BattleDetailsRankingSlot::_score);
  Field("_destroyedShields", &BattleDetailsRankingSlot::_destroyedShields);
  Field("_name", &BattleDetailsRankingSlot::_name);
}

// The fighters of one guild by their scores.
class BattleDetailsTab : public Component {
 public:
  void SetupForGuild1(std::int64_t battleId) { Setup(battleId, BattleGuildSide::Left); }
  void SetupForGuild2(std::int64_t battleId) { Setup(battleId, BattleGuildSide::Right); }

 private:
  friend struct BattleDetailsTabType;

  // Lists the guild whose name stands on this side of the screen.
  void Setup(std::int64_t battleId, BattleGuildSide side) {
    const auto battle = FindBattle(battleId);
    auto* queries = QueriesOf<BattleActions>(battle);
    // Leaves the tab as it was when the battle has no queries.
    if (queries == nullptr) return;
    const bool isGuild1 = queries->GetTeam1Side() == side;
    const std::int64_t dummies =
        isGuild1 ? queries->GetTeam1DummiesScore(0, false) : queries->GetTeam2DummiesScore(0, false);
    _dummiesInRanking = dummies > 0;
    _dummiesScore->SetText(dummies);

    std::vector<std::pair<std::int64_t, std::int64_t>> fighters;  // score, id
    for (const std::int64_t id :
         isGuild1 ? queries->GetGuild1FighterIds(0, false) : queries->GetGuild2FighterIds(0, false)) {
      // Ids of 0 or below get no slot; the dummies appear only through their own score above.
      if (id > 0) fighters.emplace_back(queries->GetMyScore(id).Champion, id);
    }
    // Highest score first. Only the score is compared, and the stable sort keeps equal scores in
    // the order in which the ids came: 5, 9, 5 becomes 9, the first 5, the second 5.
    std::ranges::stable_sort(fighters, std::greater(), &std::pair<std::int64_t, std::int64_t>::first);
    const int count = static_cast<int>(fighters.size());
    _slots->RebuildSlots<BattleDetailsRankingSlot>(count, [&](BattleDetailsRankingSlot& slot, int index) {
      // The place is the position in the sorted list, counted from 1, so equal scores get
      // different places. A lone fighter gets place 1 with showPlace off.
      slot.Setup(battle, fighters[static_cast<std::size_t>(index)].second, index + 1, count > 1);
    });
  }

  BoolMultiSwitchProperty _dummiesInRanking;
  Ref<TextSetter> _dummiesScore;
  Ref<Slots> _slots;
};

TYPE(BattleDetailsTab, Component) {
  Field("_dummiesInRanking", &BattleDetailsTab::_dummiesInRanking);
  Field("_dummiesScore", &BattleDetailsTab::_dummiesScore);
  Field("_slots", &BattleDetailsTab::_slots).ListOf<BattleDetailsRankingSlot>();
}

// A fold-out ranking of a battle's fighters, with one tab per guild.
class BattleDetails : public BattleCollectable {
  friend struct BattleDetailsType;

  // Unfolding fills both tabs at once, because Setup skipped the changes that arrived while they
  // were folded. Folding leaves their contents alone.
  void SetEnabled(bool isEnabled) {
    _enabled = isEnabled;
    if (isEnabled) SetupTabs();
  }
  void ToggleBattleDetails() { SetEnabled(!_enabled.Value()); }
  void SnapToElement(int index) { _snap->Snap(index); }

  void OnEnable() override {
    BattleCollectable::OnEnable();
    // Enabling starts folded and on the first tab, whatever was open before.
    _enabled = false;
    _snap->Snap(0, /*instant=*/true);
  }
  // Folded tabs are filled when they unfold, because a live battle changes several times a second.
  void Setup(const BattlePtr&, bool) override {
    if (_enabled) SetupTabs();
  }
  void SetupTabs() {
    _team1Details->SetupForGuild1(BattleId().value_or(0));
    _team2Details->SetupForGuild2(BattleId().value_or(0));
  }

  BoolMultiSwitchProperty _enabled;
  Ref<BattleDetailsTab> _team1Details, _team2Details;
  Ref<ScrollRectSnap> _snap;
};

TYPE(BattleDetails, BattleCollectable) {
  Field("_enabled", &BattleDetails::_enabled);
  Field("_team1Details", &BattleDetails::_team1Details);
  Field("_team2Details", &BattleDetails::_team2Details);
  Field("_snap", &BattleDetails::_snap);
  Handler("Enabled", &BattleDetails::SetEnabled);
  Handler("ToggleBattleDetails", &BattleDetails::ToggleBattleDetails);
  Handler("SnapToElement", &BattleDetails::SnapToElement);
}

}  // namespace Zemlo
