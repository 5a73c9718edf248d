/*
 * Gives a test a folder for files that vanish with it, and another for pictures that stay after
 * the run.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

// A unique temporary folder, deleted on destruction.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    // `mkdtemp` overwrites the six X in place, so it needs a writable string rather than a
    // literal.
    std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
    _path = mkdtemp(name.data());
  }
  ~TemporaryFolder() { std::filesystem::remove_all(_path); }
  // A copy would delete the same folder a second time, while the other owner may still use it.
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  std::string operator/(std::string_view name) const { return _path + "/" + std::string(name); }
  const std::string& Path() const { return _path; }
  operator std::filesystem::path() const { return _path; }

 private:
  std::string _path;
};

// Returns <build folder>/pictures/<name>, where tests save screenshots for manual review.
inline std::filesystem::path PicturesFolder(std::string_view name) {
  // The link leads to the running program, and two steps up is the build folder: `build/tests/all`
  // gives `build`.
  const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
  const auto folder = build / "pictures" / name;
  std::filesystem::create_directories(folder);
  return folder;
}
