/*
 * Checks a text field of a component against the templates and returns an error text, or an empty
 * one if the name is good.
 */
#include "game/shell/panels/PanelNames.h"

#include "engine/base/Suggest.h"
#include "engine/template/TemplateFiles.h"
#include "engine/template/Templates.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

PanelNameRule::PanelNameRule(const std::type_info& type, std::string_view field)
    : TemplateRule(type, field, [](const Component&, const FieldInfo&, void* value) -> std::string {
        const auto& name = *static_cast<const std::string*>(value);
        // An unset field passes, so naming a panel is optional.
        if (name.empty()) return "";
        const SceneObject* panel = Templates::Find(name);
        // A template that exists but has no panel component is reported like a missing one.
        if (panel != nullptr && panel->GetComponent<GamePanelBase>() != nullptr) return "";
        const std::vector<std::string> names = TemplateFiles::Names();
        return "there is no panel \"" + name + "\"" + Suggest(name, {names.begin(), names.end()});
      }) {}

}  // namespace Zemlo
