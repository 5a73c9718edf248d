/*
 * Tests a container of named values that is filled from "name,value" lines. Load brings it in line
 * with the whole file, while ProcessLine changes a single value. Values that have been read are
 * later updated in place, so pointers held by callers stay current.
 */
#include "tests/framework/staticdata/StaticDataFixture.h"

namespace Halvik {

namespace {

struct WinterHats : ILazyContainerExtension {
  LazyObject<bool> AreWarm{*this, "warm"};
};

}  // namespace

class LazyContainerTest : public StaticDataTest {
 protected:
  std::shared_ptr<HatSettings> Settings = std::make_shared<HatSettings>("hat_settings");
};

TEST_F(LazyContainerTest, AMissingValueHasItsDefault) {
  EXPECT_EQ(Settings->Limit.Value(), 0);
  EXPECT_EQ(Settings->Default.Value(), nullptr);
  // The last three lines have an unknown name, no comma and an empty name. They must not disturb
  // the two valid ones.
  Store("hat_settings", "limit,5\ntitle,\"Hats, and \\\"more\\\"\"\nunknown,1\nno comma\n,1");
  Settings->Load();
  EXPECT_EQ(Settings->Limit.Value(), 5);
  EXPECT_EQ(Settings->Title.Value(), "Hats, and \"more\"");
  Settings->ProcessLine("default,{}");
  EXPECT_NE(Settings->Default.Value(), nullptr);
  Store("hat_settings", "title,\"Hats\"");
  // The new file has only a title, so the other two values return to their defaults instead of
  // keeping what they had.
  Settings->Load();
  EXPECT_EQ(Settings->Default.Value(), nullptr);
  EXPECT_EQ(Settings->Limit.Value(), 0);
  std::filesystem::remove(PathOf("hat_settings"));
  Settings->Load();
  EXPECT_EQ(Settings->Title.Value(), "Hats") << "a missing file changes nothing";
}

TEST_F(LazyContainerTest, AParsedValueIsUpdatedInPlace) {
  Settings->ProcessLine("default,{\"n\":\"Beret\"}");
  Settings->ProcessLine("limit,5");
  auto hat = Settings->Default.Value();
  // Only the hat has been read, so the line for the limit does not count.
  EXPECT_EQ(Settings->ParsingCounts(), 1);
  Settings->ProcessLine("default,{\"n\":\"Beret\"}");
  EXPECT_EQ(Settings->ParsingCounts(), 1) << "the same line is not read again";
  Settings->ProcessLine("default,{\"pr\":3}");
  // The new line has no name, so the old one is cleared: "" + "3" gives "3".
  EXPECT_EQ(hat->Name.Value() + std::to_string(hat->Price.Value()), "3");
  Settings->ProcessLine("default,del");
  EXPECT_EQ(hat->Price.Value(), 0);
  EXPECT_EQ(Settings->Default.Value(), hat);
}

TEST_F(LazyContainerTest, ExtensionsAddValues) {
  Store("hat_settings", "limit,5\nwarm,true");
  Settings->Load();
  // The file was loaded before the extension existed, so the container has to keep the "warm" line
  // until something asks for it.
  EXPECT_EQ(Settings->GetExtension<WinterHats>(), nullptr);
  Settings->AddExtension(std::make_shared<WinterHats>());
  EXPECT_TRUE(Settings->GetExtension<WinterHats>()->AreWarm.Value());
}

}  // namespace Halvik
