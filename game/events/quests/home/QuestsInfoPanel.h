/*
 * Declares the popup that introduces a quest group, with its config and the loaders that turn the
 * group's popup asset into content.
 */
#pragma once

#include <cstdint>

#include "framework/assets/views/ObjectLoader.h"
#include "game/events/quests/model/StaticQuests.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/widgets/MultiObjectLoader.h"

namespace Halvik {
// Ref members need no full definition here; the source file includes the headers.
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Carries the id rather than the group, so the panel looks the group up when it is set up.
struct QuestsInfoPanelConfig : HomePopupConfig {
  QuestsInfoPanelConfig(std::uint64_t groupId, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), GroupId(groupId) {}

  std::uint64_t GroupId;
};

// On the template that introduces a quest group.
class QuestsInfoBundle : public Component {
 public:
  // Starts the countdown if the template has a timer and the group is running.
  void Setup(const StaticQuestsGroup& group);

 private:
  friend struct QuestsInfoBundleType;

  Ref<GenericTimerBehaviour> _timer;
};

// Loads the group's template, then hands the group to the QuestsInfoBundle on it.
class QuestsInfoBackgroundBundleLoader : public BundleLoader<const StaticQuestsGroup, QuestsInfoBundle> {
 protected:
  std::uint64_t GetFileId(const StaticQuestsGroup& group) const override { return group.PopupAssetId; }
  // The group is dereferenced without a check, so a null one must not be loaded.
  void SetupBundle(const std::shared_ptr<const StaticQuestsGroup>& group, QuestsInfoBundle& info) override {
    info.Setup(*group);
  }
};

// Shows what introduces a quest group: a picture or a template.
class QuestsInfoPanelLoader : public MultiObjectLoader<const StaticQuestsGroup, QuestsInfoBundle> {
 protected:
  // The same asset id as in the bundle loader above, so a group has one asset whichever form it
  // takes.
  std::uint64_t GetFileId(const StaticQuestsGroup& group) const override { return group.PopupAssetId; }
};

// Introduces a new quest group on the home screen.
class QuestsInfoPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void ShowQuests();

 private:
  friend struct QuestsInfoPanelType;

  Ref<TextSetter> _title;
  Ref<QuestsInfoPanelLoader> _panelLoader;
  // Kept from the config for ShowQuests; 0 until Setup has received a QuestsInfoPanelConfig.
  std::uint64_t _groupId = 0;
};

}  // namespace Zemlo
