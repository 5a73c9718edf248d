/*
 * Answers for the league's battles from live game data. Season, calendar and energy are read again
 * at each call, so nothing here has to be refreshed when they change, and missing data leads to
 * zero, false or null. Battle lists are built from those of the base class, and claims are handed
 * on to the game's battle actions.
 */
#include "game/battle/logic/SeasonBattleLogicModule.h"

#include "engine/scene/SceneObject.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/DataProvider.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(SeasonBattleLogicModule, BattleLogicModule) {
  Field("_homeSlot", &SeasonBattleLogicModule::_homeSlot).Optional();
  Field("_rewardSlot", &SeasonBattleLogicModule::_rewardSlot).Optional();
  Field("_competitionSlot", &SeasonBattleLogicModule::_competitionSlot).Optional();
}

// --- SeasonCompetition

std::int64_t SeasonCompetition::StartTs() const {
  // Looked up at each call, so one competition object follows the league from season to season.
  // Without a season both start and end are 0.
  const auto& season = Live().Season;
  return season ? season->StartTimestamp.Value() : 0;
}

std::int64_t SeasonCompetition::EndTs() const {
  const auto& season = Live().Season;
  return season ? season->EndTimestamp.Value() : 0;
}

// --- SeasonBattleLogicModule

std::unique_ptr<BattleActionsBase> SeasonBattleLogicModule::GetBattleAction(Battle& battle) const {
  return std::make_unique<BattleActions>(battle);
}

BattleLogicModule::BattleList SeasonBattleLogicModule::GetBattlesOrder(std::int64_t guildId, std::int64_t now,
                                                                       bool includeFinished) const {
  // The id only tells whether there is a guild. Any other value gives the same lists, since these
  // hold the player's own battles.
  if (guildId == 0) return {};
  BattleList order = GetActive(now);
  const BattleList finished = includeFinished ? GetFinished(now) : BattleList();
  // Finished battles come with the latest end first, so the front one is the last to have ended:
  // active A, B and finished D, C give A, B, D.
  if (!finished.empty()) order.push_back(finished.front());
  return order;
}

bool SeasonBattleLogicModule::IsScheduledForPlayer(std::int64_t battleId) const {
  const auto& calendar = Live().LeaguePreview;
  const std::int64_t guild = MyGuildId();
  // A guild id of 0 means no guild and is ruled out first, or it could match a calendar entry
  // whose own id is 0.
  const auto battle = calendar && guild != 0 ? calendar->GetBattle(battleId) : nullptr;
  return battle && (battle->GuildId1.Value() == guild || battle->GuildId2.Value() == guild);
}

void SeasonBattleLogicModule::SetupHomeBattle(const BattlePtr& battle, Component& slot) const {
  // The slot is found on the object that hosts the given component. Without one the call does
  // nothing.
  if (auto* homeSlot = slot.Host().GetComponent<IHomeBattleSlot>()) homeSlot->Setup(battle);
}

bool SeasonBattleLogicModule::HasSkirmishEnergy() const {
  const auto& player = Live().Player;
  return player && player->EnergySkirmishCanBeClaimed.Value() > 0;
}

void SeasonBattleLogicModule::ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const {
  GameServices::Game()->BattleActions->ClaimSkirmishEnergy(std::move(onFinish));
}

bool SeasonBattleLogicModule::CanHandle(const ICompetition& competition) const {
  // Decided by type, not by comparing with the module's own season object.
  return dynamic_cast<const SeasonCompetition*>(&competition) != nullptr;
}

BattleLogicModule::RollSettings SeasonBattleLogicModule::GetRollSettings(const BattlePtr&) const {
  // One table serves every battle of the league, so the battle is ignored. The result is null
  // while there is no static data.
  const StaticData* data = DataProvider::CurrentStaticData();
  return data == nullptr ? nullptr : data->GameSettings->RollMultiplierReqEnergy.Value();
}

}  // namespace Zemlo
