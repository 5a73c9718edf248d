/*
 * Connects the home screen to battles that a test pushes as JSON, in place of the game's own
 * battle logic. OnSceneCreated swaps the logic in the service registry and keeps it in Logic, so a
 * test can still change BattleIds while the screen is running. PushBattle writes a battle into the
 * battle log, where the logic looks it up by id. A battle thus appears among the running or
 * finished ones only when its id is in BattleIds and its data has been pushed.
 */
#include "tests/game/home/HomeFixture.h"

#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "game/model/battle/BattleActions.h"

namespace Zemlo {

bool HomeBattleLogic::TakesPart(std::int64_t battleId) {
  const auto battle = GetOrDefault(GameServices::Data()->BattleLog, battleId);
  return battle && battle->Actions()->IsMyBattle();
}

void HomeBattleLogic::GetHomeBattles(std::int64_t now, Battles& running, Battles& finished) {
  for (const std::int64_t id : BattleIds) {
    const auto battle = GetOrDefault(GameServices::Data()->BattleLog, id);
    // An id whose battle is not in the log is skipped. A battle that ends exactly at now counts as
    // finished: with an end of 100 it runs at 99 and is finished at 100.
    if (battle) (battle->Actions()->GetEndTimestamp() > now ? running : finished).push_back(battle);
  }
}

IBattleLogic::Battles HomeBattleLogic::GetActiveSeasonBattles(std::int64_t now) {
  Battles running, finished;
  GetHomeBattles(now, running, finished);
  return running;
}

std::int32_t HomeBattleLogic::GetBattleState(const BattlePtr& battle) {
  const bool hasBegun = battle && battle->Actions()->GetStartTimestamp() <= GameServices::GetCurrentTimestamp();
  // Only the start is compared, so a battle that is already over still answers Skirmish.
  return static_cast<std::int32_t>(hasBegun ? BattleState::Skirmish : BattleState::NotStarted);
}

Component* HomeBattleLogic::GetHomeBattleSlot(BattleType) {
  return Templates::Find("BattleSlot")->GetComponent<Component>();
}
Component* HomeBattleLogic::GetHomeBattleRewardSlot(GiftGroup) {
  return Templates::Find("BattleRewardSlot")->GetComponent<Component>();
}
std::uint32_t HomeBattleLogic::GetBattleLocationPreview(std::int64_t battleId) {
  return GetOrDefault(GameServices::Data()->BattleLog, battleId) ? 1 : 0;
}
std::vector<std::int32_t> HomeBattleLogic::GetLinesOrder(std::int64_t battleId) {
  return GameServices::Data()->BattleLog->GetBattle(battleId)->GetActions<BattleActions>()->GetLinesOrder();
}
void HomeBattleLogic::SetupHomeBattle(const BattlePtr& battle, Component& slot) {
  slot.Host().GetComponent<IHomeBattleSlot>()->Setup(battle);
}

std::string Filled(std::string_view json, std::initializer_list<std::int64_t> numbers) {
  std::string filled;
  auto number = numbers.begin();
  // The caller must pass at least one number for each "$"; surplus numbers are ignored.
  for (const char letter : json) filled += letter == '$' ? std::to_string(*number++) : std::string(1, letter);
  return filled;
}

HomeTest::HomeTest() {
  UseRealPanel(PanelType::Main);
}

void HomeTest::OnSceneCreated(SceneObject&) {
  Application::AddContentFolder("tests/game/home/content");
  Templates::Forget();
  Logic = std::make_shared<HomeBattleLogic>();
  Phone->Core->RemoveService<IBattleLogic>();
  Phone->Core->AddService<IBattleLogic>(Logic);
}

SceneObject& HomeTest::CreateView(std::string_view name) {
  return Templates::Create(name, &Panels().Host());
}

void HomeTest::PushBattle(std::int64_t id, std::int64_t start, std::int64_t end) {
  // The log takes a start and a length, not an end: PushBattle(501, 30, 90) begins in 30 seconds
  // and lasts 60.
  Push(Filled(R"({"battle_log":{"$":{"typ":"battle","guild1":$,"guild2":7,"livets":$,"linesec":$,"linescnt":1}}})",
              {id, Live().Player->GuildId.Value(), Now() + start, end - start}));
}

}  // namespace Zemlo
