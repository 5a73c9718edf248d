#pragma once

#include <cstdint>

#include "game/events/quests/model/PlayerQuests.h"
#include "game/events/quests/panels/QuestsPanelConfig.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/Season.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class GenericTimerBehaviour;
class MultiSwitch;
class ScrolledSlots;
}  // namespace Halvik

namespace Zemlo {

class QuestBanner;

// Opens the panel of a group. If the group has ended, the panel says that there are no quests.
void ShowQuests(std::uint64_t groupId, bool forNewbies);

// A quest group and its quests. It closes when the group ends.
class QuestsPanelBase : public RefreshedAfter<ConfiguredPanel<QuestsPanelConfig>, Season, Model::PlayerQuests> {
 public:
  void Close() override;
  void RequestRefreshedData() override { RequestQuests(); }

  // The server may end the group early, or begin its next run.
  void Refresh() override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

  virtual std::int64_t GetEndTimestamp(std::uint64_t groupId) const = 0;  // 0 if the group is not running

 private:
  friend struct QuestsPanelBaseType;

  void ForgetCompletedQuest() const;
  void RequestQuests();
  void Draw();

  Ref<ScrolledSlots> _questSlots;
  Ref<MultiSwitch> _loadingSwitch;
  Ref<MultiSwitch> _noQuestsSwitch;
  Ref<GenericTimerBehaviour> _timer;
  Ref<QuestBanner> _banner;

  std::int64_t _endTimestamp = 0;
  SequenceHandle _closing;
};

class QuestsSeasonPanel : public QuestsPanelBase {
 protected:
  std::int64_t GetEndTimestamp(std::uint64_t groupId) const override;
};

// A newcomers' group has a time of its own for each player.
class QuestsNewbiesPanel : public QuestsPanelBase {
 protected:
  std::int64_t GetEndTimestamp(std::uint64_t groupId) const override;
};

}  // namespace Zemlo
