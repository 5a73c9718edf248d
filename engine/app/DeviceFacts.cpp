/*
 * Gathers facts about the machine through system calls, environment variables and the preferences,
 * and checks the network on request. Get runs Read once and keeps the result for the rest of the
 * process, whereas Network inspects the interfaces on each call unless a simulated network is set.
 * The first Get has to follow Application::Start, because the device id is looked up in the
 * preferences of the data folder.
 */
#include "engine/app/DeviceFacts.h"

#include <cstdlib>
#include <random>

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/sysinfo.h>
#include <sys/utsname.h>

#include "engine/app/Preferences.h"

namespace Engine {
namespace {

constexpr const char* IdKey = "device.id";

// Returns the stored id or makes one of 32 hexadecimal digits. It is saved at once, so that a
// crash before the next regular save does not change the id on the next launch.
std::string KeptId() {
  std::string id = Preferences::GetText(IdKey);
  if (!id.empty()) return id;
  std::random_device random;
  for (int digit = 0; digit < 32; ++digit) id += "0123456789abcdef"[random() % 16];
  Preferences::SetText(IdKey, id);
  Preferences::Save();
  return id;
}

// Splits "pl_PL.UTF-8" into "pl" and "PL". "C" and "POSIX" leave both empty.
void ReadLocale(DeviceFacts& facts) {
  // The first variable that is set and not empty decides, even if its value yields no language.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (value == nullptr || *value == 0) continue;
    // Cuts off the encoding and modifier. Without either, find_first_of returns npos and the whole
    // value stays.
    const std::string_view locale = std::string_view(value).substr(0, std::string_view(value).find_first_of(".@"));
    const std::size_t end = locale.find('_');
    // Only two-letter languages are accepted: "pl" and "pl_PL" pass, while "fil_PH" has its
    // underscore at index 3 and leaves both fields empty.
    if (end == 2 || (end == std::string_view::npos && locale.size() == 2)) facts.Language = locale.substr(0, 2);
    if (end == 2) facts.Country = locale.substr(3);
    return;
  }
}

DeviceFacts Read() {
  DeviceFacts facts;
  utsname system{};
  if (uname(&system) == 0) {
    facts.Name = system.nodename;
    facts.Model = system.machine;
    facts.OperatingSystem = std::string(system.sysname) + " " + system.release;
  }
  struct sysinfo memory{};
  if (sysinfo(&memory) == 0) {
    // The total is counted in units of mem_unit bytes, so it is widened before multiplying.
    // 4294967296 units of 1 byte, shifted right by 20, give 4096.
    facts.MemoryMegabytes = static_cast<int>(static_cast<std::uint64_t>(memory.totalram) * memory.mem_unit >> 20);
  }
  facts.UniqueId = KeptId();
  ReadLocale(facts);
  return facts;
}

}  // namespace

// The reference is mutable so that facts learned later, such as GraphicsDevice, can be filled in.
DeviceFacts& DeviceFacts::Get() {
  static DeviceFacts& facts = *new DeviceFacts(Read());
  return facts;
}

NetworkKind DeviceFacts::Network() {
  if (Simulated) return Simulated->Kind;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return NetworkKind::None;
  bool isConnected = false;
  for (const ifaddrs* at = all; at != nullptr; at = at->ifa_next) {
    // An interface without an address has a null ifa_addr, which must be ruled out before its
    // family is read.
    const bool hasAddress =
        at->ifa_addr != nullptr && (at->ifa_addr->sa_family == AF_INET || at->ifa_addr->sa_family == AF_INET6);
    // Loopback is left out because it is up even on a machine without a network. One other running
    // interface with an IP address is enough.
    isConnected |= hasAddress && (at->ifa_flags & IFF_RUNNING) != 0 && (at->ifa_flags & IFF_LOOPBACK) == 0;
  }
  freeifaddrs(all);
  return isConnected ? NetworkKind::Local : NetworkKind::None;
}

}  // namespace Engine
