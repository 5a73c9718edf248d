#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/ui/lists/ListState.h"
#include "game/flow/Actions.h"

namespace Zemlo {

// The search of one screen. It ignores the answers to all searches but the latest.
class GuildSearchRequest {
 public:
  // Returns the callback for the request. `onAnswered` runs when the result is known, unless the owner is destroyed or
  // another search has begun.
  Finished Begin(const Tracked* owner, std::function<void()> onAnswered);
  void Cancel();

  ListState State() const { return _state; }
  const std::vector<std::int64_t>& Found() const { return _found; }

 private:
  ListState _state = ListState::Loading;
  std::vector<std::int64_t> _found;
  int _number = 0;
};

}  // namespace Zemlo
