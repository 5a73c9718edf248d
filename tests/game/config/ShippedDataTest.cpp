/*
 * Runs the game's static data through its whole life: installation, loading, lazy parsing, server
 * patches, AB tests, restarts and damaged files. Storage puts the files in place and applies
 * patches, while StaticData reads them into groups that parse their entries on demand. Both live
 * through a simulated restart, so a test can hold an entry and watch it change. Many expectations
 * quote shipped values and have to follow the data when it is edited. The text tests also cover
 * language fallback, plural forms and references between texts.
 */
#include <filesystem>
#include <random>

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/base/Command.h"
#include "engine/base/File.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/assets/catalogue/GraphicFilesExtensions.h"
#include "framework/staticdata/MergeData.h"
#include "framework/staticdata/Storage.h"
#include "framework/ui/base/TextSetter.h"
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
// Constructed during static initialization, so the extension is registered before a fixture loads
// the settings, and GetExtension can find it by its type.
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
// Binds a group name in the data files to a container type defined here, which shows that a group
// can be added without touching StaticData.
static const Data::StaticGroup<Lanterns> lanterns("static_quests");

// Installs and loads the static data that ships with the game.
class ShippedDataTest : public RunnerTest {
 protected:
  ShippedDataTest() {
    Application::Start({.DataFolder = Folder.Path()});
    // The installed version is kept in the preferences. Clearing them before Start makes each test
    // begin with a fresh installation.
    Preferences::DeleteAll();
    // Before "::" only namespaces and types are looked up, so Data is the namespace here, although
    // the member of that name hides it elsewhere.
    Storage = Data::Storage::Create(Data);
    Core->AddService<StaticData>(Data);
    Start();
    // Reading the log also empties it, so later checks see just what the test itself caused.
    Logged();
  }
  // Stands for one start of the app. The storage has to settle which files are in place before
  // they are loaded. Tests call this again to simulate a restart on the same objects.
  void Start() {
    Await(Storage->Initialize());
    Await(Data->LoadAsync());
  }
  // Builds a server patch for one group. The columns are those between the key and the JSON, as in
  // "9,1,FromTheFuture,{...}" with two. The total is the number of entries the group must have
  // once the lines are applied; another number makes the next start reset the data. The 1766 in
  // the header becomes the current timestamp.
  void Patch(const IStaticDataEntry& group, std::int32_t columns, std::int32_t total, std::string_view lines) {
    Storage->Save(Format("###STATICDATA###1766\n+{0}|{1}|{2}\n{3}", group.Name(), columns, total, lines));
  }

  std::shared_ptr<StaticData> Data = std::make_shared<StaticData>();
  std::shared_ptr<Halvik::Data::Storage> Storage;
};

TEST_F(ShippedDataTest, AWorldThatIsKeptForAYearHasSeasons) {
  constexpr std::int32_t first = 3, year = 12;
  // Both ends are included, so seasons 3 to 15 are checked.
  for (std::int32_t no = first; no <= first + year; ++no) {
    const auto season = Data->StaticSeasons->Get(no);
    ASSERT_TRUE(season && season->Background) << no;
    EXPECT_GT(season->GuildTrophyAssetId, 0u) << no;
    EXPECT_EQ(Data->StaticSeasonPass->Get(no).size(), 31u) << no;
    EXPECT_TRUE(Data->StaticSeasonPass->GetLast(no)->Final) << no;
    EXPECT_TRUE(Data->StaticLeagueRewards->GetReward(1, 1, no)) << no;
  }
}

TEST_F(ShippedDataTest, ParsesEveryEntryOfEveryGroup) {
  // An entry that cannot be parsed would make GetAll shorter than DataCount. The lower bound keeps
  // an empty group from passing as 0 == 0.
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
  // Settings are parsed on first use, so each is forced here; otherwise the count and the log
  // below would say nothing about them.
  for (ILazyObject* setting : Data->GameSettings->GetAll()) setting->ParseOnce();
  EXPECT_EQ(Data->GameSettings->ParsingCounts(), 65) << "each setting has a line";
  EXPECT_EQ(Logged(), "");
}

TEST_F(ShippedDataTest, EveryCatalogueEntryNamesABuiltFile) {
  const GraphicFiles& files = *Data->GraphicFiles;
  EXPECT_GT(files.DataCount(), 0);
  for (const std::uint64_t id : files.GetAllKeys()) {
    const AssetInfo info = GraphicFilesExtensions::Convert(&files, Core->Version, id, true).value();
    ASSERT_FALSE(info.IsEmpty()) << info.ShortFileName;
    // file_size throws when the file does not exist, so a missing file fails the test as well as a
    // wrong size.
    EXPECT_EQ(std::filesystem::file_size(Application::ContentFolder() / "assets" / info.FileName), info.FileSize);
  }
}

