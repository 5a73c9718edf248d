#pragma once

#include "game/battle/bonus_bar/BonusBarController.h"
#include "game/flow/Actions.h"

namespace Zemlo {

struct ICritBonusResultGameplayModel {
  virtual ~ICritBonusResultGameplayModel() = default;
  virtual const ICritBonusResultData* Data() const = 0;  // null before the first answer
};

// The bar of a critical hit. The server decides whether the tap won.
class CritBonusBarController : public BonusBarController {
 public:
  using Result = std::shared_ptr<const ICritBonusResultGameplayModel>;
  CritBonusBarController(BonusBarView& view, std::shared_ptr<const ICritBonusBarInitData> initData,
                         std::shared_ptr<const IBonusBarSettings> settings, Result result, Clock serverTime)
      : BonusBarController(view, initData, std::move(settings), std::move(serverTime)),
        _fields(std::move(initData)),
        _result(std::move(result)) {}

  // Creates the request for a tap, or returns null for the usual one.
  using CreateMessage = std::function<std::shared_ptr<LoggedMessage>(std::uint64_t nanoSeconds, float ratio)>;
  struct Callbacks {
    Done OnFinish;                                            // the result has been shown, or the request has failed
    std::function<void(std::int32_t requestId)> DelayAction;  // the request is about to be sent
    Settled OnRequestFinished;                                // the result is about to be shown
    BonusBarView::CustomBonusSetup CustomBonusViewSetup;
    CreateMessage CustomMessage;
  };
  void Setup(std::int64_t battleId, Callbacks callbacks);

  // What the won bar added to the crit. Call these after the answer.
  std::int64_t BonusAttackPoints() const;
  std::int64_t BonusXp() const;
  std::int32_t SuccessScore() const;

 protected:
  virtual void SetupBonuses(const BonusBarView::CustomBonusSetup& customBonusViewSetup);
  virtual std::shared_ptr<LoggedMessage> MakeMessage(std::uint64_t nanoSeconds, float ratio);
  virtual bool IsWin() const;
  void ShowResult(std::uint64_t nanoSeconds) override;

  std::vector<IFieldSetting> Fields() const { return _fields->FieldSettings(); }
  std::int64_t BattleId() const { return _battleId; }

 private:
  void OnAnswer(const RequestOutcome& outcome);
  const ICritBonusResultData* Data() const { return _result ? _result->Data() : nullptr; }

  const std::shared_ptr<const ICritBonusBarInitData> _fields;
  const Result _result;
  std::int64_t _battleId = 0;
  Callbacks _callbacks;
  bool _isAnswered = false;
};

// Shows every field instead of only the first.
class MultiFieldCritBonusBarController : public CritBonusBarController {
 public:
  using CritBonusBarController::CritBonusBarController;

 protected:
  void SetupBonuses(const BonusBarView::CustomBonusSetup& customBonusViewSetup) override;
};

}  // namespace Zemlo
