/*
 * Fills a DeviceDescription from engine facts and connects its preference callbacks to the
 * engine's store. IsEngineEditor and IsPTR are not set here and keep their default of false.
 */
#include "framework/core/engine/EngineDevice.h"

#include <ctime>
#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/app/Preferences.h"
#include "engine/base/Enum.h"

namespace Halvik {

namespace {

// Checks for the key first, so a stored 0 stays distinct from a missing value.
std::optional<std::int32_t> ReadPreference(std::string_view key) {
  return Preferences::Has(key) ? std::optional(Preferences::GetInt(key)) : std::nullopt;
}

void WritePreference(std::string_view key, std::optional<std::int32_t> value) {
  if (value) {
    Preferences::SetInt(key, *value);
  } else {
    Preferences::Delete(key);
  }
  // Saves after deletions too, so that a cleared override does not return in the next run.
  Preferences::Save();
}

// Without daylight saving.
std::chrono::seconds TimeZoneOffset() {
  tzset();
  // POSIX timezone counts seconds west of UTC, hence the sign change: one hour east is -3600 there
  // and 3600 here.
  return std::chrono::seconds(-timezone);
}

}  // namespace

DeviceDescription DescribeEngineDevice() {
  const DeviceFacts& facts = DeviceFacts::Get();
  const std::optional<std::int64_t> platform = EnumTable::Of<Platform>().Parse(Application::Platform());
  if (!platform) throw std::invalid_argument("unknown platform: " + Application::Platform());
  return {
      .Platform = static_cast<Platform>(*platform),
      .IsProdBuild = !Application::IsDevelopmentBuild(),
      .Name = facts.Name,
      .Model = facts.Model,
      .Type = facts.DeviceType,
      .GraphicsDeviceName = facts.GraphicsDevice,
      .DeviceId = facts.UniqueId,
      .OperatingSystem = facts.OperatingSystem,
      .SystemMemoryMB = facts.MemoryMegabytes,
      .CountryCode = facts.Country,
      .LanguageCode = facts.Language,
      .TimeZoneOffset = TimeZoneOffset(),
      .ReadPreference = ReadPreference,
      .WritePreference = WritePreference,
  };
}

}  // namespace Halvik
