/*
 * Plays a script as one coroutine on a component of a scene object made for it. Start reads the
 * text, opens a hidden window if none is shown, and hands the parsed lines to PlayAll, which
 * checks the name and word count of every line before it runs the handlers one after another.
 * Handlers act by posting synthetic input to the shown window and report trouble by throwing;
 * PlayAll logs the exception with the script's name and line, then quits the application. The flag
 * hasFailed stays true from Start until PlayAll gets through, so an earlier end counts as a
 * failure.
 */
#include "engine/driver/Driver.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/driver/OnScreen.h"
#include "engine/driver/Script.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {
namespace {

using Words = std::vector<std::string>;

constexpr double Patience = 10;            // default timeout in seconds
constexpr double LongestFrame = 1.0 / 30;  // caps each frame's share of the timeout, so slow machines get enough tries
constexpr int Finger = 1;

bool hasFailed = false;

// A missing word yields `otherwise`, which makes trailing arguments optional. A word that is
// present but unreadable throws instead of falling back.
template <class T>
T Read(const Words& words, std::size_t index, T otherwise = {}) {
  if (index >= words.size()) return otherwise;
  T value{};
  if (!ReadTextForm(words[index], value)) throw std::runtime_error("\"" + words[index] + "\" is no number");
  return value;
}

// Only queues the event. Nothing reacts until the window's events are taken, so callers let frames
// pass afterwards. A window must be shown, which Start sees to.
void Touch(PointerEvent::Kind what, Vector2 position) {
  Screen::ShownIn()->Post(PointerEvent{.What = what, .Pointer = Finger, .Position = position});
}

// The result is both compared with the screen's size and posted as a pointer position, so world
// coordinates count as pixels here.
Vector2 MiddleOf(const SceneObject& object) {
  return object.Rect().ToWorld().Point(object.Rect().LocalRect().Center());
}

// Throws if a touch at the object's centre would hit something else.
void CheckTouchable(const SceneObject& object) {
  const Vector2 point = MiddleOf(object);
  const std::string name = "\"" + object.Name() + "\"";
  if (!Rect::FromCorners({}, Screen::Size()).Contains(point)) throw std::runtime_error(name + " lies off the screen");
  const std::vector<Graphic*> hits = Canvas::Hit(point);
  if (hits.empty()) throw std::runtime_error("nothing takes touches where " + name + " lies");
  const SceneObject& top = hits.front()->Host();
  // The topmost hit may be a part of the object, such as a label on a button, or something that
  // contains it. Only an unrelated object, a sibling for instance, counts as a cover.
  if (!top.IsBelow(object) && !object.IsBelow(top)) {
    throw std::runtime_error(name + " is covered by " + top.ScenePath());
  }
}

}  // namespace

class ScriptPlayer : public Component {
 public:
  void Play(std::string name, std::vector<ScriptLine> script, std::filesystem::path pictures);

 private:
  struct Command {
    std::string_view Name;
    // Includes the command name, so 2 means one argument.
    std::size_t MinWords;
    Sequence (ScriptPlayer::*Run)(Words);
  };
  static const Command Commands[];
  static const Command& CommandOf(const ScriptLine& line);

  Sequence PlayAll(std::string name, std::vector<ScriptLine> script);

  // Each receives the whole line, including the command name.
  Sequence Wait(Words words);
  Sequence Tap(Words words);
  Sequence Press(Words words);
  Sequence Drag(Words words);
  Sequence Type(Words words);
  Sequence PressKey(Words words);
  Sequence Expect(Words words);
  Sequence TakePicture(Words words);
  Sequence Run(Words words);
  Sequence Quit(Words words);

  // Retries the check every frame until it stops throwing. Rethrows on timeout.
  Sequence Succeed(std::function<void()> check, double seconds);
  Sequence Hold(std::string path, Vector2 distance, double seconds);

  std::filesystem::path _pictures;
};

TYPE(ScriptPlayer, Component) {}

const ScriptPlayer::Command ScriptPlayer::Commands[] = {
    {"wait", 2, &ScriptPlayer::Wait},     {"tap", 2, &ScriptPlayer::Tap},
    {"press", 3, &ScriptPlayer::Press},   {"drag", 5, &ScriptPlayer::Drag},
    {"type", 2, &ScriptPlayer::Type},     {"key", 2, &ScriptPlayer::PressKey},
    {"expect", 4, &ScriptPlayer::Expect}, {"picture", 2, &ScriptPlayer::TakePicture},
    {"command", 2, &ScriptPlayer::Run},   {"quit", 1, &ScriptPlayer::Quit},
};

