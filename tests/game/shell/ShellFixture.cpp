#include "tests/game/shell/ShellFixture.h"

#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/controls/Input.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/AbsentClasses.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "parts/core/gifts/Gift.h"
#include "tests/support/ClientSources.h"

namespace Zemlo {

TYPE(BlankPanel, GamePanel) {}

namespace {

// Anchors from corner to corner with zero offsets make the object fill its parent, whatever size
// that has.
SceneObject& AddStretched(std::string name, SceneObject& parent, bool isActive) {
  SceneObject& object = SceneObject::Create(std::move(name), &parent, isActive);
  object.Rect().SetAnchors({0, 0}, {1, 1});
  object.Rect().SetOffsets({}, {});
  return object;
}

// Writes a setting by name through the type information: first the panel's `_settings` is located,
// then the flag inside it. An unknown flag ends just this function, so the test is marked failed
// but BuildScene goes on.
void SetFlag(BlankPanel& panel, std::string_view flag, bool isOn) {
  void* settings = Type::Of<BlankPanel>().FindField("_settings")->In(static_cast<void*>(&panel));
  const FieldInfo* field = Type::Of<GamePanelSettings>().FindField(flag);
  ASSERT_NE(field, nullptr) << flag;
  field->Value->Parse(isOn ? "true" : "false", field->In(settings));
}

}  // namespace

void BlankPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  LastConfig = config;
  ++Setups;
}

ShellTest::ShellTest(bool hasBots) : GameTest(hasBots) {
  AbsentClasses::Use(IsClassOfClient);
  Theme::Load(Application::ContentFolder() / "theme.json");
  Screen::SetSize({1080, 1920});
  Screen::SetDrawsEveryFrame(false);
  UseBlankPanel(PanelType::Loading, {"_isFullScreen"});
  UseBlankPanel(PanelType::Battle, {"_isFullScreen"});
  UseBlankPanel(PanelType::Main, {"_isFullScreen", "_canBackToThisPanel", "_showsTopMenu", "_showsBottomMenu"});
}

ShellTest::~ShellTest() {
  EndGame();
  Gift::GetAllRewards = nullptr;
  Templates::Forget();
  Screen::SetDrawsEveryFrame(true);
}

void ShellTest::UseBlankPanel(const Halvik::PanelType& type, std::vector<std::string> flags) {
  UseRealPanel(type);
  _standIns.push_back({type, std::move(flags)});
}

void ShellTest::UseRealPanel(const Halvik::PanelType& type) {
  std::erase_if(_standIns, [&](const StandIn& standIn) { return standIn.Type == type; });
}

void ShellTest::StartGame() {
  EndGame();
  Templates::Forget();
  GameTest::StartGame();
  Phone->Shell.LogsInCreatedPlayer = false;
  const auto texts = Phone->Game.DataProvider->StaticData->ClientStrings;
  Phone->Core->AddService<ILocalization>(texts);
  Phone->Game.AfterInitialized().Then([texts] { texts->Preload(); });
  BuildScene();
}

PanelsManager& ShellTest::AddPanelsManager(SceneObject& object) {
  return object.AddComponent<KeepingBlankPanels<PanelsManager>>();
}

void ShellTest::BuildScene() {
  struct Adapter : FerrowModelAdapterBase {
    Adapter() : FerrowModelAdapterBase(nullptr, nullptr) {}
  };
  Gift::GetAllRewards = Adapter().GetGiftRewards();
  SceneObject& canvas = SceneObject::Create("Canvas", nullptr, false);
  canvas.AddComponent<Canvas>();
  SceneObject& panels = AddStretched("panels", canvas, true);
  PanelsManager& manager = AddPanelsManager(panels);
  for (const std::string part : {"chatNotifier", "topMenu", "bottomMenu"}) {
    SceneObject& container = AddStretched(part, panels, false);
    AddStretched("default", container, true);
    const FieldInfo* field = Type::Of<PanelsManager>().FindField("_" + part);
    field->Value->Refer(field->In(static_cast<void*>(&manager)), &container);
  }
  for (const StandIn& standIn : _standIns) {
    auto& panel = AddStretched(standIn.Type.Name(), panels, false).AddComponent<BlankPanel>();
    // Cleared explicitly so that the listed flags alone decide; a panel recorded without flags,
    // such as Gifts in PanelMusicTest, does not count as full-screen.
    SetFlag(panel, "_isFullScreen", false);
    for (const std::string& flag : standIn.Flags) SetFlag(panel, flag, true);
  }
  Templates::Create("SessionServices", &canvas);
  Templates::Create("Overlays", &canvas);
  canvas.SetActive(true);
  OnSceneCreated(canvas);
  PanelsManager::Show(PanelType::Loading);
}