TEST_F(ShippedDataTest, ParsesSettingValues) {
  StaticGameSettings& settings = *Data->GameSettings;
  EXPECT_EQ(settings.DiceRollCooldown.Value(), 1);
  const auto& multipliers = settings.RollMultiplierReqEnergy.Value()->Value();
  ASSERT_GE(multipliers.size(), 3u);
  // Packs two values into one check: multiplier 2 and 20 energy give 2 * 1000 + 20.
  EXPECT_EQ(multipliers[1]->Multiplier * 1000 + multipliers[1]->RequiredEnergy, 2020);
  EXPECT_EQ(settings.RollMulReqEnergyTournament.Value()->Value()[0]->Values->Value()[1]->Index, 1);
  EXPECT_TRUE(settings.SeasonCritGame.Value()->Bouncing);
  EXPECT_FLOAT_EQ(settings.SeasonCritGame.Value()->AnimationTime, 1.5f);
  EXPECT_EQ(settings.EnergyShopAlertPopupIds(), (std::vector<std::int64_t>{3, 11, 4, 5, 12, 6}));
  EXPECT_TRUE(settings.KeepsScreen("Battle"));
  EXPECT_FALSE(settings.KeepsScreen("Unheard"));
  EXPECT_EQ(settings.GetExtension<LanternSettings>()->SplashScreenId.Value(), 10);
  EXPECT_GT(Data->Get<Lanterns>().DataCount(), 0);
}

TEST_F(ShippedDataTest, EveryScreenThatIsKeptExists) {
  std::set<std::string> templates;
  for (const auto& file : std::filesystem::recursive_directory_iterator(Application::ContentFolder() / "templates")) {
    // Screens are listed by bare name, so the folder and the extension are cut off.
    templates.insert(file.path().stem());
  }
  StaticGameSettings& settings = *Data->GameSettings;
  for (const auto& names : {settings.KeepScreensAndroid100(), settings.KeepScreensAndroid50(),
                            settings.KeepScreensIos100(), settings.KeepScreensIos50()}) {
    // value() throws for a setting without a list, so all four settings must name screens.
    for (const std::string& name : names.value()) EXPECT_TRUE(templates.contains(name)) << name;
  }
}

TEST_F(ShippedDataTest, TranslatesIntoTheSelectedLanguage) {
  ClientStrings& strings = *Data->ClientStrings;
  const FormatArgument five = 5;
  // The braces form a view of one argument, a pointer and a length, so the argument needs a name
  // and must outlive the call.
  EXPECT_EQ(strings.Translate("T_AGO_FORMATTED", {&five, 1}), "5 ago");
  // The language code is accepted in upper case although the texts are stored under "pl".
  strings.SetLang("PL");
  EXPECT_EQ(ClientStringsExt::Translate("T_AGO_FORMATTED", 5), "5 temu");
  EXPECT_EQ(strings.GetFromDifferentLang("en", "T_NOW"), "just now");
  // Only the translation of the tag is returned; the words around it are dropped. Braces around
  // something that is not a tag leave the text as it was.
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
  EXPECT_EQ(strings.Translate("T_TWO"), "{0} {1}") << "an empty translation falls back to English";
  // The text needs two arguments and gets one. A failed format gives the tag, whereas the call
  // without arguments above returns the raw text.
  EXPECT_EQ(strings.Translate("T_TWO", none), "T_TWO");
}

TEST_F(ShippedDataTest, UsesThePluralRulesOfTheTextsLanguage) {
  // Polish has separate forms for 1, 22 and 5. The Russian row falls back to the English text and
  // must use the English rule with it, since that text has just two forms.
  const std::pair<std::string_view, std::string_view> cases[] = {{"en", "1 hour, 22 hours, 5 hours"},
                                                                 {"pl", "1 godzinę, 22 godziny, 5 godzin"},
                                                                 {"ru", "1 hour, 22 hours, 5 hours"}};
  for (const auto& [language, said] : cases) {
    Data->ClientStrings->SetLang(language);
    using ClientStringsExt::Translate;
    EXPECT_EQ(Translate("T_HOURS", 1) + ", " + Translate("T_HOURS", 22) + ", " + Translate("{{T_HOURS}}", 5), said);
  }
}

