/*
 * Drives the settings and language panels of a logged-in game and checks them against the audio
 * manager and the texts on screen. The fixture puts its own audio manager into the scene and
 * counts language change events as a listener. Tests log in, open a panel and then reach its
 * controls by their path.
 */
#include "engine/controls/Toggle.h"
#include "engine/driver/OnScreen.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/audio/FMODAudioManager.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class SettingsTest : public ShellTest, public Tracked, public IEventListener<LocalizationChangedEvent> {
 public:
  void OnEvent(LocalizationChangedEvent&) override { ++LanguageChanges; }

 protected:
  SettingsTest() { ExpectError("cannot load audio settings"); }  // the sounds keep their defaults

  void OnSceneCreated(SceneObject& canvas) override {
    SceneObject& object = SceneObject::Create("audio", &canvas);
    object.AddComponent<ResettableStudioEventEmitter>();
    Audio = &object.AddComponent<FMODAudioManager>();
    Services::Core()->EventsHub->Subscribe<LocalizationChangedEvent>(this);
  }

  // The class is private to its file.
  static Component& Panel(std::string_view path) {
    for (const auto& component : OnScreen::Get(path).Components()) {
      if (dynamic_cast<GamePanel*>(component.get()) != nullptr) return *component;
    }
    throw std::runtime_error("no panel");
  }
  // Calls the handler by name on the panel's dynamic type, so the address passed must be that of
  // the complete object, which dynamic_cast to void* gives.
  static void Slide(std::string_view handler, float value) {
    Component& panel = Panel("Settings");
    const HandlerInfo* slide = Type::Of(typeid(panel)).FindHandler(handler);
    slide->Call(dynamic_cast<void*>(&panel), &value);
  }
  static bool IsOn(std::string_view path) { return OnScreen::Get(path).GetComponent<Toggle>()->IsOn(); }
  // Both on gives "music sounds", music alone gives "music " with its trailing space, and neither
  // gives an empty string.
  std::string Sound() const {
    return std::string(Audio->MusicEnabled() ? "music " : "") + (Audio->SoundsEffectsEnabled() ? "sounds" : "");
  }

  FMODAudioManager* Audio = nullptr;
  int LanguageChanges = 0;
};

TEST_F(SettingsTest, SwitchesAndSlidersControlTheSound) {
  LogIn();
  // Only sounds are switched off before the panel opens, so its two switches must differ and
  // cannot both pass with a default.
  Audio->SetSoundsEffectsEnabled(false);
  Open(PanelType::Settings);
  EXPECT_TRUE(IsOn("Settings/music/switch"));
  EXPECT_FALSE(IsOn("Settings/sounds/switch"));
  OnScreen::Get("Settings/sounds/switch").GetComponent<Toggle>()->SetOn(true);
  EXPECT_EQ(Sound(), "music sounds");
  // The results fit rounding to a whole number, halves to even, and comparing with 1: 0.5 gives 0,
  // 0.6 gives 1 and 1.5 gives 2.
  for (const auto& [value, isOn] : {std::pair(0.5f, false), {0.6f, true}, {1.5f, false}, {1.f, true}}) {
    Slide("MusicSliderValueChanged", value);
    EXPECT_EQ(Audio->MusicEnabled(), isOn) << value;
    EXPECT_EQ(IsOn("Settings/music/switch"), isOn) << value;
  }
}

TEST_F(SettingsTest, OneSwitchCanControlMusicAndSounds) {
  LogIn();
  Open(PanelType::Settings);
  Component& panel = Panel("Settings");
  const FieldInfo* isSingle = Type::Of(typeid(panel)).FindField("_singleSoundAndMusicToggle");
  isSingle->Value->Parse("true", isSingle->In(dynamic_cast<void*>(&panel)));
  Audio->SetSoundsEffectsEnabled(false);
  // The flag is set on a panel that is already open, so the panel is switched off and on to apply
  // it. With sounds off, music then goes off too.
  panel.Host().SetActive(false);
  panel.Host().SetActive(true);
  EXPECT_EQ(Sound(), "");
  OnScreen::Get("Settings/music/switch").GetComponent<Toggle>()->SetOn(true);
  EXPECT_EQ(Sound(), "music sounds");
  EXPECT_TRUE(IsOn("Settings/sounds/switch"));
}

TEST_F(SettingsTest, ANewLanguageReachesOpenScreensAndIsKept) {
  LogIn();
  Phone->Game.LocalData->PreferredLanguage->Set("EN");
  Open(PanelType::Settings);
  Open(PanelType::LanguagePanel);
  EXPECT_TRUE(IsShown("LanguagePanel/english/chosen"));
  Press("LanguagePanel/polish");
  Settle();
  EXPECT_EQ(TextAt("Settings/title"), "Ustawienia");
  EXPECT_TRUE(IsShown("LanguagePanel/polish/chosen"));
  EXPECT_FALSE(IsShown("LanguagePanel/english/chosen"));

  // Choosing the language already in use must raise no further event, so the count is compared
  // across the second press.
  const int changes = LanguageChanges;
  Press("LanguagePanel/polish");
  Settle();
  EXPECT_EQ(LanguageChanges, changes);
}

}  // namespace
}  // namespace Zemlo
