/*
 * Answers questions about battles by choosing among up to three modules, or by asking them all and
 * joining what they say. A question about one battle goes through ModuleOf, which finds the module
 * by type and falls back to the season module or, failing that, to a neutral one with empty
 * answers. Questions across battles loop over Modules() in its fixed order, and where a single
 * answer is enough the first module to give one wins. Awake registers the object as the scene's
 * IBattleLogic service. It holds no battle data of its own, only references to components.
 */
#include "game/battle/logic/BattleLogic.h"

#include "engine/base/Format.h"
#include "game/battle/bonus_bar/CritBar.h"
#include "game/battle/logic/BattleScreens.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/ICompetition.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/session/Setup.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

TYPE_AS(BattleLogicTable, BattleLogic, Component) {
  Field("_seasonModule", &BattleLogic::_seasonModule);
  // This module and the boss event one may be absent; Modules() then leaves them out, and their
  // types fall to the season module.
  Field("_tournamentModule", &BattleLogic::_tournamentModule).Optional();
  Field("_bossEventModule", &BattleLogic::_bossEventModule).Optional();
  Field("_linesOrder", &BattleLogic::_linesOrder);
}

ENUM(BattleType, None, Battle, BossEvent, Tournament);

namespace {

// One hour, by which GetGuildIdForChatTab keeps the chat of an ended battle open.
constexpr std::int64_t ChatSecondsAfterBattle = 3600;

std::int32_t RegularLinesCount() {
  const auto& setup = Live().Setup;
  // 0 until the setup is loaded, and callers pass that on to IsOvertime as it is.
  return setup ? setup->LinesCount.Value() : 0;
}

// Stands in for the module of a null battle.
class NeutralBattleModule : public BattleLogicModule {
 public:
  BattleType Type() const override { return BattleType::None; }
  GiftGroup RewardGiftType() const override { return {}; }
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle&) const override { return nullptr; }
  BattleList GetBattlesOrder(std::int64_t, std::int64_t, bool) const override { return {}; }
  void OpenBattlePanel(const BattlePtr&, std::int32_t) const override {}
  void ClaimSkirmishEnergy(std::function<void(ServerAnswer)>) const override {}

 protected:
  RollSettings GetRollSettings(const BattlePtr&) const override { return nullptr; }
  std::string RollMultiplierSaveKey(const BattlePtr&) const override { return ""; }
  bool HasSkirmishEnergy() const override { return false; }
};

const BattleLogicModule& NeutralModule() {
  // Built on first use and kept until the program ends, so the references that ModuleOf returns
  // stay valid.
  static const NeutralBattleModule module;
  return module;
}

}  // namespace

void BattleLogic::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<IBattleLogic>(this);
}

// --- Modules

std::vector<BattleLogicModule*> BattleLogic::Modules() const {
  std::vector<BattleLogicModule*> modules;
  // The order counts for callers that stop at the first hit: season goes before tournament, and
  // tournament before boss event.
  for (const auto* module : {&_seasonModule, &_tournamentModule, &_bossEventModule}) {
    if (*module) modules.push_back(module->Get());
  }
  return modules;
}

const BattleLogicModule& BattleLogic::ModuleOf(BattleType type) const {
  for (const BattleLogicModule* module : Modules()) {
    if (module->Type() == type) return *module;
  }
  Services::Log()->Info(Format("Missing battle module for type: {0}", NameOf(type)));
  // The caller gets a module in any case, but its Type() may differ from the type that was asked
  // for.
  return _seasonModule ? *_seasonModule : NeutralModule();
}

const BattleLogicModule& BattleLogic::ModuleOf(GiftGroup rewardType) const {
  for (const BattleLogicModule* module : Modules()) {
    if (module->RewardGiftType() == rewardType) return *module;
  }
  Services::Log()->Info(Format("Missing battle module for reward type: {0}", NameOf(rewardType)));
  return _seasonModule ? *_seasonModule : NeutralModule();
}

