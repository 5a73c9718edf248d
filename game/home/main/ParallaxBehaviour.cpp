/*
 * Shifts background layers vertically whenever the content is scrolled or the component is
 * enabled. Each offset is computed from the root's current position and not added to the last one,
 * so repeated refreshes do not drift.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

// One layer of a background.
class ParallaxObject : public Component {
 public:
  float Multiplier() const { return _multiplier; }

 private:
  friend struct ParallaxObjectType;

  float _multiplier = 0;
};

TYPE(ParallaxObject, Component) {
  Field("_multiplier", &ParallaxObject::_multiplier);
}

// Moves the layers of a background against the scrolled content. Later layers move more.
class ParallaxBehaviour : public Component {
  friend struct ParallaxBehaviourType;

  void OnEnable() override { Refresh(); }
  void OnScrollValueChanged() { Refresh(); }

  void Refresh() {
    if (!_root) return;
    const float scrolled = _root->Rect().AnchoredPosition().Y;
    float depth = 0;
    for (const Ref<ParallaxObject>& layer : _objects) {
      // Counted before the check for an empty entry, so a gap in the list does not change the
      // depth of the layers behind it.
      ++depth;
      if (!layer) continue;
      RectTransform& rect = layer->Host().Rect();
      // With the content at 100, the second layer and a multiplier of 0.1, y becomes -100 * 2 *
      // 0.1 = -20.
      rect.SetAnchoredPosition({rect.AnchoredPosition().X, -scrolled * depth * layer->Multiplier()});
    }
  }

  Ref<SceneObject> _root;
  std::vector<Ref<ParallaxObject>> _objects;  // the farthest first
};

TYPE(ParallaxBehaviour, Component) {
  Field("_root", &ParallaxBehaviour::_root);
  Field("_objects", &ParallaxBehaviour::_objects);
  Handler("OnScrollValueChanged", &ParallaxBehaviour::OnScrollValueChanged);
}

}  // namespace Zemlo
