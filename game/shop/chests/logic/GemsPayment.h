#pragma once

#include <cstdint>

namespace Zemlo {

// The price of a chest or a spin. The counter shows it before the server confirms it, because what the player wins is
// held back later: in one change with the price, the gems won would never be seen to arrive.
class GemsPayment {
 public:
  explicit GemsPayment(std::int64_t price);

  // For a request that failed. Does nothing if the server has sent another amount since.
  void Undo();

 private:
  std::int64_t _price;
  std::int64_t _gemsLeft = 0;
};

}  // namespace Zemlo
