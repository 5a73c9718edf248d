#pragma once

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <string_view>

// Tests run in the project's folder, so they can look things up in the client's sources. This takes a moment.

// Calls `visit(place, line)` for each line, with a place such as "game/net/PlayerRequests.h:23", until it returns true.
template <class F>
void FindLine(const F& visit) {
  namespace fs = std::filesystem;
  for (const char* layer : {"game", "services", "parts", "minigames", "product", "platform", "framework"}) {
    if (!fs::is_directory(layer)) continue;
    for (const fs::path& path : fs::recursive_directory_iterator(layer)) {
      if (path.extension() != ".h" && path.extension() != ".cpp") continue;
      std::ifstream file(path);
      int number = 0;
      for (std::string line; std::getline(file, line);) {
        if (visit(path.string() + ":" + std::to_string(++number), line)) return;
      }
    }
  }
}

// Adds the place of the cause to each line that names a request or a data class:
//   server: game/net/PlayerRequests.h:23: logged/messages/markread: "msg_id" is missing or invalid
inline std::string WithPlaces(const std::string& errors) {
  static const std::regex request(R"((?:un)?logged/([\w/]+): )");
  static const std::regex dataClass(R"re((\w+) has no member ")re");
  std::string text;
  std::istringstream lines(errors);
  for (std::string error; std::getline(lines, error); text += error + "\n") {
    std::smatch match;
    std::regex cause;
    if (std::regex_search(error, match, request)) {
      cause = '"' + match.str(1) + '"';
    } else if (std::regex_search(error, match, dataClass)) {
      cause = "^TYPE.*\\b" + match.str(1) + ", ";
    } else {
      continue;
    }
    const auto start = static_cast<std::size_t>(match.position());
    FindLine([&](const std::string& place, const std::string& line) {
      if (!std::regex_search(line, cause)) return false;
      error.insert(start, place + ": ");
      return true;
    });
  }
  return text;
}

// True for the classes of all modules, also of those that the test program does not contain.
inline bool IsClassOfClient(std::string_view name) {
  static const std::set<std::string, std::less<>> classes = [] {
    constexpr std::string_view keyword = "class ";
    std::set<std::string, std::less<>> names;
    FindLine([&](const std::string&, const std::string& line) {
      if (line.starts_with(keyword)) {
        names.insert(line.substr(keyword.size(), line.find_first_of(" ;", keyword.size()) - keyword.size()));
      }
      return false;
    });
    return names;
  }();
  return classes.contains(name);
}
