/*
 * Checks that a near-miss name earns a hint of the form " (name?)", and that distant candidates
 * earn none.
 */
#include <gtest/gtest.h>

#include "engine/base/Suggest.h"

namespace Engine {
namespace {

TEST(SuggestTest, PrefersANameWithOtherPartsLeftOutOrAdded) {
  EXPECT_EQ(Suggest("_titel", {"_tab", "_title"}), " (_title?)");
  EXPECT_EQ(Suggest("_panelType", {"_tabIndex", "_type"}), " (_type?)");
  // Keeping the whole part "check" counts for more than "chat" needing fewer edits.
  EXPECT_EQ(Suggest("icons/check", {"icons/chat", "icons/sign_check"}), " (icons/sign_check?)");
  EXPECT_EQ(Suggest("_panelType", {"_tabIndex", "_icon"}), "");
  EXPECT_EQ(Suggest("_to", {"_tournamentOwner"}), "");
}

}  // namespace
}  // namespace Engine
