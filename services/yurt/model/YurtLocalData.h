#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "framework/core/ILogger.h"
#include "framework/core/files/LocalDataSetting.h"

namespace Halvik {

// Keeps each player's account token and email address on the device; the tokens are in the encrypted CredentialStore.
// A missing value reads as an empty string.
class YurtLocalData {
 public:
  explicit YurtLocalData(std::shared_ptr<ILogger> logger);

  std::string GetYurtToken(std::int64_t playerId) { return Get(YurtTokensByPlayerId, playerId); }
  void SetYurtToken(std::int64_t playerId, const std::string& token) { Set(YurtTokensByPlayerId, playerId, token); }
  std::string GetEmail(std::int64_t playerId) { return Get(EmailsByPlayerId, playerId); }
  void SetEmail(std::int64_t playerId, const std::string& email) { Set(EmailsByPlayerId, playerId, email); }

 private:
  struct Value {
    const char* NameInLog;
    LocalDataSetting<std::map<std::int64_t, std::string>> Stored;
  };

  static std::string Get(Value& value, std::int64_t playerId);
  void Set(Value& value, std::int64_t playerId, const std::string& text);

  const std::shared_ptr<ILogger> _logger;
  Value YurtTokensByPlayerId;
  Value EmailsByPlayerId;
};

}  // namespace Halvik
