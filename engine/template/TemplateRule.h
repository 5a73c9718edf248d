#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Type.h"

namespace Engine {

class Component;

// A rule of the template check that a class table cannot express. Declare it as a static constant next to the table. It
// applies to one field of a class and of its subclasses.
class TemplateRule {
 public:
  // Returns what is wrong with the field's value, or an empty string. The component has the field itself or in a
  // record.
  using Finder = std::function<std::string(const Component& component, const FieldInfo& field, void* value)>;

  TemplateRule(const std::type_info& type, std::string_view field, Finder findProblem);

  static std::string FindProblem(const Component& component, const Type& type, const FieldInfo& field, void* value);
};

}  // namespace Engine
