/*
 * Compares a finished component with its class's reflection table and collects a message for each
 * broken rule. CheckTable goes through companions and fields and calls itself for records, with a
 * longer path for the messages. An empty required reference goes to CheckUnset, which looks for an
 * accepted substitute; references that are set go to CheckTarget, which examines the object behind
 * them. Problems are collected instead of thrown, so that one call can report several.
 */
#include "engine/template/Requirements.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/TemplateRule.h"

namespace Engine {
namespace {

std::vector<Object*> ReferredObjects(const FieldInfo& field, void* owner) {
  std::vector<Object*> targets;
  // The callback returns the same target that it was given.
  field.Value->MapReferences(field.In(owner), [&](Object* target) { return targets.emplace_back(target); });
  return targets;
}

// Null if the target is neither a component nor a scene object; there is then nothing to check on
// it.
const SceneObject* SceneObjectOf(const Object& target) {
  if (const auto* component = dynamic_cast<const Component*>(&target)) return &component->Host();
  return dynamic_cast<const SceneObject*>(&target);
}

bool Carries(const SceneObject& object, const ComponentClass& wanted) {
  return std::ranges::any_of(object.Components(), [&](const auto& component) { return wanted.Matches(*component); });
}

// Also serves as the test for a list class: null means that the class has no table or no slot
// template field.
const FieldInfo* FindSlotTemplateField(const std::type_info& listClass) {
  const Type* type = Type::Find(listClass);
  if (type == nullptr) return nullptr;
  const auto found = std::ranges::find_if(type->Fields, &FieldInfo::IsSlotTemplate);
  return found == type->Fields.end() ? nullptr : &*found;
}

class RequirementsCheck {
 public:
  RequirementsCheck(const Component& component, const std::set<const void*>& skipped)
      : _component(component), _host(component.Host()), _skipped(skipped) {}

  // `owner` is a component or a record inside it, `path` its name in messages.
  void CheckTable(const Type& type, void* owner, const std::string& path) {
    for (const ComponentClass& companion : type.Companions) {
      if (!Carries(_host, companion)) Report("{0} needs a {1} on the same object", path, ShortTypeName(*companion.Id));
    }
    for (const FieldInfo& field : type.Fields) {
      const bool isRedeclared = type.FindField(field.Name) != &field;
      if (isRedeclared) continue;
      const std::string name = path + "." + std::string(field.Name);
      if (field.Value->Record != nullptr) CheckRecords(field, owner, name);
      const std::string problem = TemplateRule::FindProblem(_component, type, field, field.In(owner));
      if (!problem.empty()) Report("{0}: {1}", name, problem);
      // For a skipped field the rule check above still runs. Only the reference checks are left
      // out, since they would add a second error about the same value.
      if (field.Value->Referred == nullptr || _skipped.contains(field.In(owner))) continue;
      const std::vector<Object*> targets = ReferredObjects(field, owner);
      if (targets.empty() && field.IsRequired()) CheckUnset(type, field, owner, name);
      for (Object* target : targets) CheckTarget(field, *target, name);
    }
  }

  std::vector<std::string> Messages;

 private:
  void CheckRecords(const FieldInfo& field, void* owner, const std::string& name) {
    const Type* type = Type::Find(*field.Value->Record);
    if (type == nullptr) return;
    void* value = field.In(owner);
    // A single record lies in the field itself, so its address forms a list of one.
    for (void* record : field.Value->IsList ? field.Value->Records(value) : std::vector{value}) {
      CheckTable(*type, record, name);
    }
  }

  void CheckUnset(const Type& type, const FieldInfo& field, void* owner, const std::string& name) {
    // A declared fallback is the only substitute considered. The alternative field counts only if
    // there is no fallback.
    if (field.Fallback) {
      if (Carries(_host, field.Fallback)) return;
      Report("{0} is not set, and its object has no {1}", name, ShortTypeName(*field.Fallback.Id));
    } else if (const FieldInfo* other = type.FindField(field.Alternative)) {
      if (ReferredObjects(*other, owner).empty()) Report("{0} is not set, nor is {1}", name, other->Name);
    } else {
      Report("{0} is not set", name);
    }
  }

  void CheckTarget(const FieldInfo& field, Object& target, const std::string& name) {
    const SceneObject* object = SceneObjectOf(target);
    if (object == nullptr) return;
    if (field.Carried && !Carries(*object, field.Carried)) {
      Report("{0}: \"{1}\" has no {2}", name, object->Name(), ShortTypeName(*field.Carried.Id));
    }
    if (!field.Slot) {
      // Without a declared slot class, the slots of a list could not be checked, so the table
      // entry itself is reported.
      if (FindSlotTemplateField(*field.Value->Referred) == nullptr) return;
      Report("{0} refers to a list: name the class of its slots in the table, with .ListOf<T>()", name);
      return;
    }
    // Uses the target's actual class, which may be derived from the one that the field declares.
    const FieldInfo* slotField = FindSlotTemplateField(typeid(target));
    if (slotField == nullptr) return;
    for (const Object* slot : ReferredObjects(*slotField, &target)) {
      const SceneObject* original = SceneObjectOf(*slot);
      // One slot that lacks the component does not end the loop, so each such slot gets its own
      // message.
      if (original == nullptr || Carries(*original, field.Slot)) continue;
      Report("{0}: the slot template \"{1}\" has no {2}", name, original->Name(), ShortTypeName(*field.Slot.Id));
    }
  }

  template <class... T>
  void Report(std::string_view format, const T&... arguments) {
    Messages.push_back(Format(format, arguments...));
  }

  const Component& _component;
  const SceneObject& _host;
  const std::set<const void*>& _skipped;
};

}  // namespace

std::vector<std::string> FindUnmetRequirements(Component& component, const std::set<const void*>& skipped) {
  // The dynamic type is needed here to include the fields of the most derived class.
  const Type& type = Type::Of(typeid(component));
  RequirementsCheck check(component, skipped);
  check.CheckTable(type, &component, std::string(type.Name));
  // A member is not moved implicitly on return, so without std::move the messages would be copied.
  return std::move(check.Messages);
}

}  // namespace Engine
