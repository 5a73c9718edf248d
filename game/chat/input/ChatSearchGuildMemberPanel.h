/*
 * Declares a search for guild members in three levels: the panel holds a group for each initial,
 * and a group holds a slot for each member. The caller gives a text field and a callback in the
 * config, and gets the choice back through both.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/graphic/Label.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class TextInput;
}
namespace Halvik {
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildMember;
class UserAvatar;

// Either member may be left empty, and that part of the answer is then skipped.
struct ChatSearchGuildMemberPanelConfig : PanelConfig {
  Ref<TextInput> InputField;  // receives the name
  std::function<void(std::int64_t memberId)> OnMemberSelected;
};

// Shows one member. Setup has to run before the first click, because OnClick calls the stored
// callback directly.
class SearchGuildMemberSlot : public Component {
 public:
  using Member = std::shared_ptr<GuildMember>;
  using OnSelected = std::function<void(const Member& member)>;

  void Setup(const Member& member, OnSelected onClick);

 private:
  friend struct SearchGuildMemberSlotType;

  void OnClick();

  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  // May be unset, and the id is then not shown.
  Ref<TextSetter> _id;

  // Shares ownership, so the member outlives its removal from the guild's list.
  Member _member;
  OnSelected _onClick;
};

// The members whose names begin with one letter.
class SearchGuildMemberSlots : public Component {
 public:
  using Members = std::vector<SearchGuildMemberSlot::Member>;

  void Setup(const std::string& letter, const Members& members, const SearchGuildMemberSlot::OnSelected& onSelected);

 private:
  friend struct SearchGuildMemberSlotsType;

  Ref<Label> _label;
  Ref<Slots> _slots;
};

// Lets the player choose a member of the own guild to mention in a message.
class ChatSearchGuildMemberPanel : public ConfiguredPanel<ChatSearchGuildMemberPanelConfig> {
 protected:
  void Awake() override;

 private:
  friend struct ChatSearchGuildMemberPanelType;

  void OnSetup(const Config& config, int tabIndex) override;
  void Refresh();
  void TakeTypedName();
  void SelectFirst();
  // Returns an empty list while the guild or its members are not available.
  SearchGuildMemberSlots::Members FindMembers() const;
  void OnGuildMemberSelected(const SearchGuildMemberSlot::Member& member);

  Ref<Slots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<TextInput> _searchInputField;
};

}  // namespace Zemlo
