/*
 * Holds what battle modules have in common: listing their battles, choosing a line to play, and
 * working out states, skirmishes and roll multipliers. A derived module supplies its type, gift
 * group, battle order and roll settings, and the rest builds on these. GetBattlesOrder feeds
 * GetCurrentBattle, on which the skirmish search rests, and GetBattles; RollRows feeds the
 * multiplier methods. Lists are drawn from the live battle log on each call. Throughout, a
 * battle's end timestamp is the first moment that no longer belongs to it.
 */
#include "game/battle/logic/BattleLogicModule.h"

#include "game/battle/logic/BattleScreens.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

TYPE(BattleLogicModule, Component) {}

namespace {

// A battle without a query object sorts first.
std::int64_t SkirmishStartOf(const std::shared_ptr<Battle>& battle) {
  BattleActionsBase* actions = battle->Actions();
  return actions == nullptr ? 0 : actions->GetStartSkirmishTimestamp();
}

std::int64_t EndOf(const std::shared_ptr<Battle>& battle) {
  BattleActionsBase* actions = battle->Actions();
  return actions == nullptr ? 0 : actions->GetEndTimestamp();
}

}  // namespace

// --- Lists

BattleLogicModule::BattleList BattleLogicModule::GetAllBattles() const {
  const Root& root = Live();
  // Until the battle log is loaded, GetActive and GetFinished are empty too.
  if (!root.BattleLog) return {};
  BattleList battles = root.BattleLog->GetAllBattles();
  std::erase_if(battles, [this](const BattlePtr& battle) { return battle->Type() != Type(); });
  return battles;
}

BattleLogicModule::BattleList BattleLogicModule::GetActive(std::int64_t now) const {
  BattleList battles = GetAllBattles();
  std::erase_if(battles, [now](const BattlePtr& battle) {
    BattleActionsBase* actions = battle->Actions();
    // Battles still ahead count as active. One without a query object stays as well, because
    // nothing tells that it has ended; GetFinished drops it for the same reason.
    return actions != nullptr && (!actions->IsMyBattle() || now >= actions->GetEndTimestamp());
  });
  std::ranges::stable_sort(battles, {}, SkirmishStartOf);
  return battles;
}

BattleLogicModule::BattleList BattleLogicModule::GetFinished(std::int64_t now) const {
  BattleList battles = GetAllBattles();
  std::erase_if(battles, [now](const BattlePtr& battle) {
    BattleActionsBase* actions = battle->Actions();
    return actions == nullptr || !actions->IsMyBattle() || now < actions->GetEndTimestamp();
  });
  // The battle that ended last comes first.
  std::ranges::stable_sort(battles, std::ranges::greater(), EndOf);
  return battles;
}

BattleLogicModule::BattlePtr BattleLogicModule::GetCurrentBattle(std::int64_t guildId, std::int64_t now) const {
  const BattleList order = GetBattlesOrder(guildId, now, false);
  return order.empty() ? nullptr : order.front();
}

BattleLogicModule::HomeBattles BattleLogicModule::GetBattles(std::int64_t guildId, std::int64_t now) const {
  HomeBattles battles;
  for (const BattlePtr& battle : GetBattlesOrder(guildId, now, true)) {
    // Only the end is compared, so a battle that has not begun counts as running. An ended one
    // with a reward still to claim goes into neither list.
    if (EndOf(battle) > now) {
      battles.Running.push_back(battle);
    } else if (!IsBattleToClaim(*battle, RewardGiftType())) {
      battles.Finished.push_back(battle);
    }
  }
  return battles;
}

bool BattleLogicModule::IsBattleToClaim(Battle& battle, GiftGroup group) {
  const auto* gameplay = FindService<Gameplay>();
  BattleActionsBase* actions = battle.Actions();
  // Without the service or the query object nothing counts as claimable, and GetBattles then lists
  // an ended battle as finished.
  if (gameplay == nullptr || actions == nullptr) return false;
  const std::int64_t myGuild = MyGuildId();
  return std::ranges::any_of(gameplay->GiftsInventory->GetBattleGifts(), [&](const std::shared_ptr<Gift>& gift) {
    if (gift->Layout.Value() != group) return false;
    // A gift that carries a battle id is matched by that alone. Without one, both guilds must
    // match, each on its own side.
    if (gift->BattleId.IsSent()) return gift->BattleId.Value() == battle.Id;
    return gift->GetGuild1(myGuild) == actions->GetTeam1Id(true) &&
           gift->GetGuild2(myGuild) == actions->GetTeam2Id(true);
  });
}

