/*
 * Gives features the player's inbox through two interfaces. IPlayerMessages hands out messages as
 * shared pointers, as a list or by id, and supplies the award counts. The read and taken states
 * belong to the single message, so a view changes them there and not through the collection.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "parts/core/items/IItemConfig.h"

namespace Parts {

// An inbox message. Asset ids refer to graphic files.
class IPlayerMessage {
 public:
  virtual ~IPlayerMessage() = default;
  virtual std::int64_t GetId() const = 0;
  // This and the next two texts are returned by reference, so copy one that must outlive the
  // message.
  virtual const std::string& GetTitle() const = 0;
  virtual const std::string& GetMessage() const = 0;
  virtual const std::string& GetSender() const = 0;
  virtual std::int64_t GetTimestamp() const = 0;
  virtual std::int64_t GetEndTimestamp() const = 0;
  virtual std::uint64_t GetHeaderAssetId() const = 0;
  virtual bool GetShowOnStart() const = 0;

  virtual ItemConfigs GetRewards() const = 0;
  virtual bool HasRewardToClaim() const = 0;
  virtual bool IsRead() const = 0;
  virtual bool IsTaken() const = 0;
  virtual void SetAsRead() = 0;
  virtual void SetAsTaken() = 0;
};

class IPlayerMessages {
 public:
  virtual ~IPlayerMessages() = default;
  virtual std::vector<std::shared_ptr<IPlayerMessage>> GetAllMessages() = 0;  // newest first
  virtual std::shared_ptr<IPlayerMessage> GetMessageById(std::int64_t id) const = 0;
  virtual std::int32_t GetAwardsToClaimCount() = 0;
  virtual std::int32_t GetAwardsExpireSoonCount(std::int64_t currentTimestamp) = 0;
};

}  // namespace Parts