TEST_F(ShippedDataTest, ATextSetterKeepsThePluralsOfEnglishFallbacks) {
  // The setter gets its texts through this service, so it is registered before Setup.
  Core->AddService<ILocalization>(Data->ClientStrings);
  Data->ClientStrings->ProcessLine(R"(1,T_ONLY_ENGLISH,{"en":"{0:plural:[] gem|[] gems}"})");
  SceneObject& object = SceneObject::Create("text", nullptr, false);
  const Label& label = object.AddComponent<Label>();
  auto& setter = object.AddComponent<TextSetter>();
  // In the T_UNKNOWN row the format passed to Setup is used instead, again with English plurals:
  // the Polish rule would ask for a third form for 5, which it lacks.
  const std::array<std::string, 3> cases[] = {
      {"pl", "T_ONLY_ENGLISH", "5 gems"},     {"ru", "T_ONLY_ENGLISH", "5 gems"}, {"ja", "T_ONLY_ENGLISH", "5 gems"},
      {"pl", "{{T_ONLY_ENGLISH}}", "5 gems"}, {"pl", "T_UNKNOWN", "5 coins"},     {"pl", "T_HOURS", "5 godzin"}};
  for (const auto& [language, tag, expected] : cases) {
    Data->ClientStrings->SetLang(language);
    setter.Setup(tag, "{0:plural:[] coin|[] coins}");
    setter.SetText(5);
    EXPECT_EQ(label.Text(), expected) << language << " " << tag;
  }
  object.Destroy();
}

TEST_F(ShippedDataTest, TheAssetsApiTypeIsReadByNumberOrByName) {
  // A reference to the setting itself, so each Value() below sees the data applied just before it,
  // even though the first one has already been parsed.
  auto& setting = Data->GameSettings->AssetsApiType;
  Storage->ApplyAbTest("###STATICDATA_AB###\n+static_gamesettings\nassets_api_type,3");
  EXPECT_EQ(setting.Value(), WebRequestApiType::WebClientToFile);
  Storage->ApplyAbTest("###STATICDATA_AB###\n+static_gamesettings\nassets_api_type,\"RestClient\"");
  EXPECT_EQ(setting.Value(), WebRequestApiType::RestClient);
}

TEST_F(ShippedDataTest, TranslateCommandWorksAndTestModeIsOffInProduction) {
  Core->AddService<ILocalization>(Data->ClientStrings);
  const std::string words[] = {"T_PLAYER_JOINED_GUILD", "pl", "Ala"};
  // The words are the tag, the language and the argument. The command also leaves Polish selected,
  // which the last check of this test relies on.
  EXPECT_EQ(CommandInfo::Find("localization.translate")->Run(words), "Ala jest już w gildii");
  Data->ClientStrings->SetTest(true);
  EXPECT_EQ(Data->ClientStrings->Translate("T_NOW"), "przed chwilą") << "test mode is ignored in production";
}

TEST_F(ShippedDataTest, CyclicTextReferencesTerminate) {
  // The two texts refer to each other. Following references without a limit would never return, so
  // the lookup gives up and leaves the inner tag unresolved.
  Data->ClientStrings->ProcessLine("1,T_EGG,{\"en\":\"{{T_HEN}}\"}");
  Data->ClientStrings->ProcessLine("2,T_HEN,{\"en\":\"{{T_EGG}}\"}");
  EXPECT_EQ(Data->ClientStrings->Translate("T_EGG"), "{{T_HEN}}");
  std::string text;
  EXPECT_TRUE(Data->ClientStrings->TryTranslate(text, "T_HEN"));
  EXPECT_FALSE(Data->ClientStrings->TryTranslate(text, "2"));
}

