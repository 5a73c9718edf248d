/*
 * Looks up steps by index, decides which markers a step shows and writes a step out as text.
 * GetStep's null result for an index past the list is how TutorialManager learns that a tutorial
 * is over.
 */
#include "game/tutorial/runner/Tutorial.h"

#include "engine/base/Format.h"
#include "game/tutorial/runner/targets/TutorialHand.h"

namespace Zemlo {

namespace {

std::string Shown(bool value) {
  return value ? "True" : "False";
}
// Tells only whether an action is set, since a function has no readable text.
std::string Shown(const std::function<void()>& action) {
  return action ? "assigned" : "null";
}
std::string Shown(const std::optional<std::int32_t>& value) {
  return value ? std::to_string(*value) : "null";
}
std::string Shown(const Halvik::PanelType& type) {
  return type ? type.Name() : "null";
}

}  // namespace

// The hand is a marker too, so the type of the marker decides which of the two flags applies.
bool TutorialStep::ShouldActivateMarker(const TutorialMarker& marker) const {
  return dynamic_cast<const TutorialHand*>(&marker) != nullptr ? ShowHand : ShowMarker;
}

std::string TutorialStep::ToString() const {
  std::string text;
  const auto add = [&](std::string_view name, const std::string& value) {
    // The line break goes before each entry but the first, so the text does not end with one.
    text += Format("{0}{1}: {2}", text.empty() ? "" : "\n", name, value);
  };
  add("Tag", Tag);
  add("ShowMarker", Shown(ShowMarker));
  add("ShowMarkerDelay", TextOf(ShowMarkerDelay));
  add("BlockInput", Shown(BlockInput));
  add("Name", Name);
  add("ReturnToStep", Shown(ReturnToStep));
  add("SaveOnEndpoint", SaveOnEndpoint);
  add("OnStart", Shown(OnStart));
  add("OnFinish", Shown(OnFinish));
  add("RestoreState", Shown(RestoreState));
  add("SendToBI", Shown(SendToBI));
  add("ShowHand", Shown(ShowHand));
  add("OpenMainScreenOnInit", Shown(OpenMainScreenOnInit));
  add("BattleNo", Shown(BattleNo));
  add("BattleRollNo", Shown(BattleRollNo));
  add("BlockInputOnStartRolling", Shown(BlockInputOnStartRolling));
  add("ShowEnergyInfo", Shown(ShowEnergyInfo));
  add("CanShowEnergyInfoOnHome", Shown(CanShowEnergyInfoOnHome));
  add("CritType", Shown(CritType));
  return text;
}

std::shared_ptr<TutorialStep> Tutorial::GetStep(std::int32_t index) const {
  const StepList& steps = Steps();
  // With 5 steps, index 4 gives the last one, while -1 and 5 give null.
  return index >= 0 && index < std::ssize(steps) ? steps[static_cast<std::size_t>(index)] : nullptr;
}

}  // namespace Zemlo
