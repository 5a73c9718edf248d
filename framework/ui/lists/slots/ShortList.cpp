#include "engine/controls/ScrollView.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/TemplateRule.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Halvik {

// Goes next to a list whose rows always fit into its panel, so that it needs no scroll view.
class ShortList : public Component {};

TYPE(ShortList, Component) {}

namespace {

// Rows that are stacked in a panel grow out of it unless they scroll.
const TemplateRule rowsScroll(typeid(Slots), "_parent",
                              [](const Component& list, const FieldInfo&, void* value) -> std::string {
                                const auto& parent = *static_cast<const Ref<SceneObject>*>(value);
                                const SceneObject* rows = parent ? parent.Get() : &list.Host();
                                if (rows->GetComponent<VerticalGroup>() == nullptr ||
                                    list.Host().GetComponent<ShortList>() != nullptr)
                                  return "";
                                bool isInPanel = false;
                                for (const SceneObject* at = rows; at != nullptr; at = at->Parent()) {
                                  if (at->GetComponent<ScrollView>() != nullptr) return "";
                                  isInPanel = isInPanel || at->GetComponent<GamePanelBase>() != nullptr;
                                }
                                return isInPanel ? "the rows do not scroll; add a <ShortList/> if they always fit" : "";
                              });

}  // namespace

}  // namespace Halvik
