/*
 * Turns paths into objects, and the scene tree into paths, panels and texts, by walking the tree
 * from its roots. The walk visits a parent before its children and leaves out a hidden object with
 * everything below it. Finding by path and numbering all objects share this order, so an index
 * given out by one is understood by the other. No state is kept between calls, so an answer holds
 * only until the scene changes.
 */
#include "engine/driver/OnScreen.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/controls/Selectable.h"
#include "engine/scene/SceneTree.h"
#include "engine/template/Templates.h"
#include "engine/ui/CanvasGroup.h"

namespace Engine {
namespace {

constexpr std::size_t MostListed = 150;

// A covered panel stays active, but is faded out.
bool IsShown(const SceneObject& object) {
  // Looks at the object's own fade only. A faded parent is dealt with by ForEachShown, which does
  // not go below an object that fails here.
  const auto* group = object.GetComponent<CanvasGroup>();
  return object.IsActive() && !object.IsDestroyed() && (group == nullptr || group->Alpha() > 0);
}

template <class F>
void ForEachShown(const SceneObject::ChildList& objects, const F& action) {
  for (const auto& object : objects) {
    if (!IsShown(*object)) continue;
    action(*object);
    ForEachShown(object->Children(), action);
  }
}

// "Slot[2]" is the third object with this name.
struct Step {
  // A view into the text given to the constructor, which must outlive the step.
  std::string_view Name;
  std::optional<std::size_t> Index;

  explicit Step(std::string_view text) : Name(text.substr(0, text.find('['))) {
    if (Name.size() == text.size()) return;
    std::size_t index = 0;
    // "Slot[2]" has 7 characters and a name of 4, so the number is the 7 - 4 - 2 = 1 character at
    // position 5. For "Slot[" the length wraps round to a huge one, which substr cuts to nothing,
    // and the test for the closing bracket then throws.
    const std::string_view number = text.substr(Name.size() + 1, text.size() - Name.size() - 2);
    if (text.back() != ']' || !ReadTextForm(number, index)) {
      throw std::runtime_error("\"" + std::string(text) + "\" is not of the form name or name[index]");
    }
    Index = index;
  }
};

// Matches the first step at any depth, then looks for the rest of the path below each match. An
// index counts within one such parent: "Shop/buy[1]" is the second "buy" below each "Shop".
void FindBelow(const SceneObject::ChildList& objects, std::string_view path, std::vector<SceneObject*>& found) {
  const std::size_t end = std::min(path.find('/'), path.size());
  const Step step(path.substr(0, end));
  std::vector<SceneObject*> matches;
  ForEachShown(objects, [&](SceneObject& object) {
    if (object.Name() == step.Name) matches.push_back(&object);
  });
  // An index beyond the last match gives no match, not an error.
  if (step.Index)
    matches = *step.Index < matches.size() ? std::vector{matches[*step.Index]} : std::vector<SceneObject*>();
  for (SceneObject* match : matches) {
    if (end < path.size()) {
      FindBelow(match->Children(), path.substr(end + 1), found);
    } else if (std::ranges::find(found, match) == found.end()) {
      // With one "Shop" inside another, both lead to the same "buy". It must count once, or Get
      // would call it ambiguous.
      found.push_back(match);
    }
  }
}

Component* PanelOn(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    if (Templates::IsPanel(*component)) return component.get();
  }
  return nullptr;
}

// The walk meets the objects drawn on top last, so the list is turned round. A panel inside
// another thus comes before the one around it.
std::vector<Component*> Panels() {
  std::vector<Component*> panels;
  ForEachShown(SceneTree::Roots(), [&](SceneObject& object) {
    if (Component* panel = PanelOn(object)) panels.push_back(panel);
  });
  std::ranges::reverse(panels);
  return panels;
}

// Reads the text through the type information, so a component of any registered class will do if
// it has a string field "text". An empty string still counts as a text.
std::optional<std::string> OwnText(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    const Type* type = Type::Find(typeid(*component));
    const MemberInfo* field = type == nullptr ? nullptr : type->FindField("text");
    if (field != nullptr && *field->Value->Id == typeid(std::string)) {
      return *static_cast<const std::string*>(field->In(component.get()));
    }
  }
  return {};
}

