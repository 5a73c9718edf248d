/*
 * Opens tooltips as children of the current panel. An opener spawns a copy of its template,
 * dropping its previous copy, and then passes content and position to the tooltip component on the
 * new one. The manager registers itself as a scene service, through which views reach the openers.
 */
#include "parts/view/tooltips/TooltipsManager.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Parts {

TYPE(TooltipOpener, Component) {}
// The template must carry the tooltip component that this opener fills, so each derived type
// registers the base's field with its own component type.
TYPE(TextTooltipOpener, TooltipOpener) {
  Field("_tooltipTemplate", &TooltipOpener::_tooltipTemplate).With<TextTooltip>();
}
TYPE(ItemsTooltipOpener, TooltipOpener) {
  Field("_tooltipTemplate", &TooltipOpener::_tooltipTemplate).With<ItemsTooltip>();
}
TYPE(TooltipsManager, Component) {
  Field("_textTooltipOpener", &TooltipsManager::_textTooltipOpener).Optional();
  Field("_itemsTooltipOpener", &TooltipsManager::_itemsTooltipOpener).Optional();
}

// Runs before each spawn and on destruction, so an opener holds at most one tooltip.
void TooltipOpener::Clear() {
  if (_spawnedInstance) ResourceManager::Destroy(*_spawnedInstance);
  _spawnedInstance = nullptr;
}

SceneObject* TooltipOpener::SpawnAtCurrentPanel() {
  auto* panels = FindService<IPanelsManager>();
  const GamePanelBase* panel = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  // Returns before Clear, so a previous tooltip is left alone when there is no panel to open a new
  // one on.
  if (panel == nullptr) return nullptr;
  Clear();
  SceneObject& tooltip = ResourceManager::Instantiate(*_tooltipTemplate, &panel->Host());
  _spawnedInstance = &tooltip;
  // Switched on explicitly, so the template itself may be inactive.
  tooltip.SetActive(true);
  return &tooltip;
}

void TextTooltipOpener::Open(Vector2 worldSpawnPosition, std::string_view translationTag,
                             const SceneObject* customAlignmentSource, TextArguments args) {
  // Without a current panel the request is dropped silently.
  if (const SceneObject* spawned = SpawnAtCurrentPanel()) {
    spawned->GetComponent<TextTooltip>()->ShowAtPosition(translationTag, worldSpawnPosition, customAlignmentSource,
                                                         args);
  }
}

void ItemsTooltipOpener::OpenTooltipAtCurrentPanel(Vector2 worldSpawnPosition, const ItemConfigs& itemConfigs,
                                                   const SceneObject* customAlignmentSource) {
  if (const SceneObject* spawned = SpawnAtCurrentPanel()) {
    spawned->GetComponent<ItemsTooltip>()->ShowAtPosition(itemConfigs, worldSpawnPosition, customAlignmentSource);
  }
}

void TooltipsManager::Awake() {
  // The core services are touched only after they have been initialized; otherwise the manager
  // stays unregistered.
  if (Services::Initialized()) Services::Core()->AddSceneService<TooltipsManager>(this);
}

}  // namespace Parts
