#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/TemplateFile.h"
#include "engine/template/TemplateFiles.h"

namespace Engine {

class EventBase;

// Builds the objects described by a template file. Invalid parts are reported to the file and skipped.
class TemplateBuilder {
 public:
  // `user` is the builder of the enclosing template, if any.
  TemplateBuilder(TemplateFile& file, SceneObject& root, TemplateBuilder* user = nullptr);

  // Step 1: creates the objects and components and sets their plain values.
  void Build();
  // Step 1 for a data asset: sets the fields of `object` from the outermost element.
  void BuildRecord(const Type& type, void* object) { SetFields(type, object, _file.Root()); }
  // Step 2: resolves references and events. This is separate because templates may refer to each other.
  void Connect();
  // Optional step 3: checks that the content named by fields exists.
  void CheckContent() const;
  // Reports unset references, missing companions and targets of the wrong class. Call it after Connect.
  void CheckRequirements() const;

  // A partial template is completed by those that use it, and is only checked as a part of them.
  bool IsPartial() const { return _file.Root().attribute("partial").as_bool(); }

  // The template's panel class, or null.
  std::vector<const Type*> PanelTypes() const;  // of this template and of those that it uses

 private:
  // Child objects are added to `container`, or to `object` if that is null.
  void Fill(SceneObject& object, pugi::xml_node element, SceneObject* container = nullptr);
  SceneObject* FindContainer() const;
  void SetRect(SceneObject& object, pugi::xml_node element);
  void AddObject(SceneObject& parent, pugi::xml_node element);
  void AddTemplate(SceneObject& parent, pugi::xml_node element);
  // Builds the template that this one extends, if any, on its own root. Returns the container for child objects.
  SceneObject* Extend(pugi::xml_node element);
  SceneObject* BuildTemplate(TemplateFile& file, SceneObject& object, pugi::xml_node element);
  TemplateFile* FindTemplate(pugi::xml_node element, std::string_view name);  // reports a missing one
  bool ContainsItself(pugi::xml_node element, const TemplateFile& used);      // reports it
  void AddPlaceholder(SceneObject& parent, pugi::xml_node element);
  void Change(SceneObject& top, pugi::xml_node element);
  // Configures the first component in `present` that matches the element's class, or adds a new one.
  void SetUpComponent(SceneObject& object, pugi::xml_node element, std::vector<Component*>& present);
  Component* AddComponent(SceneObject& object, std::string_view className, pugi::xml_node at);

  void ReadClasses(pugi::xml_attribute attribute);
  // Returns the class that a template around this one wants instead, or the same class.
  std::string_view ReplacementFor(std::string_view className);

  void SetFields(const Type& type, void* object, pugi::xml_node element);
  bool SetField(const Type& type, void* object, pugi::xml_attribute attribute);
  void SetRecords(const Type& type, void* object, pugi::xml_node element);
  void RetireRecords(const MemberInfo& field, void* object);
  void SetFieldOfAny(SceneObject& object, pugi::xml_attribute attribute);

  void Refer(const MemberInfo& field, void* object, std::string_view text) const;
  void Wire(EventBase& event, std::string_view text) const;
  // True if the reference names a component that was left out (see AbsentClasses).
  bool IsAbsent(std::string_view reference) const;
  // Returns the candidates for a reference: an object and its components. Throws if it cannot be resolved.
  std::vector<Object*> Targets(std::string_view reference) const;

  void Name(std::string_view id, Object& target, pugi::xml_node at);
  // Wraps `action` so that its exceptions are reported at the attribute's line.
  std::function<void()> Reporting(pugi::xml_attribute attribute, std::function<void()> action);

  const TemplateFiles::Use _use;
  TemplateFile& _file;
  SceneObject& _root;
  TemplateBuilder* _user;
  const Type* _panelType = nullptr;
  std::map<std::string, std::vector<Object*>, std::less<>> _named;
  std::set<std::string, std::less<>> _absent;  // the ids of components that were left out
  struct Replacement {
    std::string Name;
    bool IsUsed = false;
  };
  std::map<std::string, Replacement, std::less<>> _classes;  // by the class that is replaced
  std::vector<std::function<void()>> _connections;
  std::vector<std::function<void()>> _checks;
  std::vector<std::shared_ptr<TemplateBuilder>> _used;
  // The components whose requirements this template must meet, each with the element where failures are reported.
  std::vector<std::pair<Component*, pugi::xml_node>> _components;
  // Addresses of reference fields that could not be resolved. Shared with the used templates.
  std::shared_ptr<std::set<const void*>> _unresolved;
  std::vector<std::shared_ptr<void>> _retiredRecords;
};

}  // namespace Engine
