#pragma once

#include <string>
#include <vector>

#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {

// Stands in for a panel that is not under test, and records how it was used.
class BlankPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override { ++Refreshes; }

  PanelConfigPtr LastConfig;
  int Setups = 0;
  int Refreshes = 0;
};

// A panel manager that never destroys a blank panel, because the real one would be loaded in its place.
template <class TManager>
class KeepingBlankPanels : public TManager {
  bool KeepScreen(const Halvik::PanelType& type) const override {
    return dynamic_cast<BlankPanel*>(this->FindCurrentPanel(type)) != nullptr || TManager::KeepScreen(type);
  }
};

// The game with its panel manager, overlays, texts and real templates, against a real server:
//
//   TEST_F(ShellTest, OpensTheShop) {
//     LogIn();
//     Open(PanelType::Shop);
//     Press("Shop/buy");
//     EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_GEMS"));
//   }
//
// Time moves only when the test says so; Open, Press and WaitForPanel complete the panels' animations.
class ShellTest : public GameTest {
 protected:
  explicit ShellTest(bool hasBots = false);
  ~ShellTest() override;

  // Replaces a panel with a BlankPanel. Call it before the game starts. `flags` are the settings to turn on, such as
  // "_isFullScreen" and "_showsTopMenu". Loading, Main and Battle are replaced unless the test calls UseRealPanel.
  void UseBlankPanel(const Halvik::PanelType& type, std::vector<std::string> flags = {});
  void UseRealPanel(const Halvik::PanelType& type);
  // Runs after each start of the game, before the login. Add a feature's services and scene components here.
  virtual void OnSceneCreated(SceneObject& /*canvas*/) {}
  virtual PanelsManager& AddPanelsManager(SceneObject& object);

  void StartGame();
  void LogIn();  // starts the game and waits for the home screen

  static PanelsManager& Panels() { return *PanelsManager::Instance(); }
  static BlankPanel& Blank(const Halvik::PanelType& type);
  static std::string Stack();  // e.g. "Main Confirm"
  void Open(const Halvik::PanelType& type, PanelConfigPtr config = nullptr);
  void WaitForPanel(const Halvik::PanelType& type);  // until it is on top
  void FinishAnimations();

  // Paths are those of walks, e.g. "Confirm/yes".
  static bool IsShown(std::string_view path);
  static std::string TextAt(std::string_view path);
  static void Tap();                  // somewhere
  void Press(std::string_view path);  // clicks a button
  void PressBack();
  static std::string Alert();  // the text of the error banner; empty while it is hidden
  static std::string Translated(std::string_view tag);

  // Runs a command of the server's console as the player.
  void ServerCommand(const std::string& command);
  int CountRequests(std::string_view name) const;  // e.g. "player/init"

 private:
  struct StandIn {
    Halvik::PanelType Type;
    std::vector<std::string> Flags;
  };

  void BuildScene();

  std::vector<StandIn> _standIns;
};

}  // namespace Zemlo
