/*
 * Base for chat tests: starts the game with the chat's services and replaces the battle logic by
 * one whose rival guilds the test chooses. Helpers reach the chat controllers and push messages as
 * the server would.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/template/Templates.h"
#include "game/flow/GameServices.h"
#include "game/flow/chat/IChatController.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/player/Player.h"
#include "tests/game/model/NeutralBattleLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {

// Battles against the given guilds.
struct RivalsOnly : NeutralBattleLogic {
  // Tabs count from 1, so tab 1 is Guilds[0]. Tab 0 wraps around to a huge index and gives no
  // guild.
  std::optional<std::int64_t> GetGuildIdForChatTab(std::int32_t tab, std::int64_t) override {
    const auto index = static_cast<std::size_t>(tab) - 1;
    return index < Guilds.size() ? std::optional(Guilds[index]) : std::nullopt;
  }
  std::vector<std::int64_t> Guilds;
};

// The game with the chat's services.
class ChatTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ChatServices");
    // The existing battle logic is removed first, so that the chat finds Rivals as its only source
    // of rival guilds.
    Phone->Core->RemoveService<IBattleLogic>();
    Phone->Core->AddService<IBattleLogic>(Rivals);
    ShellTest::OnSceneCreated(canvas);
  }

  static IChatController& Chats() { return *GameServices::GetService<IChatController>(); }
  static IChatTabController& Tab(const ChatConfig& channel) { return *Chats().GetControllerForTab(channel); }
  static std::string KeysOf(const IChatController::Configs& channels) {
    std::string keys;
    for (const auto& channel : channels) keys += (keys.empty() ? "" : " ") + channel->Key();
    return keys;
  }

  // Delivers a message that was sent the given number of seconds ago. `fields` are its other members.
  void Deliver(std::int64_t sender, const std::string& fields = "", std::int64_t age = 0) {
    const std::int64_t time = GameServices::GetCurrentTimestamp() - age;
    // The key is in nanoseconds. Each message adds another 1000, so several sent in the same
    // second keep distinct keys in order of delivery.
    Push(R"({"chat":{"_)" + std::to_string(time * 1'000'000'000 + ++_delivered * 1000) +
         R"(":{"t":"Normal","msg":"Hi","p":)" + std::to_string(sender) + (fields.empty() ? "" : ",") + fields + "}}}");
  }

  // Fill its Guilds before logging in if the rival channels should exist from the start.
  const std::shared_ptr<RivalsOnly> Rivals = std::make_shared<RivalsOnly>();

 private:
  int _delivered = 0;
};

}  // namespace Zemlo
