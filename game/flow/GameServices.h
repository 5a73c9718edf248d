#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "framework/core/FindService.h"
#include "game/model/Live.h"

namespace Halvik {
class ILocalization;
}

namespace Zemlo {

class Gameplay;
class IBattleLogic;
class LocalDataManager;
class Root;
class StaticData;

// Static access to the service locator, the events hub and the game's central services. Nothing is cached. Without a
// locator every call returns null or does nothing. A missing service returns null and the locator logs an error;
// TryGetService is the silent way to ask. Main thread only.
class GameServices {
 public:
  GameServices() = delete;

  template <class T>
  static T* GetService() {
    return Services::Initialized() ? Services::Core()->GetService<T>() : nullptr;
  }
  template <class T>
  static T* TryGetService() {
    return Services::Initialized() ? Services::Core()->TryGetService<T>() : nullptr;
  }

  // Registers the service under T, which may be one of its interfaces. The first registration of a type wins.
  template <class T>
  static void AddService(std::shared_ptr<T> service) {
    if (Services::Initialized()) Services::Core()->AddService<T>(std::move(service));
  }
  template <class TImplementation, class TInterface>
  static void AddService(std::shared_ptr<TImplementation> service) {
    AddService<TInterface>(std::move(service));
  }

  template <class T>
  static void RemoveService() {
    if (Services::Initialized()) Services::Core()->RemoveService<T>();
  }
  // Removes whatever is registered under T. A null argument removes nothing.
  template <class T>
  static void RemoveService(const T* service) {
    if (Services::Initialized()) Services::Core()->RemoveService<T>(service);
  }

  // GameServices::Subscribe<Chat>(this). Listeners are held weakly.
  template <class T, class TListener>
  static void Subscribe(TListener* listener) {
    if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<T>(listener);
  }
  template <class T, class TListener>
  static void Unsubscribe(TListener* listener) {
    if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<T>(listener);
  }

  static Root* Data();
  static Zemlo::StaticData* StaticData();
  static Gameplay* Game();
  static LocalDataManager* LocalData();
  static ILocalization* Localization();
  static ICoroutineRunner* CoroutineRunner();
  static IBattleLogic* BattleLogic();

  // Server time in Unix seconds; the device's time until the server has sent its own.
  static std::int64_t GetCurrentTimestamp();
};

}  // namespace Zemlo
