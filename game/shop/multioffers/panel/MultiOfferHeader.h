#pragma once

#include <functional>

#include "framework/assets/views/ObjectLoader.h"
#include "game/shop/multioffers/MultiOfferGroups.h"

namespace Halvik {
class GenericTimerBehaviour;
}

namespace Zemlo {

class Qmark;

// The title of a group's panel, with the time that is left. It is the root of a bundle's template.
class MultiOfferHeader : public Component {
 public:
  void Setup(const MultiOfferGroup& group, std::function<void()> onTimerEnded);

 private:
  friend struct MultiOfferHeaderType;

  Ref<GenericTimerBehaviour> _timer;
  Ref<Qmark> _qmark;
};

class MultiOfferHeaderLoader : public BundleLoader<MultiOfferGroup, MultiOfferHeader> {
 protected:
  std::uint64_t GetFileId(const MultiOfferGroup& group) const override { return group.OfferHeaderAssetId.Value(); }
  void SetupBundle(const std::shared_ptr<MultiOfferGroup>&, MultiOfferHeader&) override {}
};

}  // namespace Zemlo
