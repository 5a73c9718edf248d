/*
 * Gives tests a set of real core services over a temporary folder, with a clock and application
 * events that move only by hand. The members build on one another and end in the service locator,
 * whose log is collected line by line. Tests tick the locator, raise application events and
 * compare what Logged returns.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/TemporaryFolder.h"

namespace Halvik {

// An application controller that the test pauses and quits manually.
class HandDrivenApplication : public IApplicationController {
 public:
  void AddOnApplicationQuit(const WeakEventHandler<Empty>& handler) override { _quit.Subscribe(handler); }
  void AddOnApplicationPause(const WeakEventHandler<bool>& handler) override { _pause.Subscribe(handler); }
  void AddOnApplicationFocus(const WeakEventHandler<bool>& handler) override { _focus.Subscribe(handler); }
  void NotifyApplicationPaused(bool paused) override { _pause.Raise(paused); }
  void NotifyApplicationFocused(bool focused) override { _focus.Raise(focused); }
  // Only raises the event, so the test goes on running and can look at what its subscribers did.
  void Quit() { _quit.Raise(); }

 private:
  WeakEvent<> _quit;
  WeakEvent<bool> _pause;
  WeakEvent<bool> _focus;
};

// The core services, with a temporary data folder and a manually stepped clock.
class CoreTest : public testing::Test {
 protected:
  // The locator is complete by now, so lines logged during its creation are not collected.
  CoreTest() { Core->Logger->LogAdded.Subscribe(&_lines, &Lines::Add); }
  // Clears the global locator so that the next test does not meet these services.
  ~CoreTest() override { Services::SetServiceLocator(nullptr); }

  // Returns the lines logged since the last call, without timestamps, stack traces and background worker messages.
  std::string Logged() { return _lines.Take(); }

  // The order of the members matters: the storage needs the folder's path, and the locator takes
  // the storage, application and clock.
  TemporaryFolder Folder;
  std::shared_ptr<SteppedClock> Clock = std::make_shared<SteppedClock>(1'700'000'000);
  std::shared_ptr<HandDrivenApplication> Application = std::make_shared<HandDrivenApplication>();
  std::shared_ptr<IFileStorage> Storage = std::make_shared<FileStorage>(Folder.Path());
  std::shared_ptr<ServiceLocator> Core =
      ServiceLocator::Create({.FileStorage = Storage, .ApplicationController = Application, .Clock = Clock});

 private:
  // Log lines may come from several threads, so the text is touched only under the lock.
  struct Lines : Tracked {
    void Add(LogData& data) {
      std::string_view line = data.Message;
      // Cuts three leading fields, each ending in "] ": "[a] [b] [c] text" becomes "text". A
      // message must have all three.
      for (int field = 0; field < 3; ++field) line.remove_prefix(line.find("] ") + 2);
      if (line.starts_with("Stacktrace") || line.find("[BACKGROUND_WORKER]") != line.npos) return;
      if (line.find("[THREAD_POOL_MONITOR] starting") != line.npos) return;
      std::scoped_lock guard(Lock);
      Text += line;
    }
    std::string Take() {
      std::scoped_lock guard(Lock);
      return std::exchange(Text, {});
    }
    std::mutex Lock;
    std::string Text;
  } _lines;
};

}  // namespace Halvik
