#include <filesystem>
#include <random>

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/base/File.h"
#include "framework/staticdata/Storage.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/season/Divisions.h"
#include "game/config/season/RankingRewards.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/config/season/StaticSeasons.h"
#include "game/config/season/StaticTrophies.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/shop/StaticShops.h"
#include "game/config/texts/ClientStrings.h"
#include "game/config/texts/ClientStringsExt.h"
#include "tests/framework/staticdata/RunnerFixture.h"

namespace Zemlo {

struct LanternSettings : ILazyContainerExtension {
  LazyObject<std::int32_t> SplashScreenId{*this, "splash_screen_id"};
};
static const SettingsExtension<LanternSettings> lanternSettings;

struct Lantern : Bridge {
  Primitive<std::int32_t> Number;
};
TYPE(Lantern, Bridge) {
  Member("no", &Lantern::Number);
}
class Lanterns : public LazyMap<std::int32_t, Lantern> {
 public:
  using LazyMap::LazyMap;
};
static const Data::StaticGroup<Lanterns> lanterns("static_quests");

// The game's own configuration as its build ships it, installed and loaded.
class ShippedDataTest : public RunnerTest {
 protected:
  ShippedDataTest() {
    Application::Start({.DataFolder = Folder.Path()});
    Preferences::DeleteAll();
    Storage = Data::Storage::Create(Data);
    Core->AddService<StaticData>(Data);
    Await(Storage->Initialize());
    Await(Data->LoadAsync());
    Logged();
  }
  std::shared_ptr<StaticData> Data = std::make_shared<StaticData>();
  std::shared_ptr<Halvik::Data::Storage> Storage;
};

TEST_F(ShippedDataTest, EveryEntryOfEveryGroupCanBeRead) {
  auto readAll = [&](const auto& group, int least) {
    EXPECT_GE(group.DataCount(), least) << group.Name();
    EXPECT_EQ(std::ssize(group.GetAll()), group.DataCount()) << group.Name();
  };
  readAll(*Data->StaticItems, 50);
  readAll(*Data->StaticSeasonPass, 30);
  readAll(*Data->StaticSeasons, 1);
  readAll(*Data->StaticTrophies, 3);
  readAll(*Data->StaticShops, 4);
  readAll(*Data->DailyLoginRewards, 14);
  readAll(*Data->DivisionSettings, 2);
  readAll(*Data->DivisionBattleRewards, 2);
  readAll(*Data->StaticLeagueRewards, 3);
  readAll(*Data->PlayerRankingRewards, 3);
  readAll(*Data->ClientStrings, 500);
  for (ILazyObject* setting : Data->GameSettings->GetAll()) setting->ParseOnce();
  EXPECT_EQ(Data->GameSettings->Info().ParsingCounts, 65) << "each setting has a line";
  EXPECT_EQ(Logged(), "");
}

TEST_F(ShippedDataTest, SettingsHaveTheirValues) {
  StaticGameSettings& settings = *Data->GameSettings;
  EXPECT_EQ(settings.DiceRollCooldown.Value(), 1);
  const auto& multipliers = settings.RollMultiplierReqEnergy.Value()->Value();
  ASSERT_GE(multipliers.size(), 3u);
  EXPECT_EQ(multipliers[1]->Multiplier * 1000 + multipliers[1]->RequiredEnergy, 2020);
  EXPECT_EQ(settings.RollMulReqEnergyTournament.Value()->Value()[0]->Values->Value()[1]->Index, 1);
  EXPECT_TRUE(settings.SeasonCritGame.Value()->Bouncing);
  EXPECT_FLOAT_EQ(settings.SeasonCritGame.Value()->AnimationTime, 1.5f);
  EXPECT_EQ(settings.EnergyShopAlertPopupIds(), (std::vector<std::int64_t>{5, 6}));
  EXPECT_TRUE(settings.KeepsScreen("Battle"));
  EXPECT_FALSE(settings.KeepsScreen("Unheard"));
  EXPECT_EQ(settings.GetExtension<LanternSettings>()->SplashScreenId.Value(), 10);
  EXPECT_GT(Data->Get<Lanterns>().DataCount(), 0);
}

TEST_F(ShippedDataTest, TextsSpeakTheChosenLanguage) {
  ClientStrings& strings = *Data->ClientStrings;
  const FormatArgument five = 5;
  EXPECT_EQ(strings.Translate("T_AGO_FORMATTED", {&five, 1}), "5 ago");
  strings.SetLang("PL");
  EXPECT_EQ(ClientStringsExt::Translate("T_AGO_FORMATTED", 5), "5 temu");
  EXPECT_EQ(strings.GetFromDifferentLang("en", "T_NOW"), "just now");
  EXPECT_EQ(strings.ReplaceTags("see {{T_NOW}} there"), "przed chwilą");
  EXPECT_EQ(strings.ReplaceTags("{{no tag}}"), "{{no tag}}");
  const std::int32_t id = 1614132917;
  EXPECT_EQ(strings.GetTag(id), "T_NOW");
  EXPECT_EQ(strings.Translate(std::to_string(id)), "przed chwilą");
  EXPECT_EQ(strings.Translate(id), "przed chwilą");
  EXPECT_EQ(strings.Translate("") + strings.Translate("0") + strings.Translate(0), "");
  EXPECT_EQ(strings.Translate("T_UNHEARD"), "T_UNHEARD");
  const FormatArgument none[] = {1};
  strings.ProcessLine("1,T_TWO,{\"en\":\"{0} {1}\",\"pl\":\"\"}");
  EXPECT_EQ(strings.Translate("T_TWO"), "{0} {1}") << "an empty translation is none";
  EXPECT_EQ(strings.Translate("T_TWO", none), "T_TWO");
}

TEST_F(ShippedDataTest, TextsThatReferToEachOtherEnd) {
  Data->ClientStrings->ProcessLine("1,T_EGG,{\"en\":\"{{T_HEN}}\"}");
  Data->ClientStrings->ProcessLine("2,T_HEN,{\"en\":\"{{T_EGG}}\"}");
  EXPECT_EQ(Data->ClientStrings->Translate("T_EGG"), "{{T_HEN}}");
  std::string text;
  EXPECT_TRUE(Data->ClientStrings->TryTranslate(text, "T_HEN"));
  EXPECT_FALSE(Data->ClientStrings->TryTranslate(text, "2"));
}

TEST_F(ShippedDataTest, ItemsAreFoundByWhatTheyAre) {
  StaticItems& items = *Data->StaticItems;
  const auto keys = items.GetItems(ItemType::ChestKey);
  ASSERT_FALSE(keys.empty());
  EXPECT_EQ(items.GetItem(keys[0])->Type, ItemType::ChestKey);
  EXPECT_EQ(items.GetAllByQuality(3).front()->GetFormattedQuality(), "Rare");
  EXPECT_TRUE(items.GetCollectibleJokerItemId());
  EXPECT_FALSE(items.GetCookingRecipes().empty());
  EXPECT_FALSE(items.GetWrappedResourcesData().empty());
  EXPECT_EQ(Data->ClientStrings->Translate(items.GetItem(101)->NameTag), "Wooden key");
}

TEST_F(ShippedDataTest, TheSeasonHasItsGroups) {
  EXPECT_EQ(Data->StaticSeasons->GetByNo(2)->No, 2);
  EXPECT_EQ(Data->StaticSeasons->GetByNo(99), nullptr);
  const auto tiers = Data->StaticSeasonPass->GetTiers(1);
  EXPECT_TRUE(tiers.size() > 20 && tiers.size() <= 32);
  EXPECT_TRUE(tiers.back()->Final);
  EXPECT_EQ(Data->StaticTrophies->GetSeasonTrophy(1, 2)->PlaceNo, 2);
  EXPECT_EQ(Data->StaticTrophies->GetByPlace(1, 99), nullptr);
  EXPECT_EQ(Data->StaticLeagueRewards->GetReward(1, 2, 77)->Key, "1_2_0");
  EXPECT_EQ(Data->PlayerRankingRewards->GetReward(1, 77)->Key, "1_0");
  EXPECT_EQ(Data->DivisionSettings->GetCap(2), 80);
  EXPECT_EQ(Data->DivisionSettings->GetCap(99), 0);
  EXPECT_TRUE(Data->DivisionBattleRewards->GetReward(1));
}

TEST_F(ShippedDataTest, AServersPatchReachesAShopThatIsOpen) {
  auto product = Data->StaticShops->GetAll().front();
  const std::int32_t count = Data->StaticShops->DataCount();
  Storage->Save("###STATICDATA###1766\n+static_shops|0|" + std::to_string(count) + "\n" + std::to_string(product->Key) +
                ",{\"id\":1,\"pr\":7,\"is_promo\":true}\n");
  EXPECT_EQ(product->GemsPrice.Value(), 7);
  EXPECT_TRUE(product->IsPromo.Value());
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 1766);
}