TEST_F(ShippedDataTest, FindsItemsByTypeAndQuality) {
  StaticItems& items = *Data->StaticItems;
  const auto keys = items.GetItems(ItemType::ChestKey);
  ASSERT_FALSE(keys.empty());
  EXPECT_EQ(items.GetItem(keys[0])->Type, ItemType::ChestKey);
  EXPECT_EQ(items.GetAllByQuality(3).front()->GetFormattedQuality(), "Rare");
  EXPECT_TRUE(items.GetCollectibleJokerItemId());
  EXPECT_FALSE(items.GetCookingRecipes().empty());
  EXPECT_FALSE(items.GetWrappedResourcesData().empty());
  EXPECT_EQ(Data->ClientStrings->Translate(items.GetItem(101)->NameTag), "Wooden key");

  // Each number from 1 to CookingRecipe must be a type with at least one item. A type added after
  // CookingRecipe is not covered until the bound is moved.
  for (int type = 1; type <= static_cast<int>(ItemType::CookingRecipe); ++type) {
    const auto ids = items.GetItems(static_cast<ItemType>(type));
    EXPECT_FALSE(ids.empty()) << type;
    // NameTag is the numeric id of a text, and GetTag gives an empty string for an id it does not
    // know.
    for (const std::uint64_t id : ids) EXPECT_NE(Data->ClientStrings->GetTag(items.GetItem(id)->NameTag), "") << id;
  }
  // A type name this build does not know is read as None instead of dropping the item. The exact
  // list also proves that no shipped item has that type.
  items.ProcessLine(R"(9,1,FromTheFuture,{"t":"FromTheFuture"})");
  EXPECT_EQ(items.GetItems(ItemType::None), StaticItems::Ids{9});
}

TEST_F(ShippedDataTest, LoadsSeasonGroups) {
  EXPECT_EQ(Data->StaticSeasons->Get(2)->No, 2);
  EXPECT_EQ(Data->StaticSeasons->Get(99), nullptr);
  // The key is 99 but the season is 7. Lookup goes by season, and the new line takes precedence
  // over the shipped season 7.
  Data->StaticSeasons->ProcessLine(R"(99,7,{"no":7})");
  EXPECT_EQ(Data->StaticSeasons->Get(7)->Key, 99);
  const auto tiers = Data->StaticSeasonPass->Get(1);
  EXPECT_TRUE(tiers.size() > 20 && tiers.size() <= 32);
  EXPECT_TRUE(tiers.back()->Final);
  EXPECT_EQ(Data->StaticTrophies->GetSeasonTrophy(1, 2)->PlaceNo, 2);
  EXPECT_EQ(Data->StaticTrophies->Get(1, 99), nullptr);
  // Season 77 has no rewards of its own, so the entry for season 0 serves as the default. The
  // ranking rewards below do the same.
  EXPECT_EQ(Data->StaticLeagueRewards->GetReward(1, 2, 77)->Key, "1_2_0");
  EXPECT_EQ(Data->PlayerRankingRewards->Get(1, 77)->Key, "1_0");
  EXPECT_EQ(Data->DivisionSettings->GetCap(2), 80);
  EXPECT_EQ(Data->DivisionSettings->GetCap(99), 0);
  EXPECT_TRUE(Data->DivisionBattleRewards->GetReward(1));
}

TEST_F(ShippedDataTest, ServerPatchUpdatesAProductInUse) {
  auto product = Data->StaticShops->Value().front();
  // The line replaces an existing entry, so the expected total stays at the current count.
  Patch(*Data->StaticShops, 0, Data->StaticShops->DataCount(),
        std::to_string(product->Key) + R"(,{"id":1,"pr":7,"is_promo":true})");
  EXPECT_EQ(product->GemsPrice.Value(), 7);
  EXPECT_TRUE(product->IsPromo.Value());
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 1766);
}

TEST_F(ShippedDataTest, DeletionPersistsUntilTheNextVersion) {
  StaticItems& items = *Data->StaticItems;
  const std::uint64_t recipe = items.GetCookingRecipes().front();
  const auto held = items.GetItem(recipe);
  Patch(items, 2, items.DataCount() - 1, std::to_string(recipe) + ",del");
  // A deleted entry is reset rather than left with old values, so code that still holds it sees an
  // item without a type.
  EXPECT_EQ(held->Type, ItemType::None);
  EXPECT_EQ(std::ranges::count(items.GetCookingRecipes(), recipe), 0);
  Start();
  EXPECT_EQ(items.GetItem(recipe), nullptr);
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 1766);

  // A different installed version makes the next start look like an update of the app. The shipped
  // files are installed again, which undoes the deletion and sets the timestamp back to 0.
  Preferences::SetText(Halvik::Data::InstalledVersionKey, "0.9");
  Start();
  EXPECT_EQ(items.GetCookingRecipes().front(), recipe);
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 0);
}

