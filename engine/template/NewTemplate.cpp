/*
 * Generates the XML text of a starter template for a component class by walking the class's
 * reflection table. TemplateWriter loads a skeleton document, renames its Self element to the
 * class, and then adds companions, records and referenced objects to fill the required fields.
 * Satisfy, AddComponent and AddTarget call each other for this; a map of the expansions under way
 * ends cycles by pointing back to an object that exists already. Buttons and a comment with the
 * remaining names follow, and the tree is printed last. Two commands expose the generator and the
 * check of all templates.
 */
#include "engine/template/NewTemplate.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>
#include <stdexcept>
#include <typeindex>
#include <vector>

#include <pugixml.hpp>

#include "engine/base/Command.h"
#include "engine/base/Suggest.h"
#include "engine/base/Type.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Component.h"
#include "engine/template/Templates.h"

namespace Engine {
namespace {

constexpr std::string_view PlainSkeleton = "<template><Self/><Objects/></template>";
constexpr std::size_t MaxTemplateColumns = 120;

// "_confirmImage" and "ConfirmImage" become "confirmImage".
std::string ObjectName(std::string_view name) {
  std::string text(name.substr(name.starts_with('_') ? 1 : 0));
  // If the name is empty or just "_", text[0] is the terminator, and writing the same zero back to
  // it is allowed.
  text[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(text[0])));
  return text;
}

const Type& ClassOf(std::string_view name) {
  const Type& component = Type::Of<Component>();
  if (const Type* type = Type::Find(name, component)) {
    if (type->New == nullptr) throw std::runtime_error("\"" + std::string(name) + "\" is an abstract class");
    return *type;
  }
  std::vector<std::string_view> names;
  for (const Type* type : Type::AllDerivedFrom(component)) names.push_back(type->Name);
  throw std::runtime_error("there is no component \"" + std::string(name) + "\"" + Suggest(name, names));
}

// The class itself, or for an abstract one the subclass that needs least. Null if it is not a component class.
const Type* ConcreteClass(const std::type_info& id) {
  const Type* type = Type::Find(id);
  if (type == nullptr || !type->Is(Type::Of<Component>())) return nullptr;
  if (type->New != nullptr) return type;
  // Compares required fields plus companions first, then the total number of fields. A class with
  // one required field, one companion and five fields costs (2, 5) and loses to one that costs (1,
  // 9).
  const auto cost = [](const Type* candidate) {
    const auto needs = std::ranges::count_if(candidate->Fields, &FieldInfo::IsRequired);
    return std::pair(needs + std::ssize(candidate->Companions), candidate->Fields.size());
  };
  std::vector<const Type*> candidates = Type::AllDerivedFrom(*type);
  std::erase_if(candidates, [](const Type* candidate) { return candidate->New == nullptr; });
  return candidates.empty() ? nullptr : std::ranges::min(candidates, {}, cost);
}

void SetAttribute(pugi::xml_node element, std::string_view name, std::string_view value) {
  const std::string key(name);
  pugi::xml_attribute attribute = element.attribute(key.c_str());
  if (!attribute) attribute = element.append_attribute(key.c_str());
  attribute.set_value(std::string(value).c_str());
}

// One element a line; attributes that do not fit continue on the next one.
void PrintElement(pugi::xml_node node, const std::string& indent, std::string& out) {
  const bool isComment = node.type() == pugi::node_comment;
  std::vector<std::string> words;
  // A comment is split into words so that it wraps in the same way as attributes do.
  std::string_view comment = node.value();
  while (isComment && !comment.empty()) words.emplace_back(Detail::NextWord(comment));
  for (pugi::xml_attribute attribute : node.attributes()) {
    words.push_back(std::string(attribute.name()) + "=\"" + attribute.value() + "\"");
  }
  const std::string_view end = isComment ? " -->" : node.first_child() ? ">" : "/>";
  std::string line = indent + (isComment ? "<!--" : "<" + std::string(node.name()));
  for (const std::string& word : words) {
    // The closing characters are counted for each word, since it may be the last one. With a line
    // of 100 characters, a word of 18 and "/>", the sum is 100 + 1 + 18 + 2 = 121, so the word
    // moves to the next line.
    if (line.size() + 1 + word.size() + end.size() > MaxTemplateColumns)
      out += std::exchange(line, indent + "   ") + "\n";
    line += " " + word;
  }
  out += line + std::string(end) + "\n";
  if (!node.first_child()) return;
  for (pugi::xml_node child : node.children()) PrintElement(child, indent + "  ", out);
  out += indent + "</" + node.name() + ">\n";
}

// The name that selects the class in a template: the full one if classes share the short one.
std::string ElementName(const Type& type) {
  static const std::vector<const Type*> all = Type::AllDerivedFrom(Type::Of<Component>());
  // The class counts itself, so a unique name gives 1.
  const bool isShared = std::ranges::count(all, type.Name, &Type::Name) > 1;
  return std::string(isShared ? FullTypeName(*type.Id) : type.Name);
}

class TemplateWriter {
 public:
  // Records the names that the outline uses already, so that AddObject does not give one of them
  // to a new object.
  explicit TemplateWriter(const Type& type) : _type(type) {
    const std::string_view skeleton = type.Skeleton.empty() ? PlainSkeleton : type.Skeleton;
    _document.load_buffer(skeleton.data(), skeleton.size());
    _root = _document.document_element();
    _objects = FindElement("Objects");
    for (const pugi::xpath_node& named : _root.select_nodes("//@name")) _names.insert(named.attribute().value());

    _common = &Type::Of<Component>();
    if (type.Skeleton.empty()) return;
    // Walks up while the base has the same skeleton text and so ends at the topmost class that
    // shares it. Handlers known to that class get no generated button and are not listed as
    // missing.
    for (const Type* at = &type; at != nullptr && at->Skeleton == type.Skeleton; at = at->Base) _common = at;
  }

