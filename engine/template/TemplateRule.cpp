/*
 * Keeps a process-wide table of field checks, which static objects fill as they are constructed
 * and FindProblem searches from a value's class up through its bases.
 */
#include "engine/template/TemplateRule.h"

#include <map>
#include <typeindex>
#include <utility>

namespace Engine {

namespace {

using RuleKey = std::pair<std::type_index, std::string_view>;

std::map<RuleKey, TemplateRule::Finder>& Rules() {
  // Built on first use and not destroyed, so rules in other source files can register in whatever
  // order static initialisation runs.
  static auto& rules = *new std::map<RuleKey, TemplateRule::Finder>;
  return rules;
}

}  // namespace

TemplateRule::TemplateRule(const std::type_info& type, std::string_view field, Finder findProblem) {
  Rules().emplace(RuleKey(type, field), std::move(findProblem));
}

std::string TemplateRule::FindProblem(const Component& component, const Type& type, const FieldInfo& field,
                                      void* value) {
  for (const Type* at = &type; at != nullptr; at = at->Base) {
    const auto rule = Rules().find(RuleKey(*at->Id, field.Name));
    if (rule != Rules().end()) return rule->second(component, field, value);
  }
  return "";
}

}  // namespace Engine
