#include "engine/driver/TapTarget.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <iterator>

#include "engine/base/Format.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/Selectable.h"
#include "engine/controls/TouchArea.h"
#include "engine/frame/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {
namespace {

// Keeps the digits of names such as "Player12", but not those of counters and times.
std::string WithoutCounts(const std::string& text) {
  std::string kept = " ";
  for (const char character : text) {
    const bool isDigit = std::isdigit(static_cast<unsigned char>(character)) != 0;
    if (!isDigit || std::isalnum(static_cast<unsigned char>(kept.back())) != 0) kept += character;
  }
  return kept;
}

// Returns the texts in the object, without those on the controls in it.
std::vector<std::string> TextsBetweenControls(const SceneObject& object) {
  std::vector<std::string> texts;
  for (const Label* label : object.GetComponentsInChildren<Label>()) {
    const SceneObject* at = &label->Host();
    while (at != &object && at->GetComponent<Selectable>() == nullptr) at = at->Parent();
    if (at == &object) texts.push_back(WithoutCounts(label->TextBox().PlainText()));
  }
  return texts;
}

// Returns the texts on the clickable and the nearest ones around it, such as those of its list row or question.
std::vector<std::string> TextsAbout(const SceneObject& clickable) {
  std::vector<std::string> texts;
  for (const SceneObject* at = clickable.Parent(); at != nullptr && texts.empty(); at = at->Parent()) {
    texts = TextsBetweenControls(*at);
  }
  std::ranges::copy(TextsBetweenControls(clickable), std::back_inserter(texts));
  return texts;
}

bool IsInvisibleLayer(const Graphic& graphic) {
  const RectTransform& rect = graphic.Host().Rect();
  const Rect area = rect.ToWorld().Bounds(rect.LocalRect());
  return dynamic_cast<const TouchArea*>(&graphic) != nullptr && area.Width >= Screen::Size().X &&
         area.Height >= Screen::Size().Y;
}

}  // namespace

TapTarget::TapTarget(Vector2 point) : _point(point), _sight(LookAt(point)) {}

SceneObject* TapTarget::SeenObjectAt(Vector2 point) {
  for (const Graphic* hit : Canvas::GraphicsAt(point)) {
    if (!IsInvisibleLayer(*hit)) return &hit->Host();
  }
  return nullptr;
}

TapTarget::Sight TapTarget::LookAt(Vector2 point) {
  SceneObject* clickable = PointerSystem::FindHandler<IPointerClickHandler>(SeenObjectAt(point));
  if (clickable == nullptr) return {};
  return {.Clickable = clickable, .Texts = TextsAbout(*clickable)};
}

void TapTarget::Look() {
  Sight now = LookAt(_point);
  if (now == _sight) return;
  _sight = std::move(now);
  _newSince = Time::UnscaledNow();
}

std::string TapTarget::Description() const {
  const std::string name = _sight.Clickable ? _sight.Clickable->ScenePath() : "nothing";
  const std::string text = Format("at {0} on {1}", WriteText(_point), name);
  const double milliseconds = std::round((Time::UnscaledNow() - _newSince) * 1000);  // a sum of frames is not exact
  return _newSince < 0 ? text : text + Format(", new for {0} s", milliseconds / 1000);
}

}  // namespace Engine
