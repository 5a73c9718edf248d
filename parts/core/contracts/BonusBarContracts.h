#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Namespaces.h"

// A cursor moves along a bar until the player stops it. Positions are fractions of the bar's length.

namespace Parts {

struct IFieldSetting {
  float Min = 0;
  float Max = 0;
};

struct IBonusBarInitData {
  std::uint64_t StartNanoSeconds = 0;  // server time at which the cursor is at Start
  float Start = 0;
};

struct ICritBonusBarInitData : IBonusBarInitData {
  virtual ~ICritBonusBarInitData() = default;
  virtual std::vector<IFieldSetting> FieldSettings() const = 0;
};

struct IBonusBarSettings {
  bool Bouncing = false;    // the cursor moves back and forth
  float AnimationTime = 0;  // seconds per pass
};

// The result of stopping the bar.
struct ICritBonusResultData {
  bool IsWin = false;
  std::int64_t OpponentId = 0;
  std::int64_t Score = 0;
  std::int64_t Xp = 0;

  std::int32_t SuccessScore() const { return IsWin ? 0 : 1; }
};

}  // namespace Parts
