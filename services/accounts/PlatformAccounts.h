#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/data/Bridge.h"

namespace Parts {

// The heroes that are linked to outside accounts, as far as the server has been asked. A member of the data root. An id
// of 0 or below means that no hero is linked.
class PlatformAccounts : public Bridge {
 public:
  Primitive<std::int64_t> Apple;
  Primitive<std::int64_t> Facebook;
  Primitive<std::int64_t> Yurt;
  Primitive<std::int64_t> Google;

  // Each lets the account service link the corresponding hero.
  Primitive<std::string> AppleYurtGameToken;
  Primitive<std::string> FacebookYurtGameToken;
  Primitive<std::string> YurtGameToken;
  Primitive<std::string> GoogleYurtGameToken;

  // Google's values on Android, Apple's on iOS, and nothing elsewhere.
  std::optional<std::int64_t> MobilePlatfromId() const;
  std::string MobilePlatfromYurtGameToken() const;

  // The user ids that the values above were requested for. Empty if a value is unknown or out of date.
  struct UserIds {
    std::string Facebook;
    std::string MobilePlatform;
    std::string Yurt;
  };
  UserIds AnsweredFor;

  void Clear() override;
};

}  // namespace Parts
