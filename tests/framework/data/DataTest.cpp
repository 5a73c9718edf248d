/*
 * Merges JSON messages into a live tree of data objects and checks what changes, what stays and
 * what is reported. The TYPE blocks tie JSON keys to fields. Merge parses a message into a
 * temporary Sample and updates Live from it, and Text writes Live back as JSON, so a test can
 * compare the whole state at once. Objects that a message addresses again are updated in place
 * unless their map is replaced, which the tests check by comparing pointers. Errors collects
 * console messages other than plain logs, so that rejected parts can be counted.
 */
#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "framework/data/Array.h"
#include "framework/data/BoolConverter.h"
#include "framework/data/Json.h"
#include "framework/data/MapFromArray.h"
#include "framework/data/Root.h"
#include "tests/support/CountAllocations.h"

namespace Halvik {
namespace {

class Member : public Bridge {
 public:
  Primitive<std::string> Name;
  Primitive<std::int32_t> Level;
  bool IsMaster = false;
  std::int64_t Id = 0;

  // Takes the key under which the map holds this object, since the object's own JSON doesn't
  // repeat it: the entry "7" gets Id 7.
  void SetKey(std::int64_t key) { Id = key; }
  // Lets a test run code, or throw, in the middle of an update.
  std::function<void()> WhenUpdated;

 private:
  void OnUpdate() override {
    if (WhenUpdated) WhenUpdated();
  }
};

class Members : public Map<std::int64_t, Member> {};

class Guild : public Bridge {
 public:
  Primitive<std::string> Name;
  std::optional<std::string> Motto;
  // The type needs its namespace because the field has the same name and would hide it inside the
  // class.
  std::shared_ptr<Halvik::Members> Members;
  std::shared_ptr<Array<std::int32_t>> Scores;
};

class Fighter : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Score;
};

// Arrives as a JSON array but is looked up by key, so the key has to come from the element itself.
// An element must therefore carry its id to be matched with the one already held.
class Fighters : public MapFromArray<std::int64_t, Fighter> {
  std::int64_t GetKey(const Fighter& fighter) const override { return fighter.Id.Value(); }
};

class Step : public Bridge {
 public:
  std::int32_t Multiplier = 0;
  std::int32_t Energy = 0;
};

class Countdown : public Bridge {
 public:
  std::int32_t Left = 0;
  bool IsRunning = false;
};

class Sample : public Data::Root {
 public:
  // Keeps the value from before the last change too, so 10 followed by 15 leaves 10 in Previous.
  PrimitiveBuffered<std::int64_t> Gems;
  std::shared_ptr<Halvik::Guild> Guild;
  std::shared_ptr<Map<std::string, Halvik::Guild>> Guilds;
  std::shared_ptr<Halvik::Fighters> Fighters;
  std::shared_ptr<Array<Member>> Friends;
  std::shared_ptr<Array<Step>> Steps;
  std::shared_ptr<Halvik::Countdown> Countdown;
  std::shared_ptr<Map<std::uint64_t, std::uint64_t>> Items;
};

TYPE(Member, Bridge) {
  Member("name", &Halvik::Member::Name);
  Member("lvl", &Halvik::Member::Level);
  // The converter lets a message send 1 where the field holds a bool.
  Member("gm", &Halvik::Member::IsMaster).Read<BoolConverter>();
}
TYPE(Guild, Bridge) {
  Member("name", &Guild::Name);
  Member("motto", &Guild::Motto);
  Member("members", &Guild::Members);
  Member("scores", &Guild::Scores);
}
TYPE(Fighter, Bridge) {
  Member("id", &Fighter::Id);
  Member("sc", &Fighter::Score);
}
TYPE(Step, Bridge) {
  // The record is a JSON array without keys, so the order of the lines below is the format: [3,20]
  // is multiplier 3 and energy 20. Swapping them would swap the values.
  ByPosition();
  Member("multiplier", &Step::Multiplier);
  Member("energy", &Step::Energy);
}
TYPE(Countdown, Bridge) {
  Member("left", &Countdown::Left);
  Member("on", &Countdown::IsRunning);
}
TYPE(Sample, Data::Root) {
  Member("gems", &Sample::Gems);
  Member("guild", &Sample::Guild);
  Member("guilds", &Sample::Guilds);
  Member("fighters", &Sample::Fighters);
  Member("friends", &Sample::Friends);
  Member("steps", &Sample::Steps);
  Member("countdown", &Sample::Countdown);
  Member("items", &Sample::Items);
}

class Wheel : public Bridge {
 public:
  Primitive<std::int32_t> Spins;
};
TYPE(Wheel, Bridge) {
  Member("spins", &Wheel::Spins);
}
// Adds the key "wheel" to the root without a field in Sample. The object is reached by its type,
// through Get<Wheel>.
const Data::RootMember<Wheel> wheelMember("wheel");

struct DataObjects : testing::Test {
  Sample Live;

