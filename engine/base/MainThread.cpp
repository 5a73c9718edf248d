/*
 * Keeps one thread's id in an atomic, so any thread can compare itself with it while Claim
 * replaces it.
 */
#include "engine/base/MainThread.h"

#include <atomic>
#include <thread>

namespace Engine {
namespace {
std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};
}

void MainThread::Claim() {
  mainThread = std::this_thread::get_id();
}
bool MainThread::IsCurrent() {
  return mainThread.load(std::memory_order_relaxed) == std::this_thread::get_id();
}

}  // namespace Engine
