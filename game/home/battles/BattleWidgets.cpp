/*
 * Small views that a battle's template can combine freely. Most of them override Setup, which
 * receives the battle or null, and read what they need from its actions, its teams or the battle
 * logic. They differ in what they do without a battle: some write zeros or a default state, others
 * return early and leave their widgets as they were. The hero name is the exception, as it listens
 * to a fighter instead of a battle.
 */
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/league/LeaguePreview.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/CountryFlags.h"

// Views that each show one fact about a battle. Team 1 is on the left.

namespace Zemlo {

// Shows the banners of both teams. Both Banner pointers are dereferenced, so the teams of a battle
// with actions must each have one.
class BattleBanners : public BattleCollectable {
  friend struct BattleBannersType;

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    // Without actions the banners keep what they showed before.
    if (queries == nullptr) return;
    const BattleTeams teams = queries->GetBattleTeams();
    _guildBanner1->Setup(*teams.Left.Banner);
    _guildBanner2->Setup(*teams.Right.Banner);
  }

  Ref<Abstracts::GuildBanner> _guildBanner1;
  Ref<Abstracts::GuildBanner> _guildBanner2;
};

TYPE(BattleBanners, BattleCollectable) {
  Field("_guildBanner1", &BattleBanners::_guildBanner1);
  Field("_guildBanner2", &BattleBanners::_guildBanner2);
}

// Adds a glow to the button of the battle that ends first.
class BattleButtonGlow : public BattleCollectable {
  friend struct BattleButtonGlowType;

  void Setup(const BattlePtr& battle, bool) override {
    const bool isFirst = battle && battle->Id == FirstHomeBattle();
    // Setup may run many times for one view. Comparing the wanted state with the existing glow
    // means that at most one copy exists and that an unchanged state costs nothing more.
    if (isFirst == static_cast<bool>(_spawned)) return;
    if (isFirst) {
      // The copy is parented to the button, and the local position is then reset so that it sits
      // at the button's origin.
      _spawned = &ResourceManager::Instantiate(*_glow, _button.Get());
      _spawned->Rect().SetLocalPosition({});
      _spawned->SetActive(true);
    } else {
      // The reference is cleared along with the object, so a later Setup sees no glow and can
      // create a new one.
      ResourceManager::Destroy(*std::exchange(_spawned, nullptr));
    }
  }

  // Takes the front of the running battles, so the choice rests on the order in which
  // GetHomeBattles fills that list. Finished battles are requested only because the call returns
  // both lists. The result is 0 when none is running.
  static std::int64_t FirstHomeBattle() {
    IBattleLogic::Battles running, finished;
    GameServices::BattleLogic()->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
    return running.empty() ? 0 : running.front()->Id;
  }

  Ref<SceneObject> _button;
  Ref<SceneObject> _glow;
  Ref<SceneObject> _spawned;
};

TYPE(BattleButtonGlow, BattleCollectable) {
  Field("_button", &BattleButtonGlow::_button);
  Field("_glow", &BattleButtonGlow::_glow);
}

// The battle's number in the season.
class BattleCounter : public BattleCollectable {
  friend struct BattleCounterType;

  static constexpr int UsualDays = 30;

  void Setup(const BattlePtr& battle, bool) override {
    const Root& root = Live();
    // The season's length comes from the league preview, and from UsualDays until there is one. On
    // season day 12 with 28 days in the preview the text gets 12 and 28, without a preview 12 and
    // 30, and without a battle 0 and 0.
    const int days = root.LeaguePreview ? static_cast<int>(root.LeaguePreview->GetAllDays().size()) : UsualDays;
    _battleCounter->SetText(battle ? battle->SeasonDay.Value() : 0, battle ? days : 0);
  }

  Ref<TextSetter> _battleCounter;
};

TYPE(BattleCounter, BattleCollectable) {
  Field("_battleCounter", &BattleCounter::_battleCounter);
}

// The countries of the guilds. A national team has its flag as a banner, so it needs no other.
class BattleCountryFlags : public BattleCollectable {
  friend struct BattleCountryFlagsType;

  void Setup(const BattlePtr& battle, bool) override {
    const BattleTeams teams = TeamsOf(battle);
    Show(_countryFlag1, teams.Left);
    Show(_countryFlag2, teams.Right);
  }

  static void Show(const Ref<Image>& flag, const Team& team) {
    CountryFlags::Show(flag, team.CountryCode);
    // This comes after CountryFlags::Show, so it has the last word on whether the flag is visible.
    // The cast also gives null for a team without a banner, and its flag object is then active.
    if (flag) flag->Host().SetActive(dynamic_cast<const GuildBannerNational*>(team.Banner.get()) == nullptr);
  }

  Ref<Image> _countryFlag1;
  Ref<Image> _countryFlag2;
};

TYPE(BattleCountryFlags, BattleCollectable) {
  Field("_countryFlag1", &BattleCountryFlags::_countryFlag1);
  Field("_countryFlag2", &BattleCountryFlags::_countryFlag2);
}

// Writes both names on every Setup, also without a battle, from whatever teams TeamsOf returns
// then.
class BattleGuildNames : public BattleCollectable {
  friend struct BattleGuildNamesType;

  void Setup(const BattlePtr& battle, bool) override {
    const BattleTeams teams = TeamsOf(battle);
    _guild1Name->SetText(teams.Left.Name);
    _guild2Name->SetText(teams.Right.Name);
  }

  Ref<Label> _guild1Name;
  Ref<Label> _guild2Name;
};

