#include "game/shop/chests/opening/AnimatedChest.h"

namespace Zemlo {

TYPE(AnimatedChestLoader, ObjectLoader) {}
TYPE(AnimatedChest, Component) {
  Field("_animator", &AnimatedChest::_animator);
  Handler("OpeningChest", &AnimatedChest::OpeningChest);
  Handler("ShowRewards", &AnimatedChest::ShowRewards);
}

void AnimatedChest::Open(bool isMultiple) {
  _animator->ResetTrigger("open");
  _animator->SetBool("isMultiple", isMultiple);
  _animator->SetTrigger("open");
  _animator->Advance(0);  // so that the chest is not seen standing there before it falls
}

// The actions may replace themselves.
void AnimatedChest::OpeningChest() {
  if (const auto action = OpeningChestAction) action();
}
void AnimatedChest::ShowRewards() {
  if (const auto action = ShowRewardsAction) action();
}

}  // namespace Zemlo
