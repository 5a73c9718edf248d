/*
 * Works out the state of the stages from the game's models and takes the player through a run. The
 * getters read settings and progress anew on each call and fall back to zero, null or empty values
 * while these are absent. Play asks the server to start, PlayCurrentLevel hands the level to the
 * runner, and the runner calls back before the level starts and after it ends. A victory is
 * reported to the server before its result is shown. If the connection fails, _afterLogin keeps
 * the rest of the work until the next data refresh.
 */
#include "minigames/arithmetic_run/stages/MiniGamesController.h"

#include <algorithm>

#include "framework/core/InputBlock.h"
#include "framework/net/SendRequest.h"
#include "game/flow/Actions.h"
#include "game/flow/GameServices.h"
#include "minigames/arithmetic_run/host/ArithmeticRunService.h"
#include "minigames/arithmetic_run/stages/StageRequests.h"

namespace Zemlo::ArithmeticRun {

ENUM(MiniGameState, Locked, Unlocked, Finished);

std::shared_ptr<IMiniGamesPlayer> MiniGamesController::Player() const {
  // Model() is checked first, so GameplayModel() is called only when there is a model.
  const auto* model = Model() == nullptr ? nullptr : GameplayModel();
  return model == nullptr ? nullptr : model->MiniGamesPlayer();
}

IMiniGamesGameSettings* MiniGamesController::Settings() const {
  const auto* configuration = Configuration();
  return configuration == nullptr ? nullptr : configuration->Settings();
}

std::vector<std::int32_t> MiniGamesController::StageThresholds() const {
  auto* settings = Settings();
  return settings == nullptr ? std::vector<std::int32_t>() : settings->ArithmeticRunsStagesEnergyList();
}

std::int32_t MiniGamesController::StagesCompleted() const {
  const auto player = Player();
  return player ? player->StagesCompleted.Value() : 0;
}

std::int32_t MiniGamesController::UnlockedStages() const {
  const auto player = Player();
  const std::int32_t used = player ? player->UsedEnergy.Value() : 0;
  const auto thresholds = StageThresholds();
  // The first threshold above the used energy ends the count, so the list has to be in ascending
  // order. With thresholds 10, 30 and 60 and 30 energy used, the search stops at 60 and returns 2:
  // reaching a threshold exactly unlocks its stage. If no threshold is higher, the result is the
  // size of the list.
  const auto locked = std::ranges::find_if(thresholds, [&](std::int32_t threshold) { return used < threshold; });
  return static_cast<std::int32_t>(locked - thresholds.begin());
}

std::int32_t MiniGamesController::NextRequiredEnergySpend() const {
  const std::int32_t next = UnlockedStages();
  // Must come before the access below, since the index equals the number of stages once all are
  // unlocked.
  if (AllGamesFinished() || next >= AllStages()) return 0;
  const auto player = Player();
  // With thresholds 10, 30 and 60 and 35 energy used, the next index is 2 and the result is 60 -
  // 35 = 25. It is always positive, because that threshold is above the used energy.
  return StageThresholds()[static_cast<std::size_t>(next)] - (player ? player->UsedEnergy.Value() : 0);
}

bool MiniGamesController::MiniGamesEnabled() const {
  auto* settings = Settings();
  // Being switched on is not enough: without a series there is no player record and the feature
  // counts as disabled.
  return settings != nullptr && settings->ArithmeticRunsEnabledValue() && Player() != nullptr;
}

std::int32_t MiniGamesController::HomeBannerSortingOrder() const {
  auto* settings = Settings();
  return settings == nullptr ? 0 : settings->ArithmeticRunHomeBannerSortingOrder();
}

std::int64_t MiniGamesController::GetEndTimestamp() const {
  const auto player = Player();
  return player ? player->ResetTimestamp.Value() : 0;
}

MiniGameState MiniGamesController::GetGameState(std::int32_t stageIndex) const {
  // The lock is tested first and so outweighs completion. With 2 stages unlocked and 1 completed,
  // index 0 is Finished, 1 is Unlocked and 2 is Locked.
  if (stageIndex >= UnlockedStages()) return MiniGameState::Locked;
  return stageIndex < StagesCompleted() ? MiniGameState::Finished : MiniGameState::Unlocked;
}

ItemConfigs MiniGamesController::GetRewards(std::int32_t stageIndex) const {
  const auto* configuration = Configuration();
  const auto* rewards = configuration == nullptr ? nullptr : configuration->Rewards();
  const auto player = Player();
  // The stage index is first turned into a reward id from the player's own list, and that id is
  // looked up in the configuration.
  return rewards == nullptr || !player
             ? ItemConfigs()
             : rewards->GetRewards(GetOrDefault(player->StaticArithmeticRunRewardIds, stageIndex));
}

void MiniGamesController::Play() {
  if (!CanPlayAnyGame()) return;
  // Otherwise a result still waiting from that run could be reported or shown in the middle of the
  // new one.
  _afterLogin = nullptr;  // the earlier run is over
  BlockInputUntil(SendRequest<Messages::ArithmeticRunStartMessage>())
      .Then(this, [this] { PlayCurrentLevel(); })
      .Catch([](std::exception_ptr) {});  // the player has seen the refusal
}

void MiniGamesController::PlayCurrentLevel() {
  const auto* games = Configuration()->Games();
  const std::int32_t id = GameplayModel()->CurrentMiniGameLevelId();
  // A missing table, a missing game and a game that is not an IStaticLevel all give null here.
  const auto level = std::dynamic_pointer_cast<const IStaticLevel>(games == nullptr ? nullptr : games->GetGame(id));
  auto* runner = FindService<IArithmeticLevelRunner>();
  if (runner == nullptr) return;
  // The runner may call back after this controller is gone, so the callbacks hold a Ref and test
  // it before use.
  runner->RunLevel(
      level,
      [self = Ref(this)](std::function<void()> startLevel) {
        if (self) self->OnBeforeLevelStart(std::move(startLevel));
      },
      [self = Ref(this)](bool nextLevelExists, const LevelResultData& result, auto onContextActionSelected) {
        if (self) self->OnLevelFinished(nextLevelExists, result, std::move(onContextActionSelected));
      },
      /*closeGameOnFinished=*/true, /*showInstructions=*/true);
}

// The result is also shown if the server refuses it, so that the player can leave the level.
void MiniGamesController::OnLevelFinished(bool /*nextLevelExists*/, const LevelResultData& result,
                                          ArithmeticRunLevelRunner::OnContextActionSelected onContextActionSelected) {
  // Only victories are reported; any other result is shown at once without a request.
  if (result.Result != LevelResult::Victory) {
    OnArithmeticRunLevelFinished(std::move(onContextActionSelected), result);
    return;
  }
  const auto show = [=, this] { OnArithmeticRunLevelFinished(onContextActionSelected, result); };
  const auto reported = SendRequest<Messages::ArithmeticRunEndMessage>();
  reported.Then(this, show);
  // The number of completed stages is captured now, before the answer arrives, so that it can
  // later show whether the server counted this victory.
  reported.Catch(this, [=, this, completed = StagesCompleted()](const std::exception_ptr& error) {
    if (IsRefusal(error)) return show();
    // Without a connection. Only the answer may have got lost.
    _afterLogin = [=, this, player = MyPlayerId()] {
      if (player != MyPlayerId()) return;
      // If 3 stages were completed before the report and there are 4 now, the server has counted
      // the victory and only the panel is missing. If there are still 3, the report is sent again,
      // and another lost connection stores a new callback.
      if (StagesCompleted() > completed) return show();
      OnLevelFinished(/*nextLevelExists=*/false, result, onContextActionSelected);
    };
  });
}

void MiniGamesController::OnEvent(RefreshDataEventData&) {
  // The callback is taken out before it runs, so it runs once only, and a new one that it stores
  // during the call is kept for the next refresh.
  if (const auto next = std::exchange(_afterLogin, nullptr)) next();
}

// The stages with the panels of the run. Gives the run the obstacles that the server's levels use.
class RunStagesController : public MiniGamesController, public IAdditionalObstacles {
 public:
  StaticObstacleList AdditionalObstacles() const override {
    const auto* configuration = Configuration();
    const auto* obstacles = configuration == nullptr ? nullptr : configuration->Obstacles();
    // An empty list stands for missing configuration, so callers need no null check.
    return obstacles == nullptr ? StaticObstacleList() : obstacles->GetObstacles();
  }

 protected:
  // Makes this controller available as the source of extra obstacles under the interface, so users
  // need not know the class.
  void Awake() override { Services::Core()->AddSceneService<IAdditionalObstacles>(this); }

  void OnBeforeLevelStart(std::function<void()> startLevel) override {
    // The start of the level is left to the panel, which receives the function that triggers it.
    ArithmeticRunLevelStartPanel::Show(std::move(startLevel));
  }
  void OnArithmeticRunLevelFinished(ArithmeticRunLevelRunner::OnContextActionSelected onContextActionSelected,
                                    const LevelResultData& result) override {
    auto config = std::make_shared<ArithmeticRunLevelResultPanelConfig>();
    config->OnActionSelected = std::move(onContextActionSelected);
    // The result is copied because it arrives as a const reference, while the panel keeps its
    // config in a shared object.
    config->LevelResult = result;
    ArithmeticRunLevelResultPanel::Show(ArithmeticRunPanelType::MiniGameRunLevelResult, std::move(config));
  }
};

TYPE(RunStagesController, PartControllerBase) {}

}  // namespace Zemlo::ArithmeticRun
