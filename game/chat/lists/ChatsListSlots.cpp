/*
 * Keeps one slot object for each chat and reuses it from one refresh to the next. RefreshList goes
 * through the chats of the controller, spawns the slots that are new, sets up, orders and shows or
 * hides each, and destroys those whose chat is gone. A slot draws the last message with its sender
 * and then keeps the age of that message up to date by itself. The calling panel supplies the
 * filter and the click action, and reaches the slots later through ExecuteOnEach.
 */
#include "game/chat/lists/ChatsListSlots.h"

#include <set>

#include "engine/ui/graphic/Label.h"
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/chat/ChatEntry.h"
#include "game/shell/contracts/services/IMessageFormatter.h"

namespace Zemlo {

TYPE(ChatsListSlot, Component) {
  Field("_controller", &ChatsListSlot::_controller);
  Field("_config", &ChatsListSlot::_config);
  Field("_message", &ChatsListSlot::_message);
  Field("_time", &ChatsListSlot::_time).Optional();
  Field("_selected", &ChatsListSlot::_selected);
  Handler("OnClick", &ChatsListSlot::OnClick);
}
TYPE(ChatsListSlots, Component) {
  Field("_slotsParent", &ChatsListSlots::_slotsParent);
}

namespace {

// All previews are markup.
std::string PreviewOf(const ChatEntry& entry) {
  if (entry.Type.Value() == ChatMessageType::CritInfo) {
    return ClientStringsExt::Translate("CHAT_ATTACKED_PLAYER", PlayerText(entry.GetCritShareInfoMessage().SharedName));
  }
  if (entry.Type.Value() == ChatMessageType::LineInfo) {
    // The index counts from 0, but Roman numerals begin at 1, so index 2 is shown as III.
    const auto line = static_cast<std::uint32_t>(entry.GetLineShareInfoMessage().LineIndex + 1);
    return ClientStringsExt::Translate("CHAT_MARKED_LINE", RomanNumerals::ToRoman(line));
  }
  const std::string& text = entry.Message.Value();
  return FindService<IMessageFormatter>()->FormatMessage(text, MyGuildId());
}

std::string SenderOf(const ChatEntry& entry) {
  if (entry.SenderId.Value() == MyPlayerId()) return ClientStringsExt::Translate("CHAT_YOU");
  const std::string name = GameServices::Game()->PlayersCache->GetPlayerName(entry.SenderId.Value());
  // An unknown sender gives an empty text, and the preview then shows the message alone.
  return name.empty() ? name : ClientStringsExt::Translate("CHAT_SENDER", PlayerText(name));
}

}  // namespace

void ChatsListSlot::Setup(IChatTabController* controller, const ChannelConfig& config, OnClickAction onClick) {
  _controller->SetValue(controller);
  _config->SetValue(config);
  _onClick = std::move(onClick);
  // ShowPreview must not keep this pointer. It copies the timestamp, the one thing that is needed
  // later.
  ShowPreview(controller == nullptr ? nullptr : controller->GetLastMessageForPreview().get());
}

void ChatsListSlot::ShowPreview(const ChatEntry* entry) {
  // 0 stands for no message, and UpdateTime then hides the time.
  _timestamp = entry == nullptr ? 0 : entry->TimestampSeconds;
  _message->SetText(entry == nullptr ? std::string() : SenderOf(*entry) + PreviewOf(*entry));
  _message->Host().SetActive(entry != nullptr);
  UpdateTime();
}

void ChatsListSlot::UpdateTime() {
  // Ends the schedule for the earlier message first, since the slot may now show another one or
  // none.
  _age.Stop();
  if (!_time) return;
  _time->Host().SetActive(_timestamp > 0);
  if (_timestamp < 1) return;
  _time->SetText(
      TimeFormatter::TimeTillNow(_timestamp, GameServices::Localization(), &GameServices::GetCurrentTimestamp));
  // Calls this method again as the message grows older. A slot that is not running gets its text
  // once, without a schedule.
  if (IsRunning()) _age.Schedule(_timestamp, [this] { UpdateTime(); });
}

void ChatsListSlot::OnClick() {
  if (_onClick) _onClick(Config());
}

ChatsListSlot* ChatsListSlots::Spawn(const ChatConfig& config) {
  const auto slot = FindService<IChatController>()->GetChatsListSlotTemplate(config);
  if (!slot || slot->GetComponent<ChatsListSlot>() == nullptr) {
    Services::Log()->Warning(slot ? "missing chats list slot component" : "missing chats list slot template", {},
                             &Host());
    return nullptr;
  }
  // The object starts inactive, so Setup can fill it before RefreshList decides whether it is
  // shown.
  return ResourceManager::InstantiateInactive(*slot, _slotsParent.Get()).GetComponent<ChatsListSlot>();
}

int ChatsListSlots::RefreshList(const ChatsListSlot::OnClickAction& onSlotClick, Filter shouldSlotBeEnabled) {
  auto* chats = FindService<IChatController>();
  std::set<std::string> keys;
  int position = 0;
  int shown = 0;
  for (const auto& config : chats->GetAllChats()) {
    keys.insert(config->Key());
    // Creates an empty entry for a new key. If no slot can be spawned the entry stays empty, and
    // the next refresh tries again.
    Ref<ChatsListSlot>& slot = _spawned[config->Key()];
    if (!slot) slot = Spawn(*config);
    if (!slot) continue;
    IChatTabController* controller = chats->GetControllerForTab(*config);
    slot->Setup(controller, config, onSlotClick);
    // Hidden slots take a position too, so the objects keep the order of the chats whatever the
    // filter shows.
    slot->Host().SetSiblingIndex(position++);
    const bool isEnabled = shouldSlotBeEnabled(controller, *config);
    slot->Host().SetActive(isEnabled);
    if (isEnabled) ++shown;
  }
  // The keys were collected before a chat could be skipped, so only chats that have left the
  // controller's list are removed here.
  std::erase_if(_spawned, [&](const auto& entry) {
    if (keys.contains(entry.first)) return false;
    if (entry.second) entry.second->Host().Destroy();
    return true;
  });
  // Counts the slots that passed the filter, which tells the panels whether to show their empty
  // state.
  return shown;
}

// The action must not lead to RefreshList, which changes the map that is being walked.
void ChatsListSlots::ExecuteOnEach(FunctionRef<void(ChatsListSlot& slot)> action, bool includeInactive) {
  for (const auto& [key, slot] : _spawned) {
    if (slot && (includeInactive || slot->Host().IsActive())) action(*slot);
  }
}

}  // namespace Zemlo
