/*
 * Declares the openers that views call to show a tooltip, and the service that holds them. The
 * shared base spawns and removes the copy, while the derived opener fills it. Each opener tracks
 * only its own copy, so opening an items tooltip does not replace a text tooltip.
 */
#pragma once

#include <string_view>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "parts/view/tooltips/Tooltip.h"

namespace Parts {

// Opens one kind of tooltip over the current panel, replacing the previous one.
class TooltipOpener : public Component {
 protected:
  // Returns null if no panel is open.
  SceneObject* SpawnAtCurrentPanel();
  // The tooltip is a child of the panel, not of this object, so it would otherwise outlive its
  // opener.
  void OnDestroy() override { Clear(); }

 private:
  // The derived types register `_tooltipTemplate`, which is private here, so their registrations
  // need access to this class.
  friend struct TextTooltipOpenerType;
  friend struct ItemsTooltipOpenerType;
  void Clear();

  Ref<SceneObject> _tooltipTemplate;
  // Null before the first spawn and after Clear.
  Ref<SceneObject> _spawnedInstance;
};

class TextTooltipOpener : public TooltipOpener {
 public:
  template <class... T>
  void OpenTooltipAtCurrentPanel(Vector2 worldSpawnPosition, std::string_view translationTag,
                                 const SceneObject* customAlignmentSource = nullptr, const T&... args) {
    // The extra empty argument keeps the array from having zero length when no arguments are
    // given. It is not counted: two arguments make an array of three with a length of 2. The array
    // lives only until Open returns.
    const FormatArgument list[] = {FormatArgument(args)..., FormatArgument()};
    Open(worldSpawnPosition, translationTag, customAlignmentSource, {list, sizeof...(args)});
  }

 private:
  void Open(Vector2 worldSpawnPosition, std::string_view translationTag, const SceneObject* customAlignmentSource,
            TextArguments args);
};

class ItemsTooltipOpener : public TooltipOpener {
 public:
  void OpenTooltipAtCurrentPanel(Vector2 worldSpawnPosition, const ItemConfigs& itemConfigs,
                                 const SceneObject* customAlignmentSource = nullptr);
};

// Gives views access to the scene's tooltips:
//
//   FindService<TooltipsManager>()->TextTooltipOpener()->OpenTooltipAtCurrentPanel(
//       _trophy->Rect().WorldPosition(), "T_SEASON_TROPHY", _above.Get(), place);
class TooltipsManager : public Component, public ICustomService {
 public:
  // The method hides the type of the same name inside this class, hence the `Parts::` qualifier.
  // The result may be null, as the field is optional.
  Parts::TextTooltipOpener* TextTooltipOpener() const { return _textTooltipOpener.Get(); }
  Parts::ItemsTooltipOpener* ItemsTooltipOpener() const { return _itemsTooltipOpener.Get(); }

 protected:
  void Awake() override;

 private:
  friend struct TooltipsManagerType;

  Ref<Parts::TextTooltipOpener> _textTooltipOpener;
  Ref<Parts::ItemsTooltipOpener> _itemsTooltipOpener;
};

}  // namespace Parts
