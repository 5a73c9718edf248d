#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "parts/view/autoaction/AutoActionSettings.h"

// Components for the gallery's scenes page.

namespace Parts {

// Adds lines to the layout group on this object, keeping only the last few.
class GalleryStack : public Component {
 protected:
  void Start() override { Add(_firstText); }

 private:
  friend struct GalleryStackType;
  void Add(const std::string& text);

  Ref<SceneObject> _template;
  std::string _firstText;
};

// Provides the auto action settings while the page is open.
class GalleryAutoActions : public Component, public IAutoActionSettings {
 public:
  bool AutoActionEnabled() override { return _isWanted; }
  bool AutoActionServerEnabled() override { return true; }
  bool AutoActionLocalDataEnabled() override { return _isWanted; }
  void SetAutoActionLocalDataEnabled(bool isEnabled) override;

 protected:
  void Awake() override;

 private:
  friend struct GalleryAutoActionsType;

  Ref<SceneObject> _screen;
  bool _isWanted = true;
};

}  // namespace Parts
