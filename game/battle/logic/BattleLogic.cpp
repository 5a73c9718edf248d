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
  Field("_tournamentModule", &BattleLogic::_tournamentModule).Optional();
  Field("_bossEventModule", &BattleLogic::_bossEventModule).Optional();
  Field("_linesOrder", &BattleLogic::_linesOrder);
}

ENUM(BattleType, None, Battle, BossEvent, Tournament);

namespace {

constexpr std::int64_t ChatSecondsAfterBattle = 3600;

std::int32_t RegularLinesCount() {
  const Root& root = Live();
  return !root.Setup ? 0 : root.Setup->LinesCount.Value();
}

}  // namespace

void BattleLogic::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<IBattleLogic>(this);
}

// --- Modules

std::vector<BattleLogicModule*> BattleLogic::Modules() const {
  std::vector<BattleLogicModule*> modules;
  for (const auto* module : {&_seasonModule, &_tournamentModule, &_bossEventModule}) {
    if (*module) modules.push_back(module->Get());
  }
  return modules;
}

BattleLogicModule* BattleLogic::FindModule(BattleType type) const {
  for (BattleLogicModule* module : Modules()) {
    if (module->Type() == type) return module;
  }
  Services::Log()->Info(Format("Missing battle module for type: {0}", NameOf(type)));
  return _seasonModule.Get();
}

BattleLogicModule* BattleLogic::FindModule(const BattlePtr& battle) const {
  return battle ? FindModule(battle->Type()) : nullptr;
}

BattleLogicModule* BattleLogic::FindModule(GiftGroup rewardType) const {
  for (BattleLogicModule* module : Modules()) {
    if (module->RewardGiftType() == rewardType) return module;
  }
  Services::Log()->Info(Format("Missing battle module for reward type: {0}", NameOf(rewardType)));
  return _seasonModule.Get();
}

BattleLogicModule* BattleLogic::FindModule(const ICompetition& competition) const {
  for (BattleLogicModule* module : Modules()) {
    if (module->CanHandle(competition)) return module;
  }
  Services::Log()->Info(Format("Missing battle module for competition: {0}", competition.Id()));
  return nullptr;
}

// --- Where to play

bool BattleLogic::TakesPart(std::int64_t battleId) {
  const BattlePtr battle = FindBattle(battleId);
  if (BattleActionsBase* actions = battle ? battle->Actions() : nullptr) return actions->IsMyBattle();
  return std::ranges::any_of(Modules(), [=](const auto* module) { return module->IsScheduledForPlayer(battleId); });
}

std::optional<std::int32_t> BattleLogic::GetLineToPlay(const BattlePtr& battle) {
  const auto* module = FindModule(battle);
  return module == nullptr ? std::nullopt : module->GetLineToPlay(battle);
}

// --- Attack points

std::optional<std::int64_t> BattleLogic::GetBattleToUseAttackPoints() {
  if (DataProvider::CurrentRoot() == nullptr || IsAnyTutorialActive()) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  Battles running, finished;
  GetHomeBattles(now, running, finished);
  for (const BattlePtr& battle : running) {
    auto* actions = battle->GetActions<BattleActions>();
    if (actions == nullptr || now < actions->GetStartTimestamp()) continue;  // only announced
    if (actions->IsOvertime(RegularLinesCount())) return battle->Id;
    const auto line = GetLineToPlay(battle);
    if (line && actions->IsPlayerLine(*line, MyPlayerId())) return battle->Id;
  }
  return {};
}

bool BattleLogic::ShowAttackPoints(std::int64_t battleId, std::int32_t lineIndex) {
  if (battleId < 0) return true;  // a training battle
  const BattlePtr battle = FindBattle(battleId);
  auto* actions = battle ? battle->GetActions<BattleActions>() : nullptr;
  if (actions == nullptr || GetBattleToUseAttackPoints() != battleId) return false;
  if (actions->LineOwnerIndex(MyPlayerId()) == lineIndex) return true;
  return battle->Type() == BattleType::Tournament && actions->IsOvertime(RegularLinesCount());
}

// --- Views

std::uint32_t BattleLogic::GetBattleLocationPreview(std::int64_t battleId) {
  return battleId > 0 && FindBattle(battleId) ? 1 : 0;
}

