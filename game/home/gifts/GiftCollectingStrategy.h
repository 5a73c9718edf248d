#pragma once

#include <memory>

#include "engine/math/Vector2.h"
#include "game/flow/guilds/GuildActions.h"

namespace Zemlo {

// Removes collected gifts from the list at once, and brings them back if the request fails:
//
//   game->GuildActions->CollectGifts(ids, GiftCollectingStrategy::Default(), onSuccess, onFail);
class GiftCollectingStrategy : public GuildActions::IGiftCollectingStrategy {
 public:
  static std::shared_ptr<GiftCollectingStrategy> Default() { return std::make_shared<GiftCollectingStrategy>(); }

  void BeforeRequest(const GiftConfig& config) override;
  void OnSuccess(const GiftConfig& config, ServerAnswer answer, Done onSuccess) override;
  void OnFail(const GiftConfig& config, Done onFail) override;
};

// Also lets the rewards fly to their counters. Keys can wait until those animations have ended, because new keys open
// their chest.
class ExtendedGiftCollectingStrategy : public GiftCollectingStrategy {
 public:
  static constexpr float AUTO_OPEN_DELAY = 1.2f;

  ExtendedGiftCollectingStrategy(Vector2 rewardsStartPosition, bool finishCurrencyAnimationsBeforeChestOpening)
      : _rewardsStartPosition(rewardsStartPosition),
        _finishCurrencyAnimationsBeforeChestOpening(finishCurrencyAnimationsBeforeChestOpening) {}

  void BeforeRequest(const GiftConfig& config) override;
  void OnSuccess(const GiftConfig& config, ServerAnswer answer, Done onSuccess) override;

 private:
  const Vector2 _rewardsStartPosition;
  const bool _finishCurrencyAnimationsBeforeChestOpening;
  bool _hasAnyChestKeys = false;
  bool _hasAnyResources = false;
};

}  // namespace Zemlo
