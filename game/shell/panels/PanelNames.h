#pragma once

#include "engine/template/TemplateRule.h"

namespace Zemlo {

// A rule for the template check: there must be a template for the panel that this field names.
struct PanelNameRule : Engine::TemplateRule {
  PanelNameRule(const std::type_info& type, std::string_view field);
};

}  // namespace Zemlo
