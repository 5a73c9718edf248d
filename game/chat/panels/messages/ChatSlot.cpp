/*
 * Shows a written or shared chat message and handles what the player can do with it: copy,
 * translate, send again, open the shared battle and, in MyChatSlot, pin. Setup runs for new
 * messages and also for changes to the shown one; it refreshes what can change each time, and
 * resets the menu and the type-specific parts only if the message is a different one. Actions read
 * the entry at the moment of the click and hand the work to ChatActions or the outbox. Later
 * events redraw only the parts that depend on them.
 */
#include "game/chat/panels/messages/ChatSlot.h"

#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/Pointer.h"
#include "engine/draw/Window.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/battle/CountryTeams.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/battle/Team.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/overlays/Refusal.h"

namespace Zemlo {

// Optional fields may be unbound, because different row layouts share this class. Code that uses
// them has to test them or go through SetStateSafe.
TYPE(ChatSlot, ChatSlotBase) {
  Field("_sender", &ChatSlot::_sender);
  Field("_messageTypeSwitch", &ChatSlot::_messageTypeSwitch).Optional();
  Field("_messageSourceSwitch", &ChatSlot::_messageSourceSwitch).Optional();
  Field("_followUpSwitch", &ChatSlot::_followUpSwitch).Optional();
  Field("_failedSwitch", &ChatSlot::_failedSwitch).Optional();
  Field("_avatar", &ChatSlot::_avatar);
  Field("_copyMenuSwitch", &ChatSlot::_copyMenuSwitch).Optional();
  Field("_considerOnlyNormalMessagesAsMyPlayerMessages", &ChatSlot::_considerOnlyNormalMessagesAsMyPlayerMessages);
  Field("_critInfo", &ChatSlot::_critInfo).Optional();
  Field("_critGuildBanner", &ChatSlot::_critGuildBanner).Optional();
  Field("_shields", &ChatSlot::_shields);
  Field("_lineInfo", &ChatSlot::_lineInfo).Optional();
  Field("_lineGuildBanner", &ChatSlot::_lineGuildBanner).Optional();
  Field("_canBeTranslatedSwitch", &ChatSlot::_canBeTranslatedSwitch).Optional();
  Field("_isTranslatedSwitch", &ChatSlot::_isTranslatedSwitch).Optional();
  Field("_translateButton", &ChatSlot::_translateButton).Optional();
  Field("_translatedMessage", &ChatSlot::_translatedMessage).Optional();
  Handler("GoTo", &ChatSlot::GoTo);
  Handler("CopyMessageToClipboard", &ChatSlot::CopyMessageToClipboard);
  Handler("OpenCopyMenu", &ChatSlot::OpenCopyMenu);
  Handler("Translate", &ChatSlot::Translate);
  Handler("SendAgain", &ChatSlot::SendAgain);
}
static const SwitchStates chatSlotMessageSourceSwitch(typeid(ChatSlot), "_messageSourceSwitch",
                                                      StatesOf<ChatSlot::MessageSource>());
static const SwitchStates chatSlotMessageTypeSwitch(typeid(ChatSlot), "_messageTypeSwitch",
                                                    StatesOf<ChatMessageType>());
TYPE(MyChatSlot, ChatSlot) {
  Field("_pinButtonRect", &MyChatSlot::_pinButtonRect).Optional();
  Field("_pinStateSwitch", &MyChatSlot::_pinStateSwitch);
  Field("_pinButtons", &MyChatSlot::_pinButtons);
  Handler("PinMessage", &MyChatSlot::PinMessage);
  Handler("UnpinMessage", &MyChatSlot::UnpinMessage);
}
TYPE(ChatMessageText, LinkOpener) {
  Event("onClick", &ChatMessageText::_onClick);
}

namespace {

// Looks only at lead bytes. Continuation bytes in UTF-8 lie between 80 and BF, so they cannot
// match by accident.
bool HasArabicLetter(std::string_view text) {
  // U+0600 to U+06FF are encoded as D8 80 to DB BF.
  return std::ranges::any_of(text, [](char c) {
    // Where char is signed, the byte D8 would read as -40 and the comparison would fail without
    // the cast.
    const auto byte = static_cast<unsigned char>(c);
    return byte >= 0xD8 && byte <= 0xDB;
  });
}

// The alignment is judged by the plain text and not by the markup, which may contain more than
// what the sender wrote. One Arabic letter is enough to align the whole text to the right.
void ShowAligned(Label& label, const std::string& text, std::string markup) {
  label.SetAlign(HasArabicLetter(text) ? TextAlign::Right : TextAlign::Left);
  label.SetText(std::move(markup));
}

// The timestamp identifies the message in the request, so a row that is reused for another message
// does not inherit its state.
bool IsActionUnderWay(ChatActions::MessageAction action, const ChatEntry* message) {
  return message != nullptr && GameServices::Game()->ChatActions->IsUnderWay(action, message->TimestampNano);
}

}  // namespace

void ChatSlot::Setup(const ConfigPtr& config) {
  const auto before = Entry();
  // The menu stays open until the translation that was chosen there has arrived.
  const bool isSame = before && config && config->Entry && before->TimestampNano == config->Entry->TimestampNano &&
                      before->Type.Value() == config->Entry->Type.Value() && Config()->Outgoing == config->Outgoing &&
                      IsTranslated() == (config->TranslatedChatEntry != nullptr);
  // Replaces the config, so the comparison with the previous message has to be finished before
  // this call.
  ChatSlotBase::Setup(config);
  ShowSender();
  SetupMessage();
  const auto& entry = Entry();
  const std::int64_t sender = entry ? entry->SenderId.Value() : 0;
  const ChatMessageType type = entry ? entry->Type.Value() : ChatMessageType::Normal;
  SetStateSafe(_isTranslatedSwitch, IsTranslated());
  // Offered only for what others wrote; the player's own messages, special messages and shares are
  // left out.
  SetStateSafe(_canBeTranslatedSwitch, entry && sender != MyPlayerId() && type != ChatMessageType::Special &&
                                           type != ChatMessageType::LineInfo && type != ChatMessageType::CritInfo);
  if (_translateButton) {
    // Disabled while the request runs, so that a message is not sent for translation twice.
    _translateButton->SetInteractable(!IsActionUnderWay(ChatActions::MessageAction::Translate, entry.get()));
  }
  SetStateSafe(_followUpSwitch, config && config->IsFollowUp);
  // Set before the early return below, because an outgoing message can fail while the row keeps
  // showing it.
  SetStateSafe(_failedSwitch, config && config->Outgoing && config->Outgoing->HasFailed);
  _avatar->Setup(UserAvatarConfig(sender, /*showLevel=*/false, /*showOnline=*/true));
  // Everything from here on depends on what isSame compares, or would close an open menu. A row
  // that had no entry before is never the same, so it gets the full setup.
  if (isSame) return;

  HideMenus();
  SetStateSafe(_messageTypeSwitch, type);
  SetStateSafe(_messageSourceSwitch, GetMessageSource(type, sender));
  // These two types occur only with an entry, as an empty row counts as Normal. ShowLine and
  // ShowCrit rely on that and dereference it unchecked.
  if (type == ChatMessageType::LineInfo) ShowLine();
  if (type == ChatMessageType::CritInfo) ShowCrit();
  UpdateTime();
}

namespace {

// For slots that have no card for shares, such as the preview on the home screen.
std::string DescribeShare(const ChatEntry& entry) {
  if (entry.Type.Value() == ChatMessageType::CritInfo)
    return ClientStringsExt::Translate("CHAT_ATTACKED_PLAYER", PlayerText(entry.GetCritShareInfoMessage().SharedName));
  if (entry.Type.Value() != ChatMessageType::LineInfo) return {};
  // Lines are counted from 0 but shown from 1: index 3 gives "IV".
  const auto line = static_cast<std::uint32_t>(entry.GetLineShareInfoMessage().LineIndex + 1);
  return ClientStringsExt::Translate("CHAT_MARKED_LINE", RomanNumerals::ToRoman(line));
}

}  // namespace

ChatSlot::MessageSource ChatSlot::GetMessageSource(ChatMessageType type, std::int64_t senderId) const {
  // Comes before the sender check, so a message to all members has this source even when the
  // player wrote it.
  if (type == ChatMessageType::GmAll || type == ChatMessageType::DeputyAll) return MessageSource::SpecialGuildMember;
  if (senderId != MyPlayerId()) return MessageSource::OtherPlayer;
  const bool isMine = type == ChatMessageType::Normal || type == ChatMessageType::CollectibleRequest ||
                      _considerOnlyNormalMessagesAsMyPlayerMessages;
  return isMine ? MessageSource::MyPlayer : MessageSource::OtherPlayer;
}

void ChatSlot::ShowSender() {
  const auto& players = GameServices::Game()->PlayersCache;
  _sender->SetText(Entry() ? players->GetPlayerName(Entry()->SenderId.Value()) : std::string());
}

void ChatSlot::SetupMessage() {
  const std::string text = Entry() ? Entry()->Message.Value() : std::string();
  const std::string share = Entry() ? DescribeShare(*Entry()) : std::string();
  // A share's description takes the place of the message. It is empty for other types, and then
  // the written text is shown.
  ShowAligned(*_message, text, share.empty() ? FormatText(text) : share);
  if (!_translatedMessage) return;
  // Without a translation the label is cleared, so that a reused row does not keep the previous
  // one.
  const std::string translation = IsTranslated() ? Config()->TranslatedChatEntry->Message.Value() : std::string();
  ShowAligned(*_translatedMessage, translation, FormatText(translation));
}

void ChatSlot::ShowLine() {
  const ChatEntry::LineShare line = Entry()->GetLineShareInfoMessage();
  ShowBanner(_lineGuildBanner, line.OtherGuildId);
  if (_lineInfo) _lineInfo->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(line.LineIndex + 1)));
}

