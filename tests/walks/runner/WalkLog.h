#pragma once

#include <filesystem>
#include <fstream>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "tests/support/ExpectedErrors.h"

namespace Walks {

// Everything that the devices and the server log during a walk. Thread-safe.
class WalkLog {
 public:
  explicit WalkLog(const std::filesystem::path& file) : _file(file) {}

  // Called with the source and the text of each line, on the thread that logs it.
  std::function<void(const std::string& source, const std::string& text)> OnAdd;

  void Note(const std::string& text);  // only for the file
  void Add(const std::string& source, const std::string& text, bool isError);

  // Errors that contain this text are expected from now on.
  void Announce(const std::string& text);
  // As above, but none has to come.
  void Tolerate(const std::string& text);
  void EndTolerance();
  // Throws if an error was logged without being announced.
  void CheckErrors();
  // Throws if an announced error has not been logged.
  void CheckAnnouncements();

  std::size_t Size();  // of everything logged, in bytes

  // Whether a line after the one that Take found last contains this text.
  bool Contains(const std::string& text);
  bool Take(const std::string& text);

 private:
  std::size_t Find(const std::string& text) const;

  std::mutex _lock;
  std::ofstream _file;
  std::vector<std::string> _lines;
  std::size_t _firstUntaken = 0;
  std::size_t _size = 0;
  ExpectedErrors _errors;
};

}  // namespace Walks