  // The order matters. The class is registered as under way before Satisfy runs, so that a
  // required reference back to it becomes "^" and not a second copy. OtherNames runs after the
  // fields are set, since it lists those that are still unset. The placeholder goes last, because
  // new objects are inserted before it.
  std::string Write() {
    constexpr std::string_view Suffix = "Panel";
    std::string name(_type.Name);
    if (_root.attribute("panel")) {
      SetAttribute(_root, "panel", name);
      // ShopPanel becomes "Shop", while a class called just "Panel" keeps its name.
      if (name.ends_with(Suffix) && name != Suffix) name.resize(name.size() - Suffix.size());
    }
    _root.prepend_attribute("name").set_value(name.c_str());

    pugi::xml_node self = FindElement("Self");
    self.set_name(ElementName(_type).c_str());
    // In the key, typeid(void) means that no slot class is asked for.
    _underWay.emplace(Expansion(&_type, typeid(void)), "^");
    Satisfy(_type, self, _root);
    AddButtons();
    if (const std::string others = OtherNames(self); !others.empty()) {
      self.parent().insert_child_after(pugi::node_comment, self).set_value(("also:" + others).c_str());
    }
    _objects.parent().remove_child(_objects);

    std::string text;
    PrintElement(_root, "", text);
    return text;
  }

 private:
  pugi::xml_node FindElement(std::string_view name) const {
    return _root.find_node([&](pugi::xml_node node) { return node.name() == name; });
  }

  pugi::xml_node AddObject(const std::string& wanted) {
    std::string name = wanted;
    // Inserting fails for a name that is taken, so repeated requests for "icon" give "icon",
    // "icon2" and "icon3".
    for (int number = 2; !_names.insert(name).second; ++number) name = wanted + std::to_string(number);
    pugi::xml_node object = _objects.parent().insert_child_before("object", _objects);
    SetAttribute(object, "name", name);
    SetAttribute(object, "size", "600 120");
    return object;
  }

  static std::string ReferenceTo(pugi::xml_node object) {
    return object.name() == std::string_view("template") ? "^" : "#" + std::string(object.attribute("name").value());
  }

  // Adds a component of the class with all that it requires, unless the object has one. Returns its element.
  pugi::xml_node AddComponent(const std::type_info& id, pugi::xml_node object,
                              const std::type_info& slot = typeid(void)) {
    if (id == typeid(Component)) return {};
    const Type* type = ConcreteClass(id);
    return type == nullptr ? pugi::xml_node() : AddComponent(*type, object, slot);
  }
  pugi::xml_node AddComponent(const Type& type, pugi::xml_node object, const std::type_info& slot = typeid(void)) {
    const std::string name = ElementName(type);
    // An element that is present is not expanded again. This also ends the recursion when two
    // classes on one object are companions of each other, since the element is added before its
    // needs are satisfied.
    if (const pugi::xml_node present = object.child(name.c_str())) return present;
    if (type.FindEvent("onClick") != nullptr) SetAttribute(object.append_child("Image"), "color", "#8090b0");
    // On the root the component goes to the front, ahead of the objects in the outline.
    pugi::xml_node element = object == _root ? object.prepend_child(name.c_str()) : object.append_child(name.c_str());
    if (type.Name == "Label") SetAttribute(element, "text", object.attribute("name").value());
    const Expansion expansion(&type, slot);
    // If the key exists, emplace keeps the old entry. Only the call that created an entry erases
    // it; otherwise a nested expansion of the same class would remove the guard that the outer one
    // still needs.
    const bool isOutermost = _underWay.emplace(expansion, ReferenceTo(object)).second;
    Satisfy(type, element, object);
    if (isOutermost) _underWay.erase(expansion);
    return element;
  }

