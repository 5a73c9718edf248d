#pragma once

#include "game/tutorial/initial/InitialTutorial_WV.h"
#include "game/tutorial/training/ITrainingCrits.h"

namespace Zemlo {

// The first-start tutorial for players who join a guild first. If the server's settings want it, rolls of its training
// battles lead to minigames.
class ZeroraZuduvezEzavediz : public InitialTutorial_WV, public ITrainingCrits {
 public:
  ZeroraZuduvezEzavediz();

  std::int32_t Version() const override { return _version; }

  // The panel that a roll leads to, if any.
  Halvik::PanelType GetAttackPanel(std::int64_t battleNo, std::int32_t rollNo) const;
  bool HasPlayerBall(std::int64_t battleNo, std::int32_t rollNo) const override;
  std::int32_t GetCritViewNo(std::int64_t battleNo, std::int32_t rollNo,
                             const Halvik::PanelType& critView) const override;

 protected:
  std::unique_ptr<InitialTutorial_Steps> CreateSteps() const override;
  std::shared_ptr<TrainingsDataInitializer> CreateTrainingsDataInitializer(std::int32_t battleNo,
                                                                           std::int32_t rollNo) const override;

 private:
  const std::int32_t _version;  // also decides about the minigames, because the server scripts the rolls by it
};

}  // namespace Zemlo
