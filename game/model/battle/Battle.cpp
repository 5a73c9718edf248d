/*
 * Merges server updates into a battle and manages the query object that answers questions about
 * it. That object depends on the battle's type: Actions creates it on first use, a change of type
 * discards it, and each update is passed on to it so that it can drop what it has computed.
 * BattleLog answers its questions across battles through the same objects, so asking it can create
 * them.
 */
#include "game/model/battle/Battle.h"

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

// The default name, BattleType, would clash with the enum.
TYPE_AS(BattleTable, Battle, Bridge) {
  // The type is private; BattleTable is a friend of Battle so that it can bind it here.
  Member("typ", &Battle::_type);
  Member("guild1", &Battle::Guild1Id);
  Member("guild2", &Battle::Guild2Id);
  Member("linesec", &Battle::LineDurationSec);
  Member("linescnt", &Battle::LinesCount);
  Member("r1", &Battle::TotalScore1);
  Member("r2", &Battle::TotalScore2);
  Member("finline", &Battle::FinishedLinesCount);
  Member("sday", &Battle::SeasonDay);
  Member("sum1", &Battle::ScoreSum1);
  Member("sum2", &Battle::ScoreSum2);
  Member("livets", &Battle::LiveTimestamp);
  Member("fighters", &Battle::Lines);
  Member("critrel", &Battle::CritAttack);
  Member("endts", &Battle::EndTimestamp);
  Member("eid", &Battle::EventId);
  Member("msgidx", &Battle::MessageId);
  Member("linepts", &Battle::LinesPoints);
  Member("line_res", &Battle::LineResults);
  Member("side1", &Battle::Guild1Side);
  Member("side2", &Battle::Guild2Side);
  Member("bon1", &Battle::SkirmishBonForGuild1);
  Member("bon2", &Battle::SkirmishBonForGuild2);
  Member("btags", &Battle::BattleTagLines);
}

Battle::Battle() {
  UseLastUpdatedMembers = true;
}
// Defined here because _actions is a unique_ptr to a class that the header only declares, and
// deleting it needs the full type.
Battle::~Battle() = default;

// A type that is unknown or not yet received gives None.
BattleType Battle::Type() const {
  const std::string& type = _type.Value();
  if (type == "battle") return BattleType::Battle;
  if (type == "rushevent") return BattleType::BossEvent;
  return type == "tournament" ? BattleType::Tournament : BattleType::None;
}

void Battle::SetType(const Battle* battle) {
  if (battle == nullptr) return;
  if (battle->_type.IsSent()) _type.Update(battle->_type.Value());
  // The query object was chosen for the old type. The next call of Actions asks for a new one.
  _actions.reset();
}

BattleActionsBase* Battle::Actions() {
  // The service is looked up only while there is no query object. If it is missing or returns
  // null, nothing is stored and the next call tries again.
  auto* logic = _actions ? nullptr : FindService<IBattleLogic>();
  if (logic != nullptr) _actions = logic->GetBattleAction(*this);
  return _actions.get();
}

std::vector<std::string> Battle::GetBattleTags(std::int32_t lineIndex) const {
  const auto tags = GetOrDefault(BattleTagLines, lineIndex);
  return tags ? tags->Value() : std::vector<std::string>();
}

bool Battle::UpdateInternal(Bridge& other, bool keepDeleted) {
  const BattleType typeBefore = Type();
  // Count before the merge, which may move the lines.
  const auto& lines = static_cast<Battle&>(other).Lines;
  const std::size_t sentLines = lines ? lines->Value().size() : 0;
  const bool hasChanged = Bridge::UpdateInternal(other, keepDeleted);
  // Pointers obtained from Actions before this merge dangle once the type has changed.
  if (Type() != typeBefore) _actions.reset();
  if (sentLines == 0) {
    WasFullUpdate = false;
  } else if (std::cmp_equal(sentLines, LinesCount.Value())) {
    WasFullUpdate = true;
  }
  return hasChanged;
}

void Battle::OnUpdate() {
  if (_actions) _actions->OnUpdate();
}

void Battle::Clear() {
  Bridge::Clear();
  WasFullUpdate = false;
  // Lets the query object drop totals that were computed from the removed fighters.
  OnUpdate();
}

void Battle::MarkFightersDirty() {
  if (!Lines) return;
  for (const auto& [line, fighters] : Lines->Value()) {
    if (fighters) fighters->ClearWhenKeysAreDifferentOnce = true;
  }
}

std::vector<std::shared_ptr<Battle>> BattleLog::GetAllBattles() const {
  std::vector<std::shared_ptr<Battle>> battles;
  for (const auto& [id, battle] : Value()) {
    // Null entries are left out, so callers can use each battle without a check.
    if (battle) battles.push_back(battle);
  }
  return battles;
}

std::vector<std::shared_ptr<IBattle>> BattleLog::GetBattles() const {
  const auto battles = GetAllBattles();
  return {battles.begin(), battles.end()};
}

// Returns the first match in the order of the map, or null. Battles without a query object are
// passed over.
std::shared_ptr<FighterLog> BattleLog::GetAnyBattleFighter(std::int64_t playerId) const {
  for (const auto& battle : GetAllBattles()) {
    BattleActionsBase* actions = battle->Actions();
    if (auto fighter = actions == nullptr ? nullptr : actions->GetFighterAtRandomLine(playerId)) return fighter;
  }
  return nullptr;
}

bool BattleLog::IsBattleLoaded(std::int64_t id) const {
  // Stands in for the number of lines until the server has sent it: nine loaded lines are then too
  // few, ten are enough.
  constexpr std::int32_t usualLinesCount = 10;
  const auto battle = GetBattle(id);
  if (!battle) return false;
  auto* actions = battle->GetActions<BattleActions>();
  // A battle whose query object is not a BattleActions counts as having no lines.
  const std::size_t lines = actions == nullptr ? 0 : actions->GetLinesOrder().size();
  return std::cmp_greater_equal(lines, battle->LinesCount.IsSent() ? battle->LinesCount.Value() : usualLinesCount);
}

void BattleLog::MarkAllBattleFightersDirty() {
  for (const auto& battle : GetAllBattles()) battle->MarkFightersDirty();
}

}  // namespace Zemlo
