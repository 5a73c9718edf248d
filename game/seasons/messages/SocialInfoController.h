#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/math/Vector2.h"
#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "game/seasons/messages/MessageFormatter.h"
#include "parts/core/contracts/ISocialNewsGameplayModel.h"
#include "parts/core/controller/PartController.h"

namespace Zemlo {

class PlayerMessages;

struct PersonalMessagesBadgeData {
  bool ShowExclamationMark = false;
  std::int32_t BadgeCount = 0;  // rewards to claim

  bool operator==(const PersonalMessagesBadgeData&) const = default;
};

struct ClaimedMessageRewards {
  ServerAnswer Answer;
  std::optional<Vector2> Position;  // on the screen
};

// The player's inbox: news from the game's operators, some with rewards.
class SocialInfoController : public PartController<ISocialNewsGameplayModel, StaticModel>,
                             public IEventListener<PlayerMessages> {
 public:
  using News = std::vector<std::shared_ptr<IPlayerMessage>>;

  News GetNews() const;  // newest first
  void MarkMessageAsRead(std::int64_t messageId);
  // Rejected if there is nothing to claim, or if the request fails.
  Promise<ServerAnswer> ClaimMessageRewards(std::int64_t messageId, std::optional<Vector2> rewardsPosition);
  // True while a message is unread or has a reward to claim.
  bool ShowMessageExclamationMark(std::int64_t messageId) const;
  std::int64_t GetFirstMessageToShowOnStart() const;                // 0 if there is none
  std::uint64_t GetAssetId(const FileMessageConfig& config) const;  // 0 if there is no such file

  const Parts::MessageFormatter& MessageFormatter() const { return *_messageFormatter; }
  const PersonalMessagesBadgeData& PersonalMessagesBadge() const { return _personalMessagesBadge; }

  WeakEvent<PersonalMessagesBadgeData> PersonalMessagesBadgeChanged;
  WeakEvent<ClaimedMessageRewards> ShowClaimedRewards;

  void OnEvent(PlayerMessages&) override { RefreshBadge(); }

 protected:
  void Start() override;

 private:
  friend struct SocialInfoControllerType;

  std::shared_ptr<IPlayerMessages> Messages() const;
  std::shared_ptr<IPlayerMessage> FindMessage(std::int64_t id) const;
  void RefreshBadge();

  std::vector<Ref<MediaMessage>> _supportedMedia;

  std::unique_ptr<Parts::MessageFormatter> _messageFormatter;
  PersonalMessagesBadgeData _personalMessagesBadge;
};

}  // namespace Zemlo
