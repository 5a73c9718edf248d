/*
 * Plays the player's move from an old place to a new one in the guild's member list. Setup takes
 * the places from the config, separates the player from the other members and builds the rows,
 * with two markers that hold room at both places. The player's own row is not among those rows; it
 * is positioned over a marker by world coordinates. When the panel is enabled, a sequence waits
 * for the layout, renumbers the rows, and then closes the old gap while the new one opens and the
 * player's row travels there. Disabling the panel stops the sequence and its tweens.
 */
#include "engine/controls/ScrollView.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/guilds/panels/view/GuildMemberSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildRankingPositionChangedPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Marks a row that has moved in the ranking.
class GuildMemberSlotPositionChangedSwitch : public Component {
 public:
  // The values are one less than the switch states, which is why Setup adds 1: Down is -1 and
  // gives state 0.
  enum class Change { Down = -1, None = 0, Up = 1 };

  void Setup(Change change) { _positionChangState->SetState(static_cast<int>(change) + 1); }

 private:
  friend struct GuildMemberSlotPositionChangedSwitchType;

  Ref<MultiSwitch> _positionChangState;  // 0: down, 1: unchanged, 2: up
};

TYPE(GuildMemberSlotPositionChangedSwitch, Component) {
  Field("_positionChangState", &GuildMemberSlotPositionChangedSwitch::_positionChangState);
}

// Moves the player to a new place among the guild's members, who are listed by level.
class GuildRankingPositionChangedPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GuildRankingPositionChangedPanelType;
  using Change = GuildMemberSlotPositionChangedSwitch::Change;

  static constexpr float RowHeight = 85;

  void ShowMember(GuildMemberSlot& slot, const GuildMembers::Member& member, std::int32_t position, Change change,
                  bool checkCap) const;
  RectTransform& PlayerRow() const { return _playerSlot->Host().Rect(); }
  void PlaceMarkers();
  void PutPlayerOnOldPosition();
  Sequence MoveToNewPosition();

  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
  Ref<GuildMemberSlot> _playerSlot;
  Ref<LayoutElement> _oldPositionMarker;  // the markers keep room for the player among the rows
  Ref<LayoutElement> _newPositionMarker;
  Ref<SceneObject> _scrollMarker;  // what the list scrolls to during the move
  Ref<ScrollView> _scroll;
  Ref<ScrollRectSnap> _snap;
  Ref<Slots> _slots;
  // The heading of the tutorial's members. Shown if the player was one of them.
  Ref<SceneObject> _promotedFromTutorialMarker;
  Ref<MultiSwitch> _promotedFromTutorialMarkerSwitch;

  std::shared_ptr<Guild> _guild;
  // Null if the player is not in the member list.
  GuildMembers::Member _playerMember;
  GuildMembers::List _members;  // the others
  // Places count from 1. Without a fitting config both are 0.
  std::int32_t _oldPosition = 0;
  std::int32_t _newPosition = 0;
  bool _promotedFromTutorial = false;
  // Child indices of the markers in the list, worked out in Setup and applied by PlaceMarkers.
  std::int32_t _oldPositionSibling = 0;
  std::int32_t _newPositionSibling = 0;
  // They outlive the sequence that starts them, so OnDisable has to kill them separately.
  std::vector<Tween> _tweeners;
  SequenceHandle _moving;
};

TYPE(GuildRankingPositionChangedPanel, GamePanel) {
  Field("_guildBanner", &GuildRankingPositionChangedPanel::_guildBanner);
  Field("_guildName", &GuildRankingPositionChangedPanel::_guildName);
  Field("_playerSlot", &GuildRankingPositionChangedPanel::_playerSlot).With<GuildMemberSlotPositionChangedSwitch>();
  Field("_oldPositionMarker", &GuildRankingPositionChangedPanel::_oldPositionMarker);
  Field("_newPositionMarker", &GuildRankingPositionChangedPanel::_newPositionMarker);
  Field("_scrollMarker", &GuildRankingPositionChangedPanel::_scrollMarker);
  Field("_scroll", &GuildRankingPositionChangedPanel::_scroll);
  Field("_snap", &GuildRankingPositionChangedPanel::_snap);
  Field("_slots", &GuildRankingPositionChangedPanel::_slots).ListOf<GuildMemberSlot>();
  Field("_promotedFromTutorialMarker", &GuildRankingPositionChangedPanel::_promotedFromTutorialMarker);
  Field("_promotedFromTutorialMarkerSwitch", &GuildRankingPositionChangedPanel::_promotedFromTutorialMarkerSwitch);
}

void GuildRankingPositionChangedPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const GuildRankingPositionChangedPanelConfig*>(config.get());
  _oldPosition = own != nullptr ? own->OldPlace : 0;
  _newPosition = own != nullptr ? own->NewPlace : 0;
  _promotedFromTutorial = own != nullptr && own->PromotedFromTutorial;

  _guild = FindMyGuild();
  _guildName->SetText(_guild ? _guild->Name.Value() : "");
  _guildBanner->Setup(_guild ? _guild->Banner.get() : nullptr);
  _members = _guild && _guild->Members ? _guild->Members->GetMembers(/*botsAtTheEnd=*/false) : GuildMembers::List();
  const auto me = std::ranges::find(_members, MyPlayerId(), &GuildMember::Id);
  // Copied before the erase below, which invalidates the iterator. From then on the indices of
  // _members skip the player.
  _playerMember = me != _members.end() ? *me : nullptr;
  if (me != _members.end()) _members.erase(me);
  ShowMember(*_playerSlot, _playerMember, _oldPosition, Change::None, /*checkCap=*/true);

  // The marker of the other position also takes an index.
  _oldPositionSibling = _oldPosition + (_oldPosition >= _newPosition && _newPosition != 0 ? 1 : 0);
  // The heading is child 0, so a place equals a child index until the other marker stands above
  // and adds one. From place 5 to 2 the new marker gets 2 and the old one 5 + 1 = 6, with three
  // members between them. From 2 to 5 the old marker gets 2 and the new one 6. A place of 0 adds
  // nothing to the other marker.
  _newPositionSibling = _newPosition + (_oldPosition < _newPosition && _oldPosition != 0 ? 1 : 0);
  _promotedFromTutorialMarkerSwitch->SetState(_promotedFromTutorial);
  _slots->RebuildSlots<GuildMemberSlot>(static_cast<int>(_members.size()), [this](GuildMemberSlot& slot, int index) {
    ShowMember(slot, _members[static_cast<std::size_t>(index)], index + 1, Change::None, /*checkCap=*/true);
  });
  // The previous move ends by switching this marker off.
  _oldPositionMarker->Host().SetActive(true);
  // Comes after the rows are built, because the child indices count them.
  PlaceMarkers();
  PutPlayerOnOldPosition();
}

void GuildRankingPositionChangedPanel::ShowMember(GuildMemberSlot& slot, const GuildMembers::Member& member,
                                                  std::int32_t position, Change change, bool checkCap) const {
  slot.Setup({.Guild = _guild, .GuildMember = member, .No = position, .CheckCap = checkCap});
  // Rows without the switch component simply show no mark.
  if (auto* mark = slot.Host().GetComponent<GuildMemberSlotPositionChangedSwitch>()) mark->Setup(change);
}

// The list's first child is the heading. After a promotion it stands between the player and the tutorial's members, if
// any.
void GuildRankingPositionChangedPanel::PlaceMarkers() {
  // Puts the heading back at the top first. The marker indices assume it there, and an earlier
  // call may have moved it down.
  _promotedFromTutorialMarker->SetSiblingIndex(0);
  _oldPositionMarker->Host().SetSiblingIndex(_oldPositionSibling);
  _newPositionMarker->Host().SetSiblingIndex(_newPositionSibling);
  if (!_promotedFromTutorial) return;
  // Taking the heading away from the top shifts the marker up by one, so the heading lands right
  // below it. With the marker at 2, the marker ends at 1 and the heading at 2.
  _promotedFromTutorialMarker->SetSiblingIndex(_newPositionMarker->Host().SiblingIndex());
  // The list leaves the player out, so for place 2 the member below has index 1. The max keeps
  // place 0 from turning into a huge unsigned index. If the player is last, the index equals the
  // size and the heading stays hidden.
  const auto next = static_cast<std::size_t>(std::max(_newPosition, 1) - 1);  // the member below the player
  _promotedFromTutorialMarkerSwitch->SetState(next < _members.size() && _members[next]->IsTutorialUser.Value());
}

