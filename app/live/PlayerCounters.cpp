/*
 * Feeds three animated counters for gems, shields and experience. Each supplies the processor for
 * its kind of update and reads the current value from the player; experience also turns the
 * animated amount into a level and a bar.
 */
#include "app/live/PlayerCounters.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"

namespace Wavecrest {

TYPE(GemsCounter, PlayerStatWithAnimation) {}
TYPE(ShieldsCounter, PlayerStatWithAnimation) {}
TYPE(ExperienceCounter, PlayerStatWithAnimation) {
  Field("_progress", &ExperienceCounter::_progress).Optional();
}

namespace {

const Player& Me() {
  // Requires that the data and its player exist.
  return *GameServices::Data()->Player;
}

}  // namespace

std::shared_ptr<IPlayerUpdateProcessor> GemsCounter::CreateProcessor() {
  return std::make_shared<PlayerGemsUpdatesProcessor>(Services::Log());
}
std::int64_t GemsCounter::GetValue() const {
  return Me().Gems.Value();
}

std::shared_ptr<IPlayerUpdateProcessor> ShieldsCounter::CreateProcessor() {
  return std::make_shared<PlayerShieldsUpdatesProcessor>(Services::Log());
}
std::int64_t ShieldsCounter::GetValue() const {
  return Me().Shields.Value();
}

std::shared_ptr<IPlayerUpdateProcessor> ExperienceCounter::CreateProcessor() {
  return std::make_shared<PlayerXpUpdatesProcessor>(Services::Log());
}
std::int64_t ExperienceCounter::GetValue() const {
  return Me().Xp.Value();
}

// Shows the previous level while its bar is still filling.
void ExperienceCounter::SetLabel(TextSetter* label, std::int64_t amount) {
  const Player& me = Me();
  const std::int64_t start = me.XpForCurrentLevel.Value();
  // The amount may lag behind the player's new level: with a start of 100, an amount of 90 shows
  // the previous level and a full bar.
  const bool isBelow = amount < start;
  if (label != nullptr) label->SetText(me.Level.Value() - (isBelow ? 1 : 0));
  const std::int64_t length = me.XpForNextLevel.Value() - start;
  // With levels starting at 100 and 250, an amount of 175 gives 75 / 150 = 0.5. A length of zero
  // or less gives 0 instead of a division by zero.
  const float share = length <= 0 ? 0 : static_cast<float>(amount - start) / static_cast<float>(length);
  if (_progress) _progress->SetValue(isBelow ? 1 : std::clamp(share, 0.f, 1.f));
}

}  // namespace Wavecrest
