/*
 * Ties the tutorial's data to its keys in the live root and gives typed access to it through
 * TutorialRoot.
 */
#include "game/tutorial/initial/TutorialRoot.h"

#include <algorithm>
#include <cstdlib>

#include "framework/data/DataAccess.h"
#include "game/model/Live.h"
#include "game/model/Root.h"

namespace Zemlo {

TYPE(TutorialSave, Bridge) {
  Member("ret_to_step", &TutorialSave::ReturnToStep);
  Member("tut_ver", &TutorialSave::TutorialVersion);
  Member("tut_dmg", &TutorialSave::TutorialDamage);
}

static const Data::RootMember<TutorialSave> TutorialSaveMember("tutorial");
static const Data::RootMember<TutorialBattleIds> TutorialBattleIdsMember("tutorial_players_pids");
static const Data::RootMember<TutorialBattleMaxSteps> TutorialBattleMaxStepsMember("max_steps");

// The sign of the battle id is ignored. With 15 ids, battle -2 gives end 10 and first 5, so the
// result is the ids at 5 to 9; battle 4 gives end 20, which is past the list, and falls back to 0
// to 4. A list of fewer than five ids is returned whole, and an empty one gives an empty result.
std::vector<std::int64_t> TutorialBattleIds::GetTeamIds(std::int64_t battleId) const {
  const std::int64_t count = std::ssize(Value());
  const std::int64_t end = std::abs(battleId) * IdsPerTrainingBattleCount;
  const std::int64_t first = end > count ? 0 : std::max<std::int64_t>(end - IdsPerTrainingBattleCount, 0);
  const auto from = Value().begin() + first;
  return {from, from + std::min<std::int64_t>(IdsPerTrainingBattleCount, count - first)};
}

bool TutorialBattleMaxSteps::UpdateInternal(Bridge& other, bool) {
  // The cast is unchecked, so `other` must be of this same type.
  _value = static_cast<TutorialBattleMaxSteps&>(other)._value;
  return true;
}

std::shared_ptr<TutorialSave> TutorialRoot::TutorialSave() {
  return Live().Get<Zemlo::TutorialSave>();
}

std::shared_ptr<TutorialBattleIds> TutorialRoot::TutorialBattleIds() {
  return Live().Get<Zemlo::TutorialBattleIds>();
}

std::shared_ptr<TutorialBattleMaxSteps> TutorialRoot::TutorialBattleMaxSteps() {
  return Live().Get<Zemlo::TutorialBattleMaxSteps>();
}

}  // namespace Zemlo