  DataObjects() {
    Console::SetTerminalLevel(LogType::Exception);
    Console::SetListeners(
        [this](const ConsoleMessage& message) {
          if (message.Type != LogType::Log) Errors.push_back(message.Text);
        },
        {});
  }
  // The listener captured this fixture, so it has to be removed before the fixture's memory goes
  // away.
  ~DataObjects() override { Console::SetListeners({}, {}); }

  // Returns false if parsing gives no message or if the update reports no change, so false alone
  // doesn't mean an error. Tests that care look at Errors too.
  bool Merge(std::string_view json) {
    auto message = Json::Deserialize<Sample>(json);
    return message && Live.Update(*message);
  }
  std::string Text() const { return Json::Serialize(Live); }

  std::vector<std::string> Errors;
};

TEST_F(DataObjects, MergesSentMembersAndKeepsTheRest) {
  Merge(R"({"gems":10,"guild":{"name":"Lions","members":{"7":{"name":"Ann","lvl":3},"8":{"name":"Bob","gm":1}}}})");
  auto guild = Live.Guild;
  auto ann = guild->Members->Get(7);
  EXPECT_EQ(ann->Id, 7);
  EXPECT_TRUE(guild->Members->Get(8)->IsMaster);

  // Member 7 sends just its level and keeps its name, 9 is new, and "del" removes 8.
  EXPECT_TRUE(Merge(R"({"gems":15,"guild":{"members":{"7":{"lvl":4},"9":{"name":"Cid"},"8":{"del":1}}}})"));
  EXPECT_EQ(Live.Gems.Value(), 15);
  EXPECT_EQ(Live.Gems.Previous(), 10);
  EXPECT_EQ(Live.Guild, guild);
  EXPECT_EQ(guild->Members->Get(7), ann);
  EXPECT_EQ(ann->Level.Value(), 4);
  // A Primitive that was never sent is left out, as the level of 9 is, while a plain bool is
  // written even when it is false.
  EXPECT_EQ(Text(), R"({"gems":15,"guild":{"name":"Lions","members":)"
                    R"({"7":{"name":"Ann","lvl":4,"gm":false},"9":{"name":"Cid","gm":false}}}})");
  EXPECT_FALSE(Merge("{}"));
  // The empty message is counted as well, although it changed nothing.
  EXPECT_EQ(Live.UpdateNumber(), 3);
  EXPECT_EQ(Errors.size(), 0u);
}

TEST_F(DataObjects, LimitsReceivedNumbersSoThatTheyCanBeAdded) {
  Merge(R"({"gems":9223372036854775807,"fighters":[{"id":1,"sc":-9223372036854775808}]})");
  // Both ends are limited to the same distance from zero, so the lowest 64-bit number comes out as
  // -LargestNumber.
  EXPECT_EQ(Live.Gems.Value(), LargestNumber);
  EXPECT_EQ(Live.Fighters->Get(1)->Score.Value(), -LargestNumber);
}

TEST_F(DataObjects, AppliesTheValidPartsOfADamagedMessage) {
  const std::string before = R"({"gems":10,"guild":{"name":"Lions","scores":[1,2]},"items":{"1":5}})";
  struct Case {
    std::string_view Json, After;
    std::size_t ErrorLines;
  };
  // A part that can't be read is logged and skipped while its neighbours are applied: in [3,"x",5]
  // the second score keeps its old 2. An empty list where an object belongs, or the reverse,
  // counts as empty and is no error. A null leaves the member as it was. In the second case the
  // number is too large for 64 bits and "x" is no numeric key, which makes two errors.
  const Case cases[] = {
      {R"({"gems":{"a":1},"guild":{"name":"Tigers"}})",
       R"({"gems":10,"guild":{"name":"Tigers","scores":[1,2]},"items":{"1":5}})", 1},
      {R"({"gems":99999999999999999999,"items":{"x":1,"2":6}})",
       R"({"gems":10,"guild":{"name":"Lions","scores":[1,2]},"items":{"1":5,"2":6}})", 2},
      {R"({"guild":{"scores":{},"members":[]},"items":[]})",
       R"({"gems":10,"guild":{"name":"Lions","members":{},"scores":[1,2]},"items":{"1":5}})", 0},
      {R"({"guild":7,"gems":11})", R"({"gems":11,"guild":{"name":"Lions","scores":[1,2]},"items":{"1":5}})", 1},
      {R"({"gems":null,"guild":{"name":null}})", before, 0},
      {R"({"guild":{"scores":[3,"x",5]}})", R"({"gems":10,"guild":{"name":"Lions","scores":[3,2,5]},"items":{"1":5}})",
       1},
  };
  for (const Case& c : cases) {
    Live.Clear();
    // New guild and items objects keep one case from seeing what the case before it left behind.
    Live.Guild.reset();
    Live.Items.reset();
    Merge(before);
    // Drops messages from the setup, so the count below belongs to the damaged message.
    Errors.clear();
    Merge(c.Json);
    EXPECT_EQ(Text(), c.After) << c.Json;
    EXPECT_EQ(Errors.size(), c.ErrorLines) << c.Json;
  }
}

TEST_F(DataObjects, InvalidValuesNeverOverwriteLiveData) {
  const std::string held = R"({"gems":1234,"guild":{"motto":"Roar","scores":[1,2,3]},)"
                           R"("friends":[{"name":"Ann","gm":true}],"steps":[[3,20]],"countdown":{"left":5,"on":true}})";
  // Each message holds one fault, either a wrong kind of value or a text that breaks off. In the
  // first, 12 could be the beginning of a longer number such as the 1234 already held, so it must
  // not be stored.
  const std::string_view messages[] = {
      R"({"gems":12)",
      R"({"guild":{"motto":[]}})",
      R"({"guild":{"scores":[1,2)",
      R"({"guild":{"scores":[1,{},3]}})",
      R"({"friends":[7]})",
      R"({"steps":[[3,"x"]]})",
      R"({"steps":[[{"a":1},20]]})",
      R"({"countdown":7})",
      R"({"countdown":{"left":"x","on":true}})",
      R"({"countdown":{"left":5,)",
  };
  Merge(held);
  ASSERT_EQ(Text(), held);
  for (std::string_view message : messages) {
    Errors.clear();
    Merge(message);
    EXPECT_EQ(Text(), held) << message;
    EXPECT_EQ(Errors.size(), 1u) << message;
    Merge(held);
  }
}

TEST_F(DataObjects, LogsParseErrorsWithTheirPath) {
  // The empty object is an error here because a single number is expected, unlike for a list or a
  // map.
  Merge(R"({"guild":{"members":{"7":{"lvl":{}}}},"countdown":7})");
  ASSERT_EQ(Errors.size(), 2u);
  EXPECT_PRED_FORMAT2(testing::IsSubstring,
                      "[JSON_BRIDGE] error reading json path: guild.members.7.lvl type: "
                      "Primitive<Int32, void> message: expected a number, got an object",
                      Errors[0]);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "[JSON] error parsing jason", Errors[1]);
}

