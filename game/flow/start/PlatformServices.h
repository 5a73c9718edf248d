#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "framework/core/ICustomService.h"
#include "framework/core/log/LogData.h"

// What the start of the game asks of its surroundings. Who is not registered is not asked.

namespace Zemlo {

class IStartAssets : public ICustomService {
 public:
  virtual void Preload() = 0;                               // nobody waits for it
  virtual void ForceWebRequestKind(std::int32_t kind) = 0;  // for all further downloads
  virtual void RemoveUnknownFiles() = 0;                    // that the configuration does not name any more
};

class INotificationScheduler : public ICustomService {
 public:
  virtual std::optional<bool> NotificationsEnabled() const = 0;  // none: the player was not asked yet
  virtual std::string AppStartNotificationMessage() const = 0;   // of the one that started the game, else empty
};

class IStoreClient : public ICustomService {
 public:
  virtual std::string CurrencyCode() const = 0;
  virtual std::string CurrencyParamName() const = 0;  // under which the server wants it
};

// Measures how long each step of the start takes.
class IStartupFlow : public ICustomService {
 public:
  virtual void NextStep(std::string_view step) = 0;
};

// The developer console, in builds that have one.
class IShell {
 public:
  virtual ~IShell() = default;
  virtual void Print(Priority priority, const std::string& message) = 0;
};

class ICommandsStorage : public ICustomService {
 public:
  virtual void Load() = 0;
  virtual void AddServerCommands(const std::string& help) = 0;  // as the server lists them
};

}  // namespace Zemlo
