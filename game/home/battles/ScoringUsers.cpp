/*
 * Keeps a short list of recent scores for each team and redraws that team's slots when the list
 * changes. AddScore appends an entry and starts a sequence that removes the same entry after
 * ShownSeconds. The base class owns the lists and their timing, while the derived class decides
 * how many entries are drawn.
 */
#include "game/home/battles/ScoringUsers.h"

#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(ScoringUsers, Component) {}

namespace {
constexpr float ShownSeconds = 1;
}

void ScoringUsers::AddScore(Team team, std::int64_t userId, std::int64_t score) {
  // Checked first because the entry relies on a sequence of this component to remove it.
  if (!IsRunning()) return;
  Scores& scores = ScoresOf(team);
  // The new id is also what RemoveElement gets below. Two scores by one user are separate entries,
  // each with its own time.
  scores.push_back({++_id, userId, score});
  UpdateSlots(team, scores);
  StartSequence(RemoveElement(team, _id));
}

Sequence ScoringUsers::RemoveElement(Team team, std::int32_t id) {
  co_await Seconds(ShownSeconds);
  Scores& scores = ScoresOf(team);
  // Searches by id, since earlier removals shift positions and OnEnable may have emptied the list.
  // Slots are redrawn only if an entry was really removed.
  if (std::erase_if(scores, [id](const ScoreData& score) { return score.Id == id; }) > 0) UpdateSlots(team, scores);
}

// Hiding the view stops the removals.
void ScoringUsers::OnEnable() {
  for (const Team team : {Team::Allies, Team::Enemies}) {
    ScoresOf(team).clear();
    UpdateSlots(team, {});
  }
}

class ScoringUser : public Component {
 public:
  void Setup(std::int64_t userId, std::int64_t score) {
    _avatar->Setup(UserAvatarConfig(userId, false, false, true, false));
    _score->SetText(score);
  }

 private:
  friend struct ScoringUserType;

  Ref<UserAvatar> _avatar;
  Ref<TextSetter> _score;
};

TYPE(ScoringUser, Component) {
  Field("_avatar", &ScoringUser::_avatar);
  Field("_score", &ScoringUser::_score);
}

class BasicScoringUsers : public ScoringUsers {
  friend struct BasicScoringUsersType;

  // When many score at once, only the latest are shown.
  void UpdateSlots(Team team, const Scores& data) override {
    const std::size_t shown = std::min(data.size(), static_cast<std::size_t>(_maxSlots));
    // With 5 entries and _maxSlots at 3, shown is 3 and latest points at index 2, so indices 2 to
    // 4 are drawn, oldest first.
    const auto latest = data.end() - static_cast<std::ptrdiff_t>(shown);
    const Ref<Slots>& slots = team == Team::Allies ? _team1 : _team2;
    slots->RebuildSlots<ScoringUser>(static_cast<int>(shown), [&](ScoringUser& user, int index) {
      user.Setup(latest[index].UserId, latest[index].Score);
    });
  }

  Ref<Slots> _team1;
  Ref<Slots> _team2;
  int _maxSlots = 3;
};

TYPE(BasicScoringUsers, ScoringUsers) {
  Field("_team1", &BasicScoringUsers::_team1).ListOf<ScoringUser>();
  Field("_team2", &BasicScoringUsers::_team2).ListOf<ScoringUser>();
  Field("_maxSlots", &BasicScoringUsers::_maxSlots);
}

}  // namespace Zemlo
