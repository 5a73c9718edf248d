#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {
class RawImage;
}

namespace Wavecrest {

// Lists and shows the gallery pages: all full-screen templates whose names start with "Gallery".
class Gallery : public Component {
 public:
  // Throws if there is no such page.
  void Open(const std::string& page);
  // Returns to the list, or leaves the gallery if the list is already shown.
  void Back();
  Event<> Left;

 private:
  void Awake() override;
  void FillList();
  void ShowList();
  // Renders the list's thumbnails by running each page invisibly for a moment. Opening a page interrupts this.
  Sequence TakePictures();
  static void Close(Ref<SceneObject>& part);

  Ref<SceneObject> _list;
  Ref<SceneObject> _page;
  Ref<SceneObject> _back;

  std::vector<std::pair<std::string, Ref<RawImage>>> _pictures;  // by page name
  Ref<SceneObject> _studio;
  SequenceHandle _takingPictures;
};

}  // namespace Wavecrest