TEST_F(ShippedDataTest, CountMismatchRestoresShippedData) {
  Patch(*Data->DivisionSettings, 0, Data->DivisionSettings->DataCount(), R"(2,{"max_lvl":70})");
  // The server claims 3 items while far more remain after the deletion, so the data is marked for
  // a reset. Nothing is undone until the restart, which then restores all groups, including the
  // division patched correctly above.
  Patch(*Data->StaticItems, 2, 3, "101,del");
  EXPECT_NE(Logged().find("server: 3\nwill reset static data on next app startup"), std::string::npos);
  EXPECT_EQ(Data->DivisionSettings->GetCap(2), 70);
  Start();
  EXPECT_EQ(Data->DivisionSettings->GetCap(2), 80);
  EXPECT_TRUE(Data->StaticItems->GetItem(101));
}

TEST_F(ShippedDataTest, AbTestOverridesSettingsUntilTheNextStart) {
  StaticGameSettings& settings = *Data->GameSettings;
  // Held across the AB test and the restart: the same object is refilled both times, so its
  // content is compared with a serialized copy of the shipped values.
  const auto multipliers = settings.RollMultiplierReqEnergy.Value();
  const std::string shipped = Json::Serialize(*multipliers);
  const std::size_t alerts = settings.EnergyShopAlertPopupIds().size();
  Storage->ApplyAbTest(R"(###STATICDATA_AB###
+static_gamesettings
share_title,"Żółw 🐢"
roll_multiplier_req_energy_v2,[[3],[4,null],[5,50,9]]
energy_shop_alert_popup,"[]"
keep_screens_ios_50,"Main;;Shop"
keep_screens_ios_100,"")");
  // The length counts UTF-16 units: the turtle takes 2 and each Polish letter 1, giving 202, while
  // the same text has 207 bytes in UTF-8.
  EXPECT_NE(Logged().find("applying AB test data (length: 202)"), std::string::npos);
  // A missing or null energy becomes 0, and the surplus 9 is ignored.
  EXPECT_EQ(Json::Serialize(*multipliers), "[[3,0],[4,0],[5,50]]");
  EXPECT_EQ(settings.EnergyShopAlertPopupIds().size(), alerts) << "lists are cached on first access";
  // Empty names between separators are kept, while a wholly empty text means no list at all.
  EXPECT_EQ(settings.KeepScreensIos50(), (std::vector<std::string>{"Main", "", "Shop"}));
  EXPECT_EQ(settings.KeepScreensIos100(), std::nullopt);
  Start();
  EXPECT_EQ(Json::Serialize(*multipliers), shipped);
}

TEST_F(ShippedDataTest, SurvivesCorruptedFiles) {
  // A fixed seed makes a failure repeatable.
  std::mt19937 random(7);
  const std::filesystem::directory_iterator folder(Folder / "halvik/static_data/");
  // The paths are collected first because files are replaced while looping, and sorted so that the
  // order of the folder cannot change which file gets which random numbers.
  const std::set<std::filesystem::path> files(begin(folder), end(folder));
  for (int round = 0; round < 6; ++round) {
    for (const auto& file : files) {
      std::string text = ReadFile(file).value();
      // One hit plus one for every 200 bytes: a file of 1000 bytes gets 6. Damage builds up, since
      // each round reads what the last one wrote.
      for (std::size_t hits = 0; hits < 1 + text.size() / 200; ++hits) {
        // The literal has 13 characters, so index 13 picks its terminating zero and null bytes are
        // among the damage.
        text[random() % text.size()] = "\"{}[],|\n\r\\0x\xff"[random() % 14];
      }
      // Keeps between 1 and all of the bytes. A file never becomes empty, so the remainder by its
      // size is defined in the next round.
      ReplaceFile(file, text.substr(0, random() % text.size() + 1));
    }
    Await(Data->LoadAsync());
    // Loading alone leaves entries unparsed, so the reads below push the damaged text through the
    // parsers. Their results are ignored: the test asks only that nothing crashes, throws or
    // hangs.
    for (const std::int32_t id : Data->ClientStrings->Keys()) Data->ClientStrings->Translate(id);
    Data->StaticItems->GetAllByQuality(1);
    Data->StaticItems->GetAll();
    Data->StaticSeasonPass->Get(1);
    Data->StaticLeagueRewards->GetAll();
    Data->StaticShops->GetAll();
    for (ILazyObject* setting : Data->GameSettings->GetAll()) setting->ParseOnce();
  }
  Preferences::DeleteAll();
  Start();
  EXPECT_EQ(Data->ClientStrings->Translate("T_NOW"), "just now") << "reinstalling restores the data";
  EXPECT_EQ(Data->StaticItems->GetItem(101)->Type, ItemType::ChestKey);
}

}  // namespace Zemlo
