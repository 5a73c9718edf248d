/*
 * Builds the world in which home roll tests run: a model and static data held in memory, a
 * recorder of delayed counter updates, and helpers that raise events, run frames and answer
 * requests. The model's getters hand out the same shared objects on each call, so a test changes
 * game data in place. Delay and execute events travel through the hub to the recorder, where a
 * test reads which update numbers are still on hold. An answer needs a request sent beforehand,
 * since it goes to the last one the client has stored.
 */
#pragma once

#include <set>

#include "framework/staticdata/LazyContainer.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/model/HomeRollSettings.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Parts {

// The Parts:: qualifiers are needed because the methods bear the names of the types they return
// and hide them inside the struct. PlayerMiniGameResult is null, so tests with this model run
// without one.
struct HomeRollModel : SmallModel, IHomeRollGameplayModel {
  std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const override { return MiniGames; }
  std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const override { return nullptr; }
  std::shared_ptr<Parts::HomeMove> HomeMove() const override { return Move; }
  std::shared_ptr<Parts::SabotageResult> SabotageResult() const override { return Sabotage; }
  std::shared_ptr<Parts::RaidResult> RaidResult() const override { return Raid; }

  std::shared_ptr<Parts::PlayerMiniGames> MiniGames = std::make_shared<Parts::PlayerMiniGames>();
  std::shared_ptr<Parts::HomeMove> Move = std::make_shared<Parts::HomeMove>();
  std::shared_ptr<Parts::SabotageResult> Sabotage = std::make_shared<Parts::SabotageResult>();
  std::shared_ptr<Parts::RaidResult> Raid = std::make_shared<Parts::RaidResult>();
};

struct HomeRollStaticModel : EmptyStaticModel {
  HomeRollStaticModel() { Settings.AddExtension(std::make_shared<HomeRollStaticGameSettingsExtensions>()); }
  LazyContainer& GameSettings() const override { return Settings; }

  // Mutable because the const getter hands out a non-const container, which tests fill line by
  // line.
  mutable LazyContainer Settings{"static_gamesettings"};
};

// The update numbers that the counters hold back.
class HeldNumbers : public Tracked,
                    public IEventListener<SoftCurrencyUpdateDelay>,
                    public IEventListener<EnergyUpdateDelay>,
                    public IEventListener<ShieldsUpdateDelay>,
                    public IEventListener<XpUpdateDelay>,
                    public IEventListener<InventoryUpdateDelay>,
                    public IEventListener<SoftCurrencyUpdateExecute>,
                    public IEventListener<EnergyUpdateExecute>,
                    public IEventListener<ShieldsUpdateExecute>,
                    public IEventListener<XpUpdateExecute>,
                    public IEventListener<InventoryUpdateExecute> {
 public:
  explicit HeldNumbers(EventsHub& hub) {
    hub.Subscribe<SoftCurrencyUpdateDelay>(this);
    hub.Subscribe<EnergyUpdateDelay>(this);
    hub.Subscribe<ShieldsUpdateDelay>(this);
    hub.Subscribe<XpUpdateDelay>(this);
    hub.Subscribe<InventoryUpdateDelay>(this);
    hub.Subscribe<SoftCurrencyUpdateExecute>(this);
    hub.Subscribe<EnergyUpdateExecute>(this);
    hub.Subscribe<ShieldsUpdateExecute>(this);
    hub.Subscribe<XpUpdateExecute>(this);
    hub.Subscribe<InventoryUpdateExecute>(this);
  }
  void OnEvent(SoftCurrencyUpdateDelay& delay) override { Hold("coins", delay.UpdateNumbers); }
  // The delay carries a signed change, so spending becomes a positive price: a diff of -20 gives
  // 20. Price keeps the latest value even after the release.
  void OnEvent(EnergyUpdateDelay& delay) override {
    Hold("energy", delay.UpdateNumbers);
    Price = -delay.SubstituteDiff.Value;
  }
  void OnEvent(ShieldsUpdateDelay& delay) override { Hold("shields", delay.UpdateNumbers); }
  void OnEvent(XpUpdateDelay& delay) override { Hold("experience", delay.UpdateNumbers); }
  void OnEvent(InventoryUpdateDelay& delay) override { Hold("items", delay.UpdateNumbers); }
  void OnEvent(SoftCurrencyUpdateExecute& release) override {
    Release("coins", release);
    Start = release.AnimationStart;
  }
  void OnEvent(EnergyUpdateExecute& release) override { Release("energy", release); }
  void OnEvent(ShieldsUpdateExecute& release) override { Release("shields", release); }
  void OnEvent(XpUpdateExecute& release) override { Release("experience", release); }
  void OnEvent(InventoryUpdateExecute& release) override { Release("items", release); }

  // One update number can be held by several counters: number 3 for coins and energy makes two
  // entries, released separately. A repeated delay adds nothing, and releasing an absent pair has
  // no effect.
  std::set<std::pair<std::string, std::int32_t>> Held;  // counter and update number
  std::int64_t Price = 0;
  std::optional<Vector2> Start;

 private:
  void Hold(const std::string& counter, const std::vector<std::int32_t>& numbers) {
    for (const std::int32_t number : numbers) Held.emplace(counter, number);
  }
  void Release(const std::string& counter, const IDataExecute& release) {
    for (const std::int32_t number : release.UpdateNumbers) Held.erase({counter, number});
  }
};

class HomeRollTest : public ModuleTest<HomeRollController, HomeRollModel, HomeRollStaticModel> {
 protected:
  HomeRollTest() {
    // The energy of 30 set below lies between the 20 of the second pair and the 50 of the third.
    Statics->Settings.ProcessLine("home_roll_multiplier_req_energy,[[1,0],[2,20],[5,50]]");
    Model->ThePlayer->Id.Update(7);
    Model->ThePlayer->Energy.Update(30);
    Play(0.05);
  }

  template <class T, class... TArgs>
  void Rise(TArgs&&... args) {
    Core->EventsHub->Rise(std::make_shared<T>(std::forward<TArgs>(args)...));
    Core->Tick();
    Core->Tick();
  }
  // Sixty frames make a second, rounded to the nearest frame: 0.05 gives three.
  void Play(double seconds) {
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
      Core->Tick();
      FrameLoop::Step();
    }
  }
  // Merges the JSON into the data and answers the latest request.
  template <class T>
  void Answer(T& live, std::string_view json, std::int32_t updateNumber) {
    // The data changes before the promise resolves, so whoever handles the answer already finds
    // the new state. The JSON must parse, and a request must be waiting.
    live.Update(*Json::Deserialize<T>(json));
    Client->Answers.back().Resolve(ServerAnswer(updateNumber));
    Core->Tick();
    Core->Tick();
  }
  void SetMiniGames(std::string_view json) { Model->MiniGames->Update(*Json::Deserialize<PlayerMiniGames>(json)); }
  // For player 9 and end 500 the JSON is {"sabotage": {"pl": 9, "exp": 500}}.
  void OfferSabotage(std::int64_t player, std::int64_t end) {
    SetMiniGames(R"({"sabotage": {"pl": )" + std::to_string(player) + R"(, "exp": )" + std::to_string(end) + "}}");
  }

  // Initialised after the base class has made Core and before the constructor body runs, so the
  // recorder is subscribed from the first frames on.
  HeldNumbers Counters{*Core->EventsHub};
};

}  // namespace Parts
