#include "engine/template/NewTemplate.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <vector>

#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "engine/template/TemplateFile.h"
#include "engine/template/Templates.h"

namespace Engine {
namespace {

// "_confirmImage" and "ConfirmImage" become "confirmImage".
std::string ObjectName(std::string_view name) {
  std::string text(name.substr(name.starts_with('_') ? 1 : 0));
  text[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(text[0])));
  return text;
}

std::string_view ButtonClass() {
  std::string_view first = "Button";
  for (const Type* type : Type::AllBelow(Type::Of<Component>())) {
    if (type->FindEvent("onClick") == nullptr || type->New == nullptr) continue;
    if (type->Name == "Button") return type->Name;
    first = type->Name;
  }
  return first;
}

std::string Element(const std::string& name, std::string_view inside) {
  const std::string start = "  <object name=\"" + name + "\"";
  return inside.empty() ? start + "/>\n" : start + "><" + std::string(inside) + "/></object>\n";
}

const Type& ClassOf(std::string_view name) {
  const Type& component = Type::Of<Component>();
  if (const Type* type = Type::Find(name, component)) return *type;
  std::vector<std::string_view> names;
  for (const Type* type : Type::AllBelow(component)) names.push_back(type->Name);
  throw std::runtime_error("there is no component \"" + std::string(name) + "\"" + Suggest(name, names));
}

}  // namespace

std::string NewTemplate(std::string_view className) {
  const Type& type = ClassOf(className);
  const Type& component = Type::Of<Component>();
  std::string references;
  std::string objects;
  std::string others;
  for (const MemberInfo& field : type.Fields) {
    if (component.FindField(field.Name) != nullptr) continue;
    if (field.Value->Referred == nullptr) {
      others += " " + std::string(field.Name);
      continue;
    }
    const std::string name = ObjectName(field.Name);
    const Type* target = Type::Find(*field.Value->Referred);
    const bool isComponent = target != nullptr && target->Is(component) && target->New != nullptr;
    references += " " + std::string(field.Name) + "=\"#" + name + "\"";
    objects += Element(name, isComponent ? target->Name : std::string_view());
  }
  for (const HandlerInfo& handler : type.Handlers) {
    if (component.FindHandler(handler.Name) != nullptr) continue;
    if (handler.Argument != nullptr) {
      others += " " + std::string(handler.Name) + "(" + std::string(ShortTypeName(*handler.Argument->Id)) + ")";
      continue;
    }
    objects += Element(ObjectName(handler.Name) + "Button",
                       std::string(ButtonClass()) + " onClick=\"^." + std::string(handler.Name) + "\"");
  }
  for (const EventInfo& event : type.Events) others += " " + std::string(event.Name);

  constexpr std::string_view panel = "Panel";
  const bool isPanel = type.Name.ends_with(panel) && type.Name != panel;
  const std::string name(type.Name.substr(0, type.Name.size() - (isPanel ? panel.size() : 0)));
  std::string text = "<template name=\"" + name + "\"";
  text += isPanel ? " panel=\"" + std::string(type.Name) + "\" anchor=\"stretch\"" + references + ">\n"
                  : ">\n  <" + std::string(type.Name) + references + "/>\n";
  if (!others.empty()) text += "  <!-- also:" + others + " -->\n";
  return text + objects + "</template>\n";
}

namespace {

std::string CheckAll() {
  std::string all;
  for (const std::string& error : Templates::Check()) all += error + "\n";
  return all.empty() ? "all templates are valid" : all;
}
std::string New(std::string className) {
  return NewTemplate(className);
}

COMMANDS("template.") {
  Command("check", &CheckAll, "reloads all templates and lists their errors");
  Command("new", &New, "generates a starter template for a component class",
          {Arg("class", "name of the component class")});
}

}  // namespace
}  // namespace Engine
