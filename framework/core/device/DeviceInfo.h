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

// Device properties, taken from the engine and the start options.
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

  // System locale settings; empty if unknown.
  std::string CountryCode;
  std::string LanguageCode;
  std::optional<std::chrono::milliseconds> TimeZoneOffset;

  // Read and write an integer preference. Writing nullopt deletes the key.
  std::function<std::optional<std::int32_t>(std::string_view key)> ReadPreference;
  std::function<void(std::string_view key, std::optional<std::int32_t> value)> WritePreference;
};

// Information about the device and the build. Static methods are process-wide and reflect the most recently created
// instance.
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

  // Developers can override the memory size. The override persists across runs and is ignored outside developer mode.
  static std::int32_t DefaultRamAmount();
  static void SetDefaultRamAmount(std::int32_t megabytes);
  static void ForceRam(std::int32_t ramGB);
  static void ClearForcedRam();

  std::string ToString() const;
  static std::string Info();  // describes the current services' device

 private:
  DeviceDescription _device;
  std::string _platformName;
  std::shared_ptr<ILocale> _locale;
};

}  // namespace Halvik
