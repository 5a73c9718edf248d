/*
 * Lists the guild's members under the initials of their names and narrows the list while the
 * player types. Each change of the search text runs Refresh, which takes the sorted matches from
 * FindMembers, groups them and rebuilds two nested levels of slots. The callback for a choice is
 * handed down through both levels, and a tap brings the member back to OnGuildMemberSelected.
 * Submitting the search ends there too.
 */
#include "game/chat/input/ChatSearchGuildMemberPanel.h"

#include "engine/base/Type.h"
#include "engine/controls/TextInput.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/util/Culture.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(SearchGuildMemberSlot, Component) {
  Field("_avatar", &SearchGuildMemberSlot::_avatar);
  Field("_name", &SearchGuildMemberSlot::_name);
  Field("_id", &SearchGuildMemberSlot::_id).Optional();
  Handler("OnClick", &SearchGuildMemberSlot::OnClick);
}
TYPE(SearchGuildMemberSlots, Component) {
  Field("_label", &SearchGuildMemberSlots::_label);
  Field("_slots", &SearchGuildMemberSlots::_slots).ListOf<SearchGuildMemberSlot>();
}
TYPE(ChatSearchGuildMemberPanel, GamePanel) {
  Field("_slots", &ChatSearchGuildMemberPanel::_slots).ListOf<SearchGuildMemberSlots>();
  Field("_listState", &ChatSearchGuildMemberPanel::_listState);
  Field("_searchInputField", &ChatSearchGuildMemberPanel::_searchInputField);
}
static const SwitchStates chatSearchGuildMemberPanelListState(typeid(ChatSearchGuildMemberPanel), "_listState",
                                                              StatesOf<ListState>());

void SearchGuildMemberSlot::Setup(const Member& member, OnSelected onClick) {
  _member = member;
  _onClick = std::move(onClick);
  _avatar->Setup(UserAvatarConfig(member->Id, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  if (_id) _id->SetText(member->Id);
  _name->SetText(PlayerText(member->Name()));
}

void SearchGuildMemberSlot::OnClick() {
  _onClick(_member);
}

void SearchGuildMemberSlots::Setup(const std::string& letter, const Members& members,
                                   const SearchGuildMemberSlot::OnSelected& onSelected) {
  _label->SetText(PlayerText(letter));
  // Each slot takes its own copy of the callback, so the reference need not outlive this call.
  _slots->RebuildSlots<SearchGuildMemberSlot>(
      members, [&](SearchGuildMemberSlot& slot, const auto& member) { slot.Setup(member, onSelected); });
}

void ChatSearchGuildMemberPanel::Awake() {
  ConfiguredPanel::Awake();
  _searchInputField->ValueChanged.Add(this, &ChatSearchGuildMemberPanel::Refresh);
  _searchInputField->Focused.Add(this, &ChatSearchGuildMemberPanel::TakeTypedName);
  _searchInputField->Submitted.Add(this, &ChatSearchGuildMemberPanel::SelectFirst);
}

void ChatSearchGuildMemberPanel::OnSetup(const Config& /*config*/, int /*tabIndex*/) {
  Refresh();
}

// Moves what the player wrote after the at sign, while this panel was opening, to the search.
void ChatSearchGuildMemberPanel::TakeTypedName() {
  const Ref<TextInput> chat = CurrentConfig().InputField;
  if (!chat) return;
  // Stops the chat's field from taking further keys before its text is split.
  chat->DeactivateInputField();
  const std::string text = chat->Text();
  // Without an at sign, rfind returns npos, and adding 1 wraps it to 0. In "hi @bo" the sign is at
  // 3 and end is 4, so the chat keeps "hi @" and the search gets "bo".
  const std::size_t end = text.rfind('@') + 1;
  if (end == 0 || end == text.size()) return;
  chat->SetText(text.substr(0, end));
  _searchInputField->SetText(text.substr(end));
  _searchInputField->MoveCaretToEnd();
}

void ChatSearchGuildMemberPanel::SelectFirst() {
  const SearchGuildMemberSlots::Members found = FindMembers();
  // An empty search selects nobody. Otherwise the first match in sorted order is taken, which is
  // also the first one on display.
  if (!_searchInputField->Text().empty() && !found.empty()) OnGuildMemberSelected(found.front());
}

// The other members, without bots, whose names begin with the search text.
SearchGuildMemberSlots::Members ChatSearchGuildMemberPanel::FindMembers() const {
  SearchGuildMemberSlots::Members found;
  const auto guild = FindMyGuild();
  if (!guild || !guild->Members) return found;
  const std::string& search = _searchInputField->Text();
  for (const auto& member : guild->Members->GetMembers(false)) {
    // Negative ids are left out together with the player's own.
    if (member->Id < 0 || member->Id == MyPlayerId()) continue;
    const std::string name = member->Name();
    // A member without a name is listed whatever the search text is.
    if (name.empty() || Culture::StartsWithIgnoringCase(name, search)) found.push_back(member);
  }
  // Members whose names compare equal keep the order in which the guild gives them.
  std::ranges::stable_sort(
      found, [](const auto& one, const auto& other) { return Culture::Compare(one->Name(), other->Name()) < 0; });
  return found;
}

void ChatSearchGuildMemberPanel::Refresh() {
  struct Group {
    std::string Letter;
    SearchGuildMemberSlots::Members Members;
  };
  std::vector<Group> groups;
  for (const auto& member : FindMembers()) {
    const std::string letter = Culture::Initial(member->Name());
    // Looks through all groups and not just the last, so a letter gets one group even if the sort
    // order puts other initials in between. Anna, Ben and Bob give A with one member and B with
    // two.
    auto group = std::ranges::find(groups, letter, &Group::Letter);
    // Adding a group may move the others in memory, so the iterator is taken anew from insert.
    if (group == groups.end()) group = groups.insert(groups.end(), {letter, {}});
    group->Members.push_back(member);
  }
  const auto onSelected = [this](const SearchGuildMemberSlot::Member& member) { OnGuildMemberSelected(member); };
  _slots->RebuildSlots<SearchGuildMemberSlots>(groups, [&](SearchGuildMemberSlots& slot, const auto& group) {
    slot.Setup(group.Letter, group.Members, onSelected);
  });
  _listState->SetState(groups.empty() ? ListState::Empty : ListState::Rows);
}

void ChatSearchGuildMemberPanel::OnGuildMemberSelected(const SearchGuildMemberSlot::Member& member) {
  // A copy, so the field and the callback stay at hand whatever the calls below do to the panel.
  const Config config = CurrentConfig();
  if (config.InputField) {
    // The text normally ends with the at sign here, so "hi @" becomes "hi @Bob " with a space to
    // write on.
    config.InputField->SetText(config.InputField->Text() + member->Name() + " ");
    config.InputField->ActivateInputField();  // with the caret at the end
  }
  // Must follow the change of the text. ChatMentions looks for the name in the text and would
  // otherwise drop the new id at once.
  if (config.OnMemberSelected) config.OnMemberSelected(member->Id);
  Close();
}

}  // namespace Zemlo
