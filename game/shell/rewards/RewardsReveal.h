#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Presents rewards when it is enabled: a gift box shakes and opens, the rewards jump out one by one, and then the
// button to collect them appears. A tap that calls Finish shows everything at once.
class RewardsReveal : public Component {
 public:
  void Finish();

 protected:
  void OnEnable() override;

 private:
  friend struct RewardsRevealType;
  Sequence Play();
  Sequence OpenBox();
  void Open();
  void ShowAfterwards();
  std::vector<Ref<SceneObject>> Rewards() const;

  Ref<SceneObject> _box;
  std::vector<Ref<SceneObject>> _groups;  // their children appear one by one
  std::vector<Ref<SceneObject>> _afterwards;
  std::string _openSound = "event:/reward/gift";

  Event<> _opened;
  SequenceHandle _playing;
  bool _isOpen = false;
};

}  // namespace Zemlo
