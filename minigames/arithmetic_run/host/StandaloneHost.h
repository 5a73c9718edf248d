#pragma once

#include "framework/core/engine/HalvikInitializer.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/text/ILocalization.h"

namespace Zemlo::ArithmeticRun {

// Starts the run as a program of its own, without the game.
class ArithmeticRunStandaloneHalvikInitializer : public HalvikInitializer {
 protected:
  std::string GameVersion() const override { return "1.0.0"; }
  void Initialize() override;

 private:
  friend struct ArithmeticRunStandaloneHalvikInitializerType;

  void OnHalvikInitialized();

  std::string _mainPanelName = "ArithmeticRunMain";
  MultiSwitchProperty<bool> _initialized;
};

// Has no texts: every text setter shows its own format.
class ArithmeticRunStandaloneLocalization : public ILocalization {
 public:
  std::string Translate(std::string_view tag, TextArguments args = {}) override;
  std::string Translate(std::int32_t tag, TextArguments args = {}) override;
  bool TryTranslate(std::string& result, std::string_view tag, TextArguments args = {}) override;
  std::string Format(std::string_view translatedFormat, TextArguments args) override;
};

// The back key on the last panel quits without a question.
class ArithmeticRunStandalonePanelsManagerBase : public PanelsManagerBase {
 protected:
  void Awake() override;
  void AskToCloseTheGame(std::function<void()> onClose) override { onClose(); }
};

class ArithmeticRunStandalonePanelsManager : public ArithmeticRunStandalonePanelsManagerBase {
 protected:
  void AdditionalConfiguration(const PanelSettings& /*settings*/) override {}
  void AdditionalSorting(std::span<GamePanelBase* const> /*order*/) override {}
};

}  // namespace Zemlo::ArithmeticRun
