/*
 * Lets the sound follow the panels. An opened panel is looked up in the settings for music and for
 * an ambient track, which are started, stopped or left alone, and then the audio parameters are
 * set. A closed panel only causes the parameters to be set for the one now on top. Awake loads the
 * settings before it subscribes, and Start treats a panel that is already there as opened.
 */
#include "game/shell/audio/FMODAudioManager.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/ui/panels/PanelsManagerBase.h"

namespace Zemlo {

TYPE(FMODAudioManager, Halvik::FMODAudioManager) {
  // Registered as _settings, but it fills the path; the member called _settings holds what is
  // loaded from there.
  Field("_settings", &FMODAudioManager::_settingsPath);
  Field("_panelsManager", &FMODAudioManager::_panelsManager);
  Field("_ambientEmitter", &FMODAudioManager::_ambientEmitter);
}

void FMODAudioManager::Awake() {
  if (const auto settings = Resources::Load<FMODAudioSettings>(_settingsPath)) {
    // A copy, because choosing a track can change the main track kept in the settings, and the
    // loaded resource should stay as it was.
    _settings = *settings;
  } else {
    Log->Error("cannot load audio settings from: " + _settingsPath);
  }
  Halvik::FMODAudioManager::Awake();
  if (!_panelsManager) return;
  _panelsManager->PanelOpenedEvent().Subscribe(this, &FMODAudioManager::OnPanelOpened);
  _panelsManager->PanelClosedEvent().Subscribe(this, &FMODAudioManager::OnPanelClosed);
}

// The loading screen is there from the first frame, without ever being opened.
void FMODAudioManager::Start() {
  GamePanelBase* top = _panelsManager ? _panelsManager->GetCurrentPanel() : nullptr;
  if (top != nullptr) OnPanelOpened(*top);
}

// The panel below a popup does not count as opened again.
void FMODAudioManager::OnPanelClosed(GamePanelBase& /*panel*/) {
  // The manager needs no check, as this handler is subscribed only if there is one. With no panel
  // left, the parameters keep their values.
  if (const GamePanelBase* top = _panelsManager->GetCurrentPanel()) SetupPanelsParameters(*top);
}

void FMODAudioManager::OnPanelOpened(GamePanelBase& panel) {
  const auto music = _settings.GetMusicByPanel(&panel, CurrentMusicName());
  // An event takes precedence over StopCurrent. With neither, the current track plays on.
  if (music.Event) {
    PlayMusic(music.Event, &panel);
  } else if (music.StopCurrent) {
    StopCurrentMusic();
  }

  const auto ambient = _settings.GetAmbientByPanel(&panel, _currentAmbient);
  if (ambient.Event) {
    PlayAmbient(ambient.Event, &panel);
  } else if (ambient.StopCurrent) {
    StopCurrentAmbient();
  }

  SetupPanelsParameters(panel);
}

void FMODAudioManager::SetupPanelsParameters(const GamePanelBase& panel) {
  const std::string name = panel.Type().Name();
  if (std::ranges::count(_settings.SkipPanelsParameters, name) > 0) return;
  // A panel without a name matches no entry, so it turns the listed parameters to 0.
  const auto isShown = [&](const PanelParameter& entry) { return !name.empty() && entry.PanelType == name; };
  for (const PanelParameter& entry : _settings.PanelParameters) {
    // Several panels may share a parameter.
    const bool isOn = std::ranges::any_of(_settings.PanelParameters, [&](const PanelParameter& other) {
      return other.ParameterName == entry.ParameterName && isShown(other);
    });
    TriggerParameter(entry.ParameterName, isOn ? 1 : 0);
  }
}

void FMODAudioManager::PlayAmbient(AudioEventId event, const Object* context) {
  if (event == _currentAmbient || !_ambientEmitter) return;
  // Has to come before the assignment, because stopping clears _currentAmbient.
  StopCurrentAmbient();
  _currentAmbient = event;
  _ambientEmitter->SetEventId(event);
  _ambientEmitter->Reset();
  Log->Info(Format("playing ambient: {0}", WriteText(event)), context);
  TryPlay(*_ambientEmitter, "ambient", context);
}

void FMODAudioManager::StopCurrentAmbient() {
  if (!_currentAmbient || !_ambientEmitter) return;
  Log->Info(Format("stopping ambient: {0}", WriteText(_currentAmbient)));
  _ambientEmitter->Stop();
  _currentAmbient = {};
}

}  // namespace Zemlo
