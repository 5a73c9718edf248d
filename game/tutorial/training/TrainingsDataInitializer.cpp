/*
 * Builds the training battles from fixed goals and score tables. Each battle gets the player at
 * score 0 and one opponent per table score, taken first from the players whom the server suggests
 * and then from dummies. Team2 stays empty here, so all fighters share one ranking. If a battle is
 * to be resumed, its step numbers and the player's score are restored last, once the fighters
 * exist.
 */
#include "game/tutorial/training/TrainingsDataInitializer.h"

#include <algorithm>

#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/utils/ListExtensions.h"
#include "game/model/Root.h"
#include "game/model/player/PlayersInfo.h"
#include "game/tutorial/initial/TutorialRoot.h"

namespace Zemlo {

namespace {

constexpr std::int64_t FirstDummyId = -100;  // the others count down from here

}  // namespace

std::vector<TrainingData> TrainingsDataInitializer::GetData() const {
  // The best opponent stays just below the goal, so reaching it also brings the player to first
  // place: at 200 points, nobody in the first battle is ahead with 198.
  return CreateTrainings(std::array<Training, 3>{{
      {.Goal = {.GoldAmount = 40, .Points = 200}, .Scores = {5, 26, 39, 67, 84, 125, 158, 179, 198}},
      {.Goal = {.GoldAmount = 60, .Points = 350}, .Scores = {9, 46, 68, 117, 147, 218, 276, 313, 347}},
      {.Goal = {.GoldAmount = 80, .Points = 500}, .Scores = {13, 66, 96, 167, 211, 311, 295, 447, 496}},
  }});
}

std::vector<TrainingData> VuderiTrainingsDataInitializer::GetData() const {
  // Only the goals and the best score of each battle differ from the base class, which keeps the
  // best opponent just below the higher goal.
  return CreateTrainings(std::array<Training, 3>{{
      {.Goal = {.GoldAmount = 40, .Points = 250}, .Scores = {5, 26, 39, 67, 84, 125, 158, 179, 248}},
      {.Goal = {.GoldAmount = 60, .Points = 550}, .Scores = {9, 46, 68, 117, 147, 218, 276, 313, 547}},
      {.Goal = {.GoldAmount = 105, .Points = 650}, .Scores = {13, 66, 96, 167, 211, 311, 295, 447, 647}},
  }});
}

std::vector<TrainingData> TrainingsDataInitializer::CreateTrainings(std::span<const Training> trainings) const {
  std::vector<TrainingData> list;
  for (const Training& training : trainings) {
    auto scores = training.Scores;
    // Shuffles a copy, so that the suggested players, who are served first, do not always get the
    // lowest scores.
    ListExtensions::Shuffle(scores);
    TrainingData& data = list.emplace_back();
    // The entry is already in the list, so the ids run -1, -2, -3. CreateFighters needs the id, so
    // it has to be set before.
    data.Id = -std::ssize(list);
    data.Goal = training.Goal;
    data.Team1 = CreateFighters(data.Id, scores);
  }
  // Other numbers, such as 0, resume nothing. Number 2 resumes list[1], whose id is -2.
  if (InitialBattleNo >= 1 && InitialBattleNo <= std::ssize(list)) {
    Resume(list[static_cast<std::size_t>(InitialBattleNo - 1)]);
  }
  return list;
}

void TrainingsDataInitializer::Resume(TrainingData& training) const {
  // Both counters start equal, as no roll is waiting for its result.
  training.StepNo = training.PlayButtonStepNo = InitialStepNo;
  const auto me = std::ranges::find(training.Team1, MyPlayerId(), &BattleData::Fighter::Id);
  const auto save = TutorialRoot::TutorialSave();
  // Setting both scores alike keeps the restored points from appearing as a gain of the last roll.
  if (me != training.Team1.end()) me->CurrentScore = me->PreviousScore = save ? save->TutorialDamage.Value() : 0;
}

// The player, the players whom the server suggests, and dummies for the remaining scores.
BattleData::Fighters TrainingsDataInitializer::CreateFighters(std::int64_t battleId,
                                                              std::span<const std::int64_t> scores) {
  BattleData::Fighters fighters;
  const auto add = [&](std::int64_t id, std::string name, std::int64_t score, bool isLineOwner) {
    fighters.push_back({.Id = id,
                        .BattleId = battleId,
                        .CurrentScore = score,
                        .PreviousScore = score,
                        .Name = std::move(name),
                        .LineOwner = isLineOwner});
  };
  const Root& root = Live();
  auto score = scores.begin();
  if (const auto ids = TutorialRoot::TutorialBattleIds(); ids && root.PlayersInfo) {
    for (const std::int64_t id : ids->GetTeamIds(battleId)) {
      const auto player = root.PlayersInfo->GetPlayer(id);
      // A score is used up only by a player who is known. The scores of unknown ids go to the next
      // player or to a dummy.
      if (player && score != scores.end()) add(id, player->Name(), *score++, false);
    }
  }
  for (int number = 1; score != scores.end(); ++number) {
    // Number 1 gets the id -100, number 2 gets -101. The loop ends when the scores run out, so
    // there may be no dummies at all.
    add(FirstDummyId + 1 - number, ClientStringsExt::Translate(Format("T_DUMMY_{0}", number)), *score++, true);
  }
  // Comes on top of the table's scores, which makes ten fighters with nine scores. Without player
  // data, the battle has no entry for the player.
  if (root.Player) add(MyPlayerId(), root.Player->Name.Value(), 0, true);
  // Mixes the player, the suggested players and the dummies, who were added in groups.
  ListExtensions::Shuffle(fighters);
  return fighters;
}

}  // namespace Zemlo