void BattleLogic::ShowBattlePreview(const BattlePtr& battle) {
  if (!battle) return;
  const auto* module = FindModule(battle);
  ShowBattleScreen<BattlePreviewPanelConfig>(module == nullptr ? PanelType::BattlePreview : module->PreviewPanelType(),
                                             std::make_shared<BattlePreviewPanelConfig>(battle->Id));
}

void BattleLogic::OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) {
  if (const auto* module = FindModule(battle)) module->OpenBattlePanel(battle, lineIndex);
}

Component* BattleLogic::GetHomeBattleSlot(BattleType type) {
  const auto* module = FindModule(type);
  return module == nullptr ? nullptr : module->GetHomeBattleSlot();
}

Component* BattleLogic::GetHomeBattleRewardSlot(GiftGroup rewardType) {
  const auto* module = FindModule(rewardType);
  return module == nullptr ? nullptr : module->GetHomeBattleRewardSlot();
}

void BattleLogic::SetupHomeBattle(const BattlePtr& battle, Component& slot) {
  if (const auto* module = FindModule(battle)) module->SetupHomeBattle(battle, slot);
}

bool BattleLogic::ShouldKeepScreen(const Halvik::PanelType& type) {
  return std::ranges::any_of(Modules(), [&](const auto* module) { return module->ShouldKeepScreen(type); });
}

std::vector<Halvik::PanelType> BattleLogic::GetPanelsToPreload() {
  std::vector<Halvik::PanelType> panels;
  for (const auto* module : Modules()) std::ranges::copy(module->GetPanelsToPreload(), std::back_inserter(panels));
  return panels;
}

// --- States

std::int32_t BattleLogic::GetBattleState(const BattlePtr& battle) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetBattleState(battle);
}

std::optional<std::int32_t> BattleLogic::GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                                      bool isItMyBattle) {
  const auto* module = FindModule(battle);
  if (module == nullptr) return {};
  return module->GetBattleStateForBattlePanel(battle, lineIndex, isItMyBattle);
}

std::vector<std::int32_t> BattleLogic::GetLinesOrder(std::int64_t battleId) {
  return _linesOrder ? _linesOrder->Get(battleId) : std::vector<std::int32_t>();
}

bool BattleLogic::CanRoll(const BattlePtr& battle, std::int32_t lineIndex) {
  const auto* module = FindModule(battle);
  return module != nullptr && module->CanRoll(battle, lineIndex);
}

std::int64_t BattleLogic::GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetLastRollTimestamp(battle, lineIndex);
}

// --- Skirmish

std::optional<std::int64_t> BattleLogic::CanSkirmishEnergyBeCollected() {
  if (DataProvider::CurrentRoot() == nullptr || IsAnyTutorialActive()) return {};
  for (const auto* module : Modules()) {
    if (const auto battleId = module->CanSkirmishEnergyBeCollected()) return battleId;
  }
  return {};
}

void BattleLogic::ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) {
  const auto battleId = CanSkirmishEnergyBeCollected();
  if (!battleId) return;
  const BattlePtr battle = FindBattle(*battleId);
  const auto* module = FindModule(battle ? battle->Type() : BattleType::Battle);
  if (module != nullptr) module->ClaimSkirmishEnergy(std::move(onFinish));
}

bool BattleLogic::IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) {
  const auto* module = FindModule(battle);
  return module != nullptr && module->IsSkirmishActive(battle, lineIndex);
}

bool BattleLogic::IsSkirmishActive(std::int64_t now, BattlePtr& activeBattle) {
  for (const auto* module : Modules()) {
    if (module->IsSkirmishActive(MyGuildId(), now, activeBattle)) return true;
  }
  activeBattle = nullptr;
  return false;
}

bool BattleLogic::IsSeasonBattleSkirmishActive(std::int64_t now, BattlePtr& activeBattle) {
  activeBattle = nullptr;
  return _seasonModule && _seasonModule->IsSkirmishActive(MyGuildId(), now, activeBattle);
}