TYPE(BattleGuildNames, BattleCollectable) {
  Field("_guild1Name", &BattleGuildNames::_guild1Name);
  Field("_guild2Name", &BattleGuildNames::_guild2Name);
}

// State 1 while the battle is known. The server forgets old ones.
class BattleKnownSwitch : public BattleCollectable {
  friend struct BattleKnownSwitchType;

  void Setup(const BattlePtr& battle, bool) override { _switch->SetState(battle != nullptr); }

  Ref<MultiSwitch> _switch;
};

TYPE(BattleKnownSwitch, BattleCollectable) {
  Field("_switch", &BattleKnownSwitch::_switch);
}

// The number of fighters of each team who are online.
class BattleGuildsOnlineMarkers : public BattleCollectable {
  friend struct BattleGuildsOnlineMarkersType;

  void Setup(const BattlePtr& battle, bool) override {
    // The second argument is the team's number, 1 for the left and 2 for the right. Without a
    // battle both markers get the id 0.
    _online1->Setup(battle ? battle->Id : 0, 1);
    _online2->Setup(battle ? battle->Id : 0, 2);
  }

  Ref<GuildMembersOnline> _online1;
  Ref<GuildMembersOnline> _online2;
};

TYPE(BattleGuildsOnlineMarkers, BattleCollectable) {
  Field("_online1", &BattleGuildsOnlineMarkers::_online1);
  Field("_online2", &BattleGuildsOnlineMarkers::_online2);
}

// Shows the power of both teams. The values come through a callback, so they may arrive after
// Setup has returned.
class BattleGuildsPower : public BattleCollectable {
  friend struct BattleGuildsPowerType;

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    // Without actions nothing is requested, and the amounts stay as they were.
    if (queries == nullptr) return;
    // One answer carries both powers, so the two sides change together. WhileAlive is needed
    // because the callback writes to members of this view.
    queries->GetTeamPowers(WhileAlive(this, [this](std::int64_t left, std::int64_t right) {
      _guildPower1->SetupAmount(left);
      _guildPower2->SetupAmount(right);
    }));
  }

  Ref<GuildPower> _guildPower1;
  Ref<GuildPower> _guildPower2;
};

TYPE(BattleGuildsPower, BattleCollectable) {
  Field("_guildPower1", &BattleGuildsPower::_guildPower1);
  Field("_guildPower2", &BattleGuildsPower::_guildPower2);
}

// The points of the lines that each team has won.
class BattleScore : public BattleCollectable {
  friend struct BattleScoreType;

  void Setup(const BattlePtr& battle, bool) override {
    // The result is asked of BattleActions, not of the base class that the other views use. When
    // there is no such object, a default Score is shown.
    auto* queries = QueriesOf<BattleActions>(battle);
    const BattleActionsBase::Score score = queries == nullptr ? BattleActionsBase::Score() : queries->GetResult();
    _score1->SetText(score.Team1);
    _score2->SetText(score.Team2);
  }

  Ref<TextSetter> _score1;
  Ref<TextSetter> _score2;
};

TYPE(BattleScore, BattleCollectable) {
  Field("_score1", &BattleScore::_score1);
  Field("_score2", &BattleScore::_score2);
}

// Takes a BattleState. Wire the countdown to the battle's start to UpdateBattleState.
class BattleStateSwitch : public BattleCollectable {
  friend struct BattleStateSwitchType;

  void Setup(const BattlePtr& battle, bool) override {
    // A missing battle is shown as finished. The cast gives both branches the integer type that
    // GetBattleState returns.
    SetStateSafe(_switch, battle ? GameServices::BattleLogic()->GetBattleState(battle)
                                 : static_cast<std::int32_t>(BattleState::Finished));
  }
  // Asks for the state of the same battle again, since it can change with time while the battle
  // itself does not.
  void UpdateBattleState() { Setup(CurrentBattle(), false); }

  Ref<MultiSwitch> _switch;
};

TYPE(BattleStateSwitch, BattleCollectable) {
  Field("_switch", &BattleStateSwitch::_switch);
  Handler("UpdateBattleState", &BattleStateSwitch::UpdateBattleState);
}

// Builds a localization tag from the name of the battle's type. A name such as "Season" would give
// T_BATTLE_NAME_SEASON; without a battle the tag is the bare prefix.
class BattleTypeLabel : public BattleCollectable {
  friend struct BattleTypeLabelType;

  void Setup(const BattlePtr& battle, bool) override {
    std::string name = battle ? std::string(NameOf(battle->Type())) : "";
    // The parameter is an unsigned char because std::toupper is undefined for negative values
    // other than EOF, which a plain char can hold.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::toupper(letter); });
    _label->ShowTag("T_BATTLE_NAME_" + name);
  }

  Ref<TextSetter> _label;
};

TYPE(BattleTypeLabel, BattleCollectable) {
  Field("_label", &BattleTypeLabel::_label);
}

// The name in a FighterProperty.
class BattleHeroName : public Collectable {
  friend struct BattleHeroNameType;

  // Both the property and its fighter may be missing. Either case empties the label, so no earlier
  // name remains.
  void OnPropertyChanged(Ref<FighterProperty> property) {
    const auto fighter = property ? property->Value() : nullptr;
    _label->SetText(fighter ? fighter->Name() : "");
  }

  Ref<Label> _label;
};

TYPE(BattleHeroName, Collectable) {
  Field("_label", &BattleHeroName::_label);
  Handler("OnPropertyChanged", &BattleHeroName::OnPropertyChanged);
}

}  // namespace Zemlo
