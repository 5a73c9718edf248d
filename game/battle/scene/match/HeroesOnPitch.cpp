#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/battle/scene/location/Location.h"
#include "game/shell/heroes/HeroFigure.h"

namespace Zemlo {

// Draws its children as if they stood on a pitch: farther ones are smaller, and behind the others. The heroes among
// them run on the part of the location that the camera moves, and shoot at its goals.
class HeroesOnPitch : public Component {
  friend struct HeroesOnPitchType;

  void LateUpdate() override {
    const auto& children = Host().Children();
    for (const auto& child : children) ScaleByDistance(child->Rect());
    // Nearly always sorted already.
    for (std::size_t index = 1; index < children.size(); ++index) {
      std::size_t place = index;
      while (place > 0 && Y(*children[place - 1]) < Y(*children[index])) --place;
      if (place != index) children[index]->SetSiblingIndex(static_cast<int>(place));
    }
  }

  static float Y(const SceneObject& child) { return child.Rect().LocalPosition().Y; }

  void ScaleByDistance(RectTransform& rect) const {
    const float share = (rect.LocalPosition().Y - _nearY) / (_farY - _nearY);
    rect.SetScale(_nearScale + (_farScale - _nearScale) * std::clamp(share, 0.f, 1.f));
  }

  void OnLocationLoaded(Ref<Location> location) {
    const CameraMovementSettings* camera = location->CameraSettings();
    for (HeroFigure* figure : Host().GetComponentsInChildren<HeroFigure>(true)) {
      figure->SetGround(camera == nullptr ? nullptr : camera->MoveTarget());
      figure->SetGoals(location->LeftGoal(), location->RightGoal());
    }
  }

  float _farY = 300;
  float _nearY = -300;
  float _farScale = 0.75f;
  float _nearScale = 1.1f;
};

TYPE(HeroesOnPitch, Component) {
  Field("_farY", &HeroesOnPitch::_farY);
  Field("_nearY", &HeroesOnPitch::_nearY);
  Field("_farScale", &HeroesOnPitch::_farScale);
  Field("_nearScale", &HeroesOnPitch::_nearScale);
  Handler("OnLocationLoaded", &HeroesOnPitch::OnLocationLoaded);
}

}  // namespace Zemlo
