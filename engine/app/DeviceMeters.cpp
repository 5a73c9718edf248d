/*
 * Measures memory use, battery state and running time afresh on each call. The heap figures come
 * either from mimalloc, if the process contains it, or from glibc's own statistics; FindMimalloc
 * makes that choice. Memory readings pass through UnlessZero, which turns a zero into an empty
 * result.
 */
#include "engine/app/DeviceMeters.h"

#include <chrono>
#include <fstream>

#include <SDL_power.h>
#include <dlfcn.h>
#include <malloc.h>
#include <unistd.h>

#include "engine/base/Enum.h"

namespace Engine {

ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full);

namespace {

// Taken during static initialisation, so time is counted from program load and not from
// Application::Start. The steady clock keeps it unaffected by changes of the system time.
const auto LaunchTime = std::chrono::steady_clock::now();

// The optimised game replaces malloc with mimalloc, which reports only how much it has committed.
using MimallocProcessInfo = void (*)(std::size_t*, std::size_t*, std::size_t*, std::size_t*, std::size_t*,
                                     std::size_t* committed, std::size_t*, std::size_t*);

// Looks the function up by name at run time, so the code links with or without mimalloc. The
// answer is kept, including a null one.
MimallocProcessInfo FindMimalloc() {
  static const auto function = reinterpret_cast<MimallocProcessInfo>(dlsym(RTLD_DEFAULT, "mi_process_info"));
  return function;
}

std::optional<std::int64_t> UnlessZero(std::size_t bytes) {
  return bytes == 0 ? std::nullopt : std::optional(static_cast<std::int64_t>(bytes));
}

}  // namespace

std::optional<std::int64_t> DeviceMeters::ResidentBytes() {
  std::size_t totalPages = 0;
  std::size_t residentPages = 0;
  // The second field counts resident pages: 25600 pages of 4096 bytes are 104857600 bytes. If the
  // file cannot be read, the count stays 0 and the result is empty.
  std::ifstream("/proc/self/statm") >> totalPages >> residentPages;
  return UnlessZero(residentPages * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)));
}

std::optional<std::int64_t> DeviceMeters::HeapUsedBytes() {
  // With mimalloc in place, glibc's statistics would describe a heap that the program hardly uses.
  if (FindMimalloc() != nullptr) return {};
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks are mapped outside the arenas and counted only in hblkhd, so both parts are
  // needed.
  return UnlessZero(heap.uordblks + heap.hblkhd);
}

std::optional<std::int64_t> DeviceMeters::HeapReservedBytes() {
  if (const auto processInfo = FindMimalloc()) {
    std::size_t committed = 0;
    processInfo(nullptr, nullptr, nullptr, nullptr, nullptr, &committed, nullptr, nullptr);
    return UnlessZero(committed);
  }
  const struct mallinfo2 heap = mallinfo2();
  // Unlike uordblks, arena also includes free memory that the allocator holds on to.
  return UnlessZero(heap.arena + heap.hblkhd);
}

BatteryReading DeviceMeters::Battery() {
  // Stays negative if the charge is unknown, which leaves Level empty. A reading of 85 becomes
  // 0.85.
  int percent = -1;
  const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
  BatteryReading reading;
  // Other states, such as a machine without a battery, keep the default status Unknown.
  if (state == SDL_POWERSTATE_ON_BATTERY) reading.Status = BatteryStatus::Discharging;
  if (state == SDL_POWERSTATE_CHARGING) reading.Status = BatteryStatus::Charging;
  if (state == SDL_POWERSTATE_CHARGED) reading.Status = BatteryStatus::Full;
  if (percent >= 0) reading.Level = static_cast<float>(percent) / 100;
  return reading;
}

std::int64_t DeviceMeters::MillisecondsSinceLaunch() {
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - LaunchTime).count();
}

}  // namespace Engine
