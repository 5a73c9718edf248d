#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/config/rewards/Reward.h"
#include "parts/core/awards/AwardsContainer.h"

namespace Zemlo {

// A letter in the player's inbox, perhaps with a reward.
class PlayerMessage : public Award {
 public:
  Primitive<std::string> Title;
  Primitive<std::string> Message;
  Primitive<std::string> Sender;
  std::int64_t ExpirationTs = 0;  // 0: never
  Primitive<std::int32_t> Read;
  Primitive<std::int32_t> Taken;
  std::shared_ptr<Zemlo::Reward> Reward;
  Primitive<std::int32_t> ShowHome;
  Primitive<std::uint64_t> HeaderAssetId;
  Primitive<bool> ShowOnStart;

  std::int64_t GetId() const { return Id; }
  std::int64_t GetTimestamp() const { return Timestamp; }
  std::int64_t EndTimestamp() const override { return EndOf(ExpirationTs); }
  std::int64_t GetEndTimestamp() const { return EndTimestamp(); }
  const std::string& GetTitle() const { return Title.Value(); }
  const std::string& GetMessage() const { return Message.Value(); }
  const std::string& GetSender() const { return Sender.Value(); }
  std::uint64_t GetHeaderAssetId() const { return HeaderAssetId.Value(); }
  bool GetShowOnStart() const { return ShowOnStart.Value(); }

  bool IsRead() const { return Read.Value() > 0; }
  bool IsTaken() const { return Taken.Value() > 0; }
  bool HasRewardToClaim() const override { return !IsTaken() && !GetRewards().empty(); }
  ItemConfigs GetRewards() const { return Reward ? Reward->GetAllItems() : ItemConfigs(); }

  // What the player sees before the server has confirmed it.
  void SetAsRead() { Read.Update(1); }
  void SetAsTaken() { Taken.Update(1); }
};

class PlayerMessages : public AwardsContainer<PlayerMessage> {
 public:
  // The newest first.
  const List& GetAllMessages();
  const List& GetMessages() { return GetAllMessages(); }
  std::shared_ptr<PlayerMessage> GetFirstUnreadMessage();  // the oldest one
  std::shared_ptr<PlayerMessage> GetMessageById(std::int64_t id) const { return Get(id); }
};

}  // namespace Zemlo