const BattleLogicModule& BattleLogic::ModuleOf(const BattlePtr& battle) const {
  // A null battle is no missing module, so it goes to the neutral one without a log entry and
  // without trying the season module.
  return battle ? ModuleOf(battle->Type()) : NeutralModule();
}

// --- Where to play

bool BattleLogic::TakesPart(std::int64_t battleId) {
  // The battle's query object decides if there is one. Otherwise the modules are asked whether the
  // battle is on their schedule.
  if (BattleActionsBase* actions = QueriesOf(FindBattle(battleId))) return actions->IsMyBattle();
  return std::ranges::any_of(Modules(), [=](const auto* module) { return module->IsScheduledForPlayer(battleId); });
}

// --- Attack points

std::optional<std::int64_t> BattleLogic::GetBattleToUseAttackPoints() {
  // During a tutorial no battle is offered, which also makes ShowAttackPoints false for every
  // battle but a training one.
  if (IsAnyTutorialActive()) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  Battles running, finished;
  // The running battles come back sorted by their end, so the first match below is the one that
  // ends soonest.
  GetHomeBattles(now, running, finished);
  for (const BattlePtr& battle : running) {
    auto* actions = battle->GetActions<BattleActions>();
    if (actions == nullptr || now < actions->GetStartTimestamp()) continue;  // only announced
    // Overtime is enough by itself; the player's line matters only before it.
    if (actions->IsOvertime(RegularLinesCount())) return battle->Id;
    const auto line = GetLineToPlay(battle);
    // GetLineToPlay may name a line where the player can roll without owning it, so the line is
    // checked against the player too.
    if (line && actions->IsPlayerLine(*line, MyPlayerId())) return battle->Id;
  }
  return {};
}

bool BattleLogic::ShowAttackPoints(std::int64_t battleId, std::int32_t lineIndex) {
  if (battleId < 0) return true;  // a training battle
  const BattlePtr battle = FindBattle(battleId);
  auto* actions = QueriesOf<BattleActions>(battle);
  if (actions == nullptr || GetBattleToUseAttackPoints() != battleId) return false;
  // In regular time the points show only on the line that the player owns. In the overtime of a
  // tournament they show on every line of the battle.
  if (actions->LineOwnerIndex(MyPlayerId()) == lineIndex) return true;
  return battle->Type() == BattleType::Tournament && actions->IsOvertime(RegularLinesCount());
}

// --- Views

std::uint32_t BattleLogic::GetBattleLocationPreview(std::int64_t battleId) {
  // Training battles have negative ids, so they get 0 without a lookup.
  return battleId > 0 && FindBattle(battleId) ? 1 : 0;
}

void BattleLogic::ShowBattlePreview(const BattlePtr& battle) {
  if (!battle) return;
  ShowBattleScreen<BattlePreviewPanelConfig>(ModuleOf(battle).PreviewPanelType(),
                                             std::make_shared<BattlePreviewPanelConfig>(battle->Id));
}

bool BattleLogic::ShouldKeepScreen(const Halvik::PanelType& type) {
  return std::ranges::any_of(Modules(), [&](const auto* module) { return module->ShouldKeepScreen(type); });
}

std::vector<Halvik::PanelType> BattleLogic::GetPanelsToPreload() {
  std::vector<Halvik::PanelType> panels;
  // A panel that two modules name appears twice in the result.
  for (const auto* module : Modules()) std::ranges::copy(module->GetPanelsToPreload(), std::back_inserter(panels));
  return panels;
}

// --- States

std::optional<std::int32_t> BattleLogic::GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                                      bool isItMyBattle) {
  if (!battle) return {};
  return ModuleOf(battle).GetBattleStateForBattlePanel(battle, lineIndex, isItMyBattle);
}

std::vector<std::int32_t> BattleLogic::GetLinesOrder(std::int64_t battleId) {
  return _linesOrder ? _linesOrder->Get(battleId) : std::vector<std::int32_t>();
}

