/*
 * Fills the widgets around the wheel with prices, keys, chances, music and switches.
 * WheelComponent, their base, keeps a copy of the wheel from the wired piece and calls the virtual
 * RefreshData when it is enabled, when the piece changes and when the controller reports new
 * player data. It makes that call only while a controller exists, so the RefreshData overrides
 * here use Controller() without a check. Each override reads its values anew; the music player
 * alone remembers what it did last, so that a refresh does not restart the music.
 */
#include "engine/scene/SceneObject.h"
#include "framework/audio/IAudioManager.h"
#include "framework/audio/PlayAudio.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/widgets/WheelComponent.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/view/loading/AssetImageLoader.h"

// The small parts around the wheel.

namespace Zemlo {

TYPE(WheelComponent, Component) {
  Handler("OnPieceChanged", &WheelComponent::OnPieceChanged);
}

WheelController* WheelComponent::Controller() {
  return PartsContainer::Get<WheelController>();
}

void WheelComponent::OnPieceChanged(const Ref<PlayerWheelPiece>& piece) {
  // A piece without a value gives a default wheel, so the subclasses check parts such as
  // StaticChest before they use them.
  _wheel = piece->Value().value_or(WheelData());
  Refresh();
}

void WheelComponent::OnEnable() {
  if (WheelController* controller = Controller()) {
    controller->OnPlayerWheelsDataUpdated.Subscribe(this, &WheelComponent::Refresh);
  }
  Refresh();
}

void WheelComponent::OnDisable() {
  if (WheelController* controller = Controller()) {
    controller->OnPlayerWheelsDataUpdated.Unsubscribe(this, &WheelComponent::Refresh);
  }
}

void WheelComponent::Refresh() {
  if (Controller() != nullptr) RefreshData();
}

namespace {

std::uint64_t KeyIcon(const std::optional<WheelKeyData>& key) {
  return key && key->StaticItem ? key->StaticItem->IconAssetId() : 0;
}

}  // namespace

// Spins the wheel once or ten times.
class WheelRollButton : public WheelComponent {
 private:
  friend struct WheelRollButtonType;

  void Roll() {
    // A tap does not come through Refresh, so the controller is checked here.
    if (WheelController* controller = Controller()) controller->Roll(Wheel(), _amount);
  }

  void RefreshData() override {
    const WheelController& controller = *Controller();
    const std::int32_t price = controller.GetPrice(Wheel(), _amount);
    const std::int32_t originalPrice = controller.GetOriginalPrice(Wheel(), _amount);
    _price->SetText(price);
    _originalPrice->SetText(originalPrice);
    // True only where keys are an alternative to paying: a wheel that opens with keys alone does
    // not count as free, even if the player has enough of them.
    _isFree = !controller.OpenForKeysOnly(Wheel()) && controller.HasEnoughKeys(Wheel(), _amount);
    _isPromotion = price < originalPrice;
    if (_keyIcon) _keyIcon->Setup(KeyIcon(controller.GetKey(Wheel())));
  }

  BoolMultiSwitchProperty _isFree;  // paid with keys
  BoolMultiSwitchProperty _isPromotion;
  WheelRollAmount _amount = WheelRollAmount::X1;
  Ref<TextSetter> _price;
  Ref<TextSetter> _originalPrice;
  Ref<AssetImageLoader> _keyIcon;
};

ENUM(WheelRollAmount, X1, X10);
TYPE(WheelRollButton, WheelComponent) {
  Field("_isFree", &WheelRollButton::_isFree);
  Field("_isPromotion", &WheelRollButton::_isPromotion);
  Field("_amount", &WheelRollButton::_amount);
  Field("_price", &WheelRollButton::_price);
  Field("_originalPrice", &WheelRollButton::_originalPrice);
  Field("_keyIcon", &WheelRollButton::_keyIcon).Optional();
  Handler("Roll", &WheelRollButton::Roll);
}

// The player's keys for the wheel.
class WheelKeysCount : public WheelComponent {
  friend struct WheelKeysCountType;

  void RefreshData() override {
    const auto key = Controller()->GetKey(Wheel());
    _hasKey = key.has_value();
    if (!key) return;
    _count->SetText(Controller()->GetKeysCount(Wheel()));
    _icon->Setup(KeyIcon(key));
  }

