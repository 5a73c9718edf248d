#include <algorithm>
#include <vector>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Marks a heading, a score or a button that toasts and alerts must not cover.
class NoticeObstacle : public Component {
 public:
  static std::vector<NoticeObstacle*>& Shown() {
    static std::vector<NoticeObstacle*> obstacles;
    return obstacles;
  }
  // Those of the panels below the top one are covered themselves.
  bool IsInTheWay() const {
    const auto* panel = Host().GetComponentInParent<GamePanelBase>();
    const PanelsManager* panels = PanelsManager::Instance();
    return panel == nullptr || panels == nullptr || panel == panels->GetCurrentPanel();
  }

 protected:
  void OnEnable() override { Shown().push_back(this); }
  void OnDisable() override { std::erase(Shown(), this); }
};

// Moves a strip of toasts or alerts, which is anchored to the top of its parent, to the highest free place.
class NoticePlace : public Component {
 protected:
  void LateUpdate() override {
    RectTransform& strip = Host().Rect();
    strip.SetAnchoredPosition({strip.AnchoredPosition().X, FindTop() - Parent().LocalRect().Top()});
  }

 private:
  friend struct NoticePlaceType;

  static constexpr float Gap = 12;
  static constexpr float LowestShare = 0.5f;  // of the parent

  const RectTransform& Parent() const { return Host().Parent()->Rect(); }

  Rect Find(const NoticeObstacle& obstacle) const {
    const auto corners = obstacle.Host().Rect().WorldCorners();
    return Rect::FromCorners(Parent().ToLocal(corners[0]), Parent().ToLocal(corners[2])).Grown(Gap);
  }

  float FindTop() const {
    std::vector<Rect> obstacles;
    for (const NoticeObstacle* obstacle : NoticeObstacle::Shown()) {
      if (!obstacle->Host().IsWithin(Host()) && obstacle->IsInTheWay()) obstacles.push_back(Find(*obstacle));
    }
    std::ranges::sort(obstacles, std::greater(), &Rect::Top);
    const Rect space = Parent().LocalRect();
    const float highest = space.Top() - _top;
    Rect strip{space.Center().X - _size.X / 2, highest - _size.Y, _size.X, _size.Y};
    for (const Rect& obstacle : obstacles) {
      if (strip.Overlaps(obstacle)) strip.Y = obstacle.Bottom() - _size.Y;
    }
    return strip.Y < space.At({0, LowestShare}).Y ? highest : strip.Top();
  }

  float _top = 0;  // distance of the highest place from the parent's upper edge
  Vector2 _size;   // of a usual notice
};

TYPE(NoticeObstacle, Component) {}
TYPE(NoticePlace, Component) {
  Field("_top", &NoticePlace::_top);
  Field("_size", &NoticePlace::_size);
}

}  // namespace Zemlo
