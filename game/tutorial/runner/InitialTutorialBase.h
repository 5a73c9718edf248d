#pragma once

#include <cstdint>
#include <optional>

#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/tutorial/runner/Tutorial.h"

namespace Engine {
class SceneObject;
}

namespace Zemlo {

// Base class of the first-start tutorials. While one runs, it can replace parts of the HUD.
class InitialTutorialBase : public Tutorial, public IInitialTutorial {
 public:
  virtual bool AllowChat() const { return false; }
  virtual bool BlockLocalNotifications() const { return true; }
  bool AfterJoinedGuild() override { return false; }

  // See ITutorialManager. A tutorial with training battles answers these from its Trainings.
  virtual std::optional<std::int32_t> PlayButtonStepNo(std::int64_t /*trainingBattleId*/) const { return {}; }
  virtual bool IsEnergyTrainingPending() const { return false; }

  void OnStart() override { LoadCustomPrefabs(); }
  void OnFinish() override;

 protected:
  // Null keeps the usual part of the HUD.
  virtual const SceneObject* CustomTopMenuTemplate() const { return nullptr; }
  virtual const SceneObject* CustomBottomMenuTemplate() const { return nullptr; }
  virtual const SceneObject* CustomChatNotifierTemplate() const { return nullptr; }
  virtual void LoadCustomPrefabs();
};

}  // namespace Zemlo
