#include "services/platform/support/HelpshiftBehaviour.h"

#include "engine/app/Application.h"
#include "engine/base/Values.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/DoNotDestroyOnLoad.h"
#include "services/platform/IHelpshift.h"

namespace Halvik {

bool HelpshiftBehaviour::Exists() {
  return SceneTree::Find<HelpshiftBehaviour>(true) != nullptr;
}

HelpshiftBehaviour& HelpshiftBehaviour::Create() {
  SceneObject& object = SceneObject::Create("HelpshiftBehaviour");
  object.AddComponent<DoNotDestroyOnLoad>();
  return object.AddComponent<HelpshiftBehaviour>();
}

void HelpshiftBehaviour::Awake() {
  Application::Quitting().Add(this, &HelpshiftBehaviour::OnApplicationQuit);
}

void HelpshiftBehaviour::didReceiveUnreadMessagesCount(const std::string& count) {
  _logger->Info("unread messages count: " + count);
  if (auto* desk = FindService<IHelpshift>()) ReadTextForm(count, desk->UnreadMessagesCount);
}

void HelpshiftBehaviour::helpshiftSessionEnded() {
  _logger->Info("session ended");
  if (auto* desk = FindService<IHelpshift>()) desk->Refresh();
}

void HelpshiftBehaviour::OnApplicationQuit() {
  if (auto* desk = FindService<IHelpshift>()) desk->OnApplicationQuit();
}

}  // namespace Halvik