  // Sets the required references of a component's or a record's element.
  void Satisfy(const Type& type, pugi::xml_node element, pugi::xml_node object) {
    for (const ComponentClass& companion : type.Companions) AddComponent(*companion.Id, object);
    for (const FieldInfo& field : type.Fields) {
      // Skips a field that is hidden by another one of the same name.
      if (type.FindField(field.Name) != &field) continue;
      const std::string name(field.Name);
      const Type* record = field.Value->Record == nullptr ? nullptr : Type::Find(*field.Value->Record);
      // A single record with required fields needs a child element to hold them. Lists of records
      // are left out, as they can be empty.
      if (record != nullptr && !field.Value->IsList && std::ranges::any_of(record->Fields, &FieldInfo::IsRequired)) {
        Satisfy(*record, element.append_child(name.c_str()), object);
      }
      // Of two fields that are alternatives to each other, only the first is written: when the
      // second has its turn, the attribute of the first is there.
      if (!field.IsRequired() || element.attribute(std::string(field.Alternative).c_str())) continue;
      if (field.Fallback) {
        AddComponent(*field.Fallback.Id, object);
      } else {
        SetAttribute(element, name, AddTarget(field));
      }
    }
  }

  // An interface or a class without a table has no known implementation, so the author gets a note instead.
  void AddExpectedComponent(const std::type_info& id, pugi::xml_node object) {
    if (AddComponent(id, object)) return;
    const std::string note = "add a component that implements " + std::string(ShortTypeName(id));
    object.append_child(pugi::node_comment).set_value(note.c_str());
  }

  // Returns the reference to the new object.
  std::string AddTarget(const FieldInfo& field) {
    // Classes that require each other must not be expanded forever.
    const std::type_info& slot = field.Slot ? *field.Slot.Id : typeid(void);
    // The slot class is part of the key, so the same list class with different slots gets an
    // object of its own. A class without a concrete form gives null, which is never stored as a
    // key.
    const auto found = _underWay.find(Expansion(ConcreteClass(*field.Value->Referred), slot));
    if (found != _underWay.end()) return found->second;
    const pugi::xml_node object = AddObject(ObjectName(field.Name));
    if (field.IsSlotTemplate) {
      SetAttribute(object, "active", "false");
      // Takes the class that the enclosing list asked for and clears it at once, so that objects
      // nested in the slot do not see it. If there is no specific wish, the slot gets an Image.
      const ComponentClass slot = std::exchange(_slotClass, {});
      const bool takesAnySlot = !slot || *slot.Id == typeid(Component);
      AddExpectedComponent(takesAnySlot ? *ClassOf("Image").Id : *slot.Id, object);
    }
    // Passes the slot class to the nested AddTarget call that handles the list's slot template
    // field. It is cleared afterwards in case no such field took it.
    if (field.Slot) _slotClass = field.Slot;
    AddComponent(*field.Value->Referred, object, slot);
    if (field.Slot) _slotClass = {};
    if (field.Carried) AddExpectedComponent(*field.Carried.Id, object);
    return ReferenceTo(object);
  }

  // Only handlers without an argument get a button. For a handler named Close, this adds the
  // object "closeButton" with onClick set to "^.Close".
  void AddButtons() {
    for (const HandlerInfo& handler : _type.Handlers) {
      if (handler.Argument != nullptr || _common->FindHandler(handler.Name) != nullptr) continue;
      pugi::xml_node object = AddObject(ObjectName(handler.Name) + "Button");
      SetAttribute(AddComponent(ClassOf("Button"), object), "onClick", "^." + std::string(handler.Name));
      pugi::xml_node label = object.append_child("Label");
      SetAttribute(label, "text", handler.Name);
      SetAttribute(label, "align", "Center");
    }
  }

  std::string OtherNames(pugi::xml_node self) const {
    std::string names;
    for (const FieldInfo& field : _type.Fields) {
      const std::string name(field.Name);
      const bool isSet = self.attribute(name.c_str()) || self.child(name.c_str());
      if (!isSet && Type::Of<Component>().FindField(name) == nullptr) names += " " + name;
    }
    for (const HandlerInfo& handler : _type.Handlers) {
      // These are the handlers that AddButtons passes over because of their argument; its type is
      // shown in parentheses.
      if (handler.Argument == nullptr || _common->FindHandler(handler.Name) != nullptr) continue;
      names += " " + std::string(handler.Name) + "(" + std::string(ShortTypeName(*handler.Argument->Id)) + ")";
    }
    for (const EventInfo& event : _type.Events) names += " " + std::string(event.Name);
    return names;
  }

  const Type& _type;
  const Type* _common;  // the base class whose handlers the skeleton covers
  pugi::xml_document _document;
  pugi::xml_node _root;
  pugi::xml_node _objects;  // new objects go before this placeholder
  std::set<std::string> _names;
  // The classes being expanded, with the references to their objects. Lists of different slots can be nested.
  using Expansion = std::pair<const Type*, std::type_index>;
  std::map<Expansion, std::string> _underWay;
  ComponentClass _slotClass;  // wanted of the list that is being expanded
};

}  // namespace

std::string NewTemplate(std::string_view className) {
  return TemplateWriter(ClassOf(className)).Write();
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
