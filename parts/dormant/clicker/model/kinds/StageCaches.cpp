/*
 * Helpers that stages query while they run: a lookup of bonuses by zone type, a timed pull on the
 * cursor, and a cursor that turns at the ends of the bar. The last two keep state between steps,
 * so each stage needs its own instance and must advance it once per tick.
 */
#include "parts/dormant/clicker/model/kinds/StageCaches.h"

#include <cmath>

namespace Parts::ClickerMiniGames {

BonusListAmountCache::BonusListAmountCache(const IListBonusAmount& config) {
  for (const auto& bonus : config.Bonuses()) _cache[bonus->Type()] = bonus->Bonus();
}

float BonusListAmountCache::Get(ProgressBarActionElementType type) const {
  const auto found = _cache.find(type);
  return found == _cache.end() ? 0 : found->second;
}

ChangeProgressCache::ChangeProgressCache(const IChangeProgressConfigs& config)
    : _changeProgressTime(std::abs(config.ChangeProgressTime())), _configs(config.ChangeProgress()) {
  std::ranges::stable_sort(_configs, std::greater(), [](const auto& each) { return each->TimeSeconds(); });
}

const IChangeProgressConfig* ChangeProgressCache::GetChange(float totalTime) const {
  // The latest entry comes first, so with times 8, 5 and 2 a total of 6 finds the entry at 5.
  const auto due = std::ranges::find_if(_configs, [&](const auto& each) { return totalTime >= each->TimeSeconds(); });
  return due == _configs.end() ? nullptr : due->get();
}

// With a duration of 1, steps of 0.25, a target of 1 and a cursor at 0, the first results are
// 0.33, 0.67 and 1. A new entry restarts the countdown even if the previous pull is unfinished.
float ChangeProgressCache::GetChangeValue(float totalTime, float time, float cursorPosition) {
  const IChangeProgressConfig* change = GetChange(totalTime);
  if (change == nullptr) return cursorPosition;
  if (change != _currentConfig) {
    _currentConfig = change;
    _leftTime = _changeProgressTime;
  } else if (_leftTime <= 0) {
    return cursorPosition;
  }
  _leftTime -= time;
  const float target = change->ChangeProgress();
  // The step is a share of the time that is left after it, which may be close to 0.
  return _leftTime <= time ? target : cursorPosition + (target - cursorPosition) * (time / _leftTime);
}

bool BouncingCursor::IsAtEnd(float cursorPosition) const {
  const float direction = static_cast<float>(_sign) * _movePerSeconds;
  // With a speed of 0 neither test holds, so such a cursor is at no end.
  return (direction > 0 && cursorPosition >= 1) || (direction < 0 && cursorPosition <= 0);
}

bool BouncingCursor::IsAtLastEnd(float cursorPosition) const {
  return _cursorBackXTimes <= 0 && IsAtEnd(cursorPosition);
}

float BouncingCursor::Move(float cursorPosition, float time) {
  // After the turn the direction points away from this end, so the end cannot use up a second turn
  // while the cursor is still beyond it.
  if (_cursorBackXTimes > 0 && IsAtEnd(cursorPosition)) {
    _sign = -_sign;
    --_cursorBackXTimes;
  }
  return cursorPosition + static_cast<float>(_sign) * time * _movePerSeconds;
}

}  // namespace Parts::ClickerMiniGames
