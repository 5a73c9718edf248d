#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/TemplateFile.h"

namespace Engine {

class EventBase;

// Makes the objects that a template file describes. What is wrong is reported to the file and left out.
class TemplateBuilder {
 public:
  // `user`: the template that contains this one.
  TemplateBuilder(TemplateFile& file, SceneObject& root, const TemplateBuilder* user = nullptr);

  // All objects and components, with their plain values.
  void Build();
  // Then what refers to them, and to other templates: those may refer back.
  void Connect();
  // And, for who wants to know before it is shown, whether the content has all that its fields name.
  void CheckContent() const;

  // The class that the template names as its panel, or none.
  const Type* PanelType() const { return _panelType; }

 private:
  void Fill(SceneObject& object, pugi::xml_node element);
  void SetPlace(SceneObject& object, pugi::xml_node element);
  void AddObject(SceneObject& parent, pugi::xml_node element);
  void AddTemplate(SceneObject& parent, pugi::xml_node element);
  void AddPlaceholder(SceneObject& parent, pugi::xml_node element);
  void Change(SceneObject& top, pugi::xml_node element);
  // Sets up the first of `present` that is of the element's class, or else a new component.
  void SetUpComponent(SceneObject& object, pugi::xml_node element, std::vector<Component*>& present);
  Component* AddComponent(SceneObject& object, std::string_view className, pugi::xml_node at);

  void SetFields(const Type& type, void* object, pugi::xml_node element);
  bool SetField(const Type& type, void* object, pugi::xml_attribute attribute);
  void SetRecords(const Type& type, void* object, pugi::xml_node element);
  void SetFieldOfAny(SceneObject& object, pugi::xml_attribute attribute);

  void Refer(const MemberInfo& field, void* object, std::string_view text) const;
  void Wire(EventBase& event, std::string_view text) const;
  // What a reference may mean: an object stands for its components too. Throws when there is none.
  std::vector<Object*> Targets(std::string_view reference) const;

  void Name(std::string_view id, Object& target, pugi::xml_node at);
  // The same action, but what it throws is reported with the attribute's place.
  std::function<void()> Reporting(pugi::xml_attribute attribute, std::function<void()> action);

  TemplateFile& _file;
  SceneObject& _root;
  const TemplateBuilder* _user;
  const Type* _panelType = nullptr;
  std::map<std::string, std::vector<Object*>, std::less<>> _named;
  std::vector<std::function<void()>> _connections;
  std::vector<std::function<void()>> _checks;
};

}  // namespace Engine
