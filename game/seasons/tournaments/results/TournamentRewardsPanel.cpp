/*
 * Shows what each final place in a tournament pays, together with the energy for a won and a lost
 * battle. TournamentRewardsOpener remembers the tournament id that its property delivers and puts
 * it into a config when the player asks for the panel. The panel resolves that id to a tournament
 * type, looks up the reward by type, place and current season, and hands it to the slot for that
 * place. Slots without a reward are hidden.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/seasons/season/SeasonData.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/logic/TournamentsPanelType.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/seasons/tournaments/model/Tournaments.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

// What can be won in a tournament.

namespace Zemlo {

struct TournamentRewardsPanelConfig : PanelConfig {
  // Explicit, so that a plain number is not converted into a config by accident.
  explicit TournamentRewardsPanelConfig(std::int64_t tournamentId) : TournamentId(tournamentId) {}

  std::int64_t TournamentId;  // static
};

// The rewards for a final place.
class TournamentRewardSlot : public Component {
 public:
  // `no` is the place, counted from 1. A reward entry may lack its item list, and the slot then
  // shows an empty one.
  void SetupRewards(const StaticTournamentReward& reward, std::int32_t no) {
    _label->SetText(no);
    RebuildRewards(*_rewards, reward.Reward ? reward.Reward->Get() : Configs());
    // The trophy image is optional in the layout. This test must stay ahead of the lines that use
    // the image.
    if (!_trophyImage) return;
    const auto trophy = reward.Trophy();
    // Set both ways, because a slot that is filled again may have been hidden, or may still show
    // the trophy of an earlier tournament.
    _trophyImage->Host().SetActive(trophy != nullptr);
    if (trophy) _trophyImage->LoadAssetAsync(trophy->AssetId);
  }

 private:
  friend struct TournamentRewardSlotType;

  Ref<Slots> _rewards;
  Ref<AssetImage> _trophyImage;
  Ref<TextSetter> _label;
};

TYPE(TournamentRewardSlot, Component) {
  Field("_rewards", &TournamentRewardSlot::_rewards).ListOf<ItemSpawner>();
  Field("_trophyImage", &TournamentRewardSlot::_trophyImage).Optional();
  Field("_label", &TournamentRewardSlot::_label);
}

class TournamentRewardsPanel : public ConfiguredPanel<TournamentRewardsPanelConfig> {
 protected:
  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _tournamentId = config.TournamentId;
    Refresh();
  }

 private:
  friend struct TournamentRewardsPanelType;

  // The server pays the same for every battle.
  static constexpr std::uint64_t EnergyForVictory = 50, EnergyForDefeat = 25;

  void Refresh() {
    const auto kind = TournamentsDataProvider::StaticTournament(_tournamentId);
    const std::string type = kind ? kind->Type.Value() : "";
    const auto& rewards = TournamentsDataProvider::StaticTournamentRewards();
    std::int32_t place = 0;
    for (const auto& slot : _rewards) {
      // Counted before the test for an empty reference, so a gap in the list does not shift the
      // places: if the second slot is missing, the third still shows place 3.
      ++place;
      if (!slot) continue;
      const auto reward = rewards.Get(type, place, CurrentSeasonNo());
      if (reward) slot->SetupRewards(*reward, place);
      // Also runs without a reward, which hides a slot that an earlier Refresh() had shown.
      slot->Host().SetActive(reward != nullptr);
    }
    // These two lists come from the constants above, so they are the same for any tournament, even
    // one whose static data is not found.
    SetupRewards(*_battleWonRewards, {std::make_shared<EnergyConfig>(EnergyForVictory)});
    SetupRewards(*_battleLostRewards, {std::make_shared<EnergyConfig>(EnergyForDefeat)});
    // True from two stages on. A tournament with a single stage, or one that is unknown, gives
    // false.
    SetStateSafe(_promotionRewardsSwitch, kind && kind->StagesCount > 1);
    _headerLabel->ShowTag(TournamentTags::RewardsOfType(type));
  }

  // The ItemConfigs parameter gives the braced lists in Refresh() a definite type to convert to.
  static void SetupRewards(Slots& slots, const ItemConfigs& rewards) { RebuildRewards(slots, rewards); }

  std::vector<Ref<TournamentRewardSlot>> _rewards;
  Ref<MultiSwitch> _promotionRewardsSwitch;
  Ref<Slots> _battleWonRewards;
  Ref<Slots> _battleLostRewards;
  Ref<TextSetter> _headerLabel;

  std::int64_t _tournamentId = 0;
};

TYPE(TournamentRewardsPanel, GamePanel) {
  Field("_rewards", &TournamentRewardsPanel::_rewards);
  Field("_promotionRewardsSwitch", &TournamentRewardsPanel::_promotionRewardsSwitch).Optional();
  Field("_battleWonRewards", &TournamentRewardsPanel::_battleWonRewards).ListOf<ItemSpawner>();
  Field("_battleLostRewards", &TournamentRewardsPanel::_battleLostRewards).ListOf<ItemSpawner>();
  Field("_headerLabel", &TournamentRewardsPanel::_headerLabel);
}

class TournamentRewardsOpener : public Collectable {
  friend struct TournamentRewardsOpenerType;

  // A missing property resets the id to 0, so the button does not open the rewards of the earlier
  // tournament.
  void OnPropertyChanged(Ref<TournamentIdProperty> property) { _id = property ? property->Value() : 0; }
  void OpenRewards() {
    // The config takes a copy of the id, so a later property change does not affect a panel that
    // is already open.
    PanelsManager::Show(TournamentsPanelType::TournamentRewards, std::make_shared<TournamentRewardsPanelConfig>(_id));
  }

  std::int64_t _id = 0;
};

TYPE(TournamentRewardsOpener, Collectable) {
  Handler("OnPropertyChanged", &TournamentRewardsOpener::OnPropertyChanged);
  Handler("OpenRewards", &TournamentRewardsOpener::OpenRewards);
}

}  // namespace Zemlo
