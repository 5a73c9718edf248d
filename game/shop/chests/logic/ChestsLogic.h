#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/ICustomService.h"
#include "game/shop/chests/logic/ChestOpeningStrategy.h"
#include "game/shop/chests/logic/ChestRequests.h"
#include "game/shop/chests/model/SeasonChests.h"

namespace Zemlo {

class StaticItem;

// Chests that another feature offers besides those of the season.
class IAdditionalChests {
 public:
  virtual ~IAdditionalChests() = default;
  virtual std::vector<std::shared_ptr<SeasonChest>> Get() = 0;
};

// The chests that the player can open now. Registered as a service while its object exists.
class ChestsLogic : public Component, public ICustomService {
 public:
  using Chests = std::vector<std::shared_ptr<SeasonChest>>;

  Chests Get(bool ignoreLevelConstrain) const;
  // Returns null if the chest is not available.
  std::shared_ptr<SeasonChest> Find(std::int64_t chestId) const;

  // How many keys the player has for the chest: its event key, or the key that it names. A chest that names none opens
  // with any chest key.
  static std::int64_t GetKeysAmount(const SeasonChest& chest);
  static std::int64_t GetKeysAmount();  // chest keys of all kinds

  // Whether a key in the player's hands opens the chest.
  static bool HasKeyFor(const SeasonChest& chest);
  // Returns null unless the chest opens with keys. For a chest that opens with any, this is one that the player has.
  static std::shared_ptr<StaticItem> KeyFor(const SeasonChest& chest);
  bool HasKeyForAnyChest() const;  // in the shop

  std::shared_ptr<IChestOpeningStrategy> OpeningStrategy() const;
  // The strategy decides when `onFinish` runs.
  using OpenType = Messages::PlayerOpenChestMessage::OpenType;
  static void OpenChest(std::int64_t chestId, std::int32_t amount, OpenType openType,
                        const std::shared_ptr<IChestOpeningStrategy>& strategy, Finished onFinish = {});

  // Whether a chest may open by itself now. The result of an opening replaces the previous one, so it has to wait for
  // any other request and celebration.
  static bool MayOpenByItself();

  // A chest is new until the player has looked at it. That is stored on the device.
  static bool IsNew(std::int64_t chestId);
  static void MarkAsSeen(std::int64_t chestId);
  bool IsSomethingNew(std::int64_t keysAmount) const;  // only for a player with keys
  // Forgets chests that are no longer available, so that they are new again when they return.
  void UpdateSeenNewChests() const;

  std::shared_ptr<IAdditionalChests> AdditionalChests;

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  friend struct ChestsLogicType;

  Ref<ChestOpeningStrategyProvider> _openingStrategyProvider;
};

}  // namespace Zemlo
