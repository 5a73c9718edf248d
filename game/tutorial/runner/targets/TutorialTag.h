#pragma once

#include <string>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/tutorial/runner/targets/CanvasLift.h"

namespace Zemlo {

// Marks an element that tutorial steps can point at. While a step does, the element is drawn above the input blocker.
// The element must report its click, after it has acted on it:
//
//   <use template="PushButton" name="join" onClick="^.Join; #join.OnClick">
//     <TutorialTag _tag="join_guild"/>
//   </use>
class TutorialTag : public ListeningTo<Component, TutorialStepChangedDataSet> {
 public:
  // Appends an id that is known only at run time, such as that of a list entry.
  void SetupTag(const std::string& id);
  const std::string& Tag() const { return _fullTag; }

  void OnClick();

  // Called by the TutorialManager.
  void Activate();
  void Deactivate() { _lift.Drop(); }

  SceneObject& Rect() const;      // the area that markers frame
  SceneObject& HandRect() const;  // the area that the hand points at
  Vector2 HandPoint() const;      // its centre, in screen pixels
  bool IsUsable() const;          // its centre is visible, and no control there is disabled
  bool IsReachable() const;       // active, and on no panel below the topmost one

  void OnEvent(TutorialStepChangedDataSet&) override { Register(); }

 protected:
  void Awake() override;
  void OnEnable() override;

 private:
  friend struct TutorialTagType;

  void Register();

  std::string _tag;
  bool _registerOnEnable = true;  // false: the element is ignored until SetupTag
  Ref<SceneObject> _transform;    // defaults to this object
  Ref<SceneObject> _handRect;     // defaults to the above
  TutorialCanvasData _canvasData;

  std::string _fullTag;
  bool _afterSetup = false;
  CanvasLift _lift;
};

}  // namespace Zemlo
