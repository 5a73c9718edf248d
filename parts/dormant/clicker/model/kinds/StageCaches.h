#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/config/IStageConfigs.h"

namespace Parts::ClickerMiniGames {

// The bonus of each type of zone. Later entries of a list replace earlier ones.
class BonusListAmountCache {
 public:
  explicit BonusListAmountCache(const IListBonusAmount& config);
  float Get(ProgressBarActionElementType type) const;  // 0 for types that are not listed

 private:
  std::map<ProgressBarActionElementType, float> _cache;
};

// Pulls the cursor to the position of each entry once, as soon as its time has come.
class ChangeProgressCache {
 public:
  explicit ChangeProgressCache(const IChangeProgressConfigs& config);

  // Returns the entry that became due last, or null.
  const IChangeProgressConfig* GetChange(float totalTime) const;
  // Returns the position of the cursor after a step of `time`.
  float GetChangeValue(float totalTime, float time, float cursorPosition);

 private:
  const float _changeProgressTime;
  std::vector<std::shared_ptr<const IChangeProgressConfig>> _configs;  // the latest first
  const IChangeProgressConfig* _currentConfig = nullptr;
  float _leftTime = 0;
};

// Moves a cursor that turns at the ends of the bar a given number of times.
class BouncingCursor {
 public:
  BouncingCursor(float movePerSeconds, std::int32_t cursorBackXTimes)
      : _movePerSeconds(movePerSeconds), _cursorBackXTimes(cursorBackXTimes) {}

  float Move(float cursorPosition, float time);
  // The cursor has reached an end at which it does not turn any more.
  bool IsAtLastEnd(float cursorPosition) const;

 private:
  bool IsAtEnd(float cursorPosition) const;

  const float _movePerSeconds;
  std::int32_t _cursorBackXTimes;
  std::int32_t _sign = 1;
};

}  // namespace Parts::ClickerMiniGames
