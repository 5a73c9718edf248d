#include "engine/app/SystemLinks.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Console.h"

namespace Engine {
namespace {

SystemLinks::Opener& CurrentOpener() {
  static auto& opener = *new SystemLinks::Opener;
  return opener;
}

}  // namespace

bool SystemLinks::Open(const std::string& url) {
  std::string scheme = url.substr(0, url.find(':'));
  std::ranges::transform(scheme, scheme.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  if (scheme == url || (scheme != "http" && scheme != "https" && scheme != "mailto")) {
    Console::Write(LogType::Warning, "Unsupported link: " + url);
    return false;
  }
  if (CurrentOpener()) {
    CurrentOpener()(url);
  } else {
    Console::Write(LogType::Log, "No handler is available to open " + url);
  }
  return true;
}

void SystemLinks::SetOpener(Opener opener) {
  CurrentOpener() = std::move(opener);
}

}  // namespace Engine