  Ref<TextSetter> _count;
  Ref<AssetImageLoader> _icon;
  BoolMultiSwitchProperty _hasKey;
};

TYPE(WheelKeysCount, WheelComponent) {
  Field("_count", &WheelKeysCount::_count);
  Field("_icon", &WheelKeysCount::_icon);
  Field("_hasKey", &WheelKeysCount::_hasKey);
}

// The chance of one quality, in percent. Hidden if there is none.
class WheelRewardQualityChance : public Component {
 public:
  void Setup(float chance) {
    Host().SetActive(chance > 0);
    _value->SetText(chance);
  }

 private:
  friend struct WheelRewardQualityChanceType;

  Ref<TextSetter> _value;
};

TYPE(WheelRewardQualityChance, Component) {
  Field("_value", &WheelRewardQualityChance::_value);
}

class WheelRewardsChances : public WheelComponent {
  friend struct WheelRewardsChancesType;

  void RefreshData() override {
    const auto chances = Wheel().StaticChest ? Wheel().StaticChest->ChestRewardQualityChances() : std::vector<float>();
    // The index is the quality. With 5 widgets and 3 chances, widgets 3 and 4 get 0 and hide;
    // chances beyond the last widget are not shown.
    for (std::size_t quality = 0; quality < _qualityChances.size(); ++quality) {
      _qualityChances[quality]->Setup(quality < chances.size() ? chances[quality] : 0);
    }
  }

  std::vector<Ref<WheelRewardQualityChance>> _qualityChances;
};

TYPE(WheelRewardsChances, WheelComponent) {
  Field("_qualityChances", &WheelRewardsChances::_qualityChances);
}

// Plays the wheel's own music, or the default one.
class WheelMusicPlayer : public WheelComponent {
  friend struct WheelMusicPlayerType;

  void RefreshData() override {
    const std::uint64_t music = Wheel().StaticChest ? Wheel().StaticChest->WheelMusicBundleId() : 0;
    // Leaves music that is already right alone. At the first refresh of a wheel without its own
    // music both ids are 0, but the default is not playing yet, so the code goes on and starts it.
    if (music == _playingMusicId && (music != 0 || _defaultMusicIsPlaying)) return;
    // Stop sets _playingMusicId to 0, so the new id must be stored after it.
    Stop();
    _playingMusicId = music;
    if (music == 0) {
      _defaultMusicIsPlaying = true;
      _defaultMusic->Play();
    } else if (auto* audio = FindService<IAudioManager>()) {
      audio->PlaySound(music, this);
    }
  }

  void OnDisable() override {
    // Unsubscribing first keeps a controller update from starting music again after Stop.
    WheelComponent::OnDisable();
    Stop();
  }

  void Stop() {
    // Both fields are reset as they are read, so a second Stop does nothing and the next OnEnable
    // starts the music anew.
    const std::uint64_t music = std::exchange(_playingMusicId, 0);
    auto* audio = FindService<IAudioManager>();
    if (music != 0 && audio != nullptr) audio->StopSound(music, this);
    if (std::exchange(_defaultMusicIsPlaying, false)) _defaultMusic->Stop();
  }

  Ref<PlayAudio> _defaultMusic;

  std::uint64_t _playingMusicId = 0;
  bool _defaultMusicIsPlaying = false;
};

TYPE(WheelMusicPlayer, WheelComponent) {
  Field("_defaultMusic", &WheelMusicPlayer::_defaultMusic);
}

class AnyWheelAvailableSwitch : public WheelComponent {
  friend struct AnyWheelAvailableSwitchType;

  // Asks about the wheels as a whole, not about Wheel(), so the base serves here just for its
  // refreshes.
  void RefreshData() override { _wheelAvailable = Controller()->IsAnyWheelAvailable(); }

  BoolMultiSwitchProperty _wheelAvailable;
};

TYPE(AnyWheelAvailableSwitch, WheelComponent) {
  Field("_wheelAvailable", &AnyWheelAvailableSwitch::_wheelAvailable);
}

// On while the player has a key for some wheel.
class WheelBadge : public WheelComponent {
  friend struct WheelBadgeType;

  void RefreshData() override { _badgeVisible = Controller()->ShowWheelsBadge(); }

  BoolMultiSwitchProperty _badgeVisible;
};

TYPE(WheelBadge, WheelComponent) {
  Field("_badgeVisible", &WheelBadge::_badgeVisible);
}

}  // namespace Zemlo
