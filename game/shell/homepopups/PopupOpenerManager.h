#pragma once

#include <vector>

#include "game/flow/EventData.h"
#include "game/shell/panels/HomePopup.h"

namespace Halvik {
class GamePanelBase;
}
namespace Parts {
class Gifts;
}

namespace Zemlo {

class LevelUpRewards;
class Season;

// Shows the popups that open by themselves over the home screen. It asks the openers in their order, one at a time, and
// starts again from the first after each popup and whenever new data may have a reason for one.
class PopupOpenerManager : public Component,
                           public IEventListener<TutorialStoppedEventData>,
                           public IEventListener<Gifts>,
                           public IEventListener<Season>,
                           public IEventListener<LevelUpRewards>,
                           public IEventListener<UpdateOffersEventData> {
 public:
  // True on the home screen until all openers have been asked and the last popup is closed.
  static bool IsOpeningPopups();

  void OnEvent(TutorialStoppedEventData&) override { StartOpening(); }
  void OnEvent(Gifts&) override { StartOpening(); }
  void OnEvent(Season&) override { StartOpening(); }
  void OnEvent(LevelUpRewards&) override { StartOpening(); }
  void OnEvent(UpdateOffersEventData&) override { StartOpening(); }

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PopupOpenerManagerType;

  // Does nothing while the home screen is hidden: it starts again when it is enabled.
  void StartOpening(int index = 0);
  Sequence OpenWhenPossible(int index);
  void Open(int index);
  void OnPopupOpened(bool isOpened);
  void OnPopupClosed();
  void OnPanelClosed(GamePanelBase& panel);

  static inline PopupOpenerManager* _enabled = nullptr;

  std::vector<Ref<HomePopupOpener>> _popupOpeners;
  std::vector<Ref<HomePopupOpener>> _additionalOpeners;  // asked after the others

  bool _active = false;        // an opener is being asked, or its popup is open
  int _index = 0;              // of the opener that was asked last
  bool _isAnswerLate = false;  // the opener did not answer at once
  bool _isRestartDue = false;  // there was new data while `_active` was set
  SequenceHandle _opening;
};

}  // namespace Zemlo