TEST_F(ShippedDataTest, DamagedFilesHarmNobody) {
  std::mt19937 random(7);
  const std::string folder = Folder / "halvik/static_data/";
  for (int round = 0; round < 6; ++round) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
      std::string text = ReadFile(file.path()).value();
      for (std::size_t hits = 0; hits < 1 + text.size() / 200; ++hits) {
        text[random() % text.size()] = "\"{}[],|\n\r\\0x\xff"[random() % 14];
      }
      ReplaceFile(file.path(), text.substr(0, random() % text.size() + 1));
    }
    Await(Data->LoadAsync());
    for (const std::int32_t id : Data->ClientStrings->Keys()) Data->ClientStrings->Translate(id);
    Data->StaticItems->GetAllByQuality(1);
    Data->StaticItems->GetAll();
    Data->StaticSeasonPass->GetTiers(1);
    Data->StaticLeagueRewards->GetAll();
    Data->StaticShops->GetAll();
    for (ILazyObject* setting : Data->GameSettings->GetAll()) setting->ParseOnce();
  }
  Preferences::DeleteAll();
  Await(Storage->Initialize());
  Await(Data->LoadAsync());
  EXPECT_EQ(Data->ClientStrings->Translate("T_NOW"), "just now") << "installed anew, everything is as it was";
  EXPECT_EQ(Data->StaticItems->GetItem(101)->Type, ItemType::ChestKey);
}

}  // namespace Zemlo
