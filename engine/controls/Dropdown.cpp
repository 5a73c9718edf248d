/*
 * Shows the chosen option in a caption and lets the user pick another from a list that pops up.
 * Show clones the list template, fills it with one row per option, fits it to the screen and puts
 * a blocker behind it. A row's button leads to Choose, the blocker's button to Hide, and both
 * remove list and blocker together. Options and value may change at any time, so SetValue clamps
 * the value and refreshes the caption after each change made through the setters.
 */
#include "engine/controls/Dropdown.h"

#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/TouchArea.h"
#include "engine/draw/InputEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

constexpr int AboveAll = 30000;

}  // namespace

TYPE(DropdownOption, void) {
  Field("text", &DropdownOption::Text);
  Field("sprite", &DropdownOption::Sprite);
}
TYPE(DropdownItem, Component) {
  Field("label", &DropdownItem::_label).Optional();
  Field("image", &DropdownItem::_image).Optional();
  Field("mark", &DropdownItem::_mark).Optional();
}
TYPE(Dropdown, Selectable) {
  Field("options", &Dropdown::_options);
  Field("value", &Dropdown::_value);
  Field("captionLabel", &Dropdown::_captionLabel).Optional();
  Field("captionImage", &Dropdown::_captionImage).Optional();
  Field("list", &Dropdown::_template);
  Event("onValueChanged", &Dropdown::ValueChanged);
  Handler("Show", &Dropdown::Show);
  Handler("Hide", &Dropdown::Hide);
}

void DropdownItem::Setup(const DropdownOption& option, bool isChosen) {
  if (_label) _label->SetText(option.Text);
  if (_image) {
    // An option without a sprite hides the image object instead of leaving an empty picture.
    _image->SetSprite(option.Sprite);
    _image->Host().SetActive(option.Sprite != nullptr);
  }
  if (_mark) _mark->SetActive(isChosen);
}

