/*
 * Gives asset tests temporary data and package folders, makers of small PNG and ZIP files, and
 * control over time. Tests write files, start work that may run on other threads, and then call
 * `Frame` or `FramesUntil` so that its results reach the main thread.
 */
#pragma once

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/draw/Picture.h"
#include "engine/template/Templates.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/util/Packer.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {

// The core services with a coroutine runner and an empty app package.
class AssetFilesTest : public SceneCoreTest {
 protected:
  using Entries = std::vector<Packer::Entry>;

  AssetFilesTest() {
    Engine::Application::Start({.DataFolder = Folder, .ContentFolder = Package});
    // Templates cached from the previous content folder must go, or lookups would still find them.
    // The destructor does the same before it leaves this package.
    Templates::Forget();
    Core->AddSceneService<ICoroutineRunner>(&Runner);
  }
  ~AssetFilesTest() override {
    Templates::Forget();
    Engine::Application::Start({.DataFolder = Folder});
  }

  static std::string Png(int width, int height = 1) { return Picture(width, height, {255, 0, 0, 255}).EncodePng(); }
  static std::string Zip(const Entries& entries) { return Packer::CreateZip(entries); }
  static void Write(const std::filesystem::path& file, std::string_view content) {
    std::filesystem::create_directories(file.parent_path());
    ReplaceFile(file, content, false);
  }

  void Frame(double seconds = 1.0 / 60) {
    // The clock moves first, so the core services and the frame loop both see the new time.
    Clock->Step(seconds);
    Core->Tick();
    FrameLoop::Step(seconds);
  }
  // Runs frames in which no time passes, until the condition holds.
  template <class F>
  [[nodiscard]] bool FramesUntil(F condition) {
    // The limit is 120 seconds of real time, as the game clock stands still here.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      Frame(0);
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
  }

  static int CountOf(std::string_view part, std::string_view text) {
    int count = 0;
    // The search resumes one character further, so overlapping matches count: "aa" occurs twice in
    // "aaa".
    for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++count;
    return count;
  }

  TemporaryFolder Package;
  CoroutineRunner& Runner = SceneObject::Create("runner").AddComponent<CoroutineRunner>();
  AssetBundleUnloadHelper& Helper = SceneObject::Create("assets").AddComponent<AssetBundleUnloadHelper>();
};

}  // namespace Halvik
