/*
 * Builds scene objects from the XML of a template and reports problems to its file. Build creates
 * objects and components and reads plain values, but only queues references and event handlers,
 * since their targets may come later in the text. Connect then runs that queue; CheckRequirements
 * needs its results, so it has to follow. Each used or extended template gets its own builder,
 * linked to the outer one through _user, and its connections run before those of the element that
 * uses it, so that outer settings win. Linked builders share one set of unresolved fields.
 */
#include "engine/template/TemplateBuilder.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "engine/base/Suggest.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/scene/Event.h"
#include "engine/template/AbsentClasses.h"
#include "engine/template/ContentCheck.h"
#include "engine/template/RectAttributes.h"
#include "engine/template/Requirements.h"
#include "engine/template/TemplateFiles.h"
#include "engine/template/Templates.h"
#include "engine/template/WiredCalls.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Image.h"

namespace Engine {
namespace {

std::string Quoted(std::string_view text) {
  return "\"" + std::string(text) + "\"";
}

template <class TInfo>
void AddNames(const std::vector<TInfo>& list, std::vector<std::string_view>& names) {
  for (const TInfo& info : list) names.push_back(info.Name);
}

// Returns the valid attribute names for a component element.
std::vector<std::string_view> AttributesOf(const Type& type) {
  std::vector<std::string_view> names;
  AddNames(type.Fields, names);
  AddNames(type.Events, names);
  return names;
}

const Type* FindComponentClass(std::string_view name) {
  // Caches the result for each name, including null for unknown ones. If the search throws,
  // nothing is stored, so the same name throws again next time. The map is deliberately never
  // destroyed and stays usable until the process ends.
  static auto& known = *new std::map<std::string, const Type*, std::less<>>;
  auto found = known.find(name);
  if (found == known.end()) found = known.emplace(name, Type::Find(name, Type::Of<Component>())).first;
  return found->second;
}

// The objects that lack a component because its class is absent from the program.
std::vector<Ref<SceneObject>>& IncompleteObjects() {
  static auto& objects = *new std::vector<Ref<SceneObject>>;
  return objects;
}

// `targets` begins with the scene object, unless it is a single component.
bool IsIncomplete(const std::vector<Object*>& targets) {
  // Reads front(), so the targets must not be empty once an incomplete object is known. A single
  // component never equals a scene object, so the result is then false.
  return std::ranges::any_of(IncompleteObjects(), [&](const auto& object) { return object.Get() == targets.front(); });
}

std::vector<std::string_view> ComponentClasses() {
  std::vector<std::string_view> names;
  for (const Type* type : Type::AllDerivedFrom(Type::Of<Component>())) names.push_back(type->Name);
  return names;
}

// The path may start at any depth: "row/icon" is tried from the top, then from each child in turn.
// The whole branch of one child is searched before the next child, so the first match need not be
// the nearest.
SceneObject* FindBelow(const SceneObject& top, std::string_view path) {
  if (SceneObject* found = top.Find(path)) return found;
  for (const auto& child : top.Children()) {
    if (SceneObject* found = FindBelow(*child, path)) return found;
  }
  return nullptr;
}

// The object itself must stay first: IsIncomplete compares only the first entry.
std::vector<Object*> WithComponents(SceneObject& object) {
  std::vector<Object*> all{&object};
  for (const auto& component : object.Components()) all.push_back(component.get());
  return all;
}

// True for the identity and placement attributes, which are handled separately.
bool IsReadApart(std::string_view element, std::string_view attribute) {
  // Each pair holds for one element only. On a template element "panel" is read apart, but on an
  // object element it is looked up among the fields of the components.
  constexpr std::pair<std::string_view, std::string_view> own[] = {
      {"template", "panel"},   {"template", "partial"}, {"template", "children"}, {"template", "extends"},
      {"template", "classes"}, {"use", "template"},     {"change", "object"}};
  return attribute == "name" || attribute == "id" || std::ranges::count(RectAttributes::Names, attribute) > 0 ||
         std::ranges::count(own, std::pair(element, attribute)) > 0;
}

// Returns the type name as template authors know it, e.g. "Sprite" for std::shared_ptr<Sprite>.
std::string_view PlainName(const std::type_info& type) {
  std::string_view name = ShortTypeName(type);
  for (std::string_view holder : {"shared_ptr<", "optional<"}) {
    // Removes the holder and the closing bracket: "shared_ptr<Sprite>" has 18 characters, and 18 -
    // 11 - 1 = 6 leaves "Sprite".
    if (name.starts_with(holder)) name = name.substr(holder.size(), name.size() - holder.size() - 1);
  }
  return name;
}

// Substitutes the theme's spacing names in distance attributes, e.g. padding="edge 24".
std::string ValueOf(pugi::xml_attribute attribute) {
  constexpr std::string_view distances[] = {"offsets", "padding", "spacing"};
  if (std::ranges::count(distances, attribute.name()) == 0) return attribute.value();
  std::string value;
  std::string_view rest = attribute.value();
  for (std::string_view word = Detail::NextWord(rest); !word.empty(); word = Detail::NextWord(rest)) {
    // A word that the theme does not know is passed on as it is, so that the parser of the field
    // can reject it.
    const bool isName = std::isalpha(static_cast<unsigned char>(word.front())) != 0 && Theme::HasSpacing(word);
    value += (value.empty() ? "" : " ") + (isName ? std::to_string(Theme::Spacing(word)) : std::string(word));
  }
  return value;
}

void ShowPlaceholder(SceneObject& object) {
  // Without a placeholder sprite no Image is added and the object stays empty.
  if (const auto sprite = Sprites::Placeholder()) object.AddComponent<Image>().SetSprite(sprite);
}

void ReadPlain(const ValueType& type, std::string_view text, void* value) {
  bool isRead = false;
  // Lists and maps can also be written as JSON.
  if ((text.starts_with('[') || text.starts_with('{')) && type.Read != nullptr && *type.Id != typeid(std::string)) {
    // Assumes success until the error callback clears the flag. String fields do not get here,
    // since for them a text such as "[1]" is the value itself.
    isRead = true;
    ReadJsonText(
        text, [&](JsonReader& reader) { type.Read(reader, value); },
        [&](std::string_view, std::string_view) { isRead = false; });
  } else if (type.Parse != nullptr) {
    isRead = type.Parse(text, value);
  }
  if (isRead) return;
  const std::string hint = *type.Id == typeid(std::shared_ptr<Sprite>) ? Sprites::SuggestFor(text) : "";
  throw std::runtime_error(Quoted(text) + " is not a valid " + std::string(PlainName(*type.Id)) + hint);
}

}  // namespace

// Sharing the set lets an outer template clear the mark of a field that failed in a used one, so
// both builders see the same state when requirements are checked.
TemplateBuilder::TemplateBuilder(TemplateFile& file, SceneObject& root, TemplateBuilder* user)
    : _file(file),
      _root(root),
      _user(user),
      _unresolved(user != nullptr ? user->_unresolved : std::make_shared<std::set<const void*>>()) {}

// The template's own panel comes first, then those of the used templates in the order in which
// they were built.
std::vector<const Type*> TemplateBuilder::PanelTypes() const {
  std::vector<const Type*> types;
  if (_panelType != nullptr) types.push_back(_panelType);
  for (const auto& used : _used) std::ranges::copy(used->PanelTypes(), std::back_inserter(types));
  return types;
}

// The steps build on each other. Class replacements must be known before a component is added, the
// extended template must exist before this one adds to it, and the panel component must exist
// before Fill, so that the attributes of the root element can find its fields.
void TemplateBuilder::Build() {
  const pugi::xml_node element = _file.Root();
  ReadClasses(element.attribute("classes"));
  SceneObject* container = Extend(element);
  if (const pugi::xml_attribute panel = element.attribute("panel")) {
    const Component* component = AddComponent(_root, panel.value(), element);
    if (component != nullptr) _panelType = &Type::Of(typeid(*component));
  }
  Fill(_root, element, container);
  if (const pugi::xml_attribute children = element.attribute("children"); children && FindContainer() == nullptr) {
    _file.Report(children, "children: there is no object " + Quoted(children.value()));
  }
  for (const auto& [name, replacement] : _classes) {
    // A replacement is marked when it is looked up, so the unused ones are known only after
    // everything has been built.
    if (!replacement.IsUsed) _file.Report(element, "classes: there is no component " + Quoted(name) + " to replace");
  }
  if (_file.HasSyntaxError()) ShowPlaceholder(SceneObject::Create("missing", &_root));
}

void TemplateBuilder::ReadClasses(pugi::xml_attribute attribute) {
  std::string_view rest = attribute.value();
  for (std::string_view pair = Detail::NextWord(rest); !pair.empty(); pair = Detail::NextWord(rest)) {
    const std::size_t equals = pair.find('=');
    if (equals == std::string_view::npos) {
      _file.Report(attribute, Quoted(pair) + " must name two classes: Old=New");
    } else {
      // For "Button=BigButton" the key is "Button". If a class is listed twice, the last pair
      // counts.
      _classes[std::string(pair.substr(0, equals))].Name = pair.substr(equals + 1);
    }
  }
}

// Goes outwards from this template, and each level works on the result of the one before: with A=B
// here and B=C in the template that uses it, A becomes C. Each replacement on the way is marked as
// used for the report in Build.
std::string_view TemplateBuilder::ReplacementFor(std::string_view className) {
  for (TemplateBuilder* at = this; at != nullptr; at = at->_user) {
    const auto found = at->_classes.find(className);
    if (found == at->_classes.end()) continue;
    found->second.IsUsed = true;
    className = found->second.Name;
  }
  return className;
}

void TemplateBuilder::Connect() {
  // Runs in the order of queuing, so that the last setting of a field wins. Emptying the queue
  // makes a second call do nothing.
  for (const auto& connect : _connections) connect();
  _connections.clear();
}

void TemplateBuilder::CheckContent() const {
  for (const auto& check : _checks) check();
}

// Call this after Connect; before that, references are still empty and required ones would be
// reported as unset.
void TemplateBuilder::CheckRequirements() const {
  for (const auto& [component, element] : _components) {
    for (const std::string& message : FindUnmetRequirements(*component, *_unresolved)) _file.Report(element, message);
  }
  for (const auto& used : _used) used->CheckRequirements();
}

// --- Objects

SceneObject* TemplateBuilder::FindContainer() const {
  // Null both without the attribute and if no object has that path. Build tells the two cases
  // apart and reports the second.
  const pugi::xml_attribute path = _file.Root().attribute("children");
  return path ? FindBelow(_root, path.value()) : nullptr;
}

void TemplateBuilder::Fill(SceneObject& object, pugi::xml_node element, SceneObject* container) {
  // Only new objects go into the container. Components, attributes and changes still apply to the
  // object itself.
  SceneObject& parent = container != nullptr ? *container : object;
  SetRect(object, element);
  // Remembers the components that were there before this element, such as those of an extended
  // template. SetUpComponent configures them before it adds others of their class.
  std::vector<Component*> present;
  for (const auto& component : object.Components()) present.push_back(component.get());

  for (pugi::xml_node child : element.children()) {
    const std::string_view name = child.name();
    if (name == "object") {
      AddObject(parent, child);
    } else if (name == "use") {
      AddTemplate(parent, child);
    } else if (name == "change") {
      Change(object, child);
    } else if (child.type() == pugi::node_element) {
      SetUpComponent(object, child, present);
    } else {
      _file.Report(element, "text between elements: " + Quoted(child.value()));
    }
  }

  // Any other attribute belongs to one of the object's components.
  for (pugi::xml_attribute attribute : element.attributes()) {
    const std::string_view name = attribute.name();
    if (IsReadApart(element.name(), name)) continue;
    const std::string_view text = attribute.value();
    // With another value, "active" is treated like any unknown attribute and offered to the
    // components.
    if (name == "active" && (text == "true" || text == "false")) {
      object.SetActive(text == "true");
    } else if (name == "tag") {
      object.SetTag(std::string(text));
    } else {
      // This has to wait until the child elements are processed, since they create the components
      // that may own the attribute.
      SetFieldOfAny(object, attribute);
    }
  }
}

void TemplateBuilder::SetRect(SceneObject& object, pugi::xml_node element) {
  // Follows the order of Names, not that of the XML, because the anchor overwrites the pivot and
  // can clear the size. The names come from literals, so data() is terminated as pugixml requires.
  for (std::string_view name : RectAttributes::Names) {
    const pugi::xml_attribute attribute = element.attribute(name.data());
    if (!attribute || RectAttributes::Set(object.Rect(), name, ValueOf(attribute))) continue;
    _file.Report(attribute, Quoted(attribute.value()) + " is not a valid " + std::string(name));
  }
}

void TemplateBuilder::AddObject(SceneObject& parent, pugi::xml_node element) {
  const std::string_view name = element.attribute("name").value();
  SceneObject& object = SceneObject::Create(std::string(name.empty() ? "object" : name), &parent);
  // Passes the name as written. An unnamed object is called "object" in the scene, but is not
  // registered and cannot be referred to by that name.
  Name(name, object, element);
  Fill(object, element);
}

TemplateFile* TemplateBuilder::FindTemplate(pugi::xml_node element, std::string_view name) {
  TemplateFile* file = TemplateFiles::Find(name);
  if (file == nullptr) {
    const std::vector<std::string> names = TemplateFiles::Names();
    _file.Report(element, "there is no template " + Quoted(name) + Suggest(name, {names.begin(), names.end()}));
  }
  return file;
}

// Follows the chain of users and compares the files by address. Without this test, a template that
// uses itself, directly or through another one, would be built without end.
bool TemplateBuilder::ContainsItself(pugi::xml_node element, const TemplateFile& used) {
  for (const TemplateBuilder* at = this; at != nullptr; at = at->_user) {
    if (&at->_file != &used) continue;
    _file.Report(element, "the template " + Quoted(used.Root().attribute("name").value()) + " contains itself");
    return true;
  }
  return false;
}

// Builds the base template into the same root, so that its objects and components become part of
// this one. Returns the container that the base names for additional children, or null.
SceneObject* TemplateBuilder::Extend(pugi::xml_node element) {
  const pugi::xml_attribute base = element.attribute("extends");
  TemplateFile* file = base ? FindTemplate(element, base.value()) : nullptr;
  if (file == nullptr || ContainsItself(element, *file)) return nullptr;
  return BuildTemplate(*file, _root, element);
}

void TemplateBuilder::AddTemplate(SceneObject& parent, pugi::xml_node element) {
  const std::string_view used = element.attribute("template").value();
  TemplateFile* file = FindTemplate(element, used);
  if (file == nullptr) {
    AddPlaceholder(parent, element);
    return;
  }
  if (ContainsItself(element, *file)) return;
  const pugi::xml_attribute name = element.attribute("name");
  SceneObject& object = SceneObject::Create(name ? name.value() : std::string(used), &parent);
  Name(object.Name(), object, element);
  // The used template is built while the argument is evaluated, so it is complete before Fill
  // applies the attributes and children of this element on top.
  Fill(object, element, BuildTemplate(*file, object, element));
}

SceneObject* TemplateBuilder::BuildTemplate(TemplateFile& file, SceneObject& object, pugi::xml_node element) {
  // The closures and _used share ownership, so the inner builder lives on after this call. Its
  // queued work needs that, as it refers back to the builder.
  auto inner = std::make_shared<TemplateBuilder>(file, object, this);
  inner->Build();
  // Queued before the attributes of the using element are read, so a reference set there is
  // applied later and replaces the inner one.
  _connections.emplace_back([inner] { inner->Connect(); });
  _checks.emplace_back([inner] { inner->CheckContent(); });
  _used.push_back(inner);
  // The components of a partial template become the responsibility of its user. They are taken out
  // of the inner builder, so they are checked once, and errors point to the using element, where
  // missing values can be supplied.
  if (inner->IsPartial()) {
    for (const auto& [component, at] : std::exchange(inner->_components, {}))
      _components.emplace_back(component, element);
  }
  return inner->FindContainer();
}

// Stands in for a missing template under the same name, so that references to it still resolve.
void TemplateBuilder::AddPlaceholder(SceneObject& parent, pugi::xml_node element) {
  SceneObject& object = SceneObject::Create(element.attribute("name").value(), &parent);
  Name(object.Name(), object, element);
  SetRect(object, element);
  ShowPlaceholder(object);
}

void TemplateBuilder::Change(SceneObject& top, pugi::xml_node element) {
  const std::string_view path = element.attribute("object").value();
  // Finds only objects that exist by now: those of a used template and those from earlier
  // elements.
  SceneObject* object = FindBelow(top, path);
  if (object == nullptr) {
    _file.Report(element, top.Name() + " has no object " + Quoted(path));
    return;
  }
  // With an empty name, only an id on this element makes the object known to references in this
  // template.
  Name({}, *object, element);
  Fill(*object, element);
}

// --- Components

Component* TemplateBuilder::AddComponent(SceneObject& object, std::string_view className, pugi::xml_node at) {
  className = ReplacementFor(className);
  const Type* type = nullptr;
  try {
    type = FindComponentClass(className);
  } catch (const std::runtime_error& ambiguous) {
    // The search throws if the name does not decide between classes; the message then replaces the
    // usual "there is no component".
    _file.Report(at, ambiguous.what());
    return nullptr;
  }
  // Keeps the element with the component, so that CheckRequirements can report at the right place
  // later.
  if (type != nullptr && type->New != nullptr) return _components.emplace_back(&object.AddComponent(*type), at).first;
  // An absent class is no error. The object and the id of the element are remembered instead, so
  // that later references and attributes that depend on the component are skipped as well.
  if (type == nullptr && AbsentClasses::Contains(className)) {
    // Objects that no longer exist are dropped before each addition, which keeps the static list
    // from growing with every build.
    std::erase_if(IncompleteObjects(), [](const auto& known) { return !known; });
    IncompleteObjects().emplace_back(&object);
    _absent.insert(at.attribute("id").value());
    return nullptr;
  }
  // A class that was found gets here only if it cannot be instantiated.
  const char* problem = type == nullptr ? "there is no component " : "cannot instantiate abstract component ";
  _file.Report(at, problem + Quoted(className) + Suggest(className, ComponentClasses()));
  return nullptr;
}

void TemplateBuilder::SetUpComponent(SceneObject& object, pugi::xml_node element, std::vector<Component*>& present) {
  const std::string_view className = ReplacementFor(element.name());
  auto found = std::ranges::find_if(present, [&](Component* component) {
    // The full name is accepted too, since it is needed when several classes share the short one.
    return ShortTypeName(typeid(*component)) == className || FullTypeName(typeid(*component)) == className;
  });
  // Passes the name as written, because AddComponent applies the replacements itself. With
  // className they would be applied twice, and a pair such as A=B B=A would cancel itself.
  Component* component = found == present.end() ? AddComponent(object, element.name(), element) : *found;
  if (component == nullptr) return;
  if (found != present.end()) present.erase(found);  // another element of this class gets its own component
  Name({}, *component, element);
  SetFields(Type::Of(typeid(*component)), component, element);
}

// Field offsets are relative to the component's address, which equals that of its Component base.
void TemplateBuilder::SetFields(const Type& type, void* object, pugi::xml_node element) {
  for (pugi::xml_attribute attribute : element.attributes()) {
    const std::string_view name = attribute.name();
    // The field is tried first, so a class that has a field named "id" still receives it.
    if (SetField(type, object, attribute) || name == "id") continue;
    _file.Report(attribute,
                 std::string(type.Name) + " has no field " + Quoted(name) + Suggest(name, AttributesOf(type)));
  }
  SetRecords(type, object, element);
}

// Returns false only if the class has no such field or event. A value that cannot be read is
// reported here and counts as handled, so that the caller does not add a second error.
bool TemplateBuilder::SetField(const Type& type, void* object, pugi::xml_attribute attribute) {
  const std::string_view text = attribute.value();
  if (const EventInfo* event = type.FindEvent(attribute.name())) {
    // The captured text is a view into the XML document, so the document has to stay loaded until
    // Connect has run.
    _connections.push_back(Reporting(attribute, [this, &wired = event->In(object), text] { Wire(wired, text); }));
    return true;
  }
  const MemberInfo* field = type.FindField(attribute.name());
  if (field == nullptr) return false;
  if (field->Value->Refer != nullptr) {
    _connections.push_back(Reporting(attribute, [this, field, object, text] { Refer(*field, object, text); }));
    return true;
  }
  try {
    RetireRecords(*field, object);
    ReadPlain(*field->Value, BundleLookup::Bind(type, field->Name, ValueOf(attribute)), field->In(object));
    if (const ContentCheck check = FindContentCheck(type, field->Name)) {
      // The cast holds because the table of checks contains only component classes, so the object
      // is not a record here.
      _checks.push_back(Reporting(attribute, [check, object, text] { check(*static_cast<Component*>(object), text); }));
    }
  } catch (const std::exception& error) {
    _file.Report(attribute, std::string(type.Name) + "." + std::string(field->Name) + ": " + error.what());
    // A sprite that cannot be read is replaced by the placeholder, so the mistake shows on screen
    // as well.
    if (*field->Value->Id == typeid(std::shared_ptr<Sprite>)) {
      *static_cast<std::shared_ptr<Sprite>*>(field->In(object)) = Sprites::Placeholder();
    }
  }
  return true;
}

void TemplateBuilder::SetRecords(const Type& type, void* object, pugi::xml_node element) {
  for (pugi::xml_node child : element.children()) {
    const char* name = child.name();
    const MemberInfo* field = type.FindField(name);
    const Type* record =
        field == nullptr || field->Value->Record == nullptr ? nullptr : Type::Find(*field->Value->Record);
    if (record == nullptr) {
      // Text between the elements has no element of its own to point to, so it is reported at the
      // enclosing one.
      _file.Report(child.type() == pugi::node_element ? child : element,
                   std::string(type.Name) + " has no records " + Quoted(name) + Suggest(name, AttributesOf(type)));
      continue;
    }
    // A single record lies in the field itself and needs no allocation.
    if (field->Value->MakeRecords == nullptr) {
      SetFields(*record, field->In(object), child);
      continue;
    }
    // Allocate all records at the first element, since growing the list later would invalidate their addresses.
    const auto sameName = element.children(name);
    // The first element of a name handles all its siblings: with three of them, count is 3 and the
    // loop below fills records 0 to 2. The later ones are passed over here.
    if (child != *sameName.begin()) continue;
    const auto count = static_cast<std::size_t>(std::distance(sameName.begin(), sameName.end()));
    RetireRecords(*field, object);
    const std::vector<void*> records = field->Value->MakeRecords(field->In(object), count);
    auto place = records.begin();
    for (pugi::xml_node item : sameName) SetFields(*record, *place++, item);
  }
}

// A list of records is about to be replaced, but pending connections of a used template may still write to the old
// ones.
void TemplateBuilder::RetireRecords(const MemberInfo& field, void* object) {
  // The builder keeps the old records, so that such a write still reaches existing memory.
  if (field.Value->TakeRecords != nullptr) _retiredRecords.push_back(field.Value->TakeRecords(field.In(object)));
}

// The first component that has the field gets the value; later ones with the same field stay
// unchanged. Names are gathered on the way for the suggestion in the error.
void TemplateBuilder::SetFieldOfAny(SceneObject& object, pugi::xml_attribute attribute) {
  std::vector<std::string_view> names{"name", "id", "active", "tag"};
  names.insert(names.end(), std::begin(RectAttributes::Names), std::end(RectAttributes::Names));
  for (const auto& component : object.Components()) {
    const Type& type = Type::Of(typeid(*component));
    if (SetField(type, component.get(), attribute)) return;
    const std::vector<std::string_view> fields = AttributesOf(type);
    names.insert(names.end(), fields.begin(), fields.end());
  }
  // The field may belong to the component that is missing, so this is no error.
  if (IsIncomplete({&object})) return;
  const std::string_view name = attribute.name();
  _file.Report(attribute, "neither " + Quoted(object.Name()) + " nor its components have a field " + Quoted(name) +
                              Suggest(name, names));
}

// --- References

void TemplateBuilder::Name(std::string_view name, Object& target, pugi::xml_node at) {
  const pugi::xml_attribute id = at.attribute("id");
  if (!id && name.empty()) return;
  _named[id ? id.value() : std::string(name)].push_back(&target);
}

// Ties an error in delayed work to the attribute that caused it, and keeps one failure from
// stopping the rest of the queue. The result captures this, so it must not outlive the builder.
std::function<void()> TemplateBuilder::Reporting(pugi::xml_attribute attribute, std::function<void()> action) {
  return [this, attribute, action = std::move(action)] {
    try {
      action();
    } catch (const std::exception& error) {
      _file.Report(attribute, std::string(attribute.name()) + ": " + error.what());
    }
  };
}

bool TemplateBuilder::IsAbsent(std::string_view reference) const {
  // For "#list/row" the slash is at 5, and four characters from position 1 give "list". Without a
  // slash the count is huge, and substr takes the rest.
  return reference.starts_with('#') && _absent.contains(reference.substr(1, reference.find('/') - 1));
}

// Resolves a reference to a list that is never empty: "^" is the root, "#name" something in this
// template, "#name/path" an object below it, and a word without "#" another template. Throws if
// there is no match or more than one.
std::vector<Object*> TemplateBuilder::Targets(std::string_view reference) const {
  if (reference == "^") return WithComponents(_root);
  if (!reference.starts_with('#')) {
    if (SceneObject* other = Templates::Find(reference)) return WithComponents(*other);
    throw std::runtime_error("there is no template " + Quoted(reference) +
                             "; use #name to refer to an object in this template");
  }
  const std::size_t end = std::min(reference.find('/'), reference.size());
  const std::string_view id = reference.substr(1, end - 1);
  auto found = _named.find(id);
  if (found == _named.end()) {
    std::vector<std::string_view> names;
    for (const auto& [name, targets] : _named) names.push_back(name);
    throw std::runtime_error("there is no object " + Quoted(id) + Suggest(id, names));
  }
  if (found->second.size() > 1)
    throw std::runtime_error("several objects are named " + Quoted(id) + ": give one an id");
  // The cast gives null for a component with an id. Such a component is returned alone at the end,
  // but cannot be followed by a path, which needs a scene object.
  auto* object = dynamic_cast<SceneObject*>(found->second.front());
  if (end < reference.size()) object = object == nullptr ? nullptr : FindBelow(*object, reference.substr(end + 1));
  if (object != nullptr) return WithComponents(*object);
  if (end < reference.size()) throw std::runtime_error("there is no object " + Quoted(reference));
  return found->second;
}

void TemplateBuilder::Refer(const MemberInfo& field, void* object, std::string_view text) const {
  void* value = field.In(object);
  // Reset first, since an enclosing template may override the value.
  field.Value->Copy(value, field.Value->Make().get());
  _unresolved->insert(value);  // stays there if a target below throws
  for (std::string_view word = Detail::NextWord(text); !word.empty(); word = Detail::NextWord(text)) {
    if (IsAbsent(word)) continue;
    // Only fields that count their references accept "none", as a null entry. Elsewhere the word
    // is looked up like any other reference.
    if (word == "none" && field.Value->CountReferences != nullptr) {
      field.Value->Refer(value, nullptr);
      continue;
    }
    const std::vector<Object*> targets = Targets(word);
    // Stops at the first target that the field accepts, so the object itself is tried before its
    // components.
    const bool isSet = std::ranges::any_of(targets, [&](Object* target) { return field.Value->Refer(value, target); });
    if (!isSet && !IsIncomplete(targets)) {
      throw std::runtime_error(Quoted(word) + " has no " + std::string(ShortTypeName(*field.Value->Referred)));
    }
  }
  // Reached only if no word failed. This also removes the mark that a used template left when it
  // could not resolve the same field.
  _unresolved->erase(value);
}

void TemplateBuilder::Wire(EventBase& event, std::string_view text) const {
  // Comes first so that an outer template replaces the calls of a used one instead of adding to
  // them.
  event.Unwire();
  for (const WiredCall& call : ParseWiredCalls(text)) {
    if (IsAbsent(call.Target)) continue;
    const std::vector<Object*> targets = Targets(call.Target);
    std::vector<std::string_view> names;
    const HandlerInfo* handler = nullptr;
    Object* target = nullptr;
    // The first candidate with the handler stays the target. The loop still runs to the end, but
    // the names matter only if no handler is found.
    for (Object* candidate : targets) {
      const Type& type = Type::Of(typeid(*candidate));
      AddNames(type.Handlers, names);
      if (handler != nullptr) continue;
      handler = type.FindHandler(call.Handler);
      target = candidate;
    }
    if (handler == nullptr && IsIncomplete(targets)) continue;
    if (handler == nullptr) {
      throw std::runtime_error(Quoted(call.Target) + " has no handler " + Quoted(call.Handler) +
                               Suggest(call.Handler, names));
    }
    // An empty argument counts as none if the handler takes none. A handler that does take one
    // receives the empty text.
    if (!call.Argument || (call.Argument->empty() && handler->Argument == nullptr)) {
      event.Wire(*target, call.Handler);
    } else if (handler->Argument == nullptr || handler->Argument->Refer == nullptr) {
      event.Wire(*target, call.Handler, *call.Argument);
    } else {
      // Refer stores what it accepts, so a temporary value of the argument's type is used to find
      // out which target fits. If none does, the first one is passed on.
      const std::shared_ptr<void> probe = handler->Argument->Make();
      const std::vector<Object*> arguments = Targets(*call.Argument);
      auto fitting = std::ranges::find_if(
          arguments, [&](Object* argument) { return handler->Argument->Refer(probe.get(), argument); });
      event.Wire(*target, call.Handler, fitting == arguments.end() ? *arguments.front() : **fitting);
    }
  }
}

}  // namespace Engine
