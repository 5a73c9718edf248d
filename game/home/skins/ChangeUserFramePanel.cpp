/*
 * Lists the avatar frames and equips the one the player chooses. Refresh rebuilds the slots, marks
 * the current frame and gives each slot a callback. A choice goes through the slot's OnSelected to
 * EquipFrame, which hands it to SkinsLogic and keeps _isLoading set until that has finished.
 * OpenFrameChange remembers the hero id it was last sent and opens the panel only if that is the
 * player's own.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/items/StaticSkins.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/skins/SkinsPanelType.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/heroes/SkinsLogic.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Names the same enumerators as the enum in SkinsPanelType.h, so a new one belongs in both places.
ENUM(SkinsPanelType, HeroSkinEditPanel, ChangeUserFrame);

// A frame to choose.
class UserFrameSlot : public Component {
 public:
  void Setup(const StaticSkin* frame, bool isSelected, std::function<void()> onSelected) {
    _default = frame == nullptr;
    // A null frame loads no icon; only the _default switch tells the template about it.
    if (frame != nullptr) _icon->LoadAssetAsync(frame->PreviewAssetId);
    _isSelected = isSelected;
    _onSelected = std::move(onSelected);
  }

 private:
  friend struct UserFrameSlotType;

  void OnSelected() {
    if (_onSelected) _onSelected();
  }

  Ref<AssetImage> _icon;
  BoolMultiSwitchProperty _isSelected;
  BoolMultiSwitchProperty _default;  // on if the slot stands for no frame

  std::function<void()> _onSelected;
};

TYPE(UserFrameSlot, Component) {
  Field("_icon", &UserFrameSlot::_icon);
  Field("_isSelected", &UserFrameSlot::_isSelected);
  Field("_default", &UserFrameSlot::_default);
  Handler("OnSelected", &UserFrameSlot::OnSelected);
}

// Where players choose the frame of their avatar.
class ChangeUserFramePanel : public RefreshedOn<GamePanel, Player, PlayerItems> {
 public:
  void RequestRefreshedData() override { Refresh(); }

 protected:
  void OnEnable() override;

 private:
  friend struct ChangeUserFramePanelType;

  void Refresh() override;
  void EquipFrame(std::uint64_t id);

  Ref<UserAvatar> _userAvatar;
  Ref<Slots> _slots;
  BoolMultiSwitchProperty _isLoading;
};

TYPE(ChangeUserFramePanel, GamePanel) {
  Field("_userAvatar", &ChangeUserFramePanel::_userAvatar);
  Field("_slots", &ChangeUserFramePanel::_slots).ListOf<UserFrameSlot>();
  Field("_isLoading", &ChangeUserFramePanel::_isLoading);
}

void ChangeUserFramePanel::OnEnable() {
  RefreshedOn::OnEnable();
  // A flag left set would make EquipFrame ignore each choice.
  _isLoading = false;
}

void ChangeUserFramePanel::Refresh() {
  _userAvatar->Setup(
      UserAvatarConfig(MyPlayerId(), /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  const auto frames = SkinsLogic::GetAllPlayerFrames();
  std::uint64_t current = SkinsLogic::GetFrameId(MyPlayerId());
  // An empty list leaves current at 0, and then there is no slot to mark either.
  if (current == 0 && !frames.empty()) current = frames.front()->Key;  // the plain one, which every avatar starts with
  _slots->RebuildSlots<UserFrameSlot>(frames, [&, this](UserFrameSlot& slot, const auto& frame) {
    // The key is copied into the callback because it runs on a later click, when the frame
    // reference of this call is gone.
    slot.Setup(frame.get(), frame->Key == current, WhileAlive(this, [this, id = frame->Key] { EquipFrame(id); }));
  });
}

void ChangeUserFramePanel::EquipFrame(std::uint64_t id) {
  // A choice made during a running change is dropped, not queued.
  if (_isLoading) return;
  // Set before the change starts. If it finished at once, a flag set afterwards would stay on and
  // block the panel.
  _isLoading = true;
  SkinsLogic::ChangeFrame(id).Finally(WhileAlive(this, [this] { _isLoading = false; }));
}

// Opens the frames from the player's own profile. Wire it to a HeroIdProperty.
class OpenFrameChange : public Collectable {
  friend struct OpenFrameChangeType;

  // A missing property counts as id 0, so an earlier hero isn't kept.
  void OnPropertyChanged(Ref<HeroIdProperty> property) { _heroId = property ? property->Value() : 0; }
  void OpenUserFrameChange() {
    // The test for 0 keeps an unknown hero from matching if MyPlayerId() is 0 as well.
    if (_heroId != 0 && _heroId == MyPlayerId()) PanelsManager::Show(SkinsPanelType::ChangeUserFrame);
  }

  std::int64_t _heroId = 0;
};

TYPE(OpenFrameChange, Collectable) {
  Handler("OnPropertyChanged", &OpenFrameChange::OnPropertyChanged);
  Handler("OpenUserFrameChange", &OpenFrameChange::OpenUserFrameChange);
}

}  // namespace Zemlo
