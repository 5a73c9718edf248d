/*
 * Names the group phase ranking of one tournament by value, so that separately created ids with
 * the same tournament id count as equal.
 */
#pragma once

#include "game/seasons/rankings/model/IRanking.h"

namespace Zemlo {

// The table of a tournament's group phase.
class TournamentGroupPhaseRankingId : public IRankingId {
 public:
  explicit TournamentGroupPhaseRankingId(std::int64_t tournamentId) : TournamentId(tournamentId) {}

  const std::int64_t TournamentId;

 protected:
  // The cast is unchecked: other must already be known to have this type.
  bool HasSameValue(const IRankingId& other) const override {
    return TournamentId == static_cast<const TournamentGroupPhaseRankingId&>(other).TournamentId;
  }
};

}  // namespace Zemlo
