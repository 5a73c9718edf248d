#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/data/Bridge.h"

namespace Zemlo {

enum class ChatMessageType {
  Normal,
  Special,  // system message; see ChatEntry::InfoType
  GmAll,
  LineInfo,
  CritInfo,
  DeputyAll,
  CollectibleRequest,
  BattleInfo,
  PlayerInfo,
  GuildInfo,
  DeckInfo,
};

enum class SpecialChatMessageSubtype {
  Undefined,
  PlayerJoined,
  PlayerPromotedToDeputy,
  PlayerPromotedToGm,
  PlayerLeft,
  PlayerKickedManually,
  PlayerKickedForInactivity,
};

// A chat message. Its key is "_" followed by the send time in nanoseconds.
class ChatEntry : public Bridge {
 public:
  std::uint64_t TimestampNano = 0;
  std::int64_t TimestampSeconds = 0;

  Primitive<std::int64_t> SenderId;
  Primitive<std::int64_t> ReceiverId;  // private messages only
  Primitive<std::string> Message;
  Primitive<ChatMessageType> Type;
  Primitive<std::int64_t> Guild2Id;  // the other guild in a cross-guild chat
  Primitive<std::int64_t> PinnedTimestamp;
  Primitive<std::int64_t> EventId;
  Primitive<SpecialChatMessageSubtype> InfoType;
  Primitive<bool> IsCollectible;
  Primitive<std::int64_t> TournamentKey;
  Primitive<std::string> Likes;  // player ids, e.g. "12,34"

  void SetKey(std::string_view key);
  std::string InternalKey() const { return std::to_string(TimestampNano); }  // without the "_"

  // The messages grouped under this one by the last Chat::Get call.
  std::vector<std::shared_ptr<ChatEntry>> GroupedMessages;

  std::vector<std::int64_t> LikesPlayersList() const;
  std::int32_t LikesCounts() const { return static_cast<std::int32_t>(LikesPlayersList().size()); }
  bool IsPlayerAlreadyLiked(std::int64_t playerId) const;
  void SetLiked(std::int64_t playerId, bool isLiked);

  // Parse the payload of a share message. Missing or non-numeric fields are 0.
  std::int64_t GetPlayerInfoMessage() const;
  std::int64_t GetGuildInfoMessage() const;
  std::int64_t GetBattleInfoMessage() const;
  std::uint64_t GetDeckInfoMessage() const;

  struct LineShare {
    std::int64_t BattleId = 0;
    std::int32_t LineIndex = 0;
    std::string SharedName;
    std::int64_t OtherGuildId = 0;
  };
  LineShare GetLineShareInfoMessage() const;
  struct CritShare : LineShare {
    std::int32_t ShieldsCount = 0;
  };
  CritShare GetCritShareInfoMessage() const;

  void Clear() override;
};

}  // namespace Zemlo