TEST_F(DataObjects, MergingExistingMembersDoesNotAllocate) {
  if (!CanCountAllocations()) GTEST_SKIP() << "needs the address sanitizer";
  // The name and the undeclared key are long so that they don't fit into the buffer inside a
  // string, where copying them would cost no allocation anyway.
  const std::string json = R"({"gems":1,"guild":{"name":"The lions of the northern coast","scores":[1,2],)"
                           R"("members":{"7":{"lvl":3,"gm":1}},"skin":{"of":"an undeclared key, and a long one"}},)"
                           R"("fighters":[{"id":4,"sc":1}],"items":{"1":5}})";
  // Creates the objects first. The measured update then finds a place for each value and has
  // nothing to build.
  Merge(json);
  std::shared_ptr<Sample> message;
  // Parsing does allocate, which also shows that the counter works.
  EXPECT_GT(CountAllocations([&] { message = Json::Deserialize<Sample>(json); }), 0);
  EXPECT_EQ(CountAllocations([&] { Live.Update(*message); }), 0);
}

struct UpdateRecorder : Tracked {
  explicit UpdateRecorder(std::string& received, std::string name) : Received(received), Name(std::move(name)) {}
  void On() { Received += Name + " "; }
  // Stands in the way of the other listeners, to show that they are still called.
  void Fail() { throw std::runtime_error("listener failed"); }
  std::string& Received;
  std::string Name;
};

