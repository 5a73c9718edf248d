#pragma once

#include <functional>

#include "engine/animation/Animator.h"
#include "framework/assets/views/ObjectLoader.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

// A chest that opens. Its clip calls OpeningChest when the lid moves, and ShowRewards when the rewards may appear.
class AnimatedChest : public Component {
 public:
  void Open(bool isMultiple);

  std::function<void()> OpeningChestAction;
  std::function<void()> ShowRewardsAction;

 private:
  friend struct AnimatedChestType;

  void OpeningChest();
  void ShowRewards();

  Ref<Animator> _animator;
};

class AnimatedChestLoader : public BundleLoader<const StaticChest, AnimatedChest> {
 protected:
  std::uint64_t GetFileId(const StaticChest& chest) const override { return chest.ChestAnimationId; }
  void SetupBundle(const std::shared_ptr<const StaticChest>&, AnimatedChest&) override {}
};

}  // namespace Zemlo
