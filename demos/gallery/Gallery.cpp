#include "demos/gallery/Gallery.h"

#include <algorithm>
#include <stdexcept>

#include "engine/animation/Tween.h"
#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/controls/Button.h"
#include "engine/scene/SceneTree.h"
#include "engine/template/TemplateFiles.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/graphic/RawImage.h"
#include "framework/ui/panels/PanelsManagerBase.h"

namespace Wavecrest {

namespace {

constexpr std::string_view Prefix = "Gallery";
constexpr int FramesToLoad = 3;
constexpr double SecondsToSettle = 0.4;  // time for lists to fill and panels to appear
constexpr float SecondsToFadeIn = 0.2f;
constexpr float PixelsPerUnit = 2;  // thumbnail resolution; stays sharp in large windows

Ref<Gallery> shown;

void OpenPage(const std::string& page) {
  if (!shown) throw std::runtime_error("the list of pages is not open");
  shown->Open(page);
}

COMMANDS("gallery.") {
  Command("open", OpenPage, "shows a page of the gallery", {Arg("page", "name of its template")});
}

bool FillsScreen(const SceneObject& original) {
  const RectTransform& rect = original.Rect();
  return rect.AnchorMin() == Vector2{0, 0} && rect.AnchorMax() == Vector2{1, 1};
}

// Panels are not pages: they are shown by the page that opens them.
bool IsPage(const std::string& name) {
  if (name == Prefix || !name.starts_with(Prefix)) return false;
  const SceneObject* original = Templates::Find(name);
  return original != nullptr && FillsScreen(*original) &&
         std::ranges::none_of(original->Components(),
                              [](const auto& component) { return Templates::IsPanel(*component); });
}

std::string TitleOf(const std::string& page) {
  for (const Label* label : Templates::Get(page).GetComponentsInChildren<Label>(true)) {
    if (label->Host().Name() == "title") return label->Text();
  }
  return page.substr(Prefix.size());
}

}  // namespace

void Gallery::Awake() {
  shown = this;
  _list = &Templates::Create(Prefix, &Host());
  _back = _list->Find("back");
  _back->SetParent(&Host());
  _back->GetComponent<Button>()->Clicked.Add(this, &Gallery::Back);
  Application::BackPressed().Add(this, [this] {
    // A panel stack handles the back key itself until only one panel is left.
    const auto* panels = _page ? _page->GetComponent<PanelsManagerBase>() : nullptr;
    if (panels == nullptr || panels->BackStack().size() < 2) Back();
  });
  FillList();
  ShowList();
}

void Gallery::FillList() {
  SceneObject& entry = *_list->Find("view/entries/entry");
  std::vector<std::string> names = TemplateFiles::Names();
  std::ranges::sort(names);
  for (const std::string& name : names) {
    if (!IsPage(name)) continue;
    SceneObject& made = entry.CloneInactive(entry.Parent());
    made.SetName(name);
    made.GetComponentInChildren<Label>(true)->SetText(TitleOf(name));
    made.GetComponent<Button>()->Clicked.Add(this, [this, name] { Open(name); });
    made.SetActive(true);
    _pictures.emplace_back(name, made.GetComponentInChildren<RawImage>(true));
  }
  entry.SetActive(false);
}

Sequence Gallery::TakePictures() {
  co_await NextFrame();  // until then, the page that was just closed keeps its services
  SceneObject& studio = SceneObject::Create("Studio", &Host());
  _studio = &studio;
  studio.Rect().SetSize(Canvas::RootOf(Host())->ReferenceSize());  // independent of the window's aspect ratio
  auto& group = studio.AddComponent<CanvasGroup>();
  group.SetAlpha(0);
  group.SetBlocksRaycasts(false);

  // One page at a time, because pages may register the same services.
  for (const auto& [name, picture] : _pictures) {
    if (picture->CurrentTexture()) continue;  // already rendered
    SceneObject& page = Templates::Create(name, &studio);
    co_await WaitForFrames(FramesToLoad);
    co_await RealSeconds(SecondsToSettle);
    const Vector2 size = picture->Host().Rect().Size() * PixelsPerUnit;
    picture->SetTexture(std::make_shared<Texture>(Screen::TakePictureOf(page, size)));
    picture->Host().SetActive(true);
    picture->SetAlpha(0);
    Tween::Field(picture->Host(), "RawImage.color.a", "1", SecondsToFadeIn);
    page.Destroy();
    co_await NextFrame();
  }
  Close(_studio);
}

void Gallery::Close(Ref<SceneObject>& part) {
  if (!part) return;
  part->SetActive(false);  // Destroy is deferred, and the object must not receive this key press
  part->Destroy();
  part = nullptr;
}

void Gallery::Open(const std::string& page) {
  if (!IsPage(page)) throw std::invalid_argument("the gallery has no page \"" + page + "\"");
  StopSequence(_takingPictures);
  Close(_studio);
  Close(_page);
  SceneTree::DestroyPending();  // the new page may register the same services as the closed ones
  _page = &Templates::Create(page, &Host());
  _list->SetActive(false);
  _back->SetActive(true);
  _back->SetAsLastSibling();
}

void Gallery::Back() {
  if (!_page) {
    Left.Invoke();
    return;
  }
  Close(_page);
  ShowList();
}

void Gallery::ShowList() {
  _back->SetActive(false);
  _list->SetActive(true);
  _takingPictures = StartSequence(TakePictures());
}

}  // namespace Wavecrest
