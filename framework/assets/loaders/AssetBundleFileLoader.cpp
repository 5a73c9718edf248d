/*
 * Runs each load as a coroutine on the main thread and turns the opened bundle into the resource
 * that completes the request. LoadFile opens the archive and hands it to LoadAssets, which is also
 * the entry point for a bundle that is already in memory. LoadAssets then chooses LoadItem for a
 * name that contains the separator and LoadAll for the rest. On success the bundle stays open and
 * belongs to the resource; the failure branches that hold a wrapper unload it before they fail the
 * request.
 */
#include "framework/assets/loaders/AssetBundleFileLoader.h"

#include <set>

#include "engine/base/Format.h"
#include "engine/bundle/Bundle.h"
#include "engine/draw/Sprite.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/assets/loaders/LoaderSteps.h"

namespace Halvik {
namespace {

constexpr std::string_view ItemSeparator = "__";

// Ends the request of a handle that nobody holds any more. LoadFile repeats this test after each
// wait, because the handle can be released while the sequence is suspended.
bool FailIfReleased(AssetRequest& request) {
  if (!request.Handle->IsReleased()) return false;
  request.Fail();
  return true;
}

void UnloadAndFail(AssetRequest& request, AssetBundleWrapper& wrapper) {
  wrapper.Unload(false);
  request.Fail();
}

// Returns only the sprites if every texture has a sprite of its name and the reverse, otherwise all objects.
AssetObjects ReduceSpriteSheet(AssetObjects objects) {
  // Sets compare names, not counts. A texture "coin" with a sprite "coin" is reduced to the
  // sprite; a texture "sheet" with sprites "a" and "b" does not match, so all three objects are
  // kept.
  std::set<std::string> textureNames;
  std::set<std::string> spriteNames;
  AssetObjects sprites;
  for (const AssetObject& object : objects) {
    if (const auto* texture = dynamic_cast<const Texture*>(object.get())) textureNames.insert(texture->Name());
    if (const auto* sprite = dynamic_cast<const Sprite*>(object.get())) {
      spriteNames.insert(sprite->Name());
      sprites.push_back(object);
    }
  }
  return !sprites.empty() && textureNames == spriteNames ? sprites : objects;
}

std::shared_ptr<IAssetResource> BundleResource(AssetObjects objects, std::shared_ptr<AssetBundleWrapper> wrapper) {
  // The list must not be empty, because front() is read below; LoadItem and LoadAll check this
  // first. The size is taken after the reduction, so a texture and its sprite count as a single
  // object.
  if (objects.size() > 1) return std::make_shared<AssetResourceObjects>(std::move(objects), std::move(wrapper));
  if (auto prototype = std::dynamic_pointer_cast<SceneObject>(objects.front())) {
    return std::make_shared<AssetResourceSceneObject>(std::move(prototype), std::move(wrapper));
  }
  return std::make_shared<AssetResourceObject>(objects.front(), std::move(wrapper));
}

}  // namespace

// The logger is used here at once and must not be null. Without an unload helper, LoadFile skips
// the wait for an unload.
AssetBundleFileLoader::AssetBundleFileLoader(const std::shared_ptr<ILogger>& logger,
                                             std::shared_ptr<IDispatcher> dispatcher,
                                             std::shared_ptr<IBackgroundWorker> backgroundWorker, bool cleanNames,
                                             Ref<AssetBundleUnloadHelper> unloadHelper)
    : _logger(logger->GetWrapper("BUNDLE_LOADER")),
      _dispatcher(std::move(dispatcher)),
      _backgroundWorker(std::move(backgroundWorker)),
      _cleanNames(cleanNames),
      _unloadHelper(std::move(unloadHelper)) {}

void AssetBundleFileLoader::Load(const std::shared_ptr<AssetRequest>& request) {
  // The sequence functions take self and request by value. A coroutine frame copies its parameters
  // but not the captures of the lambda that started it, so a reference to a capture could dangle
  // after the first suspension.
  RunRequestSequence(*_dispatcher, _logger, request,
                     [self = shared_from_this(), request] { return self->LoadFile(self, request); });
}

void AssetBundleFileLoader::Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) {
  // get_if returns null if the data holds another kind of content. The null wrapper still goes to
  // LoadAssets, which logs the error and fails the request on the main thread.
  const Wrapper* given = std::get_if<Wrapper>(&data);
  RunRequestSequence(*_dispatcher, _logger, request,
                     [self = shared_from_this(), request, wrapper = given == nullptr ? nullptr : *given] {
                       return self->LoadAssets(self, request, wrapper);
                     });
}

