#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "game/flow/IRequestHandlingStrategy.h"

namespace Zemlo {

struct ChestOpeningPanelConfig;

// Decides what happens around a request to open the chest with the given id.
using IChestOpeningStrategy = IRequestHandlingStrategy<std::int64_t>;

// Shows the opening. Until its panel closes, the counters do not show what the chest contained.
class ChestOpeningStrategy : public IChestOpeningStrategy {
 public:
  static constexpr std::int32_t UnsuccessfulOpeningRetryFramesDelay = 2;

  static const std::shared_ptr<ChestOpeningStrategy>& Default();

  void BeforeRequest(const std::int64_t& /*chestId*/) override {}
  // `onSuccess` runs when the panel has closed.
  void OnSuccess(const std::int64_t& chestId, ServerAnswer answer, Done onSuccess) override;
  void OnFail(const std::int64_t& chestId, Done onFail) override;

 protected:
  // Tries again later if there is no panel manager yet.
  static void ShowChestOpeningPanel(const std::shared_ptr<ChestOpeningPanelConfig>& config);
};

// Lets another feature replace the strategy: put a subclass into the template ChestServices.
class ChestOpeningStrategyProvider : public Component {
 public:
  virtual std::shared_ptr<IChestOpeningStrategy> Get() { return ChestOpeningStrategy::Default(); }
};

}  // namespace Zemlo
