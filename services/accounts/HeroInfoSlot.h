#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Parts {

// A card that shows a hero on the account panels. The game supplies the look.
class HeroInfoSlot : public Component {
 public:
  std::int64_t HeroId() const { return _heroId; }
  virtual void Setup(std::int64_t id) { _heroId = id; }

 private:
  std::int64_t _heroId = 0;
};

}  // namespace Parts