void Dropdown::SetOptions(std::vector<DropdownOption> options) {
  _options = std::move(options);
  SetValue(_value);
}
void Dropdown::AddOptions(const std::vector<std::string>& texts) {
  for (const std::string& text : texts) _options.push_back({.Text = text});
  SetValue(_value);
}
void Dropdown::ClearOptions() {
  SetOptions({});
}
void Dropdown::SetValue(int value) {
  // With three options, 7 becomes 2. Without options the upper bound is 0 rather than -1, so the
  // value is 0 and the readers must still check it against the size.
  _value = std::clamp(value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
  RefreshShownValue();
}

std::string Dropdown::CaptionText() const {
  // The value can be out of range when fields were set directly. A negative one converts to a huge
  // index and fails the same comparison.
  const auto index = static_cast<std::size_t>(_value);
  return index < _options.size() ? _options[index].Text : std::string();
}
void Dropdown::RefreshShownValue() {
  if (_captionLabel) _captionLabel->SetText(CaptionText());
  if (!_captionImage) return;
  const auto index = static_cast<std::size_t>(_value);
  _captionImage->SetSprite(index < _options.size() ? _options[index].Sprite : nullptr);
  _captionImage->Host().SetActive(_captionImage->CurrentSprite() != nullptr);
}

void Dropdown::OnPointerClick(Pointer& pointer) {
  if (pointer.Button == 0) Show();
}
bool Dropdown::OnKey(const KeyEvent& key) {
  if (!IsExpanded() || (key.Code != Key::Back && key.Code != Key::Escape)) return false;
  Hide();
  return true;
}

void Dropdown::Show() {
  Canvas* canvas = Canvas::RootOf(Host());
  if (IsExpanded() || !IsRunning() || !IsInteractable() || !_template || canvas == nullptr) return;
  // FillList relies on this check, because it uses the item of the cloned list without testing for
  // null.
  if (_template->GetComponentInChildren<DropdownItem>(true) == nullptr) {
    throw std::runtime_error("the list of " + ScenePath() + " has no DropdownItem");
  }
  Select();  // to receive the back key
  _list = &CreateDropdownList(*_template);
  // The rows are set up while the copy is still inactive. Fitting follows activation, as it
  // measures the finished layout.
  FillList(*_list);
  _list->SetActive(true);
  FitList(*_list);
  _blocker = &CreateBlocker(canvas->Host());
}
void Dropdown::Hide() {
  if (!IsExpanded()) return;
  // Both members are cleared before the objects go, so code that runs during their removal no
  // longer reaches them through the dropdown.
  const Ref<SceneObject> list = std::exchange(_list, nullptr);
  const Ref<SceneObject> blocker = std::exchange(_blocker, nullptr);
  // Show creates the blocker last, so there may be a list without one.
  if (blocker) DestroyBlocker(*blocker);
  DestroyDropdownList(*list);
}

SceneObject& Dropdown::CreateDropdownList(SceneObject& original) {
  SceneObject& list = original.CloneInactive(original.Parent());
  Canvas& canvas = list.AddComponent<Canvas>();
  canvas.SetOverridesSorting(true);
  canvas.SetSortingOrder(AboveAll);
  return list;
}

// Stretches over the whole canvas and sorts one step below the list, at 29999 against 30000. A tap
// beside the list therefore hits the blocker's button and closes the list, while the rows stay
// reachable.
SceneObject& Dropdown::CreateBlocker(SceneObject& canvas) {
  SceneObject& blocker = SceneObject::Create("blocker", &canvas);
  blocker.Rect().SetAnchors({0, 0}, {1, 1});
  blocker.Rect().SetOffsets({}, {});
  Canvas& own = blocker.AddComponent<Canvas>();
  own.SetOverridesSorting(true);
  own.SetSortingOrder(AboveAll - 1);
  blocker.AddComponent<TouchArea>();
  blocker.AddComponent<Button>().Clicked.Add(this, &Dropdown::Hide);
  return blocker;
}
void Dropdown::DestroyDropdownList(SceneObject& list) {
  list.SetActive(false);
  list.Destroy();
}
void Dropdown::DestroyBlocker(SceneObject& blocker) {
  blocker.SetActive(false);
  blocker.Destroy();
}

void Dropdown::FillList(SceneObject& list) {
  SceneObject& row = list.GetComponentInChildren<DropdownItem>(true)->Host();
  for (int index = 0; index < static_cast<int>(_options.size()); ++index) {
    SceneObject& copy = row.Clone(row.Parent());
    copy.SetActive(true);
    copy.GetComponent<DropdownItem>()->Setup(_options[static_cast<std::size_t>(index)], index == _value);
    if (auto* button = copy.GetComponentInChildren<Button>(true)) {
      // The index is captured by value, since the loop variable is gone when the click comes.
      button->Clicked.Add(this, [this, index] { Choose(index); });
    }
  }
  // The pattern row can go only now, because the copies are cloned from it.
  row.SetActive(false);
  row.Destroy();
}

// Shrinks the list to its rows, scrolls to the selected one, and opens it upwards if there is no room below.
void Dropdown::FitList(SceneObject& list) const {
  Layout::ForceRebuild(list);
  RectTransform& rect = list.Rect();
  if (auto* view = list.GetComponentInChildren<ScrollView>(); view != nullptr && view->Content() != nullptr) {
    const float seen = view->Viewport().Rect().Height();
    const float all = view->Content()->Rect().Height();
    if (all < seen) {
      // Removes just the unused part of the viewport and keeps the frame around it: a list 340
      // high with a viewport of 300 and rows of 120 becomes 160 high.
      rect.SetHeight(rect.Height() - seen + all);
    } else if (all > seen) {
      // Centres the chosen row, assuming rows of equal height. With ten options, content 1000
      // high, a viewport of 300 and value 5, the middle is 550, the offset is 400 of 700, and the
      // position is about 0.43. Position 1 is the top, which the clamp yields for the first rows.
      const float middle = all * (static_cast<float>(_value) + 0.5f) / static_cast<float>(_options.size());
      view->SetVerticalPosition(1 - std::clamp((middle - seen / 2) / (all - seen), 0.f, 1.f));
    }
  }
  const auto corners = rect.WorldCorners();
  const float top = Host().Rect().WorldCorners()[1].Y;
  // Corner 0 is at the bottom and corner 1 at the top. A list from -80 to 220 is 300 high; above a
  // control whose top is at 300 it would end at 600, so it flips if the screen is higher than
  // that. If neither side has room, it stays below.
  if (corners[0].Y < 0 && top + corners[1].Y - corners[0].Y < Screen::Size().Y) {
    // Mirrors the placement vertically within the parent: anchors at 0, pivot 1 and position -4
    // become anchors at 1, pivot 0 and position 4.
    rect.SetAnchors({rect.AnchorMin().X, 1 - rect.AnchorMax().Y}, {rect.AnchorMax().X, 1 - rect.AnchorMin().Y});
    rect.SetPivot({rect.Pivot().X, 1 - rect.Pivot().Y});
    rect.SetAnchoredPosition({rect.AnchoredPosition().X, -rect.AnchoredPosition().Y});
  }
  Tween::FromTo(&list, 0.8f, 1, 0.18f, [&rect](float scale) { rect.SetScale({1, scale}); })
      .SetEase(Ease::OutBack)
      .SetUnscaled();
}

void Dropdown::Choose(int index) {
  // The list closes first, so handlers of ValueChanged find the dropdown closed and may open it
  // again. Picking the current option only closes it.
  Hide();
  if (index == _value) return;
  SetValue(index);
  // SetValue does not raise the event, so setting the value from code stays silent.
  ValueChanged.Invoke(_value);
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  if (_template) _template->SetActive(false);
  SetValue(_value);
}
void Dropdown::OnDisable() {
  // The blocker belongs to the root canvas, not to this object, so it would stay and catch input
  // if the dropdown were disabled without hiding.
  Hide();
  Selectable::OnDisable();
}
void Dropdown::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  RefreshShownValue();
}

}  // namespace Engine