// Used once to validate a line and again to run it. The line needs at least one word. Words beyond
// the minimum are accepted here and left to the handler.
const ScriptPlayer::Command& ScriptPlayer::CommandOf(const ScriptLine& line) {
  const auto* command = std::ranges::find(Commands, line.Words.front(), &Command::Name);
  if (command == std::end(Commands)) throw std::runtime_error("there is no \"" + line.Words.front() + "\"");
  if (line.Words.size() < command->MinWords)
    throw std::runtime_error("\"" + line.Words.front() + "\" needs more words");
  return *command;
}

void ScriptPlayer::Play(std::string name, std::vector<ScriptLine> script, std::filesystem::path pictures) {
  _pictures = std::move(pictures);
  StartSequence(PlayAll(std::move(name), std::move(script)));
}

// The parameters are values because the coroutine keeps them in its frame; references to Play's
// own parameters would dangle after the first suspension.
Sequence ScriptPlayer::PlayAll(std::string name, std::vector<ScriptLine> script) {
  // Declared outside the try block so that the handler below can name the line that was being
  // checked or run.
  int number = 0;
  try {
    for (const ScriptLine& line : script) {  // validate the whole script before running it
      number = line.Number;
      CommandOf(line);
    }
    co_await NextFrame();
    for (const ScriptLine& line : script) {
      number = line.Number;
      Words words = line.Words;
      co_await (this->*CommandOf(line).Run)(std::move(words));
      // The handler of "quit" returns like the others, so the loop must end here or later lines
      // would still be played. The flag is cleared after the loop, so quitting this way counts as
      // success.
      if (line.Words.front() == "quit") break;
    }
    hasFailed = false;
  } catch (const std::exception& error) {
    Console::Write(LogType::Error, name + ":" + std::to_string(number) + ": " + error.what());
    Application::Quit();
  }
  Host().Destroy();
}

Sequence ScriptPlayer::Succeed(std::function<void()> check, double seconds) {
  // The check runs at least once, even with a timeout of 0. A frame of half a second adds only
  // 1/30 to `waited`, so a timeout of 10 allows about 300 tries however slow the frames are.
  for (double waited = 0;; waited += std::min<double>(Time::UnscaledDeltaTime(), LongestFrame)) {
    try {
      check();
      co_return;
    } catch (const std::exception&) {
      if (waited >= seconds) throw;
    }
    // Stands outside the handler because C++ does not allow co_await in a catch block.
    co_await NextFrame();
  }
}

Sequence ScriptPlayer::Wait(Words words) {
  // Two words mean a plain duration, as in "wait 1.5". With more, the second word tells what to
  // wait for and an optional fourth is the timeout.
  if (words.size() == 2) {
    co_await RealSeconds(Read<double>(words, 1));
    co_return;
  }
  // Capturing by reference works because `words` lives in this coroutine's frame, which outlasts
  // the awaited Succeed.
  std::function<void()> check = [&words] {
    if (words[1] == "object") {
      OnScreen::Get(words[2]);
    } else if (words[1] != "panel") {
      throw std::runtime_error("wait panel NAME, wait object PATH or wait SECONDS");
    } else if (OnScreen::FindPanel(words[2]) == nullptr) {
      throw std::runtime_error("there is no panel \"" + words[2] + "\"; " + OnScreen::Describe());
    }
  };
  co_await Succeed(check, Read(words, 3, Patience));
}

// The common path of tap, press and drag: wait until the object can be touched, put the finger
// down, move it by `distance` over the duration and lift it.
Sequence ScriptPlayer::Hold(std::string path, Vector2 distance, double seconds) {
  std::function<void()> check = [&path] { CheckTouchable(OnScreen::Get(path)); };
  co_await Succeed(check, Patience);
  co_await EndOfFrame();  // nothing moves between here and the next input

  // Looked up again after the wait, so that the position is that of the finished frame. Throws if
  // the object has gone meanwhile.
  const SceneObject& object = OnScreen::Get(path);
  const Vector2 from = MiddleOf(object);
  // Converts canvas units to pixels: at 2 pixels per unit, an offset of -300 upwards ends 600
  // pixels lower.
  const Vector2 way = distance * Canvas::RootOf(object)->PixelsPerUnit();

  Touch(PointerEvent::Kind::Down, from);
  const double start = Time::UnscaledNow();
  // A tap lasts one frame; over slow frames it could become a long press or miss a moving object.
  while (Time::UnscaledNow() - start < seconds) {
    co_await NextFrame();
    // A quarter of a second into a drag of half a second the finger is halfway. The cap keeps a
    // long last frame from carrying it past the end. With a duration of 0 the loop is skipped, so
    // nothing is divided by zero.
    const double share = std::min((Time::UnscaledNow() - start) / seconds, 1.0);
    if (way != Vector2{}) Touch(PointerEvent::Kind::Move, from + way * static_cast<float>(share));
  }
  Touch(PointerEvent::Kind::Up, from + way);
  co_await WaitForFrames(2);  // let the effects settle before the next command
}

