#pragma once

#include <string>

#include "engine/base/Console.h"

namespace Zemlo {

// What the game and the server log while a GameTest runs. An error that the test has not announced fails it at once.
class TestLog {
 public:
  static void Start();  // forgets everything from the previous test

  static void Add(const std::string& source, Engine::LogType type, const std::string& line);
  // Errors since the last call that were not expected, one a line.
  static std::string TakeUnexpectedErrors();
  // An announced error that has not come, or an empty string.
  static std::string FindMissingError();
  // The latest warnings, errors and refusals, one a line.
  static std::string Problems();
};

// Errors that contain this text are expected from now on in this test, and at least one must come.
void ExpectError(const std::string& text);
// The same, but none has to come.
void TolerateError(const std::string& text);

}  // namespace Zemlo
