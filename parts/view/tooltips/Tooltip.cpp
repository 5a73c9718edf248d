/*
 * Fills a tooltip with text or item slots and then places it. Both ShowAtPosition methods set the
 * content first and end in ShowAt, which positions the object, copies the alignment, brings it
 * into the screen and sizes the arrow last. The derived types differ in their content and in how
 * they measure the arrow.
 */
#include "parts/view/tooltips/Tooltip.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/VolatilePopup.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/view/tooltips/KeepRectInScreen.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

TYPE(Tooltip, Component) {
  Field("_customAlignmentTarget", &Tooltip::_customAlignmentTarget);
  Field("_arrow", &Tooltip::_arrow).Optional();
  Field("_keepRectInScreen", &Tooltip::_keepRectInScreen).Optional();
  Field("_volatilePopup", &Tooltip::_volatilePopup).Optional();
}
TYPE(TextTooltip, Tooltip) {
  Field("_trophyPlaceText", &TextTooltip::_trophyPlaceText);
}
TYPE(ItemsTooltip, Tooltip) {
  Field("_itemSlots", &ItemsTooltip::_itemSlots).ListOf<GenericItemSlot>();
}

// Destroys the object, so a hidden tooltip cannot be shown again; a new one has to be spawned.
void Tooltip::Hide() {
  ResourceManager::Destroy(Host());
}

void Tooltip::ShowAt(Vector2 worldPosition, const SceneObject* customAlignmentSource) {
  if (!_volatilePopup) _volatilePopup = Host().GetComponent<VolatilePopup>();
  if (_volatilePopup) {
    _volatilePopup->OnExternalRaycastDetectedEvent().Subscribe(this, &Tooltip::Hide);
    // The tooltip itself is excluded, so that a tap on its own content does not close it.
    _volatilePopup->IgnoreObject(&Host());
  }
  Host().Rect().SetWorldPosition(worldPosition);
  if (customAlignmentSource != nullptr) {
    const RectTransform& source = customAlignmentSource->Rect();
    RectTransform& target = _customAlignmentTarget->Rect();
    target.SetPivot(source.Pivot());
    target.SetAnchors(source.AnchorMin(), source.AnchorMax());
    // Set after the pivot and the anchors, because the anchored position is measured relative to
    // them.
    target.SetAnchoredPosition(source.AnchoredPosition());
  }
  // The content was set just before, so the layout is rebuilt here before the screen check. The
  // arrow comes afterwards because its length is read from the finished placement.
  if (_keepRectInScreen) _keepRectInScreen->AdjustAfterContentChange();
  if (_arrow) {
    RectTransform& arrow = _arrow->Rect();
    // Only the length changes; the width stays as the template has it.
    arrow.SetSizeDelta({arrow.SizeDelta().X, ArrowLength(*_arrow)});
    arrow.SetAnchors(_customAlignmentTarget->Rect().AnchorMin(), _customAlignmentTarget->Rect().AnchorMax());
  }
}

// Long texts take several lines if the template allows it.
static void LimitWidth(SceneObject& text) {
  // A text that prefers a width of 500 gets 500, and one that prefers 900 is held at 720. Without
  // a Label or a LayoutElement, the template's width stands.
  constexpr float MaxWidth = 720;
  const auto* label = text.GetComponent<Label>();
  auto* element = text.GetComponent<LayoutElement>();
  if (label != nullptr && element != nullptr) element->SetPreferredWidth(std::min(label->PreferredSize().X, MaxWidth));
}

void TextTooltip::ShowAtPosition(std::string_view nameTag, Vector2 tooltipPosition,
                                 const SceneObject* customAlignmentSource, TextArguments args) {
  if (_trophyPlaceText) {
    // The text must be set before LimitWidth, which measures the label's preferred size.
    _trophyPlaceText->SetText(Localize(nameTag, args));
    LimitWidth(_trophyPlaceText->Host());
  }
  ShowAt(tooltipPosition, customAlignmentSource);
}
// Measures from this object's origin to the arrow in local units, so the tooltip's own scale does
// not distort the result. An arrow at local (30, 40) gives 50.
float TextTooltip::ArrowLength(const SceneObject& arrow) const {
  return Host().Rect().ToLocal(arrow.Rect().WorldPosition()).Length();
}

void ItemsTooltip::ShowAtPosition(const ItemConfigs& itemConfigs, Vector2 tooltipPosition,
                                  const SceneObject* customAlignmentSource) {
  if (_itemSlots) {
    // The callback refers to the caller's `itemConfigs`, so it must not be kept beyond this call.
    _itemSlots->RebuildSlots<GenericItemSlot>(
        static_cast<int>(itemConfigs.size()),
        [&](GenericItemSlot& slot, int index) { slot.Setup(itemConfigs[static_cast<std::size_t>(index)]); });
  }
  ShowAt(tooltipPosition, customAlignmentSource);
}
// Ignores the arrow and uses the target's offset from its anchors, which ShowAt may just have
// copied: (0, -60) gives 60.
float ItemsTooltip::ArrowLength(const SceneObject&) const {
  return _customAlignmentTarget->Rect().AnchoredPosition().Length();
}

}  // namespace Parts
