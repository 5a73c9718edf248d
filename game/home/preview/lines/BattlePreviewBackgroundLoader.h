#pragma once

#include "game/home/battles/BattleCollectable.h"
#include "game/shell/widgets/BackgroundLoader.h"

namespace Zemlo {

// Loads the season's picture behind the battle.
class BattlePreviewBackgroundLoader : public BattleCollectable {
 protected:
  virtual std::uint64_t GetAssetId();  // 0 if there is none
  void Load();

  void OnEnable() override {
    BattleCollectable::OnEnable();
    Load();
  }
  void Setup(const BattlePtr&, bool) override {}

 private:
  friend struct BattlePreviewBackgroundLoaderType;

  Ref<BackgroundLoader> _loader;
};

}  // namespace Zemlo
