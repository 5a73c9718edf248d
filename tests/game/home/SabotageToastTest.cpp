/*
 * Checks the comparison of two lists of flags, true for destroyed, that decides whether there is
 * new damage to announce.
 */
#include <gtest/gtest.h>

#include "game/home/restaurant/SabotageToast.h"

namespace Zemlo {
namespace {

TEST(SabotageToastTest, AnnouncesOnlyWhatWasIntactBefore) {
  struct Case {
    std::vector<bool> Before, Now;
    bool IsAnnounced;
  };
  // The lists may differ in length: from {} to {true} the added entry counts as new damage, while
  // {false, true} to {false} announces nothing.
  for (const auto& [before, now, isAnnounced] :
       {Case{{false, false}, {false, true}, true}, Case{{true}, {true, true}, true}, Case{{}, {true}, true},
        Case{{true, false}, {false, false}, false}, Case{{false, true}, {false}, false}, Case{{true}, {true}, false}}) {
    EXPECT_EQ(LocalNotificationSabotageElementModule::IsDestroyedSomething(before, now), isAnnounced);
  }
}

}  // namespace
}  // namespace Zemlo