Sequence AssetBundleFileLoader::LoadFile(Self self, Request request) {
  if (FailIfReleased(*request)) co_return;
  const AssetInfo info = request->AssetInfo();
  if (_unloadHelper) co_await _unloadHelper->WaitForBundleToUnload(info.FileName);
  if (FailIfReleased(*request)) co_return;
  co_await request->WaitBeforeBundleLoad();
  if (FailIfReleased(*request)) co_return;

  // Reached only after both waits, with the handle still in use.
  request->Handle->StartLoading();
  const std::string path = request->Handle->FullPath();
  std::shared_ptr<Bundle> bundle;
  // An empty path leaves the bundle null, so it ends in the same failure branch as an archive that
  // could not be opened.
  if (path.empty()) {
    _logger->Error(Format("null asset bundle request {0}", info.ToString()));
  } else {
    co_await OpenBundleInBackground(*_backgroundWorker, *_logger, path, bundle);
  }
  // The release is tested again because opening the archive also suspends the sequence.
  if (!bundle || request->Handle->IsReleased()) {
    request->Fail();
    co_return;
  }
  co_await LoadAssets(self, request, std::make_shared<AssetBundleWrapper>(_unloadHelper, info, std::move(bundle)));
}

// The unnamed first parameter keeps the loader alive in this frame. LoadItem and LoadAll need no
// such parameter, since they are awaited from here and finish first.
Sequence AssetBundleFileLoader::LoadAssets(Self, Request request, Wrapper wrapper) {
  const AssetInfo info = request->AssetInfo();
  if (!wrapper || !wrapper->IsValid()) {
    _logger->Error(Format("loaded data buffer is not asset bundle: {0}", info.ToString()));
    if (wrapper) wrapper->Unload(false);
    request->Fail();
    co_return;
  }
  const std::string name = _cleanNames ? AssetNameRules::GetAssetBundleName(info.FileName)
                                       : AssetNameRules::RemoveHashAndBundleSuffix(info.FileName);
  if (name.empty()) {
    _logger->Error(Format("empty asset bundle name {0}", info.ToString()));
    UnloadAndFail(*request, *wrapper);
  } else if (request->DownloadComplete()) {
    // Nothing is extracted in this case, so no resource takes the wrapper over and it has to be
    // unloaded here.
    wrapper->Unload(false);
  } else if (const std::size_t separator = name.rfind(ItemSeparator); separator != std::string::npos) {
    // The last separator counts: in "ui__shop__button" it is found at index 8, and the item name
    // starts at 8 + 2 = 10, which gives "button".
    co_await LoadItem(request, wrapper, name.substr(separator + ItemSeparator.size()));
  } else {
    co_await LoadAll(request, wrapper);
  }
}

Sequence AssetBundleFileLoader::LoadItem(Request request, Wrapper wrapper, std::string itemName) {
  const std::uint64_t id = request->AssetInfo().ID;
  AssetObject item;
  std::string reason;
  try {
    item = co_await wrapper->LoadAssetAsync(itemName);
    // All objects are loaded only if the named item was not found. The first of them then stands
    // in for it, whatever its kind.
    const AssetObjects all = item ? AssetObjects() : co_await wrapper->LoadAllAssetsAsync<Object>();
    if (!all.empty()) {
      item = all.front();
      _logger->Info("prefab " + itemName + " not found, loading first found\n" +
                    Format("asset id: {0}found prefab: {1}", id, Bundle::NameOf(*item)));
    }
  } catch (const std::exception& error) {
    // A load that throws leaves the item null, so it shares the failure branch below with an empty
    // bundle; only the reason text differs.
    reason = error.what();
  }
  if (!item) {
    _logger->Error("cannot load prefab from asset bundle",
                   {Format("asset id: {0}", id), "prefab name: " + itemName, reason});
    UnloadAndFail(*request, *wrapper);
    co_return;
  }
  // The delay is read at this point, so a value set while the bundle was loading still applies.
  co_await WaitForDeveloperDelay(_delayMilliseconds);
  // No unload follows: the resource shares the wrapper and keeps the bundle open until its
  // Release.
  request->Complete(BundleResource({item}, wrapper));
}

Sequence AssetBundleFileLoader::LoadAll(Request request, Wrapper wrapper) {
  const std::string info = request->AssetInfo().ToString();
  AssetObjects objects;
  try {
    objects = co_await wrapper->LoadAllAssetsAsync<Object>();
    // An empty bundle is logged here and an exception in the handler below. Both leave the list
    // empty and meet in one failure branch.
    if (objects.empty()) _logger->Error(Format("wrong amount of game objects in bundle {0}", info));
  } catch (const std::exception& error) {
    _logger->Error(Format("exception loading {0}\n{1}", info, error.what()));
  }
  if (objects.empty()) {
    UnloadAndFail(*request, *wrapper);
    co_return;
  }
  // The reduction cannot empty the list, because it picks the sprites only if there are some.
  request->Complete(BundleResource(ReduceSpriteSheet(std::move(objects)), wrapper));
}

}  // namespace Halvik
