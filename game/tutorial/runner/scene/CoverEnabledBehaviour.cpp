/*
 * Draws a coloured layer over the screen when a matching event arrives, fading it in and hiding it
 * at once. It subscribes on waking, and keeps its tween so that a new event can stop a fade in
 * progress.
 */
#include <algorithm>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/tutorial/runner/scene/CoverEnabledEventData.h"

namespace Zemlo {

ENUM(CoverType, None, InputBlock, UI, All);

// A layer that tutorial steps can draw over the screen, in any colour.
class CoverEnabledBehaviour : public Component, public IEventListener<CoverEnabledEventData> {
 public:
  void OnEvent(CoverEnabledEventData& event) override {
    // A cover with the types {UI} reacts to UI and All, and ignores InputBlock.
    if (event.Type != CoverType::All && std::ranges::find(_types, event.Type) == _types.end()) return;
    _tweener.Kill();
    _switch->SetState(event.Enabled);
    _image->SetRaycastTarget(event.BlockRaycast);
    if (event.Enabled) {
      // The fade starts from the current tint, so an interrupted one goes on without a jump.
      _tweener = Tween::To(
                     this, [this] { return _image->Tint(); }, event.Color, FadeSeconds,
                     [this](const Color& tint) { _image->SetTint(tint); })
                     .SetUnscaled();
    } else {
      // The tint is set without a fade, and the next fade starts from it.
      _image->SetTint(event.Color);
    }
  }

 protected:
  void Awake() override { GameServices::Subscribe<CoverEnabledEventData>(this); }

 private:
  friend struct CoverEnabledBehaviourType;

  static constexpr float FadeSeconds = 1;

  std::vector<CoverType> _types;
  Ref<MultiSwitch> _switch;
  Ref<Image> _image;
  Tween _tweener;
};

TYPE(CoverEnabledBehaviour, Component) {
  Field("_types", &CoverEnabledBehaviour::_types);
  Field("_switch", &CoverEnabledBehaviour::_switch);
  Field("_image", &CoverEnabledBehaviour::_image);
}

}  // namespace Zemlo
