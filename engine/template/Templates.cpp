/*
 * Turns template names into prototypes that callers clone. A lookup tries the bundles, then the
 * cache, and last builds the prototype from its file; building can look up further templates, so a
 * depth counter tells when the outermost load is done. The cache, the panel classes, that counter
 * and the checking flag live in one shared state. The full check swaps this state out, loads every
 * file anew and puts the old state back.
 */
#include "engine/template/Templates.h"

#include <map>
#include <set>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/bundle/Bundle.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/Scenes.h"
#include "engine/template/TemplateBuilder.h"
#include "engine/template/TemplateFiles.h"

namespace Engine {
namespace {

struct TemplatesState {
  std::map<std::string, Ref<SceneObject>, std::less<>> Originals;
  std::set<const Type*> Panels;
  int Loading = 0;  // nesting depth, since templates load other templates
  bool IsChecking = false;
};

TemplatesState& Known() {
  static TemplatesState& state = *new TemplatesState;
  return state;
}

// Errors are logged when the outermost load finishes.
struct LoadingScope {
  LoadingScope() { ++Known().Loading; }
  ~LoadingScope() { --Known().Loading; }
};

SceneObject* Load(std::string_view name) {
  TemplateFile* file = TemplateFiles::Find(name);
  if (file == nullptr) return nullptr;
  SceneObject& root = SceneObject::Create(std::string(name), &SceneTree::Prototypes());
  // Cached before it is built, so a lookup of the same name during the build gets this unfinished
  // root instead of loading the file again without end.
  Known().Originals.emplace(name, &root);
  TemplateBuilder builder(*file, root);
  builder.Build();
  for (const Type* panel : builder.PanelTypes()) Templates::AddPanelType(*panel);
  builder.Connect();
  if (Known().IsChecking && !builder.IsPartial()) {
    builder.CheckContent();
    builder.CheckRequirements();
  }
  return &root;
}

const bool scenesAreTemplates = [] {
  // Lets a template stand in for a scene. Find goes first because Create throws for an unknown
  // name, while false reports that there is no such template.
  Scenes::SetFallback([](std::string_view name, SceneObject& root) {
    if (Templates::Find(name) == nullptr) return false;
    Templates::Create(name, &root);
    return true;
  });
  return true;
}();

}  // namespace

SceneObject* Templates::Find(std::string_view name) {
  // A bundle's template wins over a file of the same name, and is not added to the cache here.
  if (SceneObject* original = BundleLookup::FindTemplate(name)) return original;
  const BundleScope outsideBundles(nullptr);  // the cached template is shared, so it must not use a bundle's content
  TemplatesState& state = Known();
  if (auto found = state.Originals.find(name); found != state.Originals.end()) return found->second.Get();
  SceneObject* original = nullptr;
  {
    // The scope must close before the test below. When one template loads another, the depth goes
    // 1, 2, 1, 0, and errors are logged only at 0.
    const LoadingScope loading;
    original = Load(name);
  }
  if (state.Loading == 0) {
    for (const std::string& error : TemplateFiles::TakeErrors()) Console::Write(LogType::Error, error);
  }
  return original;
}

SceneObject& Templates::Get(std::string_view name) {
  if (SceneObject* original = Find(name)) return *original;
  throw std::runtime_error("there is no template \"" + std::string(name) + "\"");
}

void Templates::ThrowMissing(std::string_view name, const std::type_info& component) {
  throw std::runtime_error("the template \"" + std::string(name) + "\" has no " +
                           std::string(ShortTypeName(component)));
}

bool Templates::IsPanel(const Component& component) {
  const Type* type = Type::Find(typeid(component));
  return type != nullptr && Known().Panels.contains(type);
}

void Templates::AddPanelType(const Type& type) {
  Known().Panels.insert(&type);
}

std::vector<std::string> Templates::Check() {
  // Open screens copy their rows from the originals that they refer to, so the check builds its own.
  auto originals = std::exchange(Known().Originals, {});
  auto panels = std::exchange(Known().Panels, {});
  // The cache is already empty here, so this destroys no prototype in use; it only drops the file
  // data so that files are read anew.
  Forget();
  // Holds the depth at 1 or more, so Find does not log and take the errors that are collected
  // below.
  const LoadingScope loading;
  const TemplateFiles::Use filesInMemory;
  Known().IsChecking = true;
  for (const std::string& name : TemplateFiles::Names()) Find(name);
  Known().IsChecking = false;
  std::vector<std::string> errors = TemplateFiles::TakeErrors();
  for (std::string& error : Bundle::CheckFolder(Application::ContentFolder() / "assets")) {
    errors.push_back(std::move(error));
  }
  // Destroys the prototypes built by the check. This must come before the old ones return to the
  // cache, or they would be destroyed too.
  Forget();
  Known().Originals = std::move(originals);
  Known().Panels = std::move(panels);
  return errors;
}

void Templates::Forget() {
  for (auto& [name, original] : std::exchange(Known().Originals, {})) {
    if (original) original->Destroy();
  }
  Known().Panels.clear();
  TemplateFiles::Forget();
}

}  // namespace Engine
