#pragma once

#include "game/tutorial/initial/InitialTutorial_WV.h"

namespace Zemlo {

// A step at which the tutorial without a guild resumes on another screen than the usual one. The screen also serves the
// steps after it.
struct VuderiTutorialStep : TutorialStep {
  Halvik::PanelType InitPanel;
  PanelConfigPtr PanelConfig;
};

// The first-start tutorial for players who join a guild at its end.
class DadedoDedavadErizuded_UdivuzeVidiv : public InitialTutorial_WV {
 public:
  std::int32_t Version() const override { return 5; }
  bool AfterJoinedGuild() override { return true; }

 protected:
  std::unique_ptr<InitialTutorial_Steps> CreateSteps() const override;
  const SceneObject* CustomBottomMenuTemplate() const override;
  const SceneObject* CustomChatNotifierTemplate() const override;
  void ShowStartPanel() override;
  std::pair<Halvik::PanelType, PanelConfigPtr> GetStartPanel() const;
};

}  // namespace Zemlo
