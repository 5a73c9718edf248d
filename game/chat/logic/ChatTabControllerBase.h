#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string_view>

#include "game/flow/chat/IChatController.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/chat/ChatMessages.h"

namespace Zemlo {

// What all channels have in common: queries of the channel's messages in the live data, and the mark of the last
// message that the player has read, which the device stores.
class ChatTabControllerBase : public IChatTabController {
 public:
  bool SayHelloIsEnabled() const override { return true; }
  bool IsLoading() const override { return false; }
  void Init() override { UpdateSayHello(); }
  Entries GetAll() override { return Messages().All(); }
  Entries Get(std::int32_t count) override { return Messages().Get(count); }
  void MarkLastMessageRead() override;
  std::optional<std::uint64_t> GetLastReadMessageTimestamp() override;
  Entry GetLastMessage() override { return Messages().GetLastMessage(); }
  Entry GetLastMessageForPreview() override;
  std::int32_t GetUnreadMessagesCount() override;
  std::int32_t GetMessagesCount() override { return static_cast<std::int32_t>(Messages().All().size()); }
  void UpdateSayHello() override;

 protected:
  virtual ChatChannel Channel() const = 0;
  // The channel's key among the stored read marks. Nullopt if it keeps none.
  virtual std::optional<std::int64_t> ReadMarkKey() const = 0;

  const ChatMessages& Messages() const;
  // For the preview of channels that also announce what happens in the others: broadcasts, lines and critical hits.
  Entry GetLastMessageOrNews() const;
};

// A channel that stores whether the player has seen it and said hello there by the id of the guild, battle or player on
// the other side. The id also addresses its requests. Id 0 stands for no channel.
class ChatTabControllerById : public ChatTabControllerBase {
 public:
  // The settings that hold the marks of this kind of channel.
  struct Marks {
    LocalDataManager::Setting<std::map<std::int64_t, bool>> LocalDataManager::* SaidHello;
    LocalDataManager::Setting<LocalDataManager::Ids> LocalDataManager::* SeenWelcome;
  };

  // `parameter` names the id in requests.
  ChatTabControllerById(std::int64_t id, std::string_view parameter, Marks marks)
      : _id(id), _parameter(parameter), _marks(marks) {}

  void Init() override;  // forgets the greetings in other channels of this kind
  void AddCustomParams(NetworkMessage& message) override;
  void MarkChatTabAsSeen() override;
  bool DidSeeChatTab() override;
  bool DidSayHello() override;
  void MarkHelloAsSaid() override;

 protected:
  std::int64_t Id() const { return _id; }
  std::optional<std::int64_t> ReadMarkKey() const override;

 private:
  const std::int64_t _id;
  const std::string_view _parameter;
  const Marks _marks;
};

}  // namespace Zemlo