void ChatSlot::ShowCrit() {
  const ChatEntry::CritShare crit = Entry()->GetCritShareInfoMessage();
  ShowBanner(_critGuildBanner, crit.OtherGuildId);
  if (_critInfo) _critInfo->SetText(PlayerText(crit.SharedName));
  for (std::size_t index = 0; index < _shields.size(); ++index) {
    // Lights the shields from the first on: with a count of 2, those at index 0 and 1 are on and
    // the rest are off.
    SetStateSafe(_shields[index], static_cast<std::int32_t>(index) < crit.ShieldsCount);
  }
}

void ChatSlot::ShowBanner(const Ref<Abstracts::GuildBanner>& banner, std::int64_t otherGuildId) const {
  if (!banner) return;
  // The same field holds a country's id in the national tournament chat and a guild's id
  // elsewhere, so the chat's config type decides how to read it.
  const bool isCountry = dynamic_cast<const NationalTournamentChatConfig*>(Config()->Config.get()) != nullptr;
  const Team rival = isCountry ? Team::OfCountry(CountryTeams::CodeOf(otherGuildId)) : Team::OfGuild(otherGuildId);
  banner->Setup(*rival.Banner);
}

// Actions.

void ChatSlot::GoTo() {
  const auto& entry = Entry();
  if (!entry) return;
  const ChatMessageType type = entry->Type.Value();
  // Other types do not refer to a battle.
  if (type != ChatMessageType::LineInfo && type != ChatMessageType::CritInfo) return;
  // Only the battle and the line are needed, so a crit share is reduced to the LineShare part it
  // has in common with a line share.
  const ChatEntry::LineShare line =
      type == ChatMessageType::LineInfo ? entry->GetLineShareInfoMessage() : entry->GetCritShareInfoMessage();
  const auto battle = GetOrDefault(Live().BattleLog, line.BattleId);
  if (!battle) ShowRefusal("T_BATTLE_OVER");
  GameServices::BattleLogic()->OpenBattlePanel(battle, line.LineIndex);
}

