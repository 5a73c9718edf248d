#include "engine/base/Type.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/input/LinkOpener.h"
#include "framework/ui/panels/TabSwitchNotifier.h"

// Gallery components that display the events they receive.

namespace Halvik {

// Shows the last tab switch published on the hub, without referring to the tabs view.
class GalleryTabListener : public Component, public IEventListener<TabSwitchedDataSet> {
 public:
  void OnEvent(TabSwitchedDataSet& tab) override {
    Host().GetComponent<TextSetter>()->SetText(tab.PanelType.Name(), tab.TabIndex);
  }

 protected:
  void Awake() override {
    if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<TabSwitchedDataSet>(this);
  }
};
TYPE(GalleryTabListener, Component) {}

// Handles one URL inside the page.
class GalleryLink : public LinkHandler {
 public:
  bool CanHandle(const std::string& url) const override { return url == _url; }
  void Handle(const std::string&) override { _onOpened.Invoke(); }

 private:
  friend struct GalleryLinkType;

  std::string _url;
  Event<> _onOpened;
};
TYPE(GalleryLink, LinkHandler) {
  Field("_url", &GalleryLink::_url);
  Event("_onOpened", &GalleryLink::_onOpened);
}

}  // namespace Halvik
