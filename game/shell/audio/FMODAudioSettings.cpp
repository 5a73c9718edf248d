/*
 * Chooses the tracks for a panel. Music and ambient share one function but have their own entries,
 * skip list and main track, so neither affects the other. The main track serves panels without an
 * entry, and an entry marked SetAsMainOnUse replaces it, so the answer depends on the panels asked
 * about before.
 */
#include "game/shell/audio/FMODAudioSettings.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

TYPE(PanelMusic, void) {
  Member("PanelType", &PanelMusic::PanelType);
  Member("EventName", &PanelMusic::EventName);
  Member("SetAsMainOnUse", &PanelMusic::SetAsMainOnUse);
}
TYPE(PanelParameter, void) {
  Member("PanelType", &PanelParameter::PanelType);
  Member("ParameterName", &PanelParameter::ParameterName);
}
TYPE(FMODAudioSettings, Halvik::FMODAudioSettings) {
  Member("_initialMainMusic", &FMODAudioSettings::InitialMainMusic);
  Member("_initialMainAmbient", &FMODAudioSettings::InitialMainAmbient);
  Member("_panelMusics", &FMODAudioSettings::PanelMusics);
  Member("_panelAmbients", &FMODAudioSettings::PanelAmbients);
  Member("_panelParameters", &FMODAudioSettings::PanelParameters);
  Member("_skipPanels", &FMODAudioSettings::SkipPanels);
  Member("_skipAmbientPanels", &FMODAudioSettings::SkipAmbientPanels);
  Member("_skipPanelsParameters", &FMODAudioSettings::SkipPanelsParameters);
}

namespace {

FMODAudioSettings::Choice ChooseTrack(const GamePanelBase* panel, AudioEventId current,
                                      const std::vector<PanelMusic>& entries, const std::vector<std::string>& skipped,
                                      std::optional<AudioEventId>& main, AudioEventId initialMain) {
  const std::string name = panel != nullptr ? panel->Type().Name() : "";
  if (panel == nullptr || std::ranges::count(skipped, name) > 0) {
    // A missing or skipped panel leaves a playing track alone: the event is empty and nothing is
    // stopped. In silence, the main track is started.
    return {current ? AudioEventId() : main.value_or(initialMain), false};
  }
  const auto entry = std::ranges::find(entries, name, &PanelMusic::PanelType);
  // A panel that should not play music gets the main track even if it has an entry. If that track
  // is empty, the current one is stopped.
  if (name.empty() || entry == entries.end() || !panel->ShouldPlayMusic()) return {main.value_or(initialMain), true};
  // If the main track is A and this entry brings B, a later panel without an entry goes on with B.
  if (entry->SetAsMainOnUse) main = entry->EventName;
  return {entry->EventName, true};
}

}  // namespace

FMODAudioSettings::Choice FMODAudioSettings::GetMusicByPanel(const GamePanelBase* panel, AudioEventId currentMusic) {
  return ChooseTrack(panel, currentMusic, PanelMusics, SkipPanels, MainMusic, InitialMainMusic);
}

FMODAudioSettings::Choice FMODAudioSettings::GetAmbientByPanel(const GamePanelBase* panel,
                                                               AudioEventId currentAmbient) {
  return ChooseTrack(panel, currentAmbient, PanelAmbients, SkipAmbientPanels, MainAmbient, InitialMainAmbient);
}

}  // namespace Zemlo
