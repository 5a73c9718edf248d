#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

// Lets the code of tutorial steps wait, so that it can release a step later. Each action runs once, never inside the
// call that registers it. All waits end with the tutorial.
class TutorialUtils {
 public:
  TutorialUtils() = delete;
  using Action = std::function<void()>;

  static bool IsPanelShown(const Halvik::PanelType& type);  // false as soon as it starts to close
  static void WaitForPanelOpened(const Halvik::PanelType& type, Action action);
  static void WaitForPanelClosed(const Halvik::PanelType& type, Action action);
  // The same for all panels of a class: WaitForPanelOpened<CritAttackPanelBase>(…).
  template <class TPanel>
  static void WaitForPanelOpened(Action action) {
    Wait(PanelEvent::Opened, IsA<TPanel>, std::move(action));
  }
  template <class TPanel>
  static void WaitForPanelClosed(Action action) {
    Wait(PanelEvent::Closed, IsA<TPanel>, std::move(action));
  }

  static void WaitUntil(std::function<bool()> condition, Action action);  // checked once per frame
  // A wait of 0 or less never ends.
  static void WaitSeconds(float seconds, Action action);  // game time
  static void WaitFrames(std::int32_t frames, Action action);

  // Objects that step code finds by name. See TutorialObjectReference.
  static void CacheTutorialObject(const std::string& key, SceneObject* object);
  static SceneObject* GetTutorialObject(const std::string& key);  // null if it is unknown or destroyed

  static void ClearAll();  // drops all waits

 private:
  enum class PanelEvent { Opened, Closed };
  using PanelFilter = std::function<bool(const GamePanelBase&)>;
  struct State;

  template <class TPanel>
  static bool IsA(const GamePanelBase& panel) {
    return dynamic_cast<const TPanel*>(&panel) != nullptr;
  }
  static State& Shared();
  static void Wait(PanelEvent event, PanelFilter filter, Action action);
  static void OnPanelOpened(GamePanelBase& panel);
  static void OnPanelClosed(GamePanelBase& panel);
  static void RunWaits(PanelEvent event, const GamePanelBase& panel);
  static void Keep(SequenceHandle wait);
};

}  // namespace Zemlo
