/*
 * Lists the gallery's pages and shows one of them at a time in place of the list. Awake creates
 * the list, moves its back button to the host and adds a clickable entry for each page. From then
 * on Open and Back switch between list and page by way of _page, which is null while the list
 * shows: Back closes an open page, and without one it quits the application.
 */
#include "app/Gallery.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/template/TemplateFiles.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Label.h"

namespace Wavecrest {

namespace {

constexpr std::string_view Prefix = "Gallery";

bool FillsScreen(const SceneObject& original) {
  const RectTransform& rect = original.Rect();
  return rect.AnchorMin() == Vector2{0, 0} && rect.AnchorMax() == Vector2{1, 1};
}

// Panels belong to the page that opens them.
bool IsPage(const std::string& name) {
  if (name == Prefix || !name.starts_with(Prefix)) return false;
  const SceneObject* original = Templates::Find(name);
  return original != nullptr && FillsScreen(*original) &&
         std::ranges::none_of(original->Components(),
                              [](const auto& component) { return Templates::IsPanel(*component); });
}

std::string TitleOf(const std::string& page) {
  const SceneObject* title = Templates::Get(page).Find("title");
  const Label* label = title == nullptr ? nullptr : title->GetComponent<Label>();
  // Without a title label the name has to do: "GalleryButtons" becomes "Buttons".
  return label == nullptr ? page.substr(Prefix.size()) : label->Text();
}

}  // namespace

void Gallery::Awake() {
  _list = &Templates::Create(Prefix, &Host());
  _back = _list->Find("back");
  // Open hides the list, and the button would vanish with it if it stayed a child.
  _back->SetParent(&Host());
  _back->GetComponent<Button>()->Clicked.Add(this, &Gallery::Back);
  Application::BackPressed().Add(this, &Gallery::Back);
  List();
}

void Gallery::List() {
  SceneObject& entry = *_list->Find("view/entries/entry");
  std::vector<std::string> names = TemplateFiles::Names();
  std::ranges::sort(names);
  for (const std::string& name : names) {
    if (!IsPage(name)) continue;
    // Made inactive, so that name, title and handler are in place before the entry wakes.
    SceneObject& shown = entry.CloneInactive(entry.Parent());
    shown.SetName(name);
    shown.GetComponentInChildren<Label>(true)->SetText(TitleOf(name));
    shown.GetComponent<Button>()->Clicked.Add(this, [this, name] { Open(name); });
    shown.SetActive(true);
  }
  entry.SetActive(false);
}

void Gallery::Open(const std::string& page) {
  if (_page) _page->Destroy();
  _page = &Templates::Create(page, &Host());
  _list->SetActive(false);
  _back->SetActive(true);
  // The page was created after the button and would cover it.
  _back->SetAsLastSibling();
}

void Gallery::Back() {
  if (!_page) return Application::Quit();
  _page->Destroy();
  _page = nullptr;
  _back->SetActive(false);
  _list->SetActive(true);
}

}  // namespace Wavecrest