void ShellTest::LogIn() {
  StartGame();
  WaitForPanel(PanelType::Main);
  Settle();
  ASSERT_TRUE(FramesUntil([] { return !IsShown("reloadBlocker/blocked"); }));
  Phone->Shell.States.clear();
}

BlankPanel& ShellTest::Blank(const Halvik::PanelType& type) {
  return *Ref(dynamic_cast<BlankPanel*>(Panels().FindCurrentPanel(type)));
}

std::string ShellTest::Stack() {
  std::string names;
  for (const Halvik::PanelType& type : Panels().BackStack()) names += (names.empty() ? "" : " ") + type.Name();
  return names;
}

void ShellTest::Open(const Halvik::PanelType& type, PanelConfigPtr config) {
  ASSERT_TRUE(PanelsManager::Show(type, std::move(config))) << type.Name() << " was refused over " << Stack();
  WaitForPanel(type);
}

void ShellTest::WaitForPanel(const Halvik::PanelType& type) {
  const auto isOnTop = [&] {
    const GamePanelBase* top = Panels().GetCurrentPanel();
    return top != nullptr && top->Type() == type;
  };
  ASSERT_TRUE(FramesUntil(isOnTop)) << "no " << type.Name() << " on top of " << Stack();
  FinishAnimations();
}

void ShellTest::FinishAnimations() {
  const auto found = Panels().Host().GetComponentsInChildren<GamePanelBase>();
  // Finishing one animation can remove other panels, so the loop runs over a copy and checks each
  // reference before use.
  for (const Ref<GamePanelBase>& panel : std::vector<Ref<GamePanelBase>>(found.begin(), found.end())) {
    if (panel) panel->FinishAnimation();
  }
  Frame();
}

bool ShellTest::IsShown(std::string_view path) {
  return !OnScreen::Find(path).empty();
}

std::string ShellTest::TextAt(std::string_view path) {
  return OnScreen::TextOf(OnScreen::Get(path)).value_or("");
}

void ShellTest::Tap() {
  Input::Take(PointerEvent{.What = PointerEvent::Kind::Down, .Pointer = 1, .Position = {}});
  Input::Take(PointerEvent{.What = PointerEvent::Kind::Up, .Pointer = 1, .Position = {}});
}

// The button is triggered directly, not through the position of the tap; the Tap before it tells
// the game that the user acted. A disabled button fails the test.
void ShellTest::Press(std::string_view path) {
  auto* button = OnScreen::Get(path).GetComponent<Button>();
  ASSERT_TRUE(button != nullptr && button->IsInteractable()) << path << " is not an enabled button";
  Tap();
  button->Press();
  Frame();  // a new panel opens in the second frame
  FinishAnimations();
}

void ShellTest::PressBack() {
  Application::BackPressed().Invoke();
  FinishAnimations();
}

std::string ShellTest::Alert() {
  return IsShown("Overlays/alert") ? TextAt("Overlays/alert") : "";
}

std::string ShellTest::Translated(std::string_view tag) {
  std::string text;
  // EXPECT, since the ASSERT macros return without a value and so do not fit a function that
  // returns a string.
  EXPECT_TRUE(GameServices::Localization()->TryTranslate(text, tag)) << "no text for " << tag;
  return text;
}

void ShellTest::ServerCommand(const std::string& command) {
  EXPECT_TRUE(IsAnswered(Play().ServerActions->ExecuteServerCommand(command))) << command;
  Settle();
}

int ShellTest::CountRequests(std::string_view name) const {
  return static_cast<int>(std::ranges::count(Phone->Game.Requests, name, &PlainGame::Request::Name));
}

}  // namespace Zemlo