TEST_F(DataObjects, NotifiesMembersBeforeOwnersAndRecordsChangedRootMembers) {
  Merge(R"({"gems":1,"guild":{"name":"Lions","members":{"7":{"lvl":3}}}})");
  std::string received;
  UpdateRecorder root(received, "root"), guild(received, "guild"), member(received, "member"), gems(received, "gems");
  Live.AfterUpdateEvent().Subscribe(&root, &UpdateRecorder::On);
  Live.Guild->AfterUpdateEvent().Subscribe(&guild, &UpdateRecorder::Fail);
  Live.Guild->Members->Get(7)->AfterUpdateEvent().Subscribe(&member, &UpdateRecorder::On);
  Live.Gems.AfterUpdateEvent().Subscribe(&gems, &UpdateRecorder::On);
  Live.Guild->Members->Get(7)->WhenUpdated = [] { throw std::runtime_error("broken hook"); };

  // The keys come in a different order than the fields are declared, and gems repeats its old
  // value. The listeners run in declaration order nevertheless, gems is still notified, and the
  // member comes before the root that contains it. The guild's listener throws, so it leaves no
  // trace in the text.
  Merge(R"({"guild":{"members":{"7":{"lvl":4}}},"gems":1,"items":{"1":1}})");
  EXPECT_EQ(received, "gems member root ");
  EXPECT_EQ(Errors.size(), 2u);  // the hook and the listener that failed
  ASSERT_EQ(Live.GetLastUpdated().size(), 3u);
  EXPECT_EQ(Live.GetLastUpdated()[0].Member->Name, "gems");
  EXPECT_EQ(Live.GetLastUpdated()[1].Data, Live.Guild);
  EXPECT_EQ(Live.GetLastUpdated()[2].Data, Live.Items);
  EXPECT_EQ(Live.Guild->UpdateNumber(), 2);
  // One message carried the items, yet the number is 2, so it is not a count of the messages that
  // contained the object.
  EXPECT_EQ(Live.Items->UpdateNumber(), 2);
}

TEST_F(DataObjects, FeaturesAddMembersToTheRoot) {
  EXPECT_EQ(Live.Get<Wheel>(), nullptr);
  Merge(R"({"wheel":{"spins":3}})");
  auto wheel = Live.Get<Wheel>();
  Merge(R"({"wheel":{"spins":4},"gems":1})");
  EXPECT_EQ(wheel->Spins.Value(), 4);
  // The declared members come first, so the wheel follows gems here although it led the message.
  EXPECT_EQ(Live.GetLastUpdated()[1].Data, wheel);
  EXPECT_EQ(Text(), R"({"gems":1,"wheel":{"spins":4}})");
}

TEST_F(DataObjects, KeepsUndeclaredKeysAsExtensionData) {
  Merge(R"({"guild":{"name":"Lions","skin":12,"empty":[],"bad":"x"}})");
  EXPECT_EQ(Live.Guild->GetExtensionData<std::uint64_t>("skin"), 12u);
  EXPECT_EQ(Live.Guild->GetExtensionData<std::int32_t>("empty"), 0);
  EXPECT_EQ(Live.Guild->GetExtensionData<std::int32_t>("none"), 0);
  // Undeclared values are converted when they are asked for. The text under "bad" is no error
  // until the line below reads it as a number.
  EXPECT_EQ(Errors.size(), 0u);
  EXPECT_EQ(Live.Guild->GetExtensionData<std::int32_t>("bad"), 0);
  EXPECT_EQ(Errors.size(), 1u);

  // A change under an undeclared key is stored but not reported as a change.
  EXPECT_FALSE(Merge(R"({"guild":{"skin":13}})"));
  EXPECT_EQ(Live.Guild->GetExtensionData<std::uint64_t>("skin"), 13u);
  Live.Guild->SetExtensionData("skin", std::vector<int>{1, 2});
  EXPECT_EQ(Json::Serialize(*Live.Guild), R"({"name":"Lions","skin":[1,2],"empty":[],"bad":"x"})");
  EXPECT_EQ(Json::Clone(*Live.Guild)->GetExtensionData<std::vector<int>>("skin"), (std::vector<int>{1, 2}));
}

