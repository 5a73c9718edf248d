/*
 * Publishes the current device's description process-wide and lets developers simulate other
 * memory sizes. Building a DeviceInfo copies its description into the shared process state, which
 * the static methods read, and then sets the memory size from a saved override or the real size.
 * Overrides pass from ForceRam through SetDefaultRamAmount to SetPhysicalMemoryMB, and
 * ClearForcedRam undoes them. Before the first DeviceInfo exists, the static getters see the
 * defaults of DeviceDescription and a memory size of 0.
 */
#include "framework/core/device/DeviceInfo.h"

#include "engine/base/Command.h"
#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/device/DeviceLocale.h"

namespace Halvik {

ENUM(Platform, Unknown, IOS, Android, Standalone);

namespace {

// Process-wide state. The memory size is atomic; the rest does not change after start-up.
struct {
  DeviceDescription Device;
  bool IsDevMode = false;
  std::atomic<std::int32_t> PhysicalMemoryMB{0};
} process;

void Warn(std::string_view text) {
  if (Services::Initialized()) Services::Log()->Warning(text);
}

}  // namespace

// Members initialize in declaration order, so _device is filled before the name and locale are
// derived from it. DeviceLocale can throw, and does so before process is touched.
DeviceInfo::DeviceInfo(bool devMode, DeviceDescription device)
    : _device(std::move(device)),
      _platformName(NameOf(_device.Platform)),
      _locale(std::make_shared<DeviceLocale>(_device)) {
  // Setting bit 0x20 turns an uppercase ASCII letter into lowercase: 'I' (0x49) becomes 'i'
  // (0x69). This works because the platform names consist of letters.
  std::ranges::transform(_platformName, _platformName.begin(), [](char c) { return c | ('a' - 'A'); });
  process.Device = _device;
  process.IsDevMode = devMode;
  // Must follow both assignments, because DefaultRamAmount reads the flag and the preference
  // callback from process.
  ResetRam();
}

Halvik::Platform DeviceInfo::Platform() {
  return process.Device.Platform;
}
bool DeviceInfo::IsEngineEditor() {
  return process.Device.IsEngineEditor;
}
bool DeviceInfo::IsProdBuild() {
  return process.Device.IsProdBuild;
}
bool DeviceInfo::IsPTR() {
  return process.Device.IsPTR;
}

std::int32_t DeviceInfo::PhysicalMemoryMB() {
  return process.PhysicalMemoryMB;
}

// Zero and negative sizes become 1 MB.
void DeviceInfo::SetPhysicalMemoryMB(std::int32_t megabytes) {
  process.PhysicalMemoryMB = std::max(megabytes, 1);
}

void DeviceInfo::ResetRam() {
  SetPhysicalMemoryMB(DefaultRamAmount());
}

std::int32_t DeviceInfo::DefaultRamAmount() {
  std::optional<std::int32_t> forced;
  if (process.IsDevMode && process.Device.ReadPreference) forced = process.Device.ReadPreference(FORCED_MEMORY_TAG);
  return forced.value_or(process.Device.SystemMemoryMB);
}

void DeviceInfo::SetDefaultRamAmount(std::int32_t megabytes) {
  if (!process.IsDevMode) return;
  SetPhysicalMemoryMB(megabytes);
  // Stores the clamped value read back from process, so the next run starts with the size in use
  // now.
  if (process.Device.WritePreference) process.Device.WritePreference(FORCED_MEMORY_TAG, PhysicalMemoryMB());
}

// Converts to megabytes, so 3 becomes 3072. Zero or less drops an existing override instead of
// setting one.
void DeviceInfo::ForceRam(std::int32_t ramGB) {
  if (ramGB > 0) {
    SetDefaultRamAmount(ramGB * 1024);
    return;
  }
  Warn(Format("cannot set ram amount to {0} GB", ramGB));
  ClearForcedRam();
}

void DeviceInfo::ClearForcedRam() {
  // The key has to go first, or ResetRam would read the old override again.
  if (process.Device.WritePreference) process.Device.WritePreference(FORCED_MEMORY_TAG, std::nullopt);
  ResetRam();
}

void DeviceInfo::SetLocaleProvider(std::shared_ptr<ILocale> locale) {
  if (!locale) {
    Warn("cannot set null locale");
    return;
  }
  _locale = std::move(locale);
}

// Memory and tiers come from process-wide state, the other values from this instance.
std::string DeviceInfo::ToString() const {
  const DevicePerformanceProfile profile = PerformanceProfile();
  return Format(
      "Device Info\nplatform: {0}\nmodel: {1}\ntype: {2}\ngfx: {3}\nos: {4}\nname: {5}\nid: {6}\n"
      "memory amount: {7} [MB]\nmemory profile: {8}\ngraphics quality: {9}\n"
      "locale:\ncountry code: {10}\nlanguage code: {11}\ntime zone name: {12}\n\n",
      _platformName, Model(), _device.Type, GraphicsDeviceName(), OperatingSystem(), Name(), DeviceId(),
      PhysicalMemoryMB(), profile.GetMemoryProfile(), profile.GetGraphicsQuality(), _locale->CountryCode(),
      _locale->LanguageCode(), _locale->TimeZoneName());
}

std::string DeviceInfo::Info() {
  return Services::Initialized() ? Services::Core()->DeviceInfo->ToString() : "";
}

COMMANDS("device.") {
  using Profile = DevicePerformanceProfile;
  Command("info", &DeviceInfo::Info, "describes the device");
  Command("force_ram", &DeviceInfo::ForceRam, "simulates a device with this much memory", {"gigabytes"});
  Command("graphics_quality", &Profile::ForceGraphicsQuality,
          "shows the graphics quality, or simulates a device that has the given one", {"quality"});
  Command("reset_graphics_quality", &Profile::ResetForcedGraphicsQuality, "uses the device's own memory size again");
}

}  // namespace Halvik
