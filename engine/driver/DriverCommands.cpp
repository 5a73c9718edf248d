/*
 * Runs driver commands as coroutines, each on a scene object of its own. Run creates the object
 * and returns a shared result, which the caller watches until IsDone is set, since a command may
 * go on for many frames. The runner finds the command in a table, stores its arguments, awaits the
 * handler and turns an exception into a failed result. Handlers that need something on the screen
 * mostly wait for it with Retry; those that simulate input post events to the current window and
 * then let frames pass so that the effects show.
 */
#include "engine/driver/DriverCommands.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Selectable.h"
#include "engine/driver/OnScreen.h"
#include "engine/driver/PictureGrid.h"
#include "engine/driver/ScreenCheck.h"
#include "engine/driver/Script.h"
#include "engine/driver/TapTarget.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/ShapedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {
namespace {

constexpr double DefaultTimeout = 20;  // seconds
constexpr int DriverFinger = 1;
constexpr int StripColumns = 5;

// A tall phone with a notch and a gesture bar, and a tablet.
struct SimulatedScreen {
  Vector2 Size;
  float Top = 0, Bottom = 0;  // the part outside the safe area
};
constexpr SimulatedScreen OtherScreens[] = {{{1080, 2340}, 128, 58}, {{1536, 2048}}};
constexpr int SettlingFrames = 4;  // of a layout after a change of size

// A missing argument yields `otherwise`, so the absent pause of a double tap reads as 0. A
// malformed one throws.
template <class T>
T ReadArgument(const std::vector<std::string>& arguments, std::size_t index, T otherwise = {}) {
  if (index >= arguments.size()) return otherwise;
  T value{};
  if (!ReadTextForm(arguments[index], value)) throw std::runtime_error("\"" + arguments[index] + "\" is not a number");
  return value;
}

// In milliseconds' precision, because a sum of frames is not exact.
double SecondsSince(double time) {
  // Frames that add up to 0.49999 count as 0.5, so a loop that runs for half a second does not
  // need one more frame.
  return std::round((Time::UnscaledNow() - time) * 1000) / 1000;
}

// Only queues the event in the window; its effect comes when the window's events are taken.
void PostTouch(PointerEvent::Kind what, Vector2 position, int finger = DriverFinger) {
  Screen::CurrentWindow()->Post(PointerEvent{.What = what, .Pointer = finger, .Position = position});
}

// Both events are queued together, so the object cannot move between them.
void PostTap(Vector2 position, int finger = DriverFinger) {
  PostTouch(PointerEvent::Kind::Down, position, finger);
  PostTouch(PointerEvent::Kind::Up, position, finger);
}

// Callers use the result as a pointer position and compare it with the screen's size, so world
// coordinates are pixels here.
Vector2 CenterOnScreen(const SceneObject& object) {
  return object.Rect().ToWorld().Point(object.Rect().LocalRect().Center());
}

// Throws if a finger on the object's centre would not touch it. `top` is what lies on top there.
void CheckUncovered(const SceneObject& object, const SceneObject* top) {
  const Vector2 point = CenterOnScreen(object);
  const std::string name = "\"" + object.Name() + "\"";
  if (!Rect::FromCorners({}, Screen::Size()).Contains(point)) throw std::runtime_error(name + " is off the screen");
  if (!RectMask::Shows(object, point)) throw std::runtime_error(name + " is scrolled out of sight");
  if (top == nullptr) throw std::runtime_error("nothing takes touches at " + name);
  // A part of the object on top, such as a button's label, is no cover, and neither is something
  // that contains the object. An unrelated object is.
  if (!top->IsWithin(object) && !object.IsWithin(*top)) {
    throw std::runtime_error(name + " is covered by " + top->ScenePath());
  }
}

// Throws if a tap on the object's centre would do nothing.
void CheckTouchable(const SceneObject& object) {
  const Vector2 point = CenterOnScreen(object);
  const std::vector<Graphic*> hits = Canvas::GraphicsAt(point);
  SceneObject* top = hits.empty() ? nullptr : &hits.front()->Host();
  // Throws if `top` is null, so it can be dereferenced below.
  CheckUncovered(object, top);
  // An uncovered object may still refuse a press at the moment. The commands that wait call this
  // through Retry, so a passing refusal merely delays them.
  if (!PointerSystem::TakesPress(*top, point)) {
    throw std::runtime_error("\"" + object.Name() + "\" ignores taps for a moment");
  }
}

// Throws if the player cannot see that there is something to tap.
void CheckSeen(const SceneObject& object) {
  // Asks what is seen at the point, not what takes touches there, and leaves out TakesPress.
  // TapUntilItReacts can therefore start while taps are still being ignored, and count them.
  CheckUncovered(object, TapTarget::SeenObjectAt(CenterOnScreen(object)));
}

bool IsTouchable(const SceneObject& object) {
  // The object needs a handler of its own. A label on a button passes CheckTouchable because of
  // the button, but is not reported as touchable itself.
  const bool takesTouches = std::ranges::any_of(object.Components(), [](const auto& component) {
    return dynamic_cast<const IPointerDownHandler*>(component.get()) != nullptr ||
           dynamic_cast<const IPointerClickHandler*>(component.get()) != nullptr ||
           dynamic_cast<const IDragHandler*>(component.get()) != nullptr;
  });
  if (!takesTouches) return false;
  // The exception serves as the answer no. Its message is dropped.
  try {
    CheckTouchable(object);
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

// Where to touch "PATH", or "PATH@RIGHT,UP" so far from its centre. Throws if the object does not take touches.
Vector2 PointToTouch(const std::string& place) {
  // Without an "@" this is npos, and substr(0, npos) is the whole text.
  const std::size_t pathEnd = place.find('@');
  const SceneObject& object = OnScreen::Get(place.substr(0, pathEnd));
  Vector2 offset;
  if (pathEnd != place.npos && !ReadTextForm(place.substr(pathEnd + 1), offset)) {
    throw std::runtime_error("\"" + place + "\" is not of the form PATH@RIGHT,UP");
  }
  CheckTouchable(object);
  // The check above concerns the centre; the offset is added afterwards, in canvas units. At 2
  // pixels per unit, "Map@10,-5" means 20 pixels to the right of the centre and 10 below it.
  return CenterOnScreen(object) + offset * Canvas::RootOf(object)->PixelsPerUnit();
}

struct PlannedTap {
  // Counted from 0, the frame of the first action. Taps with equal numbers are posted in the same
  // frame.
  int Frame = 0;
  int Finger = 0;
  TapTarget Target;
};

// An action is a place to tap in a frame of its own, "+" and a place for another finger in the same frame, or "." for a
// frame without a tap.
std::vector<PlannedTap> PlanTaps(const std::vector<std::string>& actions) {
  std::vector<PlannedTap> taps;
  // The first action without "+" raises this to 0. The actions "A", "+B", "." and "C" give taps in
  // frames 0, 0 and 2 with fingers 1, 2 and 1: the dot uses up frame 1 without adding a tap.
  int frame = -1;
  int finger = DriverFinger;
  for (const std::string& action : actions) {
    const bool isTogether = action.starts_with('+');
    finger = isTogether ? finger + 1 : DriverFinger;
    if (!isTogether) ++frame;
    // Throws if a place cannot be touched now, so a plan is either complete or not made at all.
    if (action != ".") taps.push_back({frame, finger, TapTarget(PointToTouch(action.substr(isTogether ? 1 : 0)))});
  }
  return taps;
}

// The name of the picture, or the text in one line.
std::string ContentOf(const Graphic& graphic) {
  if (const auto* label = dynamic_cast<const Label*>(&graphic)) {
    std::string text = label->TextBox().PlainText();
    // Survey separates its fields with tabs and its parts with line breaks, so a text must not
    // contain either.
    std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\t'; }, ' ');
    return text.empty() ? "" : "text " + text;
  }
  const auto* image = dynamic_cast<const Image*>(&graphic);
  // Other kinds of graphics, and images without a sprite, give an empty string, which the callers
  // skip.
  return image == nullptr || image->CurrentSprite() == nullptr ? "" : "picture " + image->CurrentSprite()->Name();
}

std::string TextAt(const std::string& path) {
  const std::optional<std::string> text = OnScreen::TextOf(OnScreen::Get(path));
  if (!text) throw std::runtime_error("\"" + path + "\" has no text");
  return *text;
}

// The path may name an object around the control. If there is no control this throws, so a missing
// one counts neither as enabled nor as disabled.
bool IsEnabledAt(const std::string& path) {
  const auto* control = OnScreen::Get(path).GetComponentInChildren<Selectable>();
  if (control == nullptr) throw std::runtime_error("\"" + path + "\" is not a control");
  return control->IsInteractable();
}

Picture JoinIntoStrip(const std::vector<Picture>& frames) {
  const int count = static_cast<int>(frames.size());
  // Rounds up to the number of rows needed at five a row; the next line then evens out the
  // columns. Twelve frames need 3 rows, hence 4 columns, instead of rows of 5, 5 and 2. An empty
  // list would divide by zero, but TakeStrip demands at least two frames.
  const int rows = (count + StripColumns - 1) / StripColumns;
  return JoinIntoGrid(frames, (count + rows - 1) / rows);
}

// Remembers whether its object has been pressed.
class PressWitness : public Component, public IPointerDownHandler {
 public:
  bool WasPressed = false;

  // Reuses a witness from an earlier tap, so repeated taps do not pile up components on the
  // object.
  static PressWitness& On(SceneObject& object) {
    auto* witness = object.GetComponent<PressWitness>();
    return witness != nullptr ? *witness : object.AddComponent<PressWitness>();
  }
  void OnPointerDown(Pointer&) override { WasPressed = true; }
};

TYPE(PressWitness, Component) {}

}  // namespace

// Runs one command, then destroys its object.
class DriverCommandRunner : public Component {
 public:
  using Words = std::vector<std::string>;
  // Handlers take no parameters. They read _arguments, which RunToEnd fills before the call.
  struct Command {
    CommandSyntax Syntax;
    Sequence (DriverCommandRunner::*Run)();
  };
  static const Command& Find(const Words& words);

  // The result is shared with the caller and so outlives this component. The sequence is started
  // last because it relies on both members.
  void Begin(Words words, std::filesystem::path pictures, std::shared_ptr<CommandResult> result) {
    _pictures = std::move(pictures);
    _result = std::move(result);
    StartSequence(RunToEnd(std::move(words)));
  }

 private:
  Sequence RunToEnd(Words words);

  // Repeats the check once a frame until it no longer throws. Rethrows after the timeout.
  Sequence Retry(std::function<void()> check, double seconds = DefaultTimeout);
  Sequence WaitUntilTouchable();
  Sequence Hold(Vector2 distance, double seconds);
  // Uses the first argument at the time of the call; TakePictures changes that argument to name
  // its further files.
  std::string PictureFile() const { return (_pictures / (_arguments[0] + ".png")).string(); }

  Sequence WaitForObject();
  Sequence WaitForPanel();
  Sequence ExpectNoObject();
  Sequence ExpectNoPanel();
  Sequence ExpectCount();
  Sequence ExpectText();
  Sequence ExpectContains();
  Sequence ExpectEnabled();
  Sequence ExpectDisabled();
  // With a duration of 0, Down and Up are posted in the same frame.
  Sequence Tap() { return Hold({}, 0); }
  Sequence TapIfPossible();
  Sequence DoubleTap();
  Sequence TapWithFingers();
  Sequence TapUntilItReacts();
  Sequence Press() { return Hold({}, ReadArgument<double>(_arguments, 1)); }
  Sequence Drag();
  Sequence Scroll();
  Sequence TypeText();
  Sequence PressKey();
  Sequence PressKey(KeyEvent key);
  Sequence GoBack();
  Sequence Pause();
  Sequence Resume();
  Sequence TakePicture();
  Sequence TakePictures();
  void CheckStrictly(const std::string& place);
  Sequence TakeStrip();
  Sequence Snapshot();
  Sequence Read();
  Sequence Describe();
  Sequence ListTouchable();
  Sequence ListObjects();
  Sequence Survey();
  Sequence ListDimmed();
  Sequence ExpectTouchable();
  Sequence RunConsoleCommand();

  Words _arguments;
  std::filesystem::path _pictures;
  std::shared_ptr<CommandResult> _result;
};

TYPE(DriverCommandRunner, Component) {}

const DriverCommandRunner::Command& DriverCommandRunner::Find(const Words& words) {
  using Self = DriverCommandRunner;
  // The first matching entry wins, so order matters wherever two syntaxes could match the same
  // words. The table is static, which keeps the returned reference valid while a command is
  // suspended.
  static const Command Commands[] = {
      {{"wait object", "PATH [SECONDS]"}, &Self::WaitForObject},
      {{"wait panel", "NAME [SECONDS]"}, &Self::WaitForPanel},
      {{"expect no object", "PATH [SECONDS]"}, &Self::ExpectNoObject},
      {{"expect no panel", "NAME [SECONDS]"}, &Self::ExpectNoPanel},
      {{"expect count", "PATH NUMBER"}, &Self::ExpectCount},
      {{"expect text", "PATH TEXT"}, &Self::ExpectText},
      {{"expect contains", "PATH TEXT"}, &Self::ExpectContains},
      {{"expect enabled", "PATH"}, &Self::ExpectEnabled},
      {{"expect disabled", "PATH"}, &Self::ExpectDisabled},
      {{"expect touchable", ""}, &Self::ExpectTouchable},
      {{"tap", "PATH"}, &Self::Tap},
      {{"retap", "PATH"}, &Self::TapIfPossible},
      {{"doubletap", "PATH [SECONDS]"}, &Self::DoubleTap},
      {{"fingers", "ACTION..."}, &Self::TapWithFingers},
      {{"insist", "PATH SECONDS"}, &Self::TapUntilItReacts},
      {{"press", "PATH SECONDS"}, &Self::Press},
      {{"drag", "PATH RIGHT UP SECONDS"}, &Self::Drag},
      {{"scroll", "PATH STEPS"}, &Self::Scroll},
      {{"type", "TEXT [FRAMES]"}, &Self::TypeText},
      {{"key", "KEY [MODIFIERS...]"}, &Self::PressKey},
      {{"back to", "PANEL"}, &Self::GoBack},
      {{"pause", ""}, &Self::Pause},
      {{"resume", ""}, &Self::Resume},
      {{"picture", "NAME"}, &Self::TakePicture},
      {{"pictures", "NAME"}, &Self::TakePictures},
      {{"strip", "NAME FRAMES SECONDS"}, &Self::TakeStrip},
      {{"snapshot", "NAME"}, &Self::Snapshot},
      {{"read", "PATH"}, &Self::Read},
      {{"describe", ""}, &Self::Describe},
      {{"touchable", ""}, &Self::ListTouchable},
      {{"objects", ""}, &Self::ListObjects},
      {{"survey", ""}, &Self::Survey},
      {{"dimmed", ""}, &Self::ListDimmed},
      {{"command", "NAME [ARGUMENTS...]"}, &Self::RunConsoleCommand},
  };
  for (const Command& command : Commands) {
    if (!command.Syntax.Matches(words)) continue;
    // The result is not used. The call is made so that whatever it throws for these words also
    // reaches Validate, before anything runs.
    command.Syntax.ArgumentsOf(words);
    return command;
  }
  throw std::runtime_error("unknown command");
}

Sequence DriverCommandRunner::RunToEnd(Words words) {
  try {
    const Command& command = Find(words);
    _arguments = command.Syntax.ArgumentsOf(words);
    co_await (this->*command.Run)();
  } catch (const std::exception& error) {
    // The message replaces any text the command had already written; the screen problems found so
    // far are kept.
    _result->HasFailed = true;
    _result->Text = error.what();
  }
  // Set last, and on success and failure alike, so whoever waits for it finds the rest of the
  // result complete.
  _result->IsDone = true;
  Host().Destroy();
}

Sequence DriverCommandRunner::Retry(std::function<void()> check, double seconds) {
  // The first try comes at once, and with a timeout of 0 it is the only one. The time is unscaled,
  // so the timeout does not depend on the game's time scale.
  for (const double end = Time::UnscaledNow() + seconds;;) {
    try {
      check();
      co_return;
    } catch (const std::exception&) {
      // Passes on the error of the latest try, which describes the screen as it is at the end.
      if (Time::UnscaledNow() >= end) throw;
    }
    co_await NextFrame();
    co_await EndOfFrame();  // the check sees a finished frame, and nothing moves before the next input
  }
}

// Not a coroutine itself: it hands on the sequence of Retry. The check captures just `this` and
// reads members, so nothing dangles when this function returns. The timeout is read before the
// waiting begins, so a malformed one fails at once.
Sequence DriverCommandRunner::WaitForObject() {
  return Retry([this] { OnScreen::Get(_arguments[0]); }, ReadArgument(_arguments, 1, DefaultTimeout));
}

Sequence DriverCommandRunner::WaitForPanel() {
  const auto check = [this] {
    if (!OnScreen::FindPanel(_arguments[0])) throw std::runtime_error("there is no panel \"" + _arguments[0] + "\"");
  };
  return Retry(check, ReadArgument(_arguments, 1, DefaultTimeout));
}

// Waits for the object to vanish, and succeeds immediately if it is not there to begin with.
Sequence DriverCommandRunner::ExpectNoObject() {
  const auto check = [this] {
    if (!OnScreen::Find(_arguments[0]).empty()) throw std::runtime_error("\"" + _arguments[0] + "\" is still shown");
  };
  return Retry(check, ReadArgument(_arguments, 1, DefaultTimeout));
}

Sequence DriverCommandRunner::ExpectNoPanel() {
  const auto check = [this] {
    if (OnScreen::FindPanel(_arguments[0])) throw std::runtime_error("\"" + _arguments[0] + "\" is still shown");
  };
  return Retry(check, ReadArgument(_arguments, 1, DefaultTimeout));
}

// Find, unlike Get, accepts none or several matches, so 0 is a valid expectation. The number is
// read once, when the check is made.
Sequence DriverCommandRunner::ExpectCount() {
  return Retry([this, expected = ReadArgument<std::size_t>(_arguments, 1)] {
    const std::size_t count = OnScreen::Find(_arguments[0]).size();
    if (count != expected) throw std::runtime_error(Format("found {0} of \"{1}\"", count, _arguments[0]));
  });
}

Sequence DriverCommandRunner::ExpectText() {
  return Retry([this] {
    const std::string text = TextAt(_arguments[0]);
    if (text != _arguments[1]) throw std::runtime_error(Format("\"{0}\" says \"{1}\"", _arguments[0], text));
  });
}

Sequence DriverCommandRunner::ExpectContains() {
  return Retry([this] {
    const std::vector<SceneObject*> objects = OnScreen::Find(_arguments[0]);
    if (objects.empty()) throw std::runtime_error("there is no \"" + _arguments[0] + "\"");
    // One matching text in one of the objects is enough, so the path may be ambiguous here.
    for (const SceneObject* object : objects) {
      for (const std::string& text : OnScreen::AllTextsOf(*object)) {
        if (text.find(_arguments[1]) != std::string::npos) return;
      }
    }
    throw std::runtime_error(Format("no text in \"{0}\" contains \"{1}\"", _arguments[0], _arguments[1]));
  });
}

Sequence DriverCommandRunner::ExpectEnabled() {
  return Retry([this] {
    if (!IsEnabledAt(_arguments[0])) throw std::runtime_error("\"" + _arguments[0] + "\" is disabled");
  });
}

Sequence DriverCommandRunner::ExpectDisabled() {
  return Retry([this] {
    if (IsEnabledAt(_arguments[0])) throw std::runtime_error("\"" + _arguments[0] + "\" is enabled");
  });
}

Sequence DriverCommandRunner::WaitUntilTouchable() {
  return Retry([this] { CheckTouchable(OnScreen::Get(_arguments[0])); });
}

Sequence DriverCommandRunner::Hold(Vector2 distance, double seconds) {
  co_await WaitUntilTouchable();
  const SceneObject& object = OnScreen::Get(_arguments[0]);
  const Vector2 from = CenterOnScreen(object);
  // The offset comes in canvas units, so the same drag covers a corresponding distance on screens
  // of other densities.
  const Vector2 way = distance * Canvas::RootOf(object)->PixelsPerUnit();

  PostTouch(PointerEvent::Kind::Down, from);
  const double start = Time::UnscaledNow();
  // A tap ends within one frame, before its object can move away.
  while (SecondsSince(start) < seconds) {
    co_await NextFrame();
    // After 0.1 of 0.5 seconds the finger has gone a fifth of the way. The cap applies when the
    // last frame overshoots the duration. A duration of 0 never gets here, so the division is
    // valid.
    const double share = std::min(SecondsSince(start) / seconds, 1.0);
    if (way != Vector2{}) PostTouch(PointerEvent::Kind::Move, from + way * static_cast<float>(share));
  }
  PostTouch(PointerEvent::Kind::Up, from + way);
  co_await WaitForFrames(2);  // so that the next command sees the effect
}

// Does not wait for the object to appear. If it is missing, ambiguous or not touchable now, the
// command succeeds without a tap.
Sequence DriverCommandRunner::TapIfPossible() {
  const std::vector<SceneObject*> objects = OnScreen::Find(_arguments[0]);
  if (objects.size() == 1 && IsTouchable(*objects.front())) co_await Hold({}, 0);
}

// The second tap goes to the same point, by default in the next frame, whatever is there by then.
Sequence DriverCommandRunner::DoubleTap() {
  co_await WaitUntilTouchable();
  // Kept for both taps; the object is not looked up again, even if it moves or disappears after
  // the first.
  const Vector2 point = CenterOnScreen(OnScreen::Get(_arguments[0]));
  PostTap(point);
  co_await NextFrame();
  // Comes on top of the frame that has already passed.
  if (const auto pause = ReadArgument<double>(_arguments, 1); pause > 0) co_await RealSeconds(pause);
  PostTap(point);
  co_await WaitForFrames(2);
}

// All places are found before the first tap, and are tapped whatever is there by then. The log tells what that was, and
// where its immediate effects end.
Sequence DriverCommandRunner::TapWithFingers() {
  std::vector<PlannedTap> taps;
  // An attempt that throws leaves `taps` as it was, so taps found in different attempts are never
  // mixed.
  co_await Retry([&] { taps = PlanTaps(_arguments); });
  bool hasTapped = false;
  const auto logEnd = [&] {
    // Clears the flag while testing it, so the end is logged once for the taps posted together and
    // not again in frames without taps.
    if (std::exchange(hasTapped, false)) Console::Observe(LogType::Log, "[FINGERS] end");
  };
  // Calls logEnd, which refers to locals of this coroutine. The hook is itself a local declared
  // after them, so it is destroyed first.
  const FrameHook afterControls(FramePhase::Input, logEnd, 50);
  int frame = 0;
  for (const PlannedTap& tap : taps) {
    // Taps planned for the current frame skip this loop and are posted together.
    for (; frame < tap.Frame; ++frame) {
      co_await NextFrame();
      co_await EndOfFrame();
      // All targets look in each frame that passes, not just the next one, so that their
      // descriptions are up to date when their turn comes.
      for (PlannedTap& each : taps) each.Target.Look();
    }
    Console::Observe(LogType::Log, "[FINGERS] tap " + tap.Target.Description());
    PostTap(tap.Target.Point(), tap.Finger);
    hasTapped = true;
  }
  co_await WaitForFrames(2);
}

// Taps so long after the object can be seen, and again until it reacts. The result is the number of lost taps and the
// time from the first tap to the last one.
Sequence DriverCommandRunner::TapUntilItReacts() {
  constexpr double Pause = 0.2;
  constexpr int TapsBeforeLongPause = 5;
  constexpr double LongPause = 1;
  co_await Retry([this] { CheckSeen(OnScreen::Get(_arguments[0])); });
  co_await RealSeconds(ReadArgument<double>(_arguments, 1));
  const double start = Time::UnscaledNow();
  // Each round is one tap, and `lost` counts those before it that had no effect.
  for (int lost = 0;; ++lost) {
    const double tapped = Time::UnscaledNow();
    const double waited = SecondsSince(start);
    // Found anew for each tap because the object may have moved. Throws if it has gone.
    const Vector2 point = CenterOnScreen(OnScreen::Get(_arguments[0]));
    // The click may belong to an ancestor of what is seen, such as the button around a label, so
    // the witness goes on the object with the handler.
    SceneObject* clickable = PointerSystem::FindHandler<IPointerClickHandler>(TapTarget::SeenObjectAt(point));
    if (clickable == nullptr || waited > DefaultTimeout) throw std::runtime_error("it does not react");
    const Ref<PressWitness> witness = &PressWitness::On(*clickable);
    // The witness may be left over from an earlier tap and still be set.
    witness->WasPressed = false;
    PostTap(point);
    co_await NextFrame();
    // An empty reference means that the object went away after the tap, which counts as a reaction
    // too.
    if (!witness || witness->WasPressed) {
      // "2 0.4" means that two taps were lost and the third, 0.4 seconds after the first, got
      // through.
      _result->Text = Format("{0} {1}", lost, waited);
      co_return;
    }
    // After the fifth, tenth and each further fifth lost tap the pause is a whole second,
    // otherwise 0.2 seconds.
    const double pause = (lost + 1) % TapsBeforeLongPause == 0 ? LongPause : Pause;
    while (SecondsSince(tapped) < pause) co_await NextFrame();
  }
}

Sequence DriverCommandRunner::Drag() {
  return Hold({ReadArgument<float>(_arguments, 1), ReadArgument<float>(_arguments, 2)},
              ReadArgument<double>(_arguments, 3));
}

Sequence DriverCommandRunner::Scroll() {
  const float stepsDown = ReadArgument<float>(_arguments, 1);
  co_await WaitUntilTouchable();
  // The argument counts steps downwards while the wheel's axis points up, so 3 is sent as -3.
  Screen::CurrentWindow()->Post(WheelEvent{CenterOnScreen(OnScreen::Get(_arguments[0])), {0, -stepsDown}});
  co_await WaitForFrames(2);
}

Sequence DriverCommandRunner::TypeText() {
  const std::string text = _arguments[0];
  const auto pause = ReadArgument<int>(_arguments, 1);
  std::vector<std::uint32_t> starts = CharacterStarts(text);
  // Without a number of frames the text goes out as a single event; with one, each character gets
  // its own.
  if (_arguments.size() == 1) starts = {0};
  for (std::size_t index = 0; index < starts.size(); ++index) {
    if (index > 0) co_await WaitForFrames(pause);
    // A piece ends where the next one starts, and the last at the end of the text. Starts of 0, 1
    // and 3 in a text of four bytes give pieces of 1, 2 and 1 bytes, so no character is split.
    const std::size_t end = index + 1 < starts.size() ? starts[index + 1] : text.size();
    Screen::CurrentWindow()->Post(TextEvent{.Text = text.substr(starts[index], end - starts[index])});
  }
  co_await WaitForFrames(2);
}

Sequence DriverCommandRunner::PressKey() {
  KeyEvent key;
  if (!ReadTextForm(_arguments[0], key.Code)) throw std::runtime_error("there is no key \"" + _arguments[0] + "\"");
  // Modifiers may come in any order.
  const auto has = [this](std::string_view modifier) { return std::ranges::count(_arguments, modifier) > 0; };
  key.HasShift = has("shift");
  key.HasControl = has("control");
  key.HasAlt = has("alt");
  return PressKey(key);
}

// Takes the event by value because it is changed after a suspension, when a temporary such as the
// one in GoBack would be gone.
Sequence DriverCommandRunner::PressKey(KeyEvent key) {
  Screen::CurrentWindow()->Post(key);
  co_await NextFrame();
  key.IsDown = false;
  Screen::CurrentWindow()->Post(key);
  co_await WaitForFrames(2);
}

// Presses the back key once a second until the panel has stayed on top for a while and takes input. The phone's own
// dialogs cover it without being panels.
Sequence DriverCommandRunner::GoBack() {
  constexpr int MostSeconds = 180;
  constexpr int QuietSeconds = 3;
  int quiet = 0;
  // A round lasts a second, plus three frames if it presses the key, so the limit is slightly more
  // than three minutes.
  for (int second = 0; second < MostSeconds; ++second) {
    const SceneObject* top = OnScreen::TopPanel();
    const bool isThere = top != nullptr && top->Name() == _arguments[0];
    // The number of successive rounds that found the panel on top; another panel on top starts it
    // over.
    quiet = isThere ? quiet + 1 : 0;
    // Dereferences `top`, so it may be called only while the panel is there. The test of isQuiet
    // ensures that, since `quiet` is 0 otherwise.
    const auto isInside = [&](const auto& shown) { return shown.Object->IsWithin(*top) && IsTouchable(*shown.Object); };
    const bool isQuiet = quiet > QuietSeconds;
    if (isQuiet && std::ranges::any_of(OnScreen::All(), isInside)) co_return;
    // In its first three rounds on top the panel is left alone, because another press could leave
    // it again. From the fourth on, a panel without touchable objects is taken to be covered, and
    // the key is pressed once more.
    if (!isThere || isQuiet) co_await PressKey(KeyEvent{.Code = Key::Back});
    co_await RealSeconds(1);
  }
  throw std::runtime_error(quiet > 0 ? "input is blocked" : "the back key does not lead there");
}

Sequence DriverCommandRunner::Pause() {
  // Focus is lost before the pause, and Resume posts the counterparts in the opposite order.
  Screen::CurrentWindow()->Post(WindowEvent::FocusLost);
  Screen::CurrentWindow()->Post(WindowEvent::Paused);
  co_await WaitForFrames(2);
}

Sequence DriverCommandRunner::Resume() {
  Screen::CurrentWindow()->Post(WindowEvent::Resumed);
  Screen::CurrentWindow()->Post(WindowEvent::FocusGained);
  co_await WaitForFrames(2);
}

Sequence DriverCommandRunner::TakePicture() {
  co_await Snapshot();
  // Problems are reported beside the result and do not make the command fail.
  for (const std::string& problem : ScreenCheck::FindProblems()) _result->ScreenProblems += problem + "\n";
}

Sequence DriverCommandRunner::TakePictures() {
  // Copied because _arguments[0] is overwritten below to name the further pictures.
  const std::string name = _arguments[0];
  const Vector2 ownSize = Screen::Size();
  const Rect ownSafeArea = Screen::SafeArea();
  std::vector<std::pair<Ref<ScrollView>, Vector2>> positions;  // a larger screen may scroll a list to its beginning
  for (const OnScreen::Shown& shown : OnScreen::All()) {
    auto* list = shown.Object->GetComponent<ScrollView>();
    if (list != nullptr && list->Content()) positions.emplace_back(list, list->Content()->Rect().AnchoredPosition());
  }
  co_await Snapshot();
  // The game's own screen size needs no prefix. Problems on the simulated screens start with their
  // suffix.
  CheckStrictly("");
  for (const SimulatedScreen& other : OtherScreens) {
    Screen::SetSize(other.Size);
    // The area starts above the lower inset and loses both insets in height: on the phone it
    // starts at 58 and is 2340 - 58 - 128 = 2154 high. The tablet has no insets, so its area is
    // the whole screen.
    Screen::SetSafeArea({0, other.Bottom, other.Size.X, other.Size.Y - other.Bottom - other.Top});
    co_await WaitForFrames(SettlingFrames);
    const std::string suffix = Format("@{0}", other.Size.Y);
    _arguments[0] = name + suffix;
    co_await Snapshot();
    CheckStrictly(suffix + ' ');
  }
  Screen::SetSize(ownSize);
  Screen::SetSafeArea(ownSafeArea);
  // The lists are put back only after the layout has settled at the old size, since the layout
  // could move them again.
  co_await WaitForFrames(SettlingFrames);
  for (const auto& [list, position] : positions) {
    // A list may have been destroyed during the frames in between.
    if (!list) continue;
    // Otherwise a list still in motion could drift away from the restored position.
    list->StopMovement();
    list->SetContentAnchoredPosition(position);
  }
  co_await WaitForFrames(SettlingFrames);
}

void DriverCommandRunner::CheckStrictly(const std::string& place) {
  // Applies the strict rules, unlike TakePicture.
  const std::vector<std::string> problems = ScreenCheck::FindProblems(/*isStrict=*/true);
  for (const std::string& problem : problems) _result->ScreenProblems += place + problem + "\n";
}

Sequence DriverCommandRunner::Snapshot() {
  Screen::TakePicture(PictureFile());
  // Never suspends. The statement makes this a coroutine, so the other commands can await it.
  co_return;
}

Sequence DriverCommandRunner::TakeStrip() {
  const int count = ReadArgument<int>(_arguments, 1);
  const double seconds = ReadArgument<double>(_arguments, 2);
  // The lower limit also keeps the division by count - 1 below valid.
  if (count < 2 || count > 20) throw std::runtime_error("a strip has 2 to 20 frames");
  std::vector<Picture> frames;
  const double start = Time::UnscaledNow();
  for (int index = 0; index < count; ++index) {
    // Five frames over 2 seconds are due at 0, 0.5, 1, 1.5 and 2. Each time is measured from the
    // start, so a late frame does not delay those after it.
    while (Time::UnscaledNow() - start < seconds * index / (count - 1)) {
      co_await NextFrame();
      co_await EndOfFrame();
    }
    const Picture frame = Screen::TakePicture();
    // Two thirds and then a half make a third of each side: 1080 by 2340 becomes 720 by 1560, then
    // 360 by 780.
    frames.push_back(frame.Resized(frame.Width() * 2 / 3, frame.Height() * 2 / 3).Halved());
  }
  JoinIntoStrip(frames).Save(PictureFile());
}

Sequence DriverCommandRunner::Read() {
  // The text is stored just when the lookup succeeds, so a slow object delays the answer instead
  // of emptying it.
  return Retry([this] { _result->Text = TextAt(_arguments[0]); });
}

Sequence DriverCommandRunner::Describe() {
  _result->Text = OnScreen::Describe();
  co_return;
}

Sequence DriverCommandRunner::ListTouchable() {
  for (const OnScreen::Shown& shown : OnScreen::All()) {
    if (IsTouchable(*shown.Object)) _result->Text += shown.Path() + " in " + OnScreen::PlaceOf(*shown.Object) + "\n";
  }
  co_return;
}

Sequence DriverCommandRunner::ListObjects() {
  for (const OnScreen::Shown& shown : OnScreen::All()) {
    const bool isLeaf = shown.Object->Children().empty();
    // Only objects without children are asked for their text. Containers are listed with their
    // path and place alone.
    const std::optional<std::string> text = isLeaf ? OnScreen::TextOf(*shown.Object) : std::nullopt;
    _result->Text += shown.Path() + " in " + OnScreen::PlaceOf(*shown.Object) + (text ? ": " + *text : "") + "\n";
  }
  co_return;
}

// One line for each touchable object and for the rest of each panel, with tabs between the panel, the object's path (or
// nothing), "control", "disabled" or "list", and its visible pictures and texts in drawing order.
Sequence DriverCommandRunner::Survey() {
  struct Part {
    std::string Place, Path, Kind, Contents;
  };
  std::vector<Part> parts;
  // Holds indices rather than pointers because `parts` may move its elements as it grows.
  std::unordered_map<const SceneObject*, std::size_t> partOf;
  for (const OnScreen::Shown& shown : OnScreen::All()) {
    if (!IsTouchable(*shown.Object)) continue;
    const auto* control = shown.Object->GetComponent<Selectable>();
    // Disabled takes precedence over being a list in the Kind below.
    const bool isDisabled = control != nullptr && !control->IsInteractable();
    const bool isList = shown.Object->GetComponent<ScrollView>() != nullptr;
    partOf[shown.Object] = parts.size();
    parts.push_back({OnScreen::PlaceOf(*shown.Object), shown.Path(),
                     isDisabled ? "disabled"
                     : isList   ? "list"
                                : "control",
                     ""});
  }
  for (const DrawOrder::ShownGraphic& shown : DrawOrder::Shared().Shown(Screen::Size())) {
    const SceneObject& object = shown.Graphic->Host();
    // Fully transparent graphics are skipped, since they take part in the drawing order without
    // being visible.
    const std::string content = shown.Graphic->Tint().A > 0 ? ContentOf(*shown.Graphic) : "";
    const Rect area = object.Rect().ToWorld().Bounds(object.Rect().LocalRect());  // empty while scaled to nothing
    // The centre decides: an item that is partly scrolled out counts only while its centre is
    // within the clip.
    if (content.empty() || area.IsEmpty() || !shown.Clip.Contains(area.Center())) continue;
    // Climbs from the graphic's own object to the nearest touchable one, so a button's label is
    // listed under the button.
    const SceneObject* owner = &object;
    while (owner != nullptr && !partOf.contains(owner)) owner = owner->Parent();
    const std::string& place = OnScreen::PlaceOf(object);
    const auto isRest = [&](const Part& part) { return part.Path.empty() && part.Place == place; };
    auto part = owner != nullptr ? parts.begin() + static_cast<std::ptrdiff_t>(partOf[owner])
                                 : std::ranges::find_if(parts, isRest);
    // The first graphic without a touchable owner opens the rest of its place. Inserting at the
    // end leaves the indices in partOf valid, and the returned iterator replaces the old one,
    // which may have been invalidated.
    if (part == parts.end()) part = parts.insert(part, {place, "", "rest", ""});
    part->Contents += "\t" + content;
  }
  const SceneObject* top = OnScreen::TopPanel();
  // The first line names the top panel and is empty if there is none.
  _result->Text = top == nullptr ? "" : top->Name();
  for (const Part& part : parts) {
    // Contents brings its own leading tabs, so no tab stands before the last field, and a part
    // without contents ends after its kind.
    _result->Text += Format("\n{0}\t{1}\t{2}{3}", part.Place, part.Path, part.Kind, part.Contents);
  }
  for (const std::string& problem : ScreenCheck::FindWrongTexts()) _result->ScreenProblems += problem + "\n";
  co_return;
}

// The pictures and texts in groups that are dimmed but visible.
Sequence DriverCommandRunner::ListDimmed() {
  constexpr float Dimmed = 0.7f;
  for (const DrawOrder::ShownGraphic& shown : DrawOrder::Shared().Shown(Screen::Size())) {
    float alpha = 1;
    for (const SceneObject* object = &shown.Graphic->Host(); object != nullptr; object = object->Parent()) {
      // Nested groups multiply: two at 0.8 give 0.64, which is below the limit although neither is
      // on its own.
      if (const auto* group = object->GetComponent<CanvasGroup>()) alpha *= group->Alpha();
    }
    const std::string content = alpha < Dimmed ? ContentOf(*shown.Graphic) : "";
    if (!content.empty()) _result->Text += content + "\n";
  }
  co_return;
}

Sequence DriverCommandRunner::ExpectTouchable() {
  const auto check = [] {
    const auto isTouchable = [](const auto& shown) { return IsTouchable(*shown.Object); };
    if (std::ranges::none_of(OnScreen::All(), isTouchable)) throw std::runtime_error("input is blocked");
  };
  // Waits up to 60 seconds, three times the default, for at least one object to take touches.
  return Retry(check, 3 * DefaultTimeout);
}

Sequence DriverCommandRunner::RunConsoleCommand() {
  if (!Application::IsDevelopmentBuild()) throw std::runtime_error("console commands need a development build");
  const CommandInfo* command = CommandInfo::Find(_arguments[0]);
  if (command == nullptr) throw std::runtime_error("the console has no \"" + _arguments[0] + "\"");
  // Skips the name of the console command, so "shop.open 3" passes on just "3".
  _result->Text = command->Run(std::span(_arguments).subspan(1));
  co_await NextFrame();
}

void DriverCommands::Validate(const std::vector<std::string>& words) {
  // The entry found is ignored. What matters is that Find throws for words it cannot accept,
  // without creating an object or touching the screen.
  DriverCommandRunner::Find(words);
}

std::shared_ptr<const CommandResult> DriverCommands::Run(std::vector<std::string> words,
                                                         std::filesystem::path pictures) {
  auto result = std::make_shared<CommandResult>();
  SceneObject& object = SceneObject::Create("Driver");
  object.KeepAlive();
  // The runner gets a copy of the pointer and writes through it, while the caller can only read.
  // The result stays valid if either of them lets go first.
  object.AddComponent<DriverCommandRunner>().Begin(std::move(words), std::move(pictures), result);
  return result;
}

}  // namespace Engine