// --- Skirmish

std::optional<std::int64_t> BattleLogic::CanSkirmishEnergyBeCollected() {
  if (IsAnyTutorialActive()) return {};
  for (const auto* module : Modules()) {
    if (const auto battleId = module->CanSkirmishEnergyBeCollected()) return battleId;
  }
  return {};
}

void BattleLogic::ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) {
  // Asked again at the moment of the claim, because the skirmish may have ended since the caller
  // last looked.
  const auto battleId = CanSkirmishEnergyBeCollected();
  if (!battleId) return;
  const BattlePtr battle = FindBattle(*battleId);
  // If the battle cannot be found, the claim goes to the season type. A null battle would lead to
  // the neutral module, whose claim does nothing and never calls onFinish.
  ModuleOf(battle ? battle->Type() : BattleType::Battle).ClaimSkirmishEnergy(std::move(onFinish));
}

bool BattleLogic::IsSkirmishActive(std::int64_t now, BattlePtr& activeBattle) {
  for (const auto* module : Modules()) {
    if (module->IsSkirmishActive(MyGuildId(), now, activeBattle)) return true;
  }
  // A module can answer false and still leave a battle here whose skirmish is yet to begin, so it
  // is cleared.
  activeBattle = nullptr;
  return false;
}

bool BattleLogic::IsSeasonBattleSkirmishActive(std::int64_t now, BattlePtr& activeBattle) {
  activeBattle = nullptr;
  return _seasonModule && _seasonModule->IsSkirmishActive(MyGuildId(), now, activeBattle);
}

