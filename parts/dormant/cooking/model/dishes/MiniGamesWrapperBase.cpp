/*
 * Runs one dish as a chain of promises: look up the recipe, ask the server to begin, copy the
 * starting values, play the stages, report the end and copy the verdict. Each step leaves its
 * findings in the run's fields for the next one, so the order matters. The callbacks hold a shared
 * pointer to the run, which keeps it alive between steps.
 */
#include "parts/dormant/cooking/model/dishes/MiniGamesWrapperBase.h"

#include <algorithm>
#include <numeric>

#include "framework/data/Json.h"
#include "framework/net/INetworkClient.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

namespace {

// The average rating of the stages, as a share of the most that they could add.
float EarnedPercent(const std::vector<std::int32_t>& bonuses, std::int32_t percentPerStage) {
  // Without this, the average below would divide zero by zero.
  if (bonuses.empty()) return 0;
  const auto count = static_cast<float>(bonuses.size());
  const float cap = static_cast<float>(percentPerStage) * count;
  const float average = std::accumulate(bonuses.begin(), bonuses.end(), 0.0f) / count;
  // With ratings {50, 100} and 10 percent per stage, the cap is 20 and the average 75, so the
  // player earns 15. The clamp keeps the share between 0 and the cap even if a rating lies outside
  // 0 to 100.
  return std::min(std::max(average / 100 * cap, 0.0f), cap);
}

// An exception_ptr can only be inspected by rethrowing it, and it must not be null.
bool WasConnectionLost(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const CommunicationStoppedException&) {
    return true;
  } catch (const RecreatingConnectionException&) {
    return true;
  } catch (...) {
    return false;
  }
}

}  // namespace

Promise<> MiniGamesRun::Play() {
  RecipeData = CookingRecipesController.GetRecipe(RecipeId);
  if (!RecipeData) return Promise<>::Rejected(Format("Play Mini Games not found recipe data for id:{0}", RecipeId));
  // Read before the dish begins, since the comparison in the result needs the score from before
  // it.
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
  // Without live data the base score and the bonus per stage stay 0, and the stages are played
  // with those.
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
        // Stays open across repeated reports, which a promise of a single request could not do.
        // The games are closed once it settles, whether the report succeeded or not.
        const Promise<> reported;
        self->ReportEnd(outcome.Bonuses, reported);
        return reported.Finally(games, [games] { games->CloseMiniGames(); });
      });
}

// The player has paid for the dish, so its end must reach the server.
void MiniGamesRun::ReportEnd(const std::vector<std::int32_t>& bonuses, const Promise<>& reported) {
  const auto answered = RequestAfterEndMiniGames(Failed, bonuses);
  answered.Then([self = shared_from_this(), reported](ServerAnswer answer) {
    self->Winnings = std::make_shared<HeldSoftCurrency>(answer);
    reported.Resolve();
  });
  answered.Catch([self = shared_from_this(), controller = Ref(&CookingRecipesController), bonuses,
                  reported](std::exception_ptr error) {
    if (controller && WasConnectionLost(error)) {
      // Waits for fresh player data, then sends the same outcome again and settles the same
      // promise. Any other error, or a controller that is gone, rejects it.
      controller->PlayerDataArrived().Then([=] { self->ReportEnd(bonuses, reported); });
    } else {
      reported.Reject(std::move(error));
    }
  });
}

void MiniGamesRun::SaveVerdict() {
  const auto live = GameplayModel == nullptr ? nullptr : GameplayModel->PlayerMiniGameResult();
  if (!live) return;
  // The copy must come before Clear, which keeps this verdict from being taken for that of a later
  // dish.
  CopyMiniGameResult = Json::Clone(*live);
  live->Clear();
}

}  // namespace Parts