// --- Where to play

std::optional<std::int32_t> BattleLogicModule::GetLineToPlay(const BattlePtr& battle) const {
  BattleActionsBase* actions = QueriesOf(battle);
  if (actions == nullptr || !actions->IsMyBattle() || !battle->Lines) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // Only the second choice. The loop goes on after finding one, since a later line may be the
  // player's own; of several such lines the last one visited is returned.
  std::optional<std::int32_t> running;
  for (const auto& [line, fighters] : battle->Lines->Value()) {
    if (actions->IsLineFinished(line, now)) continue;
    const auto me = actions->GetFighterAtLine(MyPlayerId(), line);
    // The player's own line is returned even before it starts, because only finished lines have
    // been skipped.
    if (me && me->IsLineOwner()) return line;
    if (actions->GetLineTimestamps(line).Contains(now) && CanRoll(battle, line)) running = line;
  }
  return running;
}

// --- Views

void BattleLogicModule::OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) const {
  // A null battle still opens the panel here, with 0 as its id.
  OpenBattlePanel(PanelType::Battle, std::make_shared<BattlePanelConfig>(battle ? battle->Id : 0, lineIndex));
}

Halvik::PanelType BattleLogicModule::PreviewPanelType() const {
  return PanelType::BattlePreview;
}

void BattleLogicModule::OpenBattlePanel(const Halvik::PanelType& type,
                                        std::shared_ptr<const BattlePanelConfig> config) {
  ShowBattleScreen(type, std::move(config));
}

// --- States

std::int32_t BattleLogicModule::GetBattleState(const BattlePtr& battle) const {
  BattleState state = BattleState::NotStarted;
  if (BattleActionsBase* actions = QueriesOf(battle)) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // With a start of 100 and an end of 200, the state is NotStarted at 99, Skirmish from 100 to
    // 199 and Finished at 200. Without a query object it remains NotStarted.
    if (now >= actions->GetStartTimestamp()) {
      state = actions->GetEndTimestamp() <= now ? BattleState::Finished : BattleState::Skirmish;
    }
  }
  return static_cast<std::int32_t>(state);
}

std::int32_t BattleLogicModule::GetBattleStateForBattlePanel(const BattlePtr& battle, std::int32_t lineIndex,
                                                             bool isItMyBattle) const {
  using enum BattleStateForBattlePanel;
  const auto player = Live().Player;
  // Needs a loaded player and a flag that was sent as false. As long as either is missing, the
  // player counts as still in the tutorial.
  const bool hasLeftTutorial = player && player->IsTutorialUser.IsSent() && !player->IsTutorialUser.Value();
  BattleActionsBase* actions = QueriesOf(battle);
  const bool isFinished = actions != nullptr && actions->IsLineFinished(lineIndex, GameServices::GetCurrentTimestamp());

  BattleStateForBattlePanel state = isItMyBattle ? MyGuildBattle : OtherGuildBattle;
  // Later assignments win: the tutorial outranks a finished line, but only in the player's own
  // battle. In another guild's battle a finished line still shows as Finished.
  if (isFinished) state = Finished;
  if (isItMyBattle && !hasLeftTutorial) state = PlayerStillInTutorial;
  return static_cast<std::int32_t>(state);
}

std::int64_t BattleLogicModule::GetLastRollTimestamp(const BattlePtr& battle, std::int32_t lineIndex) const {
  BattleActionsBase* actions = QueriesOf(battle);
  // This is the end of the line's time span, not the time of a roll that was made.
  return actions == nullptr ? 0 : actions->GetLineTimestamps(lineIndex).End;
}

// --- Skirmish

bool BattleLogicModule::IsSkirmishActive(const BattlePtr& battle, std::int32_t lineIndex) const {
  BattleActionsBase* actions = QueriesOf(battle);
  return actions != nullptr && actions->IsSkirmishModeActive(lineIndex, GameServices::GetCurrentTimestamp());
}

bool BattleLogicModule::IsSkirmishActive(std::int64_t guildId, std::int64_t now, BattlePtr& activeBattle) const {
  // Cleared first, so that the early returns leave no battle from the caller's previous search.
  activeBattle = nullptr;
  const BattlePtr battle = GetCurrentBattle(guildId, now);
  BattleActionsBase* actions = QueriesOf(battle);
  if (actions == nullptr) return false;
  const std::int64_t start = actions->GetStartSkirmishTimestamp(), end = actions->GetEndTimestamp();
  if (start <= 0 || end <= 0 || now >= end) return false;
  // Set before the start is compared, so false together with a battle means that its skirmish is
  // still to come.
  activeBattle = battle;
  // The start itself does not count yet: with a start of 100 this is false at 100 and true at 101.
  return start < now;
}

