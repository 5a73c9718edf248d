#include "parts/dormant/cooking/model/dishes/MiniGamesWrapperBase.h"

#include <algorithm>
#include <numeric>

#include "framework/data/Json.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

namespace {

// The average rating of the stages, as a share of the most that they could add.
float EarnedPercent(const std::vector<std::int32_t>& bonuses, std::int32_t percentPerStage) {
  if (bonuses.empty()) return 0;
  const auto count = static_cast<float>(bonuses.size());
  const float cap = static_cast<float>(percentPerStage) * count;
  const float average = std::accumulate(bonuses.begin(), bonuses.end(), 0.0f) / count;
  return std::min(std::max(average / 100 * cap, 0.0f), cap);
}

}  // namespace

Promise<> MiniGamesRun::Play() {
  RecipeData = CookingRecipesController.GetRecipe(RecipeId);
  if (!RecipeData) return Promise<>::Rejected(Format("Play Mini Games not found recipe data for id:{0}", RecipeId));
  PreviousDishScore = PlayerItemExtensions::RecipeDishScore(RecipeData->Item.get());
  const auto self = shared_from_this();
  return RequestBeforeStartMiniGames()
      .Then([self] {
        self->SaveStartingValues();
        return self->PlayStages();
      })
      .Then([self] { self->SaveVerdict(); });
}

void MiniGamesRun::SaveStartingValues() {
  const auto live = GameplayModel == nullptr ? nullptr : GameplayModel->PlayerMiniGames();
  if (!live) return;
  CopyPlayerMiniGames = Json::Clone(*live);
  BaseEndScore = CopyPlayerMiniGames->BaseScore.Value();
  BonusPercentPerStage = CopyPlayerMiniGames->BonusPercent.Value();
}

Promise<> MiniGamesRun::PlayStages() {
  auto* games = PartsContainer::Get<ClickerMiniGames::ClickerMiniGamesController>();
  if (games == nullptr) return Promise<>::Rejected("the host has no mini-games");
  const std::uint64_t id = RecipeData->TemplateId();
  return games->PlayMiniGames(id, id, BaseEndScore, BonusPercentPerStage)
      .Then([self = shared_from_this(), games](const ClickerMiniGames::MiniGamesResult& outcome) {
        self->PlayerBonusPercent = EarnedPercent(outcome.Bonuses, self->BonusPercentPerStage);
        self->Failed = outcome.GameResult == ClickerMiniGames::StageGameEndResult::Interrupted;
        return self->RequestAfterEndMiniGames(self->Failed, outcome.Bonuses).Finally(games, [games] {
          games->CloseMiniGames();
        });
      });
}

void MiniGamesRun::SaveVerdict() {
  const auto live = GameplayModel == nullptr ? nullptr : GameplayModel->PlayerMiniGameResult();
  if (!live) return;
  CopyMiniGameResult = Json::Clone(*live);
  live->Clear();
}

}  // namespace Parts
