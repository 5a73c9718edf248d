/*
 * Checks how a device is classed by its memory, how developers override that and how the device
 * describes itself. Descriptions are passed in, so no real hardware is read. ForceRam,
 * PhysicalMemoryMB and the commands are reached without an object and act on the DeviceInfo
 * created before them, so the order of construction matters.
 */
#include "engine/base/Command.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

TEST(DeviceInfo, ClassifiesDevicesByMemory) {
  // The values sit on both sides of each limit: 2048 is the last Low and 4096 the last Medium. HD
  // starts with High memory.
  const std::tuple<std::int32_t, DeviceMemory, DeviceGraphicsQuality> cases[] = {
      {2048, DeviceMemory::Low, DeviceGraphicsQuality::SD},
      {2049, DeviceMemory::Medium, DeviceGraphicsQuality::SD},
      {4096, DeviceMemory::Medium, DeviceGraphicsQuality::SD},
      {4097, DeviceMemory::High, DeviceGraphicsQuality::HD},
  };
  for (auto [megabytes, memory, quality] : cases) {
    DeviceInfo device(false, {.SystemMemoryMB = megabytes});
    EXPECT_EQ(device.PerformanceProfile().GetMemoryProfile(), memory) << megabytes;
    EXPECT_EQ(device.PerformanceProfile().GetGraphicsQuality(), quality) << megabytes;
  }
}

TEST(DeviceInfo, OverridesMemoryOnlyInDeveloperMode) {
  // Plays the part of the stored preference for all three devices below, so it survives from one
  // to the next.
  std::optional<std::int32_t> kept;
  const DeviceDescription device{
      .SystemMemoryMB = 3000,
      .ReadPreference = [&](std::string_view) { return kept; },
      .WritePreference = [&](std::string_view, std::optional<std::int32_t> value) { kept = value; },
  };
  DeviceInfo player(false, device);
  // Has no effect for a player, so the real 3000 MB remain.
  DeviceInfo::ForceRam(6);
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 3000);

  DeviceInfo developer(true, device);
  // The argument is in gigabytes: 6 * 1024 = 6144 MB.
  DeviceInfo::ForceRam(6);
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 6144);
  // Nothing is forced on this device; it takes the value from the preference kept by the one
  // before.
  DeviceInfo nextStart(true, device);
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 6144);
  // Zero lifts the override and also clears the preference.
  DeviceInfo::ForceRam(0);
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 3000);
  EXPECT_EQ(kept, std::nullopt);
}

TEST(DeviceInfo, CommandsSimulateOtherDevices) {
  // An alias that is not found gives a text of its own, so the comparison fails readably and no
  // null pointer is followed.
  const auto run = [](std::string_view alias, std::vector<std::string> words = {}) {
    const CommandInfo* command = CommandInfo::Find(alias);
    return command == nullptr ? "no command" : command->Run(words);
  };
  const DeviceInfo developer(true, {.SystemMemoryMB = 3000});
  EXPECT_EQ(run("device.graphics_quality"), "graphics quality: SD");
  EXPECT_EQ(run("device.graphics_quality", {"HD"}), "graphics quality: HD");
  // Choosing HD works by simulating enough memory for it, which is 6 GB. The reset returns to the
  // real 3000 MB, which are Medium and therefore SD.
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 6144);
  EXPECT_EQ(run("device.reset_graphics_quality"), "graphics quality: SD");
  EXPECT_EQ(run("device.force_ram", {"8"}), "");
  EXPECT_EQ(DeviceInfo::PhysicalMemoryMB(), 8192);
}

TEST(DeviceInfo, DescribesTheDevice) {
  DeviceInfo device(false, {.Name = "My phone",
                            .Model = "M1",
                            .GraphicsDeviceName = "G",
                            .DeviceId = "id-1",
                            .OperatingSystem = "OS 1",
                            .SystemMemoryMB = 8000,
                            .CountryCode = "PL",
                            .LanguageCode = "pl",
                            .TimeZoneOffset = std::chrono::minutes(-330)});
  // Without a provider, the locale part of the text still shows the codes and offset given above:
  // -330 minutes are 5 h 30 min, written as GMT-05:30.
  device.SetLocaleProvider(nullptr);
  EXPECT_EQ(device.ToString(),
            "Device Info\nplatform: android\nmodel: M1\ntype: Handheld\ngfx: G\nos: OS 1\nname: My phone\nid: id-1\n"
            "memory amount: 8000 [MB]\nmemory profile: High\ngraphics quality: HD\nlocale:\ncountry code: PL\n"
            "language code: pl\ntime zone name: (GMT-05:30) Local Time\n\n");
}

TEST(DeviceInfo, GivesDesktopsAndTheEditorAFixedLocale) {
  // A desktop and the editor report PL although their description says US, while a phone keeps its
  // own country.
  const std::pair<DeviceDescription, const char*> cases[] = {
      {{.Platform = Platform::Android, .CountryCode = "US"}, "US"},
      {{.Platform = Platform::Standalone, .CountryCode = "US"}, "PL"},
      {{.IsEngineEditor = true, .CountryCode = "US"}, "PL"},
      {{}, ""},
  };
  for (const auto& [device, country] : cases) {
    const DeviceInfo info(false, device);
    EXPECT_EQ(info.Locale()->CountryCode(), country);
    EXPECT_NE(info.Locale()->TimeZoneName(), "");
  }
  // An unknown platform is refused by the constructor itself.
  EXPECT_THROW(DeviceInfo(false, {.Platform = Platform::Unknown}), std::out_of_range);
}

}  // namespace
}  // namespace Halvik
