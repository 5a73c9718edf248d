#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

class DeepLink {
 public:
  std::string Source;
  std::string Url;
  bool IsProcessed = false;

  void MarkProcessed() { IsProcessed = true; }
};

// Keeps the links that opened the app until the game has processed them.
class DeepLinksCollector : public ICustomService {
 public:
  using Links = std::vector<std::shared_ptr<DeepLink>>;

  void Add(const std::string& source, const std::string& url) {
    if (url.empty()) return;
    const auto link = _links.emplace_back(std::make_shared<DeepLink>(DeepLink{source, url}));
    OnDeepLinkReceived.Raise(*link);
  }

  // In order of arrival.
  Links GetWaitingLinks() const {
    Links waiting = _links;
    std::erase_if(waiting, [](const auto& link) { return link->IsProcessed; });
    return waiting;
  }
  std::size_t WaitingCount() const { return GetWaitingLinks().size(); }

  WeakEvent<DeepLink> OnDeepLinkReceived;

 private:
  Links _links;
};

}  // namespace Halvik
