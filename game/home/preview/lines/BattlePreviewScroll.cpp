#include "engine/animation/Tween.h"
#include "engine/controls/Input.h"
#include "engine/controls/ScrollView.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "game/flow/GameServices.h"
#include "game/home/preview/lines/BattleLineSlot.h"
#include "game/model/battle/BattleActions.h"

namespace Zemlo {

// Scrolls once, to the player's own line or to the top. A touch stops it.
class BattlePreviewScroll : public Collectable {
  friend struct BattlePreviewScrollType;

  static constexpr int IgnoredFrames = 3;  // so that the tap that opened the screen does not count

  void OnBattleIdChanged(Ref<BattleIdProperty> property) { _battleId = property->Value(); }
  void OnIsPreviewChanged(Ref<BattleIsPreviewProperty> property) { _isPreview = property->Value().value_or(true); }
  void OnShouldScrollChanged(Ref<BattlePreviewShouldScrollProperty> property) { _shouldScroll = property->Value(); }
  void OnSlotsChanged(Ref<BattlePreviewSlotsProperty> property) {
    _slots = property;
    TryScroll();
  }

  void TryScroll() {
    if (!CanScroll()) return;  // a live battle refreshes its lines while the list scrolls
    StopSequence(_scrolling);
    const std::int32_t line = Queries()->LineOwnerIndex(MyPlayerId());
    const auto& slots = _slots->Value();
    const auto own =
        std::ranges::find_if(slots, [line](const auto& slot) { return slot && slot->LineIndex() == line; });
    _scroll->SetVerticalPosition(1);
    if (own != slots.end()) {
      _scrolling = StartSequence(ScrollTo(*own));
    } else {
      _scrolled = true;
    }
  }

  BattleActions* Queries() const {
    const Root* root = GameServices::Data();
    const auto battle = root == nullptr ? nullptr : GetOrDefault(root->BattleLog, _battleId);
    return battle ? battle->GetActions<BattleActions>() : nullptr;
  }
  bool CanScroll() const {
    return IsRunning() && _slots && Queries() != nullptr && !_scrolled && _shouldScroll && !_isPreview;
  }

  Sequence ScrollTo(Ref<BattleLineSlot> slot) {
    co_await NextFrame();
    constexpr float Top = 0.99f;
    if (!slot || _scroll->NormalizedPosition().Y < Top) co_return;
    _scrolled = true;
    const float end = ScrollRectExtensions::GetVerticalCenter(*_scroll, slot->Host());
    _animation = Tween::FromTo(this, _scroll->NormalizedPosition().Y, end, _duration,
                               [this](float position) { _scroll->SetVerticalPosition(position); });
  }

  void LateUpdate() override {
    if (!_animation || (_waitForFrames > 0 && _waitForFrames-- > 0)) return;
    const bool isPressed = Input::IsHeld() || Input::IsHeld(SecondaryButton);
    if (std::exchange(_wasTouch, isPressed) || !isPressed) return;
    if (_area->Rect().ContainsWorldPoint(Input::Position())) _animation.Kill();
  }
  void OnEnable() override { TryScroll(); }
  void OnDisable() override {
    _animation.Kill();
    StopSequence(_scrolling);
    _scrolled = false;
    _waitForFrames = IgnoredFrames;
  }

  static constexpr int SecondaryButton = 2;

  Ref<SceneObject> _area;
  Ref<ScrollView> _scroll;
  float _duration = 2;

  Ref<BattlePreviewSlotsProperty> _slots;
  std::int64_t _battleId = 0;
  bool _isPreview = true;
  bool _shouldScroll = false;
  bool _scrolled = false;
  bool _wasTouch = false;
  int _waitForFrames = IgnoredFrames;
  Tween _animation;
  SequenceHandle _scrolling;
};

TYPE(BattlePreviewScroll, Collectable) {
  Field("_area", &BattlePreviewScroll::_area);
  Field("_scroll", &BattlePreviewScroll::_scroll);
  Field("_duration", &BattlePreviewScroll::_duration);
  Handler("OnBattleIdChanged", &BattlePreviewScroll::OnBattleIdChanged);
  Handler("OnIsPreviewChanged", &BattlePreviewScroll::OnIsPreviewChanged);
  Handler("OnShouldScrollChanged", &BattlePreviewScroll::OnShouldScrollChanged);
  Handler("OnSlotsChanged", &BattlePreviewScroll::OnSlotsChanged);
}

}  // namespace Zemlo
