/*
 * Describes an inbox message and the container that serves such messages. The server's data fills
 * the message's members, and the IPlayerMessage methods expose them or combine them into states
 * such as read, taken and claimable. SetAsRead and SetAsTaken update the same members locally, so
 * those states change at once. The container takes its storage and award counts from
 * AwardsContainer and presents them through IPlayerMessages.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/config/rewards/Reward.h"
#include "parts/core/awards/AwardsContainer.h"
#include "parts/core/contracts/MessageContracts.h"

namespace Zemlo {

// An inbox message with an optional reward.
class PlayerMessage : public Award, public IPlayerMessage {
 public:
  Primitive<std::string> Title;
  Primitive<std::string> Message;
  Primitive<std::string> Sender;
  std::int64_t ExpirationTs = 0;  // 0: never
  // Numbers rather than booleans: IsRead() and IsTaken() treat any value above 0 as true.
  Primitive<std::int32_t> Read;
  Primitive<std::int32_t> Taken;
  // The type is qualified because this member has the same name and hides it inside the class.
  std::shared_ptr<Zemlo::Reward> Reward;
  Primitive<std::int32_t> ShowHome;
  Primitive<std::uint64_t> HeaderAssetId;
  Primitive<bool> ShowOnStart;

  std::int64_t GetId() const override { return Id; }
  std::int64_t GetTimestamp() const override { return Timestamp; }
  // ExpirationTs is passed through EndOf and not returned directly, because its 0 means no end,
  // yet as a plain number it would compare as earlier than any real time.
  std::int64_t EndTimestamp() const override { return EndOf(ExpirationTs); }
  std::int64_t GetEndTimestamp() const override { return EndTimestamp(); }
  const std::string& GetTitle() const override { return Title.Value(); }
  const std::string& GetMessage() const override { return Message.Value(); }
  const std::string& GetSender() const override { return Sender.Value(); }
  std::uint64_t GetHeaderAssetId() const override { return HeaderAssetId.Value(); }
  bool GetShowOnStart() const override { return ShowOnStart.Value(); }

  bool IsRead() const override { return Read.Value() > 0; }
  bool IsTaken() const override { return Taken.Value() > 0; }
  // A message without reward items has nothing to claim even if it was never taken. Expiry plays
  // no part in this test.
  bool HasRewardToClaim() const override { return !IsTaken() && !GetRewards().empty(); }
  // Gives an empty list when no reward was sent, so callers need no null check.
  ItemConfigs GetRewards() const override { return Reward ? Reward->GetAllItems() : ItemConfigs(); }

  // Optimistic updates, applied before the server confirms them.
  void SetAsRead() override { Read.Update(1); }
  // HasRewardToClaim() turns false right after this call, so the reward is not offered again while
  // the server's answer is pending.
  void SetAsTaken() override { Taken.Update(1); }
};

// Messages are found by their own id, and callers get either concrete messages or interface
// pointers to the same objects.
class PlayerMessages : public AwardsContainer<PlayerMessage>, public IPlayerMessages {
 public:
  const List& GetMessages();  // newest first
  std::vector<std::shared_ptr<IPlayerMessage>> GetAllMessages() override;
  std::shared_ptr<PlayerMessage> GetFirstUnreadMessage();  // the oldest unread message
  std::shared_ptr<IPlayerMessage> GetMessageById(std::int64_t id) const override { return Get(id); }

  // The qualified call is essential: without AwardsContainer:: the name would resolve to this
  // override, which would call itself without end. The next method follows the same pattern.
  std::int32_t GetAwardsToClaimCount() override { return AwardsContainer::GetAwardsToClaimCount(); }
  std::int32_t GetAwardsExpireSoonCount(std::int64_t currentTimestamp) override {
    return AwardsContainer::GetAwardsExpireSoonCount(currentTimestamp);
  }
};

}  // namespace Zemlo
