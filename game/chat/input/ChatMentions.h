#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Zemlo {

class ChatInputField;

// Opens the member search when the player types "@" into the chat's text field, and remembers who is mentioned in the
// message. Put it next to the field.
class ChatMentions : public Component {
 public:
  // Returns the mentioned players for the message being sent, and starts anew.
  std::vector<std::int64_t> TakeMembersToMention();

 protected:
  void Awake() override;

 private:
  friend struct ChatMentionsType;

  void OnValueChanged(const std::string& value);
  void OnMemberToMentionSelected(std::int64_t memberId);

  Ref<ChatInputField> _inputField;

  std::string _currentValue;
  char _previousChar = ' ';
  std::vector<std::int64_t> _membersToMention;
};

}  // namespace Zemlo
