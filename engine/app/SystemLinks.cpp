/*
 * Passes web and mail links to a replaceable handler, or to a fallback if no handler is set. Both
 * are shared std::function objects that start out empty and are tested before each call.
 */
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
SystemLinks::Opener& Fallback() {
  static auto& fallback = *new SystemLinks::Opener;
  return fallback;
}

}  // namespace

bool SystemLinks::Open(const std::string& url) {
  std::string scheme = url.substr(0, url.find(':'));
  // Schemes are case-insensitive, so "HTTPS" has to match "https". The unsigned char parameter
  // matters because tolower is undefined for negative values.
  std::ranges::transform(scheme, scheme.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  // Without a query or fragment, npos keeps the whole link.
  const std::string logged = url.substr(0, url.find_first_of("?#"));  // the query may hold a token
  if (scheme == url || (scheme != "http" && scheme != "https" && scheme != "mailto")) {
    Console::Write(LogType::Warning, "Unsupported link: " + logged);
    return false;
  }
  if (CurrentOpener()) {
    CurrentOpener()(url);
  } else {
    Console::Write(LogType::Log, "No handler is available to open " + logged);
    if (Fallback()) Fallback()(logged);
  }
  // The result says that the kind of link is supported, not that it was opened: it is also true
  // when there is no handler.
  return true;
}

bool SystemLinks::HasOpener() {
  return CurrentOpener() != nullptr;
}
void SystemLinks::Show(const std::string& url) {
  if (Fallback()) Fallback()(url);
}
// An empty function removes the handler, after which Open turns to the fallback.
void SystemLinks::SetOpener(Opener opener) {
  CurrentOpener() = std::move(opener);
}
void SystemLinks::SetFallback(Opener fallback) {
  Fallback() = std::move(fallback);
}

}  // namespace Engine
