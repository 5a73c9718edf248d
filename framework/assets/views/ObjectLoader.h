#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/TypeName.h"
#include "engine/scene/Event.h"
#include "framework/assets/handles/ScopedAssetHandle.h"
#include "framework/ui/base/ResourceManager.h"

namespace Halvik {

class MultiSwitch;

// The part of ObjectLoaderBase that does not depend on its types. Name it as the base class in a loader's TYPE.
class ObjectLoader : public Component {
 public:
  // Removes the instance and releases its file.
  void Clear();

 protected:
  void OnDestroy() override { _handle.Reset(); }

  void Load(std::uint64_t fileId, ScopedAssetHandle assetHandle);
  void LogMissingItem(std::string_view itemType) const;

 private:
  friend struct ObjectLoaderType;

  virtual bool HasInstance() const = 0;
  virtual bool Accepts(const AssetHandle& handle) const = 0;
  virtual void CreateInstance(AssetHandle& handle) = 0;
  virtual void BindInstance() = 0;
  virtual void RemoveInstance() = 0;
  virtual void ForgetItem() = 0;
  virtual std::string InstanceTypeName() const = 0;

  void OnFileLoaded(AssetHandle& handle);
  void RunSetup();
  void SetLoading(bool isLoading) const;
  std::string ClassName() const;

  Ref<MultiSwitch> _isLoadingSwitch;  // 1 until the instance is set up; stays 1 if it cannot be
  Event<> _onBundleLoaded;

  std::uint64_t _loadedFileId = 0;
  ScopedAssetHandle _handle;
};

// Loads the file that a data item of type T1 names, makes an instance of type T2 from its asset of type T3, and binds
// the two. Derive from BundleLoader or ScriptableLoader.
template <class T1, class T2, class T3>
class ObjectLoaderBase : public ObjectLoader {
 public:
  using Instance = std::conditional_t<std::derived_from<T2, Component>, Ref<T2>, std::shared_ptr<T2>>;
  using BeforeSetup = std::function<void(T2& instance)>;

  const Instance& ItemInstance() const { return _itemInstance; }

  // An item with the file id of the current instance is only bound to it. `assetHandle` is optional.
  void LoadBundleAsync(std::shared_ptr<T1> item, BeforeSetup beforeSetupAction = {},
                       ScopedAssetHandle assetHandle = {}) {
    if (!item) {
      LogMissingItem(ShortTypeName<std::remove_const_t<T1>>());
      return;
    }
    Host().SetActive(true);
    _beforeSetupAction = std::move(beforeSetupAction);
    _item = std::move(item);
    Load(GetFileId(*_item), std::move(assetHandle));
  }

 protected:
  using Asset = decltype(std::declval<AssetHandle&>().template GetAsset<T3>());

  virtual std::uint64_t GetFileId(const T1& item) const = 0;  // 0 if the item has no file
  virtual void SetupBundle(const std::shared_ptr<T1>& item, T2& instance) = 0;
  virtual void DestroyInstance(T2& instance) = 0;
  virtual Instance InstantiateInstance(Asset asset) = 0;  // returns null if the asset is unsuitable

 private:
  bool HasInstance() const final { return static_cast<bool>(_itemInstance); }
  bool Accepts(const AssetHandle& handle) const final { return handle.HasAsset<T3>(); }
  void CreateInstance(AssetHandle& handle) final { _itemInstance = InstantiateInstance(handle.GetAsset<T3>()); }
  void BindInstance() final {
    // The action may load another item or clear the loader.
    if (const BeforeSetup action = _beforeSetupAction) action(*_itemInstance);
    if (const auto item = _item; item && _itemInstance) SetupBundle(item, *_itemInstance);
  }
  void RemoveInstance() final {
    if (const Instance instance = std::exchange(_itemInstance, nullptr)) DestroyInstance(*instance);
  }
  void ForgetItem() final {
    _beforeSetupAction = nullptr;
    _item = nullptr;
  }
  std::string InstanceTypeName() const final { return std::string(ShortTypeName<T2>()); }

  Instance _itemInstance;
  BeforeSetup _beforeSetupAction;
  std::shared_ptr<T1> _item;
};

// Creates a bundle's template as a child of its own object. The template's root must have a T2.
//
//   class ChestLoader : public BundleLoader<const Chest, ChestView> {
//     std::uint64_t GetFileId(const Chest& chest) const override { return chest.AnimationId; }
//     void SetupBundle(const std::shared_ptr<const Chest>& chest, ChestView& view) override { view.Show(*chest); }
//   };
//   TYPE(ChestLoader, ObjectLoader) {}
template <class T1, class T2>
class BundleLoader : public ObjectLoaderBase<T1, T2, SceneObject> {
 protected:
  Ref<T2> InstantiateInstance(SceneObject* asset) override {
    if (asset->GetComponent<T2>() == nullptr) return nullptr;
    return ResourceManager::Instantiate(*asset, &this->Host(), false).template GetComponent<T2>();
  }
  void DestroyInstance(T2& instance) override {
    instance.Host().SetActive(false);  // destruction is deferred until after the frame is drawn
    ResourceManager::Destroy(instance.Host());
  }
};

// Loads a bundle's data asset of type T2.
template <class T1, class T2>
class ScriptableLoader : public ObjectLoaderBase<T1, T2, T2> {
 protected:
  std::shared_ptr<T2> InstantiateInstance(std::shared_ptr<T2> asset) override { return asset; }
  void DestroyInstance(T2&) override {}
};

}  // namespace Halvik
