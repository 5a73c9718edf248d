/*
 * Collects scores by team and passes each changed list to a derived view for drawing. Callers use
 * the two public methods, one for each team.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

namespace Zemlo {

// The players who have just scored, each shown for about a second.
class ScoringUsers : public Component {
 public:
  void AddScoreTeam1(std::int64_t userId, std::int64_t score) { AddScore(Team::Allies, userId, score); }
  void AddScoreTeam2(std::int64_t userId, std::int64_t score) { AddScore(Team::Enemies, userId, score); }

 protected:
  enum class Team { Allies = 0, Enemies = 1 };
  struct ScoreData {
    // Drawn from one counter for both teams, so it identifies an entry rather than a user.
    std::int32_t Id = 0;
    std::int64_t UserId = 0;
    std::int64_t Score = 0;
  };
  using Scores = std::vector<ScoreData>;

  // Gets the team's whole list, oldest first, and not just the change. An empty list must clear
  // the slots.
  virtual void UpdateSlots(Team team, const Scores& data) = 0;
  void OnEnable() override;

 private:
  Scores& ScoresOf(Team team) { return team == Team::Allies ? AllyScores : EnemyScores; }
  void AddScore(Team team, std::int64_t userId, std::int64_t score);
  Sequence RemoveElement(Team team, std::int32_t id);

  Scores AllyScores;
  Scores EnemyScores;
  std::int32_t _id = 0;  // of the last entry
};

}  // namespace Zemlo