void ChatSlot::CopyMessageToClipboard() {
  Window* window = Screen::CurrentWindow();
  // Copies the message as it was sent, without the formatting or the translation.
  if (window != nullptr) window->SetClipboard(Entry() ? Entry()->Message.Value() : std::string());
  HideMenus();
}

void ChatSlot::HideMenus() {
  SetStateSafe(_copyMenuSwitch, false);
}

void ChatSlot::OpenCopyMenu() {
  // An empty row counts as Special, which keeps its menu closed.
  const ChatMessageType type = Entry() ? Entry()->Type.Value() : ChatMessageType::Special;
  const bool isWritten =
      type == ChatMessageType::Normal || type == ChatMessageType::GmAll || type == ChatMessageType::DeputyAll;
  if (!isWritten || !_copyMenuSwitch) return;
  // Has to be read before the loop: this row is among its own siblings, so the loop closes its
  // menu too. Without the saved state a second click would open the menu again instead of closing
  // it.
  const bool wasOpen = _copyMenuSwitch->State() == 1;
  for (const auto& sibling : Host().Parent()->Children()) {
    if (auto* slot = sibling->GetComponent<ChatSlotBase>()) slot->HideMenus();
  }
  _copyMenuSwitch->SetState(!wasOpen);
}

void ChatSlot::Translate() {
  if (!Entry()) return;
  // The translation belongs to the tab that the message is shown in, so its controller goes along
  // with the request.
  auto* tab = FindService<IChatController>()->GetControllerForTab(*Config()->Config);
  GameServices::Game()->ChatActions->TranslateGuildChat(TimestampNano(), tab);
}