std::optional<std::int64_t> BattleLogicModule::CanSkirmishEnergyBeCollected() const {
  BattlePtr battle;
  if (!HasSkirmishEnergy() || !IsSkirmishActive(MyGuildId(), GameServices::GetCurrentTimestamp(), battle)) return {};
  // The battle cannot be null here, because IsSkirmishActive sets it before it answers true.
  return battle->Id;
}

// --- Roll multipliers

std::vector<std::shared_ptr<RollMultiplierRequiredEnergySetting>> BattleLogicModule::RollRows(
    const BattlePtr& battle) const {
  // A row's position in this list is the multiplier index that the methods below take, return and
  // save, so rows must not be dropped or reordered.
  std::vector<std::shared_ptr<RollMultiplierRequiredEnergySetting>> rows;
  const RollSettings settings = GetRollSettings(battle);
  if (!settings) return rows;
  for (const auto& row : settings->Value()) {
    // An unreadable row keeps its position.
    rows.push_back(row ? row : std::make_shared<RollMultiplierRequiredEnergySetting>());
  }
  return rows;
}

std::int32_t BattleLogicModule::GetMultiplierByIndex(const BattlePtr& battle, std::int32_t multiplierIndex) const {
  const auto rows = RollRows(battle);
  if (rows.empty()) return 1;
  // A negative index becomes a huge one in this cast, so a single comparison catches both ends.
  // With three rows, -1 and 5 both fall back to row 0.
  const auto index = static_cast<std::size_t>(multiplierIndex);
  return std::max(1, rows[index < rows.size() ? index : 0]->Multiplier);
}

std::int32_t BattleLogicModule::GetRequiredEnergyForMultiplier(const BattlePtr& battle,
                                                               std::int32_t multiplierIndex) const {
  const auto rows = RollRows(battle);
  const auto index = static_cast<std::size_t>(multiplierIndex);
  // Outside the table the cost is 1, not the cost of row 0, and a negative cost in a row is raised
  // to 0.
  return index < rows.size() ? std::max(0, rows[index]->RequiredEnergy) : 1;
}

std::int32_t BattleLogicModule::GetMaxMultiplierIndexByEnergy(const BattlePtr& battle, std::int64_t energy) const {
  const auto rows = RollRows(battle);
  // Goes down from the last row to find the highest index that the energy covers: with costs of 1,
  // 3 and 10, an energy of 5 gives 1. The index is tested before it is lowered, so row 0 is still
  // visited and the unsigned value never wraps inside the loop.
  for (std::size_t index = rows.size(); index-- > 0;) {
    if (rows[index]->RequiredEnergy <= energy) return static_cast<std::int32_t>(index);
  }
  // Also the answer if the energy does not cover even the first row, or if there is no table.
  return 0;
}

std::int32_t BattleLogicModule::GetNextMultiplierIndex(const BattlePtr& battle, std::int32_t currentIndex,
                                                       std::int64_t energy) const {
  const std::int32_t next = currentIndex + 1;
  const bool isInTable = next > 0 && std::cmp_less(next, RollRows(battle).size());
  // Goes round in a ring: with costs of 1, 3 and 10 and an energy of 5, index 0 leads to 1, and 1
  // leads back to 0 because 10 is too much. The last index returns to 0 as well.
  return isInTable && energy >= GetRequiredEnergyForMultiplier(battle, next) ? next : 0;
}

std::int32_t BattleLogicModule::GetDefaultMultiplierIndex(const BattlePtr& battle) const {
  auto* localData = FindService<LocalDataManager>();
  if (localData == nullptr) return 0;
  const auto& saved = localData->RollMultipliers->Get();
  const auto found = saved.find(RollMultiplierSaveKey(battle));
  // The index comes back as it was saved. If the table has become shorter since,
  // GetMultiplierByIndex uses row 0 for it.
  return found == saved.end() ? 0 : found->second;
}

void BattleLogicModule::SaveDefaultMultiplierIndex(const BattlePtr& battle, std::int32_t index) const {
  auto* localData = FindService<LocalDataManager>();
  const std::string key = RollMultiplierSaveKey(battle);
  // Nothing is stored under an empty key, so a module that gives one keeps no choice between
  // calls.
  if (localData == nullptr || key.empty()) return;
  localData->RollMultipliers->Modify([&](auto& saved) { saved[key] = index; });
}

}  // namespace Zemlo
