#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/catalogue/GraphicFiles.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"
#include "game/shell/contracts/PanelType.h"

namespace Zemlo {

// Fetches the files that most players need on their first days while the home screen is shown, one at a time. What is
// missing after a bad connection is fetched at a later visit.
class EarlyAssetsDownload : public Component {
 protected:
  void Start() override {
    if (auto* panels = FindService<IPanelsManager>()) {
      panels->PanelOpenedEvent().Subscribe(this, &EarlyAssetsDownload::OnPanelOpened);
    }
  }

 private:
  void OnPanelOpened(GamePanelBase& panel) {
    if (panel.Type() != PanelType::Main || (_download && _download->IsPending())) return;
    std::vector<std::uint64_t> files = GameServices::StaticData()->GraphicFiles->GetAll("pre");
    files.insert(files.begin(), SeasonsPitch());
    if (files == _complete) return;
    _download = FindService<AssetsLoader>()->DownloadInBackground(files);
    if (!_download->IsPending()) _complete = std::move(files);
  }

  // The first battle of a season needs it.
  static std::uint64_t SeasonsPitch() {
    const auto& running = Live().Season;
    const auto season = running ? GameServices::StaticData()->StaticSeasons->Get(running->No.Value()) : nullptr;
    return season && season->Background ? season->Background->BattleLocation : 0;
  }

  std::optional<Promise<>> _download;
  std::vector<std::uint64_t> _complete;  // files that are all on the device, so that no visit has to look for them
};

TYPE(EarlyAssetsDownload, Component) {}

}  // namespace Zemlo
