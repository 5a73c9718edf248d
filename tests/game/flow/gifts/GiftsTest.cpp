/*
 * Checks how gift changes in server messages become events, and how gifts and player messages
 * expire. Messages reach _handler through OnUpdate; it raises GiftsUpdatedEventData, which
 * _changes turns into text for Changes() to hand over and clear. The expiry cases add a
 * GiftsInventory and let frames move the clock.
 */
#include "game/flow/gifts/GiftsDataHandler.h"
#include "game/flow/gifts/GiftsDiff.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/model/player/PlayerMessages.h"
#include "tests/game/flow/EconomyFixture.h"

namespace Zemlo {
namespace {

class GiftsTest : public EconomyTest {
 protected:
  GiftsTest() { Core->EventsHub->Subscribe<GiftsUpdatedEventData>(&_changes); }

  void OnUpdate(Root& update) override { _handler.OnDataUpdate(update, *Live); }

  // Returns the updates since the last call, e.g. "+7 +9 -3 #42".
  std::string Changes() { return std::exchange(_changes.Text, {}); }

 private:
  struct Changed : Tracked, IEventListener<GiftsUpdatedEventData> {
    void OnEvent(GiftsUpdatedEventData& update) override {
      for (std::int64_t id : update.Diff.AddedGifts) Text += Format("+{0} ", id);
      for (std::int64_t id : update.Diff.RemovedGifts) Text += Format("-{0} ", id);
      Text += Format("#{0}", update.UpdateNumber);
    }
    std::string Text;
  } _changes;
  GiftsDataHandler _handler{Core->Logger, Core->EventsHub};
};

TEST_F(GiftsTest, ReportsAddedAndRemovedGiftsWithTheUpdateNumber) {
  Play(R"({"ts":1000,"player":{"id":1}})");
  EXPECT_EQ(Changes(), "");
  Play(R"({"gifts":{"7":{"ts":1},"9":{"ts":2}}})");
  EXPECT_EQ(Changes(), "+7 +9 #2");
  EXPECT_EQ(Live->UpdateNumber(), 2);
  EXPECT_NE(Logged().find("[GIFTS_DATA] Gifts have been updated, update number: 2, diff:\nadded:\n\tgiftId: 7\n"),
            std::string::npos);
  // Only the cnt of gift 7 changes. The diff tracks which gifts exist, so no event is raised, yet
  // the update number still moves on to 3.
  Play(R"({"gifts":{"7":{"cnt":5}}})");
  EXPECT_EQ(Changes(), "");
  Live->Gifts->RemoveKey(9);  // collected by the player
  // Gift 9 is already missing from the live model when the server deletes it, and must be reported
  // as removed all the same.
  Play(R"({"gifts":{"7":{"del":1},"9":{"del":1},"10":{"ts":3}}})");
  EXPECT_EQ(Changes(), "+10 -7 -9 #4");
}

TEST_F(GiftsTest, DiffsMergeAndReverse) {
  // Merge does not cancel opposites: gift 1 stays in both lists.
  const GiftsDiff both = GiftsDiff{{1}, {}}.Merge({{}, {1}});
  EXPECT_EQ(both.ToString(), "added:\n\tgiftId: 1\nremoved:\n\tgiftId: 1");
  EXPECT_EQ((GiftsDiff{{1, 2}, {}}.Reversed().ToString()), "added:\n\nremoved:\n\tgiftId: 1\n\tgiftId: 2");
  EXPECT_TRUE(GiftsDiff().IsEmpty());
}

TEST_F(GiftsTest, RemovesGiftsAndMessagesWhenTheyExpire) {
  GiftsInventory inventory(Provider, Core->EventsHub, {});
  EXPECT_EQ(inventory.GetVisibleGifts(0).size(), 0u);
  EXPECT_EQ(inventory.GetNewestGift(), nullptr);
  // Awards expire two seconds early on the client.
  Play(R"({"ts":1000,"gifts":{"1":{"ts":5,"layout":"Normal"},"2":{"ts":6,"expts":1012},"3":{"ts":7,"expts":1012},
           "4":{"ts":8,"expts":1032},"5":{"ts":9,"expts":900}},
           "player_messages":{"1":{"ts":5},"2":{"ts":6,"exp":1017}}})");
  // The order is newest first by ts. Gift 5 is left out because its expiry, 900, has passed; gift
  // 1 has no expiry and stays to the end.
  EXPECT_EQ(IdsOf(inventory.GetVisibleGifts(1000)), "4 3 2 1");
  const std::shared_ptr<Gift> kept = inventory.GetNewestGift();

  Counter<Gifts> gifts;
  Counter<PlayerMessages> messages;
  Frame(9);
  Frame();
  EXPECT_EQ(gifts.Take(), 0);
  // The clock reaches 1000 + 9 + 1 = 1010, two seconds before 1012. Gifts 2 and 3 go together and
  // raise one event, not two.
  Frame(1);
  EXPECT_EQ(IdsOf(inventory.GetVisibleGifts(1010)), "4 1");
  EXPECT_EQ(gifts.Take(), 1);
  EXPECT_EQ(messages.Take(), 0);
  // At 1015 message 2 expires, two seconds before 1017. The gift counter goes up as well, although
  // no gift has its expiry in this step.
  Frame(5);
  EXPECT_EQ(IdsOf(Live->PlayerMessages->GetMessages()), "1");
  EXPECT_EQ(messages.Take(), 1);
  EXPECT_EQ(gifts.Take(), 1);
  Frame(15);
  EXPECT_EQ(IdsOf(inventory.GetVisibleGifts(1030)), "1");
  EXPECT_EQ(kept->Timestamp, 0);  // a retained gift is cleared but still valid
}

TEST_F(GiftsTest, NothingExpiresUntilServerTimeIsKnown) {
  GiftsInventory inventory(Provider, Core->EventsHub, {});
  Play(R"({"gifts":{"1":{"ts":5,"expts":1012}}})");
  // With no ts received there is no server time to compare 1012 with, so even 100 seconds remove
  // nothing.
  Frame(100);
  EXPECT_EQ(IdsOf(inventory.GetVisibleGifts(1000)), "1");

  Play(R"({"ts":1000})");
  Live->Clear();
  Play(R"({"gifts":{"2":{"ts":5,"expts":1012}}})");
  EXPECT_EQ(IdsOf(inventory.GetVisibleGifts(1000)), "2") << "nor after a restart";
}

}  // namespace
}  // namespace Zemlo
