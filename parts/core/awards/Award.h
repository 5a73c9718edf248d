#pragma once

#include <cstdint>
#include <limits>

#include "framework/data/Bridge.h"

namespace Parts {

class IGrantedGift {
 public:
  virtual ~IGrantedGift() = default;
  virtual std::int64_t GetGrantedTimeStamp() const = 0;
};

// Something that the player was given and can look at, or claim, until it expires.
class Award : public Bridge, public IGrantedGift {
 public:
  static constexpr std::int64_t NoEnd = std::numeric_limits<std::int64_t>::max();

  std::int64_t Id = 0;
  std::int64_t Timestamp = 0;  // when it was given

  void SetKey(std::int64_t key) { Id = key; }
  std::int64_t GetGrantedTimeStamp() const override { return Timestamp; }

  virtual std::int64_t EndTimestamp() const = 0;  // NoEnd: it never expires
  virtual bool HasRewardToClaim() const = 0;
  std::int64_t SecondsToExpire(std::int64_t currentTimestamp) const;

  // The order in which awards are shown: the newest first.
  static bool Comparer(const Award& a, const Award& b);

 protected:
  // What the server tells as the end is cut by a little, so that nobody claims in vain.
  static std::int64_t EndOf(std::int64_t expirationTs) { return expirationTs <= 0 ? NoEnd : expirationTs - 2; }
};

}  // namespace Parts
