/*
 * Shows the guild's ranking with the player's own row lifted out of the list, then moves that row
 * from the old place to the new one. OnSetup stores both places and splits the player from the
 * other members, who become rows with two markers between them as gaps of changing height.
 * Enabling the toast starts the sequence that settles the list on the old place; the end of the
 * slide-in starts the one that moves the row and hides the toast. Both sequences work with the
 * positions and sibling indexes that OnSetup has stored.
 */
#include "engine/controls/ScrollView.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/toasts/LocalNotificationSlot.h"

// A toast that moves the player to a new place in the guild's level ranking.

namespace Zemlo {

// One member in the ranking.
class GuildRankingPositionSlot : public Component {
 public:
  // The numbers matter: Setup adds 1 to get the switch state, so Down (-1) becomes 0 and Up (1)
  // becomes 2.
  enum class Change { Down = -1, None = 0, Up = 1 };

  // The member may be null.
  void Setup(const GuildMember* member, std::int32_t position, Change change);

 private:
  friend struct GuildRankingPositionSlotType;

  Ref<TextSetter> _name;  // {0}: position, {1}: name
  Ref<TextSetter> _level;
  Ref<MultiSwitch> _isGuildMaster;
  Ref<UserAvatar> _userAvatar;
  Ref<MultiSwitch> _positionChangeState;  // 0: down, 1: unchanged, 2: up
};

TYPE(GuildRankingPositionSlot, Component) {
  Field("_name", &GuildRankingPositionSlot::_name);
  Field("_level", &GuildRankingPositionSlot::_level);
  Field("_isGuildMaster", &GuildRankingPositionSlot::_isGuildMaster);
  Field("_userAvatar", &GuildRankingPositionSlot::_userAvatar);
  Field("_positionChangeState", &GuildRankingPositionSlot::_positionChangeState);
}

void GuildRankingPositionSlot::Setup(const GuildMember* member, std::int32_t position, Change change) {
  const std::int64_t id = member == nullptr ? 0 : member->Id;
  // Without the check for 0, a null member would pass for the player whenever MyPlayerId() is 0 as
  // well.
  const bool isOwn = id != 0 && id == MyPlayerId();
  _name->SetText(position, member == nullptr ? "" : PlayerText(member->Name()));
  // The player's own level comes from the player's data, because the member list may still hold
  // the one from before a level-up.
  _level->SetText(isOwn ? Live().Player->Level.Value() : member == nullptr ? 0 : member->Level.Value());
  _isGuildMaster->SetState(member != nullptr && member->GuildMaster.Value());
  _userAvatar->Setup(UserAvatarConfig(id, /*showLevel=*/true, /*showOnline=*/false));
  _positionChangeState->SetState(static_cast<int>(change) + 1);
}

class GuildRankingPositionChangedNotificationSlot
    : public LocalNotificationSlot<NotificationSlotGuildRankingPositionChangedConfig> {
 protected:
  void OnSetup(const NotificationSlotGuildRankingPositionChangedConfig* config) override;
  void OnEnable() override { StartSequence(SettleOnOldPosition()); }
  // This replaces the timed hide of the base class, so MoveToNewPosition has to call Hide itself.
  // Otherwise the toast would stay and hold up the queue.
  void OnShown() override { StartSequence(MoveToNewPosition()); }

 private:
  friend struct GuildRankingPositionChangedNotificationSlotType;
  using Change = GuildRankingPositionSlot::Change;

  static constexpr float RowHeight = 65;

  // `gap` is the position that the list leaves free for the player.
  void ShowOthers(std::int32_t gap, bool marksMoved);
  void PlaceMarkers();
  void PutPlayerOnOldPosition();
  void CentreOn(const Ref<LayoutElement>& marker, bool instant);
  Sequence SettleOnOldPosition();
  Sequence MoveToNewPosition();

  Ref<GuildRankingPositionSlot> _playerSlot;
  Ref<LayoutElement> _oldPositionMarker;  // the markers keep room for the player among the rows
  Ref<LayoutElement> _newPositionMarker;
  Ref<ScrollView> _scroll;
  Ref<ScrollRectSnap> _snap;
  Ref<Slots> _slots;

  GuildMembers::Member _playerMember;
  GuildMembers::List _members;  // the others
  std::int32_t _oldPosition = 0;
  std::int32_t _newPosition = 0;
  std::int32_t _oldPositionSibling = 0;
  std::int32_t _newPositionSibling = 0;
};

TYPE(GuildRankingPositionChangedNotificationSlot, LocalNotificationSlotBase) {
  Field("_playerSlot", &GuildRankingPositionChangedNotificationSlot::_playerSlot);
  Field("_oldPositionMarker", &GuildRankingPositionChangedNotificationSlot::_oldPositionMarker);
  Field("_newPositionMarker", &GuildRankingPositionChangedNotificationSlot::_newPositionMarker);
  Field("_scroll", &GuildRankingPositionChangedNotificationSlot::_scroll);
  Field("_snap", &GuildRankingPositionChangedNotificationSlot::_snap);
  Field("_slots", &GuildRankingPositionChangedNotificationSlot::_slots).ListOf<GuildRankingPositionSlot>();
}

void GuildRankingPositionChangedNotificationSlot::OnSetup(
    const NotificationSlotGuildRankingPositionChangedConfig* config) {
  _oldPosition = config == nullptr ? 0 : config->OldPosition;
  _newPosition = config == nullptr ? 0 : config->NewPosition;
  const auto guild = FindMyGuild();
  _members = guild && guild->Members ? guild->Members->GetMembers(false) : GuildMembers::List();
  const auto own = std::ranges::find(_members, MyPlayerId(), &GuildMember::Id);
  // The member is copied out before the erase, which invalidates the iterator.
  _playerMember = own == _members.end() ? nullptr : *own;
  if (own != _members.end()) _members.erase(own);
  _playerSlot->Setup(_playerMember.get(), _oldPosition, Change::None);

  // The list's first child is no row, and the marker of the other position also takes an index.
  _oldPositionSibling = _oldPosition + (_oldPosition > _newPosition && _newPosition != 0 ? 1 : 0);
  // Moving from 5 to 3 gives index 6 for the old marker and 3 for the new one: child 0, rows 1 and
  // 2, the new marker, rows 3 and 4, the old marker. Moving from 3 to 5 gives 3 and 6.
  _newPositionSibling = _newPosition + (_newPosition > _oldPosition && _oldPosition != 0 ? 1 : 0);
  ShowOthers(_oldPosition, false);
  PlaceMarkers();
  PutPlayerOnOldPosition();
}

void GuildRankingPositionChangedNotificationSlot::ShowOthers(std::int32_t gap, bool marksMoved) {
  _slots->RebuildSlots<GuildRankingPositionSlot>(
      static_cast<int>(_members.size()), [&](GuildRankingPositionSlot& row, int index) {
        // Positions from the gap on are pushed down by one. With a gap at 3, the indexes 0, 1, 2
        // and 3 become positions 1, 2, 4 and 5.
        const std::int32_t position = index + 1 + (index + 1 >= gap ? 1 : 0);
        // Others are marked only when the player rises: from 5 to 3, the rows now at 4 and 5 have
        // each lost a place. After a drop the range is empty, so no row is marked.
        const bool isMoved = marksMoved && _newPosition <= position && position <= _oldPosition;
        row.Setup(_members[static_cast<std::size_t>(index)].get(), position, isMoved ? Change::Down : Change::None);
      });
}

void GuildRankingPositionChangedNotificationSlot::PlaceMarkers() {
  _oldPositionMarker->Host().SetSiblingIndex(_oldPositionSibling);
  _newPositionMarker->Host().SetSiblingIndex(_newPositionSibling);
}

void GuildRankingPositionChangedNotificationSlot::PutPlayerOnOldPosition() {
  // With the old marker open and the new one closed, the list has a single gap, and the player's
  // row is laid over it.
  _oldPositionMarker->SetPreferredHeight(RowHeight);
  _newPositionMarker->SetPreferredHeight(0);
  CentreOn(_oldPositionMarker, true);
  // A world position is needed because the row may still be a child of the new marker, where the
  // move of an earlier toast left it.
  _playerSlot->Host().Rect().SetWorldPosition(_oldPositionMarker->Host().Rect().WorldPosition());
}

void GuildRankingPositionChangedNotificationSlot::CentreOn(const Ref<LayoutElement>& marker, bool instant) {
  _snap->SnapVertical(ScrollRectExtensions::GetVerticalCenter(*_scroll, marker->Host()), instant);
}

// The rows of an earlier toast disappear from the list one frame later, and the layout follows.
Sequence GuildRankingPositionChangedNotificationSlot::SettleOnOldPosition() {
  // OnSetup has placed everything once already, but possibly among old rows. The first pass
  // corrects only the indexes, the second also the heights, scroll and player's row, and the last
  // leaves the indexes alone.
  co_await NextFrame();
  PlaceMarkers();
  co_await NextFrame();
  PlaceMarkers();
  PutPlayerOnOldPosition();
  co_await NextFrame();
  PutPlayerOnOldPosition();
}

Sequence GuildRankingPositionChangedNotificationSlot::MoveToNewPosition() {
  constexpr double secondsToRead = 2;
  constexpr float secondsToMakeRoom = 0.5f;
  constexpr float secondsToMove = 1;
  co_await Seconds(secondsToRead);
  // The rows are rebuilt around the new gap before the heights change, so their numbers and arrows
  // are already final while the player's row travels.
  ShowOthers(_newPosition, true);
  _playerSlot->Setup(_playerMember.get(), _newPosition, _newPosition < _oldPosition ? Change::Up : Change::Down);
  // The two heights add up to RowHeight, for example 20 and 45, so the list keeps its length while
  // one gap opens and the other closes.
  Tween::FromTo(this, 0.f, RowHeight, secondsToMakeRoom, [this](float height) {
    _newPositionMarker->SetPreferredHeight(height);
    _oldPositionMarker->SetPreferredHeight(RowHeight - height);
  });
  CentreOn(_newPositionMarker, false);
  // As a child of the marker, the row follows it while the list scrolls, and the tween only has to
  // bring the local Y to 0.
  _playerSlot->Host().SetParentInPlace(&_newPositionMarker->Host());
  Tween::PositionY(_playerSlot->Host(), 0, secondsToMove);
  co_await Seconds(secondsToMakeRoom);
  // The first snap aimed at a marker that was still closed. Now it has its full height, so its
  // centre has shifted.
  CentreOn(_newPositionMarker, false);
  // The move began 0.5 seconds ago, so 0.5 seconds of it remain, plus 2 to read the result. Hide
  // thus comes about 5 seconds after the slide-in.
  co_await Seconds(secondsToMove - secondsToMakeRoom + secondsToRead);
  Hide();
}

}  // namespace Zemlo