void GuildRankingPositionChangedPanel::PutPlayerOnOldPosition() {
  _oldPositionMarker->SetPreferredHeight(RowHeight);
  _newPositionMarker->SetPreferredHeight(0);
  // Scrolls before the row is placed, since scrolling changes the marker's world position.
  _snap->SnapVertical(ScrollRectExtensions::GetVerticalCenter(*_scroll, _oldPositionMarker->Host()), /*instant=*/true);
  PlayerRow().SetWorldPosition(_oldPositionMarker->Host().Rect().WorldPosition());
}

void GuildRankingPositionChangedPanel::OnEnable() {
  // Ends a move still under way, so that two sequences never drive the same markers.
  StopSequence(_moving);
  _moving = StartSequence(MoveToNewPosition());
}

void GuildRankingPositionChangedPanel::OnDisable() {
  StopSequence(_moving);
  // The sequence is stopped first so that it cannot add tweens after this. The exchange leaves the
  // list empty for the next move.
  for (const Tween& tween : std::exchange(_tweeners, {})) tween.Kill();
}

Sequence GuildRankingPositionChangedPanel::MoveToNewPosition() {
  constexpr float secondsToMakeRoom = 0.5f;
  constexpr float secondsToMove = 1;
  // The layout needs two frames.
  for (int frame = 0; frame < 2; ++frame) {
    // Repeated in each frame, because the marker's position can still change while the layout
    // settles.
    PlaceMarkers();
    PutPlayerOnOldPosition();
    co_await NextFrame();
  }
  PutPlayerOnOldPosition();

  _slots->RebuildSlots<GuildMemberSlot>(static_cast<int>(_members.size()), [this](GuildMemberSlot& slot, int index) {
    // Members from the new place on make way for the player. With new place 2, index 0 keeps place
    // 1 and index 1 gets 2 + 1 = 3.
    const std::int32_t position = index + 1 + (index + 1 >= _newPosition ? 1 : 0);
    // The members the player has overtaken. From 5 to 2 these are the ones now at 3, 4 and 5. When
    // the player drops, the range is empty and no row is marked.
    const bool isPassed = _newPosition <= position && position <= _oldPosition;
    ShowMember(slot, _members[static_cast<std::size_t>(index)], position, isPassed ? Change::Down : Change::None,
               /*checkCap=*/false);
  });
  // A smaller number is a better place. A promotion counts as a rise whatever the numbers say.
  ShowMember(*_playerSlot, _playerMember, _newPosition,
             _promotedFromTutorial || _newPosition < _oldPosition ? Change::Up : Change::Down, /*checkCap=*/true);

  // The two heights add up to RowHeight at every step, for example 20 and 65, so the length of the
  // list does not jump.
  _tweeners.push_back(Tween::FromTo(this, 0.f, RowHeight, secondsToMakeRoom, [this](float height) {
    _newPositionMarker->SetPreferredHeight(height);
    _oldPositionMarker->SetPreferredHeight(RowHeight - height);
  }));
  _snap->SnapVertical(ScrollRectExtensions::GetVerticalCenter(*_scroll, *_scrollMarker), /*instant=*/false);
  // The list moves as well.
  const Vector2 distance = PlayerRow().WorldPosition() - _newPositionMarker->Host().Rect().WorldPosition();
  // The share falls from 1 to 0: the row starts where it is now, is half the distance away at 0.5
  // and ends on the marker. The marker's position is read anew at each step because it moves too.
  _tweeners.push_back(Tween::FromTo(this, 1.f, 0.f, secondsToMove, [this, distance](float share) {
    PlayerRow().SetWorldPosition(_newPositionMarker->Host().Rect().WorldPosition() + distance * share);
  }));
  // Waits until the old gap has closed before its marker goes. The player's row is then still on
  // its way, as its tween takes twice as long.
  co_await Seconds(secondsToMakeRoom);
  _oldPositionMarker->Host().SetActive(false);
}

}  // namespace Zemlo
