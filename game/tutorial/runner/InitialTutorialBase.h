#pragma once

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
