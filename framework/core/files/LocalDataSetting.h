#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/files/ILocalDataStorage.h"

namespace Halvik {

class ILocalDataSetting {
 public:
  virtual ~ILocalDataSetting() = default;
  virtual const std::string& Tag() const = 0;
  virtual void Clear() = 0;
};

// A value stored on the device, cached after the first read.
template <class T>
class LocalDataSetting : public ILocalDataSetting {
 public:
  using OnSet = std::function<void(LocalDataSetting& setting)>;

  LocalDataSetting(std::shared_ptr<ILocalDataStorage> storage, std::string tag, T defaultValue = T(), OnSet onSet = {})
      : _storage(std::move(storage)),
        _tag(std::move(tag)),
        _defaultValue(std::move(defaultValue)),
        _onSet(std::move(onSet)) {}

  const std::string& Tag() const override { return _tag; }

  const T& Get() {
    if (!_cachedValue) _cachedValue = _storage->Load<T>(_tag, _defaultValue);
    return *_cachedValue;
  }
  void Set(T value) {
    _storage->Save(_tag, value);
    _cachedValue = std::move(value);
    if (_onSet) _onSet(*this);
  }
  void Clear() override {
    _storage->Delete(_tag);
    _cachedValue.reset();
  }

  // Applies `change` and saves the result. It may modify the value in place or return a new one:
  //   Modify([&](auto& seen) { seen.push_back(id); });
  //   Modify([](int count) { return count + 1; });
  template <class F>
  void Modify(F change) {
    T value = Get();
    if constexpr (std::is_void_v<std::invoke_result_t<F&, T&>>) {
      change(value);
    } else {
      value = change(value);
    }
    Set(std::move(value));
  }

 private:
  std::shared_ptr<ILocalDataStorage> _storage;
  const std::string _tag;
  const T _defaultValue;
  const OnSet _onSet;
  std::optional<T> _cachedValue;
};

// Settings that are deleted together, for example all that belong to one player.
class LocalDataGroup {
 public:
  LocalDataGroup(std::shared_ptr<ILogger> logger, std::string identifier, std::shared_ptr<ILocalDataStorage> storage)
      : _logger(std::move(logger)), _storage(std::move(storage)), _id(std::move(identifier)) {}

  template <class T>
  std::shared_ptr<LocalDataSetting<T>> Create(const std::string& tag, T defaultValue = T(),
                                              typename LocalDataSetting<T>::OnSet onSet = {}) {
    auto setting =
        std::make_shared<LocalDataSetting<T>>(_storage, _id + "__" + tag, std::move(defaultValue), std::move(onSet));
    Add(setting);
    return setting;
  }
  void DeleteAll();

 private:
  void Add(std::shared_ptr<ILocalDataSetting> setting);

  std::shared_ptr<ILogger> _logger;
  std::shared_ptr<ILocalDataStorage> _storage;
  std::string _id;
  std::vector<std::shared_ptr<ILocalDataSetting>> _settings;
};

}  // namespace Halvik
