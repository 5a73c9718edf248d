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

// Something granted to the player that can be viewed or claimed until it expires.
class Award : public Bridge, public IGrantedGift {
 public:
  static constexpr std::int64_t NoEnd = std::numeric_limits<std::int64_t>::max();

  std::int64_t Id = 0;
  std::int64_t Timestamp = 0;  // when it was granted

  void SetKey(std::int64_t key) { Id = key; }
  std::int64_t GetGrantedTimeStamp() const override { return Timestamp; }

  virtual std::int64_t EndTimestamp() const = 0;  // NoEnd if it never expires
  virtual bool HasRewardToClaim() const = 0;
  std::int64_t SecondsToExpire(std::int64_t currentTimestamp) const;

  // Display order: newest first.
  static bool Comparer(const Award& a, const Award& b);

 protected:
  // Ends slightly before the server's expiry time, so that last-moment claims are not rejected.
  static std::int64_t EndOf(std::int64_t expirationTs) { return expirationTs <= 0 ? NoEnd : expirationTs - 2; }
};

}  // namespace Parts
