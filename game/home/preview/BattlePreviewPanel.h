#pragma once

#include <memory>
#include <vector>

#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/home/preview/BattleLocationPreviewLoader.h"
#include "game/home/preview/lines/BattleChampionAndTankInfo.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

class BattlePreviewHeader;

// Shows a battle with its lines, from which the player enters one. A battle of two other guilds is observed: the server
// sends its changes while the panel is open.
class BattlePreviewPanel
    : public ListeningTo<ConfiguredPanel<BattlePreviewPanelConfig>, BattleLog, BattleActionEventData> {
 public:
  std::int64_t BattleId() const { return _battle; }
  bool IsLoading() const { return _isLoading; }
  virtual bool ShowCap() const { return true; }
  // Ends the loading state when the battle and the location are there. Returns true if nothing is loading any more.
  virtual bool OnElementLoaded();

  void OnEvent(BattleLog& battles) override;
  void OnEvent(BattleActionEventData& event) override;
  bool ShouldPlayMusic() const override;
  void RequestRefreshedData() override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  friend struct BattlePreviewPanelType;

  bool IsBattleLoaded() const;
  void Refresh();
  void RefreshLines(const std::shared_ptr<Battle>& battle);
  void RefreshInfo(const std::shared_ptr<Battle>& battle);
  void LoadLocation();
  void SetupLocation(BattleLocationPreview& location);
  void RequestBattle();
  void OnBattleLoaded(std::int64_t battleId);
  void OnBattleRefused(std::int64_t battleId);
  void StopObserving();
  void SetLoading(bool isLoading);
  void MoveInfo(SceneObject& parent);

  Ref<BattleIdProperty> _battleId;
  Ref<BattleLocationPreviewLoader> _loader;
  Ref<BattlePreviewHeader> _header;
  Ref<MultiSwitch> _isPreviewSwitch;
  Ref<BattleChampionAndTankInfo> _info;
  Ref<SceneObject> _championAndTankContainer;  // holds `_info` while there is no location
  Ref<MultiSwitch> _loading;

  std::int64_t _battle = 0;
  bool _isWatched = false;  // the player does not take part in the battle
  bool _isLoading = false;
  bool _keepsPlace = false;  // the list stays where the player has left it
  Ref<BattleLocationPreview> _battleLocationPreview;
  std::uint64_t _battleLocationPreviewId = 0;
  std::vector<std::shared_ptr<const BattleData>> _dataUpdates;  // since the lines were refreshed
};

}  // namespace Zemlo