TEST_F(DataObjects, KeepOnlyValidJsonUnderUndeclaredKeys) {
  // The text is expected back character for character, odd spaces included, so it is kept as
  // received and not written anew.
  const std::string valid = R"({"a":[0,-1.5e+3,2E7,true,false,null,{},[ ]], "b" : "\"\u00e9\n"})";
  Merge(R"({"guild":{"zz":)" + valid + "}}");
  EXPECT_EQ(Errors.size(), 0u);

  // The length is given because the zero byte would otherwise end the string after two characters.
  const std::string withNul("\"a\0b\"", 5);
  const std::string tooDeep = std::string(5000, '[') + std::string(5000, ']');
  const std::string invalid[] = {"[1 2 tru}", "[1,]",      "[1}",   "tru",      "-NaN",        "01",
                                 "1.",        "1e",        "-",     R"({"a"})", R"({"a":1,})", "{1:2}",
                                 R"("\x")",   R"("\u12")", withNul, tooDeep};
  for (const std::string& value : invalid) {
    SCOPED_TRACE(value.substr(0, 20));
    Errors.clear();
    // Emptied so that the name after the bad value has to be read again, which proves that the
    // reader found the end of the bad part.
    Live.Guild->Name.Update("");
    Merge(R"({"guild":{"zz":)" + value + R"(,"name":"Lions"}})");
    EXPECT_EQ(Errors.size(), 1u);
    EXPECT_EQ(Json::Serialize(*Live.Guild), R"({"name":"Lions","zz":)" + valid + "}");
  }
}

TEST_F(DataObjects, MapsKeepInsertionOrder) {
  Merge(R"({"items":{"5":1,"3":2,"9":3}})");
  Live.Items->RemoveKey(5);
  Live.Items->RemoveKey(9);
  // New keys fill freed places, the latest one first: 1 goes where 9 was, 2 goes where 5 was, and
  // 7 is added at the end.
  Merge(R"({"items":{"1":4,"2":5,"7":6}})");
  EXPECT_EQ(Text(), R"({"items":{"2":5,"3":2,"1":4,"7":6}})");

  // The same rules hold with enough keys to use hashing.
  KeyTable<std::string, int> table;
  for (int key = 0; key < 1000; ++key) table.Set(std::to_string(key), key);
  for (int key = 0; key < 1000; key += 2) EXPECT_TRUE(table.Remove(std::to_string(key)));
  for (int key = 0; key < 1000; ++key) {
    const int* found = table.Find(std::to_string(key));
    EXPECT_EQ(found == nullptr ? -1 : *found, key % 2 == 0 ? -1 : key);
  }
  // Append keys in and out of order, with a duplicate.
  KeyTable<int, int> numbers;
  // Thirteen calls give twelve entries, because the second 4 doesn't add another one.
  for (int key : {1, 2, 3, 5, 4, 6, 7, 8, 9, 10, 4, 11, 12}) numbers.Append(key, key * 2);
  EXPECT_EQ(numbers.size(), 12u);
  for (int key = 1; key <= 12; ++key) EXPECT_EQ(*numbers.Find(key), key * 2);

  table.Set("new", 1);
  // The odd keys from 1 to 997 come before it, which are 499 entries.
  EXPECT_EQ(std::next(table.begin(), 499)->first, "new");  // reuses the slot of 998
}

