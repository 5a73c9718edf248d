#pragma once

#include <memory>

#include "engine/ui/graphic/Image.h"
#include "framework/ui/switches/ValueSwitch.h"

namespace Halvik {

// Shows one sprite for each state in an image.
class MultiSwitchSprite : public ValueSwitch<Image, std::shared_ptr<Sprite>> {
 public:
  // Extends the list if necessary. The sprite of the current state is shown at once.
  void SetSprite(std::size_t state, std::shared_ptr<Sprite> sprite);

 private:
  friend struct MultiSwitchSpriteType;
  void Apply(Image& target, const std::shared_ptr<Sprite>& value) override { target.SetSprite(value); }
};

}  // namespace Halvik
