#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

class DeepLink {
 public:
  std::string Source;
  std::string Url;
  std::int64_t Timestamp = 0;  // Unix seconds
  bool IsProcessed = false;

  void MarkProcessed() { IsProcessed = true; }
};

// Keeps the links that opened the app until the game has processed them. Registers itself as a service.
class DeepLinksCollector : public Component, public ICustomService {
 public:
  using Links = std::vector<std::shared_ptr<DeepLink>>;

  void Add(const std::string& source, const std::string& url);

  Links GetWaitingLinks() const;  // in order of arrival
  std::size_t TotalCount() const { return _links.size(); }
  std::size_t ProcessedCount() const { return TotalCount() - WaitingCount(); }
  std::size_t WaitingCount() const { return GetWaitingLinks().size(); }

  WeakEvent<DeepLink> OnDeepLinkReceived;

 protected:
  void Awake() override;

 private:
  void AddPlatformLink(const std::string& url) { Add("platform", url); }

  Links _links;
};

}  // namespace Halvik
