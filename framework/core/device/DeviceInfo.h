#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/device/DevicePerformanceProfile.h"
#include "framework/core/device/ILocale.h"

namespace Halvik {

enum class Platform { Unknown = 0, IOS = 1, Android = 2, Standalone = 3 };

// What the engine and the start options know of this device.
struct DeviceDescription {
  Halvik::Platform Platform = Halvik::Platform::Android;
  bool IsEngineEditor = false;
  bool IsProdBuild = true;
  bool IsPTR = false;

  std::string Name;
  std::string Model;
  std::string Type = "Handheld";
  std::string GraphicsDeviceName;
  std::string DeviceId;
  std::string OperatingSystem;
  std::int32_t SystemMemoryMB = 8192;

  // The system's own settings; what it does not tell stays empty.
  std::string CountryCode;
  std::string LanguageCode;
  std::optional<std::chrono::milliseconds> TimeZoneOffset;

  // The number that the player's preferences hold under a key, or keep there: none removes it.
  std::function<std::optional<std::int32_t>(std::string_view key)> ReadPreference;
  std::function<void(std::string_view key, std::optional<std::int32_t> value)> WritePreference;
};

// Facts about the device and the build. The static ones hold for the whole process and are those of the last one made.
class DeviceInfo {
 public:
  static constexpr std::string_view FORCED_MEMORY_TAG = "halvik_force_memory";

  explicit DeviceInfo(bool devMode, DeviceDescription device = {});

  static Halvik::Platform Platform();
  static bool IsEngineEditor();
  static bool IsProdBuild();
  static bool IsPTR();

  const std::string& Name() const { return _device.Name; }
  const std::string& Model() const { return _device.Model; }
  const std::string& GraphicsDeviceName() const { return _device.GraphicsDeviceName; }
  const std::string& DeviceId() const { return _device.DeviceId; }
  const std::string& PlatformName() const { return _platformName; }  // "android"
  const std::string& OperatingSystem() const { return _device.OperatingSystem; }

  const std::shared_ptr<ILocale>& Locale() const { return _locale; }
  void SetLocaleProvider(std::shared_ptr<ILocale> locale);

  static std::int32_t PhysicalMemoryMB();
  static void SetPhysicalMemoryMB(std::int32_t megabytes);  // until ResetRam
  static void ResetRam();
  static DevicePerformanceProfile PerformanceProfile() { return {}; }

  // Developers may pretend another amount; it outlives the run. Nothing happens for players.
  static std::int32_t DefaultRamAmount();
  static void SetDefaultRamAmount(std::int32_t megabytes);
  static void ForceRam(std::int32_t ramGB);
  static void ClearForcedRam();

  std::string ToString() const;
  static std::string Info();  // that of the services' device

 private:
  DeviceDescription _device;
  std::string _platformName;
  std::shared_ptr<ILocale> _locale;
};

}  // namespace Halvik
