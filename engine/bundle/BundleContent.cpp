/*
 * Turns the unpacked entries of a bundle into assets in two stages. The constructor sorts the
 * entries by path, decodes pictures, parses XML and checks the limits. The Find methods then build
 * templates, data assets, clips and effects on first use and keep them by name, while problems
 * gather in _errors until Load throws them or Check returns them. Prototypes live under one parent
 * object, whose instance id is the key in BuiltBundles; through it bound names find their bundle
 * and UnloadUnused finds prototypes that outlived theirs.
 */
#include "engine/bundle/BundleContent.h"

#include <filesystem>
#include <stdexcept>

#include "engine/animation/AnimationController.h"
#include "engine/base/MainThread.h"
#include "engine/base/Type.h"
#include "engine/bundle/BundleLink.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/bundle/DataAsset.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/scene/SceneTree.h"
#include "engine/template/TemplateBuilder.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/ParticleEffect.h"

namespace Engine {

TYPE(DataAsset, void) {}

TYPE(BundleLink, Component) {
  Field("_bundleContent", &BundleLink::Content);
}

namespace {

// This is 33,554,432 pixels: two pictures of 4096 by 4096 just fit, and one more pixel is too
// much.
constexpr std::int64_t MaxBundlePixels = 32 << 20;
// For the XML files together, counting a template again wherever it is used.
constexpr int MaxBundleElements = 100'000;
constexpr int MaxElementDepth = 64;

// The content is held weakly so that this registry does not keep a bundle alive. The parent of the
// prototypes is held beside it, because it must still be reachable for removal once the content
// has gone.
struct BuiltBundle {
  std::weak_ptr<BundleContent> Content;
  Ref<SceneObject> Prototypes;
};

// Allocated once and not deleted, so the map stays usable for a bundle that is released while
// static objects are being destroyed at exit.
std::map<std::int32_t, BuiltBundle>& BuiltBundles() {
  static auto& bundles = *new std::map<std::int32_t, BuiltBundle>;
  return bundles;
}

template <class TMap>
typename TMap::mapped_type ValueOrNull(const TMap& map, std::string_view key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}

std::string StemOf(const std::string& path) {
  return std::filesystem::path(path).stem().string();
}

// Walks the tree as the builder would expand it, entering the used template at each "use". The
// count runs on across files, while the depth grows by one per child or use. A template that uses
// itself therefore ends in an exception at depth 65 at the latest. A "use" of a template from
// elsewhere counts only as itself and its children.
void CountElements(pugi::xml_node element, BundleContent& content, int depth, int& count) {
  if (++count > MaxBundleElements) throw std::runtime_error("the templates are too large");
  if (depth > MaxElementDepth) throw std::runtime_error("a template is nested too deeply or contains itself");
  if (element.name() == std::string_view("use")) {
    const TemplateFile* used = content.FindTemplateFile(element.attribute("template").value());
    if (used != nullptr) CountElements(used->Root(), content, depth + 1, count);
  }
  for (const pugi::xml_node child : element.children()) CountElements(child, content, depth + 1, count);
}

}  // namespace

// --- Reading, on any thread

BundleContent::BundleContent(std::string name, BundleEntries entries) : _name(std::move(name)) {
  for (const auto& [path, content] : entries) AddEntry(path, entries);
  // Runs after all entries have been added, since a template may use one that comes later in the
  // map.
  CheckExpansion();
  // Without a picture or XML file at the top level, the bundle offers its atlases as assets
  // instead.
  if (!_assetNames.empty()) return;
  for (const auto& [atlasName, atlas] : _atlases) _assetNames.insert(atlasName);
}

BundleContent::~BundleContent() {
  // The weak pointers to this object have already expired here, so UnloadUnused also finds its own
  // entry. On another thread the scene must not be touched; the entry then waits for the next call
  // on the main thread.
  if (MainThread::IsCurrent() && _prototypes) UnloadUnused();
}

// Entries of other kinds are ignored.
void BundleContent::AddEntry(const std::string& path, const BundleEntries& entries) {
  const std::string& content = entries.at(path);
  const std::string name = StemOf(path);
  // Compares the whole path, so both folder and extension must match: "pictures/ui.json" is an
  // atlas named "ui", but "effects/ui.png" matches no kind.
  const auto is = [&](std::string_view folder, std::string_view extension) {
    return path == std::string(folder) + name + std::string(extension);
  };
  if (is("", ".png")) {
    _assetNames.insert(name);
    _textures[name] = Decode(path, entries);
    _pictures[name] = std::make_shared<Sprite>(_textures[name]);
  } else if (is("", ".xml") || is("templates/", ".xml")) {
    AddXml(path, content, is("", ".xml"));
  } else if (is("animations/", ".json")) {
    _controllerTexts[name] = content;
  } else if (is("effects/", ".json")) {
    _effectTexts[name] = content;
  } else if (is("pictures/", ".json")) {
    // Pages are fetched from the entries directly, so their position in the map does not matter.
    // Their pixels count towards the same limit as the other pictures.
    _atlases[name] = SpriteAtlas::Read(
        path, content, [&](const std::string& page) { return Decode("pictures/" + page, entries); },
        [&](const std::string& error) { _errors.push_back(_name + "/" + error); });
  }
}

void BundleContent::AddXml(const std::string& path, const std::string& text, bool isAsset) {
  const std::string name = StemOf(path);
  // Templates and data files share one set of names, so "shop.xml" and "templates/shop.xml" cannot
  // be together in a bundle.
  if (_templateFiles.contains(name) || _dataFiles.contains(name)) {
    throw std::runtime_error("two files are named " + name);
  }
  auto file = std::make_unique<TemplateFile>(_name + "/" + path, text);
  // Only a top-level file can be data, and its root element decides. A file in "templates/" is
  // treated as a template whatever its root is, and CheckRoot gets to judge it.
  const bool isData = isAsset && file->Root().name() != std::string_view("template");
  if (!isData) file->CheckRoot(name);
  if (isAsset) _assetNames.insert(name);
  (isData ? _dataFiles : _templateFiles)[name] = std::move(file);
}

std::shared_ptr<Texture> BundleContent::Decode(const std::string& path, const BundleEntries& entries) {
  const auto found = entries.find(path);
  if (found == entries.end()) throw std::runtime_error("an atlas page is missing");
  auto texture = Texture::FromPng(found->second, StemOf(path));
  // Widened before multiplying, so that the product is computed in 64 bits.
  _pixelCount += std::int64_t{texture->Width()} * texture->Height();
  if (_pixelCount > MaxBundlePixels) throw std::runtime_error("the pictures are too large");
  return texture;
}

// Building is recursive and runs on the main thread, so its depth and size must be bounded first.
void BundleContent::CheckExpansion() {
  int count = 0;
  for (const auto* files : {&_templateFiles, &_dataFiles}) {
    for (const auto& [name, file] : *files) CountElements(file->Root(), *this, 0, count);
  }
}

// --- Assets

std::vector<std::shared_ptr<Object>> BundleContent::Load(std::string_view name) {
  if (!_assetNames.contains(name)) return {};
  const BundleScope scope(this);
  std::vector<std::shared_ptr<Object>> assets;
  // The pointer refers to the prototype but shares ownership of this content, so holding the asset
  // keeps the whole content alive. Data assets work the same way.
  if (SceneObject* prototype = FindTemplate(name)) assets.emplace_back(shared_from_this(), prototype);
  if (DataAsset* data = FindDataAsset(name)) assets.emplace_back(shared_from_this(), data);
  if (auto picture = ValueOrNull(_pictures, name)) assets.push_back(std::move(picture));
  if (auto texture = FindTexture(name)) assets.push_back(std::move(texture));
  // An atlas is returned only if nothing else has this name.
  if (auto atlas = ValueOrNull(_atlases, name); atlas && assets.empty()) assets.push_back(std::move(atlas));

  std::string message;
  // _errors is not cleared, so an error found while loading one asset also makes later loads of
  // other assets throw.
  for (const std::string& error : Errors()) message += (message.empty() ? "" : "\n") + error;
  if (!message.empty()) throw std::runtime_error(message);
  return assets;
}

// Builds for the sake of the errors and drops the results. The flag must be set first, because
// Finish reads it. Something built before this call comes from its map and does not get the
// additional checks.
std::vector<std::string> BundleContent::Check() {
  const BundleScope scope(this);
  _isChecking = true;
  for (const auto& [name, file] : _templateFiles) FindTemplate(name);
  for (const auto& [name, file] : _dataFiles) FindDataAsset(name);
  for (const auto& [name, text] : _controllerTexts) FindController(name);
  for (const auto& [name, text] : _effectTexts) FindEffect(name);
  return Errors();
}

std::vector<std::string> BundleContent::Errors() {
  for (const auto* files : {&_templateFiles, &_dataFiles}) {
    for (const auto& [name, file] : *files) {
      for (std::string& error : file->TakeErrors()) _errors.push_back(std::move(error));
    }
  }
  return _errors;
}

// The prototypes themselves must stay, because their holders have plain pointers to them.
void BundleContent::EmptyPrototypes() {
  // Only templates built so far are listed. Their entries stay, so FindTemplate goes on returning
  // the emptied objects.
  for (const auto& [name, prototype] : _templates) {
    prototype->DestroyChildren();
    while (!prototype->Components().empty()) prototype->RemoveComponent(*prototype->Components().back());
  }
}

// --- Content by name

std::shared_ptr<Sprite> BundleContent::FindSprite(std::string_view name) {
  // A picture of its own wins over an atlas sprite of the same name. Among atlases, the first in
  // name order wins.
  if (auto picture = ValueOrNull(_pictures, name)) return picture;
  for (const auto& [atlasName, atlas] : _atlases) {
    if (auto sprite = atlas->Find(name)) return sprite;
  }
  return nullptr;
}

std::shared_ptr<Texture> BundleContent::FindTexture(std::string_view name) {
  return ValueOrNull(_textures, name);
}

std::shared_ptr<const AnimationController> BundleContent::FindController(std::string_view name) {
  const auto text = _controllerTexts.find(name);
  if (text == _controllerTexts.end()) return nullptr;
  // The empty entry is made before reading. If the file cannot be read, it stays null, so the file
  // is parsed and its errors are reported only once.
  const auto [found, isNew] = _controllers.try_emplace(text->first);
  if (!isNew) return found->second;

  std::vector<std::string> errors;
  const auto read = AnimationController::Read(text->second, errors);
  for (const std::string& error : errors) _errors.push_back(_name + "/animations/" + text->first + ".json: " + error);
  if (read == nullptr) return nullptr;

  // A clip looks up its sprites while it plays.
  const auto controller = std::make_shared<AnimationController>(*read);
  for (auto& [clipName, clip] : controller->Clips) {
    for (AnimationTrack& track : clip.Tracks) {
      if (!track.Field.ends_with("sprite") && !track.Field.ends_with("Sprite")) continue;
      for (AnimationKey& key : track.Keys) {
        // Binding lets the clip find the sprite outside any BundleScope: "open" becomes, say,
        // "@7/open". A name that this bundle lacks stays plain.
        if (FindSprite(key.Text)) key.Text = BoundName(key.Text);
      }
    }
  }
  return found->second = controller;
}

std::shared_ptr<ParticleSettings> BundleContent::FindEffect(std::string_view name) {
  const auto text = _effectTexts.find(name);
  if (text == _effectTexts.end()) return nullptr;
  const auto [found, isNew] = _effects.try_emplace(text->first);
  if (!isNew) return found->second;

  // A call through a bound name may come without a scope, so one is opened here for the names
  // inside the effect.
  const BundleScope scope(this);
  // Stored before parsing, so unlike a controller, an effect with errors is still returned and
  // kept.
  found->second = std::make_shared<ParticleSettings>();
  FromJson(text->second, *found->second, [&](std::string_view message, std::string_view where) {
    _errors.push_back(_name + "/effects/" + text->first + ".json: " + std::string(message) + " at " +
                      std::string(where));
  });
  return found->second;
}

TemplateFile* BundleContent::FindTemplateFile(std::string_view name) {
  const auto found = _templateFiles.find(name);
  return found == _templateFiles.end() ? nullptr : found->second.get();
}

SceneObject* BundleContent::FindTemplate(std::string_view name) {
  if (const auto found = _templates.find(name); found != _templates.end()) return found->second.Get();
  TemplateFile* file = FindTemplateFile(name);
  if (file == nullptr) return nullptr;

  SceneObject& root = SceneObject::Create(std::string(name), &Prototypes());
  // Registered before building, so that a lookup of the same name during the build gets this
  // object instead of starting another build.
  _templates.emplace(name, &root);
  TemplateBuilder builder(*file, root);
  builder.Build();
  // The link must be weak here: UnloadUnused destroys prototypes only after their content has
  // expired, which a strong link from a prototype would prevent forever.
  root.AddComponent<BundleLink>().Content.Watch(weak_from_this());
  for (const Type* panel : builder.PanelTypes()) Templates::AddPanelType(*panel);
  Finish(builder);
  return &root;
}

DataAsset* BundleContent::FindDataAsset(std::string_view name) {
  if (const auto found = _dataAssets.find(name); found != _dataAssets.end()) return found->second.get();
  const auto source = _dataFiles.find(name);
  if (source == _dataFiles.end() || source->second->HasSyntaxError()) return nullptr;

  TemplateFile& file = *source->second;
  // The name of the root element selects the class.
  const Type* type = Type::Find(file.Root().name(), Type::Of<DataAsset>());
  if (type == nullptr || type->New == nullptr) {
    file.Report(file.Root(), "there is no data asset class \"" + std::string(file.Root().name()) + "\"");
    return nullptr;
  }
  auto* asset = static_cast<DataAsset*>(type->New());
  // The map owns the asset before its fields are read. Two data assets that refer to each other
  // therefore find the entry instead of building without end.
  _dataAssets[source->first].reset(asset);
  asset->SetName(source->first);
  TemplateBuilder builder(file, Prototypes());
  builder.BuildRecord(*type, asset);
  Finish(builder);
  return asset;
}

void BundleContent::Finish(TemplateBuilder& builder) const {
  builder.Connect();
  // The content checks run only for Check, and not for a partial build; a normal load just
  // connects.
  if (!_isChecking || builder.IsPartial()) return;
  builder.CheckContent();
  builder.CheckRequirements();
}

// --- Identity and lifetime

SceneObject& BundleContent::Prototypes() {
  // Created on first need rather than in the constructor, which may run on a background thread.
  if (!_prototypes) {
    _prototypes = &SceneObject::Create(_name, &SceneTree::Prototypes());
    BuiltBundles()[_prototypes->InstanceId()] = {weak_from_this(), _prototypes};
  }
  return *_prototypes;
}

std::string BundleContent::BoundName(std::string_view name) {
  return "@" + std::to_string(Prototypes().InstanceId()) + "/" + std::string(name);
}

// For "@7/open" the slash is at 2, the text between gives the id 7, and removing three characters
// leaves "open". If the form is wrong or the bundle has gone, the result is null and the name
// keeps its prefix.
std::shared_ptr<BundleContent> BundleContent::TakeOwner(std::string_view& name) {
  if (!name.starts_with('@')) return nullptr;
  const std::size_t slash = name.find('/');
  std::int32_t id = 0;
  if (slash == std::string_view::npos || !ReadTextForm(name.substr(1, slash - 1), id)) return nullptr;
  const auto found = BuiltBundles().find(id);
  auto owner = found == BuiltBundles().end() ? nullptr : found->second.Content.lock();
  if (owner != nullptr) name.remove_prefix(slash + 1);
  return owner;
}

void BundleContent::UnloadUnused() {
  std::erase_if(BuiltBundles(), [](const auto& entry) {
    const auto& [content, shelf] = entry.second;
    if (!content.expired()) return false;
    // Destroying the parent takes the prototypes below it along. It may have been destroyed
    // already, and then only the entry is removed.
    if (shelf) shelf->Destroy();
    return true;
  });
}

}  // namespace Engine
