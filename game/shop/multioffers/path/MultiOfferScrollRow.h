#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "game/shop/multioffers/path/MultiOfferScrollData.h"

namespace Zemlo {

class MultiOfferScrollCard;

// The view of one row. The path winds: rows with an even number run from left to right, the others back.
class MultiOfferScrollRow : public Component {
 public:
  struct CardActions {
    std::function<void(std::int32_t index)> OnOfferBought;
    std::function<void()> OnCardClosed;
  };

  // Returns the number of cards.
  std::int32_t Setup(const MultiOfferScrollRowConfig& row, bool isLastOnScreen, const CardActions& actions);
  void Hide();

  bool IsInitialized() const { return _isInitialized; }
  std::vector<MultiOfferScrollCard*> Cards() const;  // the shown ones, along the path

 private:
  friend struct MultiOfferScrollRowType;

  Ref<MultiOfferScrollCard> _bigCard;
  Ref<MultiOfferScrollCard> _smallCardLeft;
  Ref<MultiOfferScrollCard> _smallCardRight;

  bool _isInitialized = false;
  bool _leftToRight = true;
};

}  // namespace Zemlo
