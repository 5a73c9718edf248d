/*
 * Turns the mini-games listed in an item's static data into playable stages and hands them to a
 * panel. The route runs from the item's list through the JSON text of each game to a typed
 * configuration, and from there to a stage made by the factory. A step that lacks its data yields
 * null, which the later steps accept, so an unusable game drops out without stopping the others.
 * The outcome travels back through a promise shared between the caller and the panel's callback.
 */
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"

#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/data/Json.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/dormant/clicker/model/config/StageConfigs.h"
#include "parts/dormant/clicker/model/controller/FactoryCollectionOfStages.h"

namespace Parts::ClickerMiniGames {

TYPE(ClickerMiniGamesController, PartControllerBase) {}

namespace {

constexpr const char* PanelName = "ClickerMiniGames";

// Ends the game as interrupted if the panel is never shown, for example because it was queued and then refused.
class PendingResult {
 public:
  // Runs when the last owner lets go. After a normal finish the promise is already resolved, so
  // this second report changes nothing.
  ~PendingResult() { Report({.GameResult = StageGameEndResult::Interrupted, .Bonuses = {}}); }

  void Report(const MiniGamesResult& result) const { Promise.Resolve(result); }  // only the first report counts

  const Engine::Promise<MiniGamesResult> Promise;
};

}  // namespace

Promise<MiniGamesResult> ClickerMiniGamesController::PlayMiniGames(std::uint64_t /*gameId*/, std::uint64_t recipeId,
                                                                   std::int32_t baseEndScore,
                                                                   std::int32_t bonusPercent) {
  Log().Warning("using recipeId as gameId, change this later");
  std::vector<std::shared_ptr<IStageGameBase>> stages;
  if (const auto games = GetMiniGames(recipeId)) {
    for (const auto& game : games->Value()) {
      // A game without a usable configuration is left out, so three listed games of which one is
      // unusable give a panel with two stages.
      if (auto stage = GetGameInstance(game)) stages.push_back(std::move(stage));
    }
  }
  if (stages.empty()) {
    return Promise<MiniGamesResult>::Rejected(Format("Cant find mini games data for itemId:{0}", recipeId));
  }

  // The local variable and the callback share ownership. Once this method returns, only the
  // callback keeps the object alive, so without a panels manager it dies here and the returned
  // promise ends as interrupted instead of staying open.
  const auto pending = std::make_shared<PendingResult>();
  const Promise<MiniGamesResult> result = pending->Promise;
  const auto config = std::make_shared<MiniGamePanelConfig>(
      std::make_shared<CollectionOfStages>(std::move(stages)),
      [pending](const MiniGamesResult& outcome) { pending->Report(outcome); }, baseEndScore, bonusPercent);
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(PanelName, config);
  return result;
}

void ClickerMiniGamesController::CloseMiniGames() {
  if (auto* panels = FindService<IPanelsManager>()) panels->ClosePanel(PanelName);
}

std::shared_ptr<ClickerMiniGamesData> ClickerMiniGamesController::GetMiniGames(std::uint64_t itemId) const {
  const IClickerMiniGamesStaticModel* model = StaticModel();
  const IStaticItems* items = model == nullptr ? nullptr : model->Items();
  const auto item = items == nullptr ? nullptr : items->GetItem(itemId);
  return item ? item->GetExtensionData<std::shared_ptr<ClickerMiniGamesData>>("games") : nullptr;
}

std::shared_ptr<const IStageConfigBase> ClickerMiniGamesController::GetConfig(
    const std::shared_ptr<ClickerMiniGameData>& game) const {
  const IClickerMiniGamesStaticModel* model = StaticModel();
  // A null game also leaves configs null, so the game is read below only if it exists.
  const auto* configs = model == nullptr || !game ? nullptr : model->ClickerMiniGameConfigs();
  const auto text = configs == nullptr ? nullptr : configs->Get(game->ConfigId);
  // The look comes from the game and not from the text, so games with different looks can share
  // one configuration.
  return text ? DeserializeConfig(*text, game->VisualizationType) : nullptr;
}

std::shared_ptr<IStageGameBase> ClickerMiniGamesController::GetGameInstance(
    const std::shared_ptr<ClickerMiniGameData>& game) const {
  return FactoryCollectionOfStages::GetGame(GetConfig(game));
}

std::shared_ptr<StageConfigBase> ClickerMiniGamesController::DeserializeConfig(
    std::string_view text, ClickerMiniGames::VisualizationType visualizationType) {
  if (text.empty()) return nullptr;
  // The text is read twice: first for its type alone, then as the class which that type selects.
  const auto type = Json::Deserialize<StageConfigType>(text);
  const auto config = type ? DeserializeConfig(type->KindOfStage, text) : nullptr;
  if (config) config->SetVisualizationType(visualizationType);
  return config;
}

std::shared_ptr<StageConfigBase> ClickerMiniGamesController::DeserializeConfig(StageType type, std::string_view text) {
  switch (type) {
    case StageType::RepeatingClick:
      return Json::Deserialize<StageRepeatingClickConfig>(text);
    case StageType::OneClick:
      return Json::Deserialize<StageOneClickConfig>(text);
    case StageType::TapAndHold:
      return Json::Deserialize<StageTapAndHoldConfig>(text);
    case StageType::RepeatingClickZones:
      return Json::Deserialize<StageRepeatingClickZonesConfig>(text);
    case StageType::StageOneClickZones:
      return Json::Deserialize<StageOneClickZonesConfig>(text);
    // Null and numbers outside the enum end here, and the game then gets no stage.
    default:
      return nullptr;
  }
}

}  // namespace Parts::ClickerMiniGames
