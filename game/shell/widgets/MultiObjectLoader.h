#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/assets/views/ResourceLoader.h"

namespace Zemlo {

// The part of MultiObjectLoader that does not depend on its types. Name it as the base class in a loader's TYPE.
class MultiObjectLoaderBase : public Component {
 protected:
  MultiObjectLoaderBase() = default;

  Ref<AssetImageLoaderHalvik> _image;
  Ref<ObjectLoader> _bundleBundleLoader;
  Ref<MultiSwitch> _loadingSwitch;

 private:
  friend struct MultiObjectLoaderBaseType;
};

// Shows the file that a data item of type T1 names: a picture, or a template whose root has a T2.
template <class T1, class T2>
class MultiObjectLoader : public MultiObjectLoaderBase {
 public:
  void Load(std::shared_ptr<T1> data) {
    if (!_resourceLoader) {
      auto* bundleLoader = dynamic_cast<BundleLoader<T1, T2>*>(_bundleBundleLoader.Get());
      _resourceLoader.emplace(bundleLoader, _image, this, _loadingSwitch);
    }
    const std::uint64_t fileId = data ? GetFileId(*data) : 0;
    _resourceLoader->LoadResourceAsync(fileId, {}, std::move(data));
  }

 protected:
  virtual std::uint64_t GetFileId(const T1& data) const = 0;

  void OnDestroy() override { _resourceLoader.reset(); }

 private:
  std::optional<ResourceLoader<T1, T2>> _resourceLoader;
};

}  // namespace Zemlo