float BattleLogic::CalculateSkirmishBonus(const BattlePtr& battle) {
  BattleActionsBase* actions = QueriesOf(battle);
  if (actions == nullptr || !actions->IsMyBattle()) return 0;
  // The result is the percentage above a factor of 1: 1.25 gives 25. Anything below 1, such as
  // this 0 when no factor is loaded, would turn negative and is raised to 0.
  double factor = 0;
  // The battle's own factors count only if both have been sent. With one missing, the general
  // factor of the setup applies, whichever side the player is on.
  if (battle->SkirmishBonForGuild1.IsSent() && battle->SkirmishBonForGuild2.IsSent()) {
    const bool isFirst = actions->GetTeam1Id(false) == actions->GetPlayerTeamId();
    factor = (isFirst ? battle->SkirmishBonForGuild1 : battle->SkirmishBonForGuild2).Value();
  } else if (const Root& root = Live(); root.Setup) {
    factor = root.Setup->SkirmishBon.Value();
  }
  // Rounded, because a float factor of 1.1 would show as 10.000002.
  return static_cast<float>(std::max(0.0, std::round((factor - 1) * 10'000) / 100));
}

// --- Lists

std::int64_t BattleLogic::GetTheNearestBattleByTs(const Battles& battles) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A battle that is being fought is nearer than any other, also if tomorrow's begins in less time than has passed.
  using Distance = std::pair<std::int64_t, std::int64_t>;  // to the battle, and to its start
  std::int64_t nearest = 0;
  std::optional<Distance> shortest;
  for (const BattlePtr& battle : battles) {
    BattleActionsBase* actions = QueriesOf(battle);
    // A battle without a query object stays in the running with both times at 0, so it ranks as
    // one that ended long ago and loses to nearly all others.
    if (!battle || (actions != nullptr && !actions->IsMyBattle())) continue;
    const std::int64_t start = actions == nullptr ? 0 : actions->GetStartSkirmishTimestamp();
    const std::int64_t end = actions == nullptr ? 0 : actions->GetEndTimestamp();
    const std::int64_t sinceEnd = now < end ? 0 : now - end + 1;  // the end is no longer part of the battle
    // With now at 100, a battle from 80 to 120 gets (0, 20), one that ran from 50 to 90 gets (11,
    // 50) and one that starts at 130 gets (30, 30). Pairs compare by their first number, so the
    // first battle wins.
    const Distance distance(now < start ? start - now : sinceEnd, std::abs(start - now));
    // At equal distance the battle that comes earlier in the list is kept.
    if (shortest && *shortest <= distance) continue;
    nearest = battle->Id;
    shortest = distance;
  }
  return nearest;
}

std::int32_t BattleLogic::GetTotalMatchesCount() {
  // Used while the league preview is not loaded, and also when it has no days.
  constexpr std::int32_t usualCount = 30;
  const Root& root = Live();
  const std::size_t days = root.LeaguePreview ? root.LeaguePreview->GetAllDays().size() : 0;
  return days == 0 ? usualCount : static_cast<std::int32_t>(days);
}

void BattleLogic::GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) {
  running.clear();
  finished.clear();
  for (const auto* module : Modules()) {
    const auto battles = module->GetBattles(MyGuildId(), now);
    std::ranges::copy(battles.Running, std::back_inserter(running));
    std::ranges::copy(battles.Finished, std::back_inserter(finished));
  }
  // Joining the modules' lists breaks any order by time, so both are sorted by end, earliest
  // first. The sort is stable, so battles with the same end stay in module order.
  for (Battles* battles : {&running, &finished}) {
    std::ranges::stable_sort(*battles, {}, [](const BattlePtr& battle) {
      BattleActionsBase* actions = battle->Actions();
      return actions == nullptr ? 0 : actions->GetEndTimestamp();
    });
  }
}

std::optional<std::int64_t> BattleLogic::GetGuildIdForChatTab(std::int32_t tab, std::int64_t now) {
  if (tab == 0) return 0;
  // Tabs from 1 up stand for the season battles in the order of GetActive, so tab 1 is index 0.
  if (tab < 0 || !_seasonModule) return {};
  // Setting the clock back keeps a battle in the list for an hour after its end: one that ends at
  // 10000 is listed until now reaches 13600.
  const Battles battles = _seasonModule->GetActive(now - ChatSecondsAfterBattle);
  const auto index = static_cast<std::size_t>(tab - 1);
  BattleActionsBase* actions = index < battles.size() ? battles[index]->Actions() : nullptr;
  if (actions == nullptr) return {};
  // The player's guild may be on either side.
  const std::int64_t right = actions->GetTeam2Id(true);
  return right == actions->GetPlayerTeamId() ? actions->GetTeam1Id(true) : right;
}

// --- Crit bar

std::shared_ptr<CritBonusBarController> BattleLogic::CreateBonusBarController(BonusBarView& view) {
  return CritBar::Create<CritBonusBarController>(view);
}

// --- Competitions

std::vector<IBattleLogic::CompetitionPtr> BattleLogic::GetCompetitions() {
  std::vector<CompetitionPtr> competitions;
  for (const auto* module : Modules()) std::ranges::copy(module->GetCompetitions(), std::back_inserter(competitions));
  // Must come before the sort, whose key dereferences each entry.
  std::erase(competitions, nullptr);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  std::ranges::stable_sort(competitions, {}, [now](const CompetitionPtr& one) {
    // False sorts before true, so qualified competitions come first, then those that have not
    // ended, then the earlier start. A qualified one that has ended still precedes an unqualified
    // one that is running.
    return std::tuple(!one->Qualified(), now >= one->EndTs(), one->StartTs());
  });
  return competitions;
}

Component* BattleLogic::GetCompetitionSlot(const ICompetition& competition) {
  for (const BattleLogicModule* module : Modules()) {
    if (module->CanHandle(competition)) return module->GetCompetitionSlot();
  }
  Services::Log()->Info(Format("Missing battle module for competition: {0}", competition.Id()));
  // Here the season module does not step in, so callers must be ready for null.
  return nullptr;
}

}  // namespace Zemlo