void ChatSlot::SendAgain() {
  // Only a message that still has its outgoing record can be sent again.
  if (Config() && Config()->Outgoing) FindService<ChatOutbox>()->SendAgain(Config()->Outgoing);
}

// Updates.

void ChatSlot::OnEvent(LocalizationChangedEvent&) {
  UpdateTime();
  // The description of a share is a translated phrase, so the message has to be built anew along
  // with the time.
  SetupMessage();
}

void ChatSlot::OnEvent(Player&) {
  ShowSender();
}

// Pinning.

void MyChatSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  SetStateSafe(_pinStateSwitch, GetPinState());
  // Pinning and unpinning share this state, so all the buttons are blocked until the request for
  // this message ends.
  const bool isUnderWay = IsActionUnderWay(ChatActions::MessageAction::Pin, Entry().get());
  for (const Ref<Button>& button : _pinButtons) button->SetInteractable(!isUnderWay);
}

std::optional<Vector2> MyChatSlot::GetGmPinButtonPosition() const {
  // Empty if the layout has no pin button, so callers must be ready for no position.
  return _pinButtonRect ? std::optional(_pinButtonRect->Rect().WorldPosition()) : std::nullopt;
}

// Deputies may write to all members, but not pin.
MyChatSlot::PinState MyChatSlot::GetPinState() const {
  const Root& root = Live();
  const auto& entry = Entry();
  // Needs a guild master and a message to all members that is no longer outgoing. Evaluation stops
  // at the first failure, so the entry is tested before its type is read.
  const bool canPin = root.Player && root.Player->AmIGuildMaster(root.Guilds.get()) && entry &&
                      entry->Type.Value() == ChatMessageType::GmAll && !Config()->Outgoing;
  if (!canPin) return PinState::Unavailable;
  const auto pinned = root.ChatPinnedMessage ? root.ChatPinnedMessage->Get() : nullptr;
  // The timestamps are compared rather than the entries, since the pinned message is held
  // separately from the chat row.
  const bool isPinned = pinned && pinned->TimestampNano == entry->TimestampNano;
  return isPinned ? PinState::CanBeUnpinned : PinState::CanBePinned;
}

void MyChatSlot::Pin(PinState required) {
  // The state is worked out again at the click, because rank or pinned message may have changed
  // since Setup. A button that no longer fits then does nothing.
  if (GetPinState() != required) return;
  GameServices::Game()->ChatActions->PinMessage(TimestampNano(), required == PinState::CanBePinned);
}

void ChatMessageText::OnPointerClick(Pointer& pointer) {
  const auto* label = Host().GetComponent<Label>();
  // A click on a link goes to LinkOpener alone. Anywhere else, or without a label, it raises
  // onClick, so one click never does both.
  if (label != nullptr && label->LinkAt(pointer.Position)) {
    LinkOpener::OnPointerClick(pointer);
  } else {
    _onClick.Invoke();
  }
}

}  // namespace Zemlo