void List(const SceneObject& object, const std::string& indent, std::vector<std::string>& lines) {
  if (!IsShown(object)) return;
  const std::optional<std::string> text = OwnText(object);
  const bool isControl = object.GetComponent<Selectable>() != nullptr;
  lines.push_back(indent + object.Name() + (isControl ? " (control)" : "") + (text ? " \"" + *text + "\"" : ""));
  const std::size_t count = lines.size();
  for (const auto& child : object.Children()) List(*child, indent + "  ", lines);
  // The children have already taken back their own lines if they had nothing to show, so an
  // unchanged count means that nothing below is listed. A plain container stays only as the parent
  // of something listed.
  if (!text && !isControl && lines.size() == count) lines.pop_back();
}

}  // namespace

std::vector<SceneObject*> OnScreen::Find(std::string_view path) {
  std::vector<SceneObject*> found;
  FindBelow(SceneTree::Roots(), path, found);
  return found;
}

SceneObject& OnScreen::Get(std::string_view path) {
  const std::vector<SceneObject*> found = Find(path);
  if (found.size() == 1) return *found.front();
  if (found.empty()) throw std::runtime_error("there is no \"" + std::string(path) + "\"");
  std::string all;
  for (const SceneObject* object : found) all += "\n  " + object->ScenePath();
  throw std::runtime_error("\"" + std::string(path) + "\" is ambiguous:" + all);
}

std::string OnScreen::Shown::Path() const {
  return Format("{0}[{1}]", Object->Name(), Index);
}

std::vector<OnScreen::Shown> OnScreen::All() {
  std::vector<Shown> all;
  std::unordered_map<std::string_view, std::size_t> counts;
  ForEachShown(SceneTree::Roots(), [&](SceneObject& object) {
    // A path could not name such an object, since FindBelow and Step split at these signs.
    const bool isName = object.Name().find_first_of("/[") == std::string::npos;
    // The first "Slot" gets 0 and the next 1, over the whole tree, just as FindBelow counts for a
    // path of one step.
    if (isName) all.push_back({&object, counts[object.Name()]++});
  });
  return all;
}

SceneObject* OnScreen::TopPanel() {
  const std::vector<Component*> panels = Panels();
  return panels.empty() ? nullptr : &panels.front()->Host();
}

SceneObject* OnScreen::FindPanel(std::string_view name) {
  for (const Component* panel : Panels()) {
    if (panel->Host().Name() == name || Type::Of(typeid(*panel)).Name == name) return &panel->Host();
  }
  return nullptr;
}

const std::string& OnScreen::PlaceOf(const SceneObject& object) {
  const SceneObject* place = &object;
  while (place->Parent() != nullptr && PanelOn(*place) == nullptr) place = place->Parent();
  return place->Name();
}

// Does not ask whether the object itself is shown, only those below it. An empty text ends the
// search too.
std::optional<std::string> OnScreen::TextOf(const SceneObject& object) {
  if (std::optional<std::string> text = OwnText(object)) return text;
  for (const auto& child : object.Children()) {
    if (!IsShown(*child)) continue;
    if (std::optional<std::string> text = TextOf(*child)) return text;
  }
  return {};
}

std::vector<std::string> OnScreen::AllTextsOf(const SceneObject& object) {
  std::vector<std::string> texts;
  const auto add = [&texts](const SceneObject& each) {
    if (std::optional<std::string> text = OwnText(each)) texts.push_back(std::move(*text));
  };
  add(object);
  ForEachShown(object.Children(), add);
  return texts;
}

std::string OnScreen::Describe() {
  const std::vector<Component*> panels = Panels();
  std::string all = panels.empty() ? "no panel is shown" : "panels from the top:";
  for (const Component* panel : panels) all += " " + panel->Host().Name();

  std::vector<std::string> lines;
  for (const auto& root : SceneTree::Roots()) List(*root, "  ", lines);
  // Later objects are drawn on top, so those are the ones to keep.
  const std::size_t skipped = lines.size() - std::min(lines.size(), MostListed);
  // Of 160 lines, the first 10 are left out and the output starts at lines[10].
  if (skipped > 0) all += "\n  (" + std::to_string(skipped) + " lines left out)";
  for (std::size_t index = skipped; index < lines.size(); ++index) all += "\n" + lines[index];
  return all;
}

}  // namespace Engine
