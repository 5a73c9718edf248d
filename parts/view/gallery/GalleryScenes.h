#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "parts/view/autoaction/AutoActionSettings.h"

// What the gallery's page about scenes needs beside its template.

namespace Parts {

// Adds to the stack on its object, which holds a few at most.
class GalleryStack : public Component {
 protected:
  void Start() override { Add(_firstText); }

 private:
  friend struct GalleryStackType;
  void Add(const std::string& text);

  Ref<SceneObject> _template;
  std::string _firstText;
};

// Lets buttons press themselves while the page is there, unless the player switches that off.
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
