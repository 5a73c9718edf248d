/*
 * Gathers the link that launched the app and those that arrive while it runs. Awake registers the
 * collector as a scene service and routes platform links to Add, which other code can also call
 * directly. Processed links stay in the list and are only filtered out when the waiting ones are
 * requested.
 */
#include "services/platform/DeepLinksCollector.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "services/platform/IAppLinks.h"

namespace Halvik {

TYPE(DeepLinksCollector, Component) {}

void DeepLinksCollector::Awake() {
  Services::Core()->AddSceneService<DeepLinksCollector>(this);
  auto* links = FindService<IAppLinks>();
  if (links == nullptr) return;
  links->Activated.Subscribe(this, &DeepLinksCollector::AddPlatformLink);
  if (const std::string url = links->LaunchUrl(); !url.empty()) AddPlatformLink(url);
}

void DeepLinksCollector::Add(const std::string& source, const std::string& url) {
  const auto logger = LoggerFor("DEEP_LINKS");
  if (url.empty()) {
    logger->Info("empty url");
    return;
  }
  logger->Info(Format("adding (source: {0}) url: {1}", source, LinkForLog(url)));
  const auto link =
      std::make_shared<DeepLink>(DeepLink{source, url, Services::Core()->UnixTimeProvider->GetUnixTimeSeconds()});
  // Stored before the event is raised, so that a handler already finds the link in the list.
  _links.push_back(link);
  Services::Log()->Info(Format("added deep link (from {0}): {1}", source, LinkForLog(url)));
  OnDeepLinkReceived.Raise(*link);
}

DeepLinksCollector::Links DeepLinksCollector::GetWaitingLinks() const {
  Links waiting = _links;
  std::erase_if(waiting, [](const auto& link) { return link->IsProcessed; });
  return waiting;
}

}  // namespace Halvik
