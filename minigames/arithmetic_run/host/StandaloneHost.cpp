/*
 * Sets up what the run needs when no game surrounds it: a localization that returns its tags, the
 * pools of prefabs and a panels manager. The initializer registers the first two and opens the
 * main panel some frames later. The panels manager registers itself in Awake, which has to happen
 * before that.
 */
#include "minigames/arithmetic_run/host/StandaloneHost.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/Services.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/PrefabsPools.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticRunStandaloneHalvikInitializer, Component) {
  Field("_mainPanelName", &ArithmeticRunStandaloneHalvikInitializer::_mainPanelName);
  Field("_initialized", &ArithmeticRunStandaloneHalvikInitializer::_initialized);
}
TYPE(ArithmeticRunStandalonePanelsManagerBase, PanelsManagerBase) {}
TYPE(ArithmeticRunStandalonePanelsManager, ArithmeticRunStandalonePanelsManagerBase) {}

void ArithmeticRunStandaloneHalvikInitializer::Initialize() {
  constexpr std::int32_t FramesUntilPanels = 10;
  HalvikInitializer::Initialize();
  ServiceLocator& services = *Services::Core();
  services.AddService<ILocalization>(std::make_shared<ArithmeticRunStandaloneLocalization>());
  services.AddService(std::make_shared<PrefabsPools>(services.Logger));
  _initialized.SetValue(true);
  // The initializer may be destroyed while the frames pass, so the callback holds a Ref and checks
  // it.
  services.CoroutineRunner()->ScheduleWithFrames(FramesUntilPanels, [self = Ref(this)] {
    if (self) self->OnHalvikInitialized();
  });
}

void ArithmeticRunStandaloneHalvikInitializer::OnHalvikInitialized() {
  // Without a panels manager by now, no panel opens and nothing tries again.
  if (auto* panels = Services::Core()->GetService<IPanelsManager>()) panels->ShowPanel(_mainPanelName);
}

std::string ArithmeticRunStandaloneLocalization::Translate(std::string_view tag, TextArguments /*args*/) {
  // The tag itself comes back, so a format used as a tag can still be filled in by Format.
  return std::string(tag);
}
std::string ArithmeticRunStandaloneLocalization::Translate(std::int32_t tag, TextArguments /*args*/) {
  return std::to_string(tag);
}
bool ArithmeticRunStandaloneLocalization::TryTranslate(std::string& result, std::string_view tag,
                                                       TextArguments /*args*/) {
  // The result is set although the answer is false, so a caller that ignores the answer still
  // shows the tag.
  result = tag;
  return false;
}
std::string ArithmeticRunStandaloneLocalization::Format(std::string_view translatedFormat, TextArguments args) {
  return FormatList(translatedFormat, args);
}

void ArithmeticRunStandalonePanelsManagerBase::Awake() {
  PanelsManagerBase::Awake();
  Services::Core()->AddSceneService<IPanelsManager>(this);
}

}  // namespace Zemlo::ArithmeticRun
