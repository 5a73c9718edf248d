#pragma once

#include <memory>
#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Zemlo {

class CollectibleBehaviour;

// An arrangement for a certain number of cards.
class CollectiblesLayout : public Component {
 public:
  using Cards = std::vector<std::shared_ptr<ItemConfig>>;

  std::size_t Capacity() const { return _collectibleSlots.size(); }
  Vector2 Dimensions() const;
  void Setup(const Cards& cards);
  void Hide();

 private:
  friend struct CollectiblesLayoutType;

  std::vector<Ref<CollectibleBehaviour>> _collectibleSlots;
  Ref<SceneObject> _rect;
};

// Shows cards in the layout that is made for their number, or nothing if there is none.
class CollectiblesPresenter : public Component {
 public:
  void Setup(const CollectiblesLayout::Cards& cards);

 private:
  friend struct CollectiblesPresenterType;

  std::vector<Ref<CollectiblesLayout>> _layouts;
  Ref<SceneObject> _parentRect;  // takes the size of the layout
};

}  // namespace Zemlo