float BattleLogic::CalculateSkirmishBonus(const BattlePtr& battle) {
  BattleActionsBase* actions = battle ? battle->Actions() : nullptr;
  if (actions == nullptr || !actions->IsMyBattle()) return 0;
  double factor = 0;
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
    BattleActionsBase* actions = battle ? battle->Actions() : nullptr;
    if (!battle || (actions != nullptr && !actions->IsMyBattle())) continue;
    const std::int64_t start = actions == nullptr ? 0 : actions->GetStartSkirmishTimestamp();
    const std::int64_t end = actions == nullptr ? 0 : actions->GetEndTimestamp();
    const std::int64_t sinceEnd = now < end ? 0 : now - end + 1;  // the end is no longer part of the battle
    const Distance distance(now < start ? start - now : sinceEnd, std::abs(start - now));
    if (shortest && *shortest <= distance) continue;
    nearest = battle->Id;
    shortest = distance;
  }
  return nearest;
}

std::int32_t BattleLogic::GetTotalMatchesCount() {
  constexpr std::int32_t usualCount = 30;
  const Root& root = Live();
  const std::size_t days = !root.LeaguePreview ? 0 : root.LeaguePreview->GetAllDays().size();
  return days == 0 ? usualCount : static_cast<std::int32_t>(days);
}

IBattleLogic::Battles BattleLogic::GetActiveSeasonBattles(std::int64_t now) {
  return _seasonModule ? _seasonModule->GetBattles(MyGuildId(), now).Running : Battles();
}

IBattleLogic::Battles BattleLogic::GetActiveBattles(std::int64_t now, BattleType type) {
  const auto* module = FindModule(type);
  return module == nullptr ? Battles() : module->GetBattles(MyGuildId(), now).Running;
}

void BattleLogic::GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) {
  running.clear();
  finished.clear();
  for (const auto* module : Modules()) {
    const auto battles = module->GetBattles(MyGuildId(), now);
    std::ranges::copy(battles.Running, std::back_inserter(running));
    std::ranges::copy(battles.Finished, std::back_inserter(finished));
  }
  for (Battles* battles : {&running, &finished}) {
    std::ranges::stable_sort(*battles, {}, [](const BattlePtr& battle) {
      BattleActionsBase* actions = battle->Actions();
      return actions == nullptr ? 0 : actions->GetEndTimestamp();
    });
  }
}

std::unique_ptr<BattleActionsBase> BattleLogic::GetBattleAction(Battle& battle) {
  const auto* module = FindModule(battle.Type());
  return module == nullptr ? nullptr : module->GetBattleAction(battle);
}

IBattleLogic::Battles BattleLogic::GetAllBattles(BattleType type) {
  const auto* module = FindModule(type);
  return module == nullptr ? Battles() : module->GetAllBattles();
}

std::optional<std::int64_t> BattleLogic::GetGuildIdForChatTab(std::int32_t tab, std::int64_t now) {
  if (tab == 0) return 0;
  if (tab < 0 || !_seasonModule) return {};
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
  std::erase(competitions, nullptr);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  std::ranges::stable_sort(competitions, {}, [now](const CompetitionPtr& one) {
    return std::tuple(!one->Qualified(), now >= one->EndTs(), one->StartTs());
  });
  return competitions;
}

Component* BattleLogic::GetCompetitionSlot(const ICompetition& competition) {
  const auto* module = FindModule(competition);
  return module == nullptr ? nullptr : module->GetCompetitionSlot();
}

// --- Roll multipliers

std::int32_t BattleLogic::GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetMultiplierByIndex(battle, multiplierIndex);
}

std::int32_t BattleLogic::GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t playerEnergy) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetMaxMultiplierIndexByEnergy(battle, playerEnergy);
}

std::int32_t BattleLogic::GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex,
                                                 std::int64_t playerEnergy) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetNextMultiplierIndex(battle, currentIndex, playerEnergy);
}

std::int32_t BattleLogic::GetDefaultMultiplierIndex(const BattlePtr& battle) {
  const auto* module = FindModule(battle);
  return module == nullptr ? 0 : module->GetDefaultMultiplierIndex(battle);
}

void BattleLogic::SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) {
  if (const auto* module = FindModule(battle)) module->SaveDefaultMultiplierIndex(battle, index);
}

}  // namespace Zemlo
