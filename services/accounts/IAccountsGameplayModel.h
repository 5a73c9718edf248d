#pragma once

#include <memory>

namespace Parts {

class IPlayer;
class PlatformAccounts;

// The live data that the AccountsController reads. Both are null until the server has sent them.
class IAccountsGameplayModel {
 public:
  virtual ~IAccountsGameplayModel() = default;

  virtual std::shared_ptr<Parts::PlatformAccounts> PlatformAccounts() const = 0;
  virtual std::shared_ptr<IPlayer> Player() const = 0;
};

}  // namespace Parts
