/*
 * Checks that a switch driven by an enumeration has an object for each named state. The
 * constructor registers a rule for one field. The rule collects the switches referenced there,
 * finds the first state without an object and returns a message, or an empty string if it finds no
 * gap.
 */
#include "framework/ui/switches/SwitchStates.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/TemplateRule.h"

namespace Halvik {

namespace {

std::vector<Object*> ObjectsIn(const FieldInfo& field, void* value) {
  std::vector<Object*> objects;
  // The callback returns each object as it came, so the mapping serves only to collect the
  // references.
  field.Value->MapReferences(value, [&](Object* object) { return objects.emplace_back(object); });
  return objects;
}

// Returns the first state for which the switch, or one to which it forwards its state, has no object.
std::size_t FirstMissingState(Object& object) {
  const Type& type = Type::Of(typeid(object));
  if (const FieldInfo* list = type.FindField("_objects"); list != nullptr && list->Value->CountReferences != nullptr) {
    // The count is also the first index without an entry: three objects cover states 0 to 2, so
    // the result is 3.
    return list->Value->CountReferences(list->In(&object));
  }
  // SIZE_MAX stands for no known gap. It is never below the number of names, so the rule skips
  // such a switch.
  std::size_t first = SIZE_MAX;
  if (const FieldInfo* targets = type.FindField("_switches")) {
    for (Object* target : ObjectsIn(*targets, targets->In(&object)))
      first = std::min(first, FirstMissingState(*target));
  }
  return first;
}

}  // namespace

SwitchStates::SwitchStates(const std::type_info& type, std::string_view field, std::vector<std::string_view> names) {
  TemplateRule(type, field, [names = std::move(names)](const Component&, const FieldInfo& info, void* value) {
    for (Object* target : ObjectsIn(info, value)) {
      const std::size_t state = target == nullptr ? SIZE_MAX : FirstMissingState(*target);
      // With three objects and four names, state 3 is within the names and names[3] is reported.
      // Extra objects are accepted.
      if (state >= names.size()) continue;
      return Format("the switch \"{0}\" has no object for {1}", dynamic_cast<Component&>(*target).Host().Name(),
                    names[state]);
    }
    return std::string();
  });
}

}  // namespace Halvik