Sequence ScriptPlayer::Tap(Words words) {
  co_await Hold(words[1], {}, 0);
}
Sequence ScriptPlayer::Press(Words words) {
  co_await Hold(words[1], {}, Read<double>(words, 2));
}
Sequence ScriptPlayer::Drag(Words words) {
  co_await Hold(words[1], {Read<float>(words, 2), Read<float>(words, 3)}, Read<double>(words, 4));
}

Sequence ScriptPlayer::Type(Words words) {
  Screen::ShownIn()->Post(TextEvent{.Text = words[1]});
  co_await WaitForFrames(2);
}

Sequence ScriptPlayer::PressKey(Words words) {
  KeyEvent key;
  if (!ReadTextForm(words[1], key.Code)) throw std::runtime_error("there is no key \"" + words[1] + "\"");
  // Looks through all words, so modifiers may come in any order.
  const auto has = [&words](std::string_view modifier) { return std::ranges::count(words, modifier) > 0; };
  key.HasShift = has("shift");
  key.HasControl = has("control");
  key.HasAlt = has("alt");
  Screen::ShownIn()->Post(key);
  co_await NextFrame();
  // The release repeats the same key and modifiers one frame after the press.
  key.IsDown = false;
  Screen::ShownIn()->Post(key);
  co_await WaitForFrames(2);
}

Sequence ScriptPlayer::Expect(Words words) {
  // Tested before the retries, so a wrong keyword fails at once and not after the timeout.
  if (words[1] != "text") throw std::runtime_error("only texts can be expected");
  std::function<void()> check = [&words] {
    const std::optional<std::string> text = OnScreen::TextOf(OnScreen::Get(words[2]));
    if (!text) throw std::runtime_error("\"" + words[2] + "\" has no text");
    // The texts must be equal, not merely contain one another. A mismatch is retried, which gives
    // a changing text time to reach its final value.
    if (*text != words[3])
      throw std::runtime_error("\"" + words[2] + "\" says \"" + *text + "\", not \"" + words[3] + "\"");
  };
  co_await Succeed(check, Patience);
}

Sequence ScriptPlayer::TakePicture(Words words) {
  co_await EndOfFrame();
  // With std::filesystem, an absolute name in the script replaces the directory instead of being
  // appended to it.
  Screen::TakePicture((_pictures / words[1]).string());
}

Sequence ScriptPlayer::Run(Words words) {
  const CommandInfo* command = CommandInfo::Find(words[1]);
  if (command == nullptr) throw std::runtime_error("the console has no \"" + words[1] + "\"");
  // Skips "command" and the name: "command shop.open 3" passes on just "3".
  const std::string answer = command->Run(std::span(words).subspan(2));
  if (!answer.empty()) Console::Write(LogType::Log, answer);
  co_await NextFrame();
}

Sequence ScriptPlayer::Quit(Words) {
  Application::Quit();
  co_return;
}

void Driver::Start(const std::filesystem::path& script, std::filesystem::path pictures) {
  const std::optional<std::string> text = ReadFile(script);
  if (!text) throw std::runtime_error("there is no script " + script.string());
  // The handlers post to the shown window without testing for null, so there has to be one before
  // the first line runs.
  if (Screen::ShownIn() == nullptr) {
    const Vector2 size = Screen::Size();
    Screen::Show(Window::OpenHidden({.Width = static_cast<int>(size.X), .Height = static_cast<int>(size.Y)}));
  }
  // Set before the script is parsed, so an exception from the parser leaves it true as well.
  hasFailed = true;
  SceneObject& object = SceneObject::Create("Script");
  object.KeepAlive();
  object.AddComponent<ScriptPlayer>().Play(script.string(), ReadScript(*text), std::move(pictures));
}

bool Driver::HasFailed() {
  return hasFailed;
}

}  // namespace Engine
