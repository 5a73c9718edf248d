#pragma once

#include <memory>

#include "engine/base/Promise.h"

namespace Halvik {

// While an instance exists, the game ignores taps and the back key, and soon shows a spinner. Main thread only.
class InputBlock {
 public:
  InputBlock();
  ~InputBlock();
  InputBlock(const InputBlock&) = delete;
  InputBlock& operator=(const InputBlock&) = delete;

  static bool IsAnyActive();
};

// Blocks input until the answer arrives or fails, and until a panel that the answer opens is shown. For actions that
// cannot be undone and for answers that open a panel, so that the player is still there to see the result:
//
//   BlockInputUntil(SendRequest<ArithmeticRunStartMessage>()).Then(this, [this] { PlayCurrentLevel(); });
template <class T>
Promise<T> BlockInputUntil(const Promise<T>& answer) {
  auto block = std::make_shared<InputBlock>();
  return answer.Finally([block]() mutable { block.reset(); });
}

}  // namespace Halvik
