#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"
#include "engine/base/Ref.h"

namespace Halvik {

class INotificationScheduler;

// The definition of one type of notification.
class LocalNotification : public Tracked {
 public:
  // The scheduler may be null.
  explicit LocalNotification(INotificationScheduler* scheduler) : _scheduler(scheduler) {}
  virtual ~LocalNotification() = default;

  virtual std::string Type() const = 0;
  virtual bool InitiallyEnabled() const = 0;
  virtual bool BadgeNumberIncrease() const = 0;
  // Computes the time again and calls Schedule or Cancel.
  virtual void Refresh() = 0;

  std::string TitleTag() const;
  std::string MessageTag() const;
  void Schedule(std::int64_t delaySeconds);
  void Cancel();

 private:
  std::string UpperCaseType() const;

  INotificationScheduler* const _scheduler;
};

}  // namespace Halvik
