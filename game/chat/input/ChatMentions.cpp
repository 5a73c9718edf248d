/*
 * Watches the chat's text for a newly typed at sign and opens the member search for it. The panel
 * writes the chosen name into the text and then reports the id, which is collected here until the
 * message is sent.
 */
#include "game/chat/input/ChatMentions.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/chat/input/ChatInputField.h"
#include "game/chat/input/ChatSearchGuildMemberPanel.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(ChatMentions, Component) {
  Field("_inputField", &ChatMentions::_inputField).OrOnSameObject();
}

void ChatMentions::Awake() {
  if (!_inputField) _inputField = Host().GetComponent<ChatInputField>();
  _inputField->ValueChanged.Add(this, &ChatMentions::OnValueChanged);
}

void ChatMentions::OnValueChanged(const std::string& value) {
  const bool isLonger = value.size() > _currentValue.size();
  // Only growth at the end counts as typing. From "hi " to "hi @" gives the at sign, while from
  // "ab" to "a@b" gives a space and opens nothing.
  const char typed = isLonger && value.starts_with(_currentValue) ? value.back() : ' ';
  const char previous = std::exchange(_previousChar, typed);
  _currentValue = value;
  if (value.empty()) _membersToMention.clear();
  // A second at sign right after the first does not open the panel again.
  if (typed != '@' || previous == '@') return;
  auto config = std::make_shared<ChatSearchGuildMemberPanelConfig>();
  config->InputField = _inputField;
  config->OnMemberSelected = WhileAlive(this, [this](std::int64_t id) { OnMemberToMentionSelected(id); });
  PanelsManager::Show(PanelType::ChatSearchGuildMember, std::move(config));
}

// Also drops the members whose names the player has removed from the text since.
void ChatMentions::OnMemberToMentionSelected(std::int64_t memberId) {
  _membersToMention.push_back(memberId);
  const Root& root = Live();
  const auto guild = GetOrDefault(root.Guilds, MyGuildId());
  if (!guild || !guild->Members) return;
  // The name just chosen is already in the text at this point. An id that the guild no longer
  // knows is kept, as there is no name to look for.
  std::erase_if(_membersToMention, [&](std::int64_t id) {
    const auto member = guild->Members->GetMember(id);
    return member && _inputField->Text().find(member->Name()) == std::string::npos;
  });
}

std::vector<std::int64_t> ChatMentions::TakeMembersToMention() {
  return std::exchange(_membersToMention, {});
}

}  // namespace Zemlo
