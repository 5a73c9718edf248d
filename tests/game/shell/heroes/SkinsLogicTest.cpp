/*
 * Checks which skin and frame a player is shown with when several records mention them, and how
 * static skins are divided into starting skins and starting frames. The first test feeds a server
 * message to the model and asks SkinsLogic; the second hands lines to StaticSkins directly.
 */
#include "game/config/items/StaticSkins.h"
#include "game/shell/heroes/SkinsLogic.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct SkinsLogicTest : ModelTest {};

TEST_F(SkinsLogicTest, TheFirstRecordOfAPlayerDecides) {
  Set("skin_default,1001");
  Set("skin_bot,1003");
  Receive(R"({"player":{"id":2,"skin":1011,"frame":1101},
              "pinfo":{"2":{"skin":1},"7":{"skin":1012},"8":{"skin":0}},
              "battle_log":{"11":{"typ":"battle","fighters":{"0":[{"id":8,"tm":1,"skin":1013,"frame":1102},
                                                                  {"id":-4,"tm":2,"skin":1013}]}}},
              "guilds":{"5":{"members":{"9":{"skin":1014}}}}})");
  // Player 2 keeps 1011 although pinfo says 1. Player 8 has skin 0 in pinfo, which ends the
  // search: the result is the default 1001 and no frame, not 1013 and 1102 from the battle. The
  // negative id gets the bot skin.
  struct {
    std::int64_t Player;
    std::uint64_t Skin, Frame;
  } cases[] = {{2, 1011, 1101}, {7, 1012, 0}, {8, 1001, 0}, {-4, 1003, 0}, {9, 1014, 0}, {77, 1001, 0}};
  for (const auto& [player, skin, frame] : cases) {
    EXPECT_EQ(SkinsLogic::GetSkinId(player), skin) << player;
    EXPECT_EQ(SkinsLogic::GetFrameId(player), frame) << player;
  }
}

TEST_F(SkinsLogicTest, StartingSkinsAreNotFrames) {
  auto& skins = Data->Get<StaticSkins>();
  // The starting flag counts both as the text "true" and as the number 1.
  for (const std::string_view line :
       {R"(1,{"i":201,"is":"true"})", R"(2,{"i":202,"is":1,"frame":1})", R"(3,{"i":203})"}) {
    skins.ProcessLine(line);
  }
  ASSERT_EQ(skins.GetStartingSkins().size(), 1u);
  EXPECT_EQ(skins.GetStartingSkins()[0]->AssetId, 201u);
  ASSERT_EQ(skins.GetStartingFrames().size(), 1u);
  EXPECT_EQ(skins.GetStartingFrames()[0]->Key, 2u);
  // The unknown key 9 is left out of the result instead of adding a null.
  EXPECT_EQ(skins.GetSkins({3, 9, 1}).size(), 2u);
  EXPECT_EQ(SkinsLogic::Find(3)->AssetId, 203u);
  EXPECT_EQ(SkinsLogic::Find(9), nullptr);
}

}  // namespace
}  // namespace Zemlo