TEST_F(DataObjects, ReplacesAMapOnceWhenItsKeysDiffer) {
  Merge(R"({"guilds":{"a":{"name":"A"},"b":{"name":"B"}}})");
  auto a = Live.Guilds->Get("a");
  Live.Guilds->ClearWhenKeysAreDifferentOnce = true;
  // The same keys in another order don't count as different, so the objects stay.
  Merge(R"({"guilds":{"b":{"motto":"x"},"a":{}}})");
  EXPECT_EQ(Live.Guilds->Get("a"), a);
  Live.Guilds->ClearWhenKeysAreDifferentOnce = true;
  // With c in place of b the map is emptied before the merge. That is why a is a new object
  // without its old name.
  Merge(R"({"guilds":{"a":{"motto":"y"},"c":{}}})");
  EXPECT_NE(Live.Guilds->Get("a"), a);
  EXPECT_FALSE(a->Name.IsSent() && !a->Name.Value().empty());  // the old object was cleared
  EXPECT_EQ(Text(), R"({"guilds":{"a":{"motto":"y"},"c":{}}})");
}

TEST_F(DataObjects, ArraysMergeByPositionAndMapsFromArraysByKey) {
  Merge(R"({"friends":[{"name":"Ann"},{"name":"Bob"},{"name":"Cid"}],"fighters":[{"id":4,"sc":1},{"id":2,"sc":1}]})");
  auto first = Live.Friends->Get(0);
  auto fighter = Live.Fighters->Get(2);
  // An array takes the length of the message, less deleted elements, so Bob and the unmentioned
  // Cid both go. A map from an array matches by id whatever the order, and would keep a fighter
  // that isn't mentioned.
  Merge(R"({"friends":[{"lvl":2},{"del":1}],"fighters":[{"id":2,"sc":9},{"id":4,"del":1}]})");
  EXPECT_EQ(Live.Friends->Get(0), first);
  EXPECT_EQ(Live.Friends->Value().size(), 1u);
  EXPECT_EQ(Live.Friends->Get(1), nullptr);
  EXPECT_EQ(Live.Fighters->Get(2), fighter);
  EXPECT_EQ(fighter->Score.Value(), 9);
  EXPECT_EQ(GetOrDefault(Live.Fighters, 4), nullptr);
  EXPECT_EQ(GetOrDefault(std::shared_ptr<Fighters>(), 4), nullptr);

  Merge(R"({"fighters":[{"id":5,"sc":1},{"id":6},{"id":5}]})");  // a duplicate is merged, not replaced
  // Fighter 5 took the place freed by 4. Its second entry has no score, so the 1 from the first
  // remains.
  const std::string fighters = R"([{"id":5,"sc":1},{"id":2,"sc":9},{"id":6}])";
  EXPECT_EQ(Json::Serialize(*Live.Fighters), fighters);

  Live.Fighters->ClearWhenKeysAreDifferentOnce = true;
  // The 8 is not a fighter, so the list is left as it is: nothing is cleared, and the score of 7
  // isn't applied either.
  Merge(R"({"fighters":[{"id":5,"sc":7},8]})");
  EXPECT_EQ(Json::Serialize(*Live.Fighters), fighters) << "nobody is missing from a list that can't be read";
  EXPECT_EQ(Errors.size(), 1u);
}

TEST_F(DataObjects, ParsesPositionalRecords) {
  Merge(R"({"steps":[[3,20],[5],[{"a":1},7],[1,2,3]]})");
  // A short record leaves the rest at 0 and surplus positions are ignored. In the third record the
  // bad first position also costs the valid 7, but the element itself is still created.
  EXPECT_EQ(Json::Serialize(*Live.Steps), "[[3,20],[5,0],[0,0],[1,2]]");
  EXPECT_EQ(Errors.size(), 1u);
}

TEST_F(DataObjects, AnEmptyPositionReadsAsZeroAndKeepsTheRest) {
  Merge(R"({"steps":[[1,2],[3,4],[5,6],[7,8]]})");
  Merge(R"({"steps":[[{},12],[[ ],14],[null,16],[17,{ }]]})");
  // Inside a positional record an empty value or null overwrites with 0, whereas null under a key
  // leaves the old value alone.
  EXPECT_EQ(Json::Serialize(*Live.Steps), "[[0,12],[0,14],[0,16],[17,0]]");
  EXPECT_EQ(Errors.size(), 0u);
}

}  // namespace
}  // namespace Halvik
