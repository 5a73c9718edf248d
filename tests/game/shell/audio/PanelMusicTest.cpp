/*
 * Tests which music, ambience and excitement value go with the open panels. OnSceneCreated
 * connects the audio manager to two emitters and the panel manager, and Tracks turns their state
 * into one line. The tests then open and close panels and compare that line, or compare playing
 * instances to tell a continued track from a restarted one.
 */
#include "game/shell/audio/FMODAudioManager.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// The game's own audio settings, with blank panels.
class PanelMusicTest : public ShellTest {
 protected:
  PanelMusicTest() {
    UseBlankPanel(PanelType::Battle, {"_isFullScreen"});
    UseBlankPanel(PanelType::Gifts);
    UseBlankPanel(PanelType::Confirm);
    UseBlankPanel(PanelType::CritAttack);
  }
  ~PanelMusicTest() override { AudioRuntime::StopAll(); }

  // The object stays inactive until the emitters, the panel manager and the settings are
  // connected. Audio must be set before Refer, which writes into its fields by name.
  void OnSceneCreated(SceneObject& canvas) override {
    SceneObject& object = SceneObject::Create("audio", &canvas, false);
    Music = &object.AddComponent<ResettableStudioEventEmitter>();
    Ambient = &object.AddComponent<ResettableStudioEventEmitter>();
    Audio = &object.AddComponent<FMODAudioManager>();
    Refer("_musicEmitter", *Music);
    Refer("_ambientEmitter", *Ambient);
    Refer("_panelsManager", Panels());
    const FieldInfo* settings = Type::Of<FMODAudioManager>().FindField("_settings");
    settings->Value->Parse("game/AudioSettings", settings->In(static_cast<void*>(Audio)));
    object.SetActive(true);
  }
  void Refer(std::string_view name, Object& target) {
    const FieldInfo* field = Type::Of<FMODAudioManager>().FindField(name);
    ASSERT_TRUE(field->Value->Refer(field->In(static_cast<void*>(Audio)), &target)) << name;
  }
  std::string Tracks() const {
    return Format("{0} {1} {2}", WriteText(Music->EventId()), WriteText(Ambient->EventId()),
                  static_cast<int>(AudioRuntime::Parameter("excitement").value()));
  }

  FMODAudioManager* Audio = nullptr;
  AudioEmitter* Music = nullptr;
  AudioEmitter* Ambient = nullptr;
};

TEST_F(PanelMusicTest, TracksFollowTheScreenAndContinueUnderItsPopups) {
  LogIn();
  EXPECT_EQ(Tracks(), "event:/music/home event:/places/home 0");
  Open(PanelType::Battle);
  EXPECT_EQ(Tracks(), "event:/music/battle event:/places/stadium 1");
  const AudioInstance battleMusic = Music->Playing();

  Open(PanelType::Confirm);
  EXPECT_EQ(Tracks(), "event:/music/battle event:/places/stadium 1") << "a skipped panel changes nothing";
  Open(PanelType::CritAttack);
  EXPECT_EQ(Tracks(), "event:/music/battle event:/places/stadium 1") << "the crowd watches the shot";
  Open(PanelType::Gifts);
  EXPECT_EQ(Tracks(), "event:/music/battle event:/places/stadium 0");
  // The event name would be the same after a restart; the equal instance proves that the track
  // went on.
  EXPECT_EQ(Music->Playing(), battleMusic);

  PanelsManager::Close(PanelType::Battle);
  WaitForPanel(PanelType::Main);
  EXPECT_EQ(Tracks(), "event:/music/home event:/places/home 0");
}

TEST_F(PanelMusicTest, ASkippedPanelStartsTheMainMusicIfNothingPlays) {
  LogIn();
  // Kept to show that Confirm, which leaves playing music alone, starts a new instance when there
  // is silence.
  const AudioInstance stopped = Music->Playing();
  Audio->StopCurrentMusic();
  Open(PanelType::Confirm);
  EXPECT_NE(Music->Playing(), stopped);
  EXPECT_TRUE(Music->IsPlaying());
}

}  // namespace
}  // namespace Zemlo
