/*
 * Builds the scene in which crit panels are tested: game data, theme, a hidden window of 540 by
 * 960 and one canvas, all in place before a test body runs. Open puts a panel on that canvas, and
 * Touch and Drag steer it with pointer events posted to the window. Time passes only through
 * Frames, which ticks the core before each step of the frame loop.
 */
#pragma once

#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/controls/PointerSystem.h"
#include "engine/driver/OnScreen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {

// Shows a crit panel in a hidden window. The player, 2, fights for guild 9 on line 1 of battle 11, which ends at 2200.
class CritTestBase : public BattleLogicTest {
 protected:
  CritTestBase() {
    Receive(R"({"ts":1700,"player":{"id":2,"name":"Ola","guild":9},"pinfo":{"1":{}},"setup":{"lines_count":3},
                "battle_log":{"11":{"typ":"battle","guild1":5,"guild2":9,"side1":"Left","side2":"Right",
                  "livets":1000,"linesec":600,"linescnt":3,"finline":1,"fighters":{
                    "0":[],"1":[{"id":1,"nm":"Ida","tm":1,"sc":300,"ow":1},{"id":2,"tm":2,"sc":100,"ow":1}],
                    "2":[]}}}})");
    Theme::Load(Engine::Application::ContentFolder() / "theme.json");
    Screen::Show(Window::OpenHidden({.Width = 540, .Height = 960}));
    Canvas = &SceneObject::Create("Canvas");
    Canvas->AddComponent<Engine::Canvas>();
  }
  // The screen outlives a single test, so the window is taken away and the size set to 1080 by
  // 1920 for whichever test runs next.
  ~CritTestBase() override {
    PointerSystem::CancelAll();
    SceneTree::DestroyAll();
    Screen::Show(nullptr);
    Screen::SetSize({1080, 1920});
  }

  // The panel is created and set up under an inactive canvas, so that it becomes active only with
  // its config in place. The cast throws std::bad_cast when the template holds another panel class
  // than T.
  template <class T = GamePanel>
  T& Open(std::string_view panel, std::shared_ptr<CritResult> result = std::make_shared<CritResult>()) {
    Canvas->SetActive(false);
    auto& opened = *Templates::Create(panel, Canvas).GetComponent<GamePanel>();
    const auto config =
        std::make_shared<CritAttackConfig>(std::move(result), false, 7, 11, 1, [this](std::int64_t) { ++Closed; });
    opened.Setup(config, 0);
    opened.SetCloseAction([&opened](const auto&) { opened.Host().SetActive(false); });
    Canvas->SetActive(true);
    Frames(0.1);
    return dynamic_cast<T&>(opened);
  }

  // Rounds to whole frames: 0.1 seconds at a rate of 60 are 6 frames.
  void Frames(double seconds, double rate = 60) {
    for (int left = static_cast<int>(std::round(seconds * rate)); left > 0; --left) {
      Core->Tick();
      FrameLoop::Step(1 / rate);
    }
  }

  // A finger that moves through points of the canvas, relative to its centre.
  void Touch(PointerEvent::Kind what, Vector2 at, double rate = 60) {
    const Vector2 position = Canvas->GetComponent<Engine::Canvas>()->ToScreen(at);
    Screen::CurrentWindow()->Post(PointerEvent{.What = what, .Pointer = 1, .Position = position});
    Frames(1 / rate, rate);
  }
  // The first point is sent twice, as Down and as Move, so a way of two points takes four frames.
  void Drag(const std::vector<Vector2>& way, double rate = 60) {
    Touch(PointerEvent::Kind::Down, way.front(), rate);
    for (const Vector2 point : way) Touch(PointerEvent::Kind::Move, point, rate);
    Touch(PointerEvent::Kind::Up, way.back(), rate);
  }
  static void Press(std::string_view button) { OnScreen::Get(button).GetComponent<Button>()->Clicked.Invoke(); }
  static bool IsShown(std::string_view path) { return !OnScreen::Find(path).empty(); }

  SceneObject* Canvas = nullptr;
  int Closed = 0;  // how often the config's close action has run
};

}  // namespace Zemlo
