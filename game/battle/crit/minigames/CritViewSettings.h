#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelType.h"
#include "game/shell/contracts/services/ICritTrainings.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class UserAvatar;

// An opponent on the pitch.
class CritMiniGameBattleHero : public Component {
 public:
  void Setup(const ICritTrainings::Fighter& fighter);

 private:
  friend struct CritMiniGameBattleHeroType;
  Ref<UserAvatar> _avatar;
  Ref<TextSetter> _name;
};

// One pitch layout: the opponents, and the area to be reached.
class CritViewSetting : public Component {
 public:
  bool Fits(std::int32_t trainingNo, std::int32_t viewNo) const;
  void SetupPlayers(std::vector<ICritTrainings::Fighter> fighters);
  void SetPaused(bool isPaused);
  void StopAnimations();

  const std::vector<Ref<SceneObject>>& Obstacles() const { return _obstacles; }
  SceneObject* WinArea() const { return _winArea.Get(); }

 private:
  friend struct CritViewSettingType;

  Ref<SceneObject> _winArea;
  std::vector<Ref<SceneObject>> _obstacles;
  std::int32_t _trainingNo = -1;  // with a `_viewNo` of -1: for every battle
  std::int32_t _viewNo = -1;
};

// Chooses the pitch layout of a mini-game.
class CritViewSettings : public Component {
 public:
  void Init(std::int64_t battleId, const Halvik::PanelType& panelType);
  std::vector<Ref<SceneObject>> GetObstacles() const;
  SceneObject* GetWinArea() const;  // null if the game cannot be won
  void SetPaused(bool isPaused);    // the opponents stand still
  void StopAnimations();

 private:
  friend struct CritViewSettingsType;

  std::vector<Ref<CritViewSetting>> _settings;
  Ref<CritViewSetting> _chosen;
  bool _isPaused = false;
};

}  // namespace Zemlo
