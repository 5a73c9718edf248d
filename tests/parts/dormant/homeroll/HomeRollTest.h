#pragma once

#include <map>
#include <set>

#include "framework/data/Json.h"
#include "framework/net/INetworkClient.h"
#include "framework/staticdata/LazyContainer.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/model/HomeRollSettings.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {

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

struct HomeRollStaticModel : Parts::StaticModel {
  HomeRollStaticModel() { Settings.AddExtension(std::make_shared<HomeRollStaticGameSettingsExtensions>()); }
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
  LazyContainer& GameSettings() const override { return Settings; }

  mutable LazyContainer Settings{"static_gamesettings"};
};

struct HomeRollAdapter : ModelAdapter {
  HomeRollAdapter() : ModelAdapter(std::make_unique<HomeRollModel>(), std::make_unique<HomeRollStaticModel>()) {}
  Data::Root& GetDataRoot() const override { return static_cast<HomeRollModel&>(Gameplay()).Root; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
};

// Records the requests. The test answers them.
struct HomeRollClient : INetworkClient {
  INetworkSettingsProvider& NetworkSettings() override { throw std::logic_error("not needed"); }
  using INetworkClient::Send;
  Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) override {
    Sent.push_back(message->Get().Bytes);
    return Answers.emplace_back();
  }
  void RecreateClient(const std::string&, std::function<void()>, std::function<void()>,
                      std::function<void()>) override {}
  void StopClient(const std::string&) override {}
  bool KeepAlive() const override { return false; }
  void SetKeepAlive(bool) override {}
  void SetMessageParsingTimeout(std::int32_t) override {}

  std::vector<std::string> Sent;
  std::vector<Promise<ServerAnswer>> Answers;
};

// Refuses to show panels, and remembers which ones were asked for.
struct HomeRollPanels : IPanelsManager {
  GamePanelBase* GetCurrentPanel() const override { return nullptr; }
  bool ShowPanel(const PanelType& type, PanelConfigPtr config, int, std::optional<int>) override {
    Asked[type.Name()] = std::move(config);
    return Accepts;
  }
  void ClosePanel(const PanelType&, bool) override {}
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return Opened; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return Closed; }

  bool Accepts = true;
  std::map<std::string, PanelConfigPtr> Asked;
  WeakEvent<GamePanelBase> Opened;
  WeakEvent<GamePanelBase> Closed;
};

// The update numbers that the counters hold back.
class HeldNumbers : public Tracked,
                    public IEventListener<SoftCurrencyUpdateDelay>,
                    public IEventListener<EnergyUpdateDelay>,
                    public IEventListener<ShieldsUpdateDelay>,
                    public IEventListener<InventoryUpdateDelay>,
                    public IEventListener<SoftCurrencyUpdateExecute>,
                    public IEventListener<EnergyUpdateExecute>,
                    public IEventListener<ShieldsUpdateExecute>,
                    public IEventListener<InventoryUpdateExecute> {
 public:
  explicit HeldNumbers(EventsHub& hub) {
    hub.Subscribe<SoftCurrencyUpdateDelay>(this);
    hub.Subscribe<EnergyUpdateDelay>(this);
    hub.Subscribe<ShieldsUpdateDelay>(this);
    hub.Subscribe<InventoryUpdateDelay>(this);
    hub.Subscribe<SoftCurrencyUpdateExecute>(this);
    hub.Subscribe<EnergyUpdateExecute>(this);
    hub.Subscribe<ShieldsUpdateExecute>(this);
    hub.Subscribe<InventoryUpdateExecute>(this);
  }
  void OnEvent(SoftCurrencyUpdateDelay& delay) override { Hold("coins", delay.UpdateNumbers); }
  void OnEvent(EnergyUpdateDelay& delay) override {
    Hold("energy", delay.UpdateNumbers);
    Price = -delay.SubstituteDiff.Value;
  }
  void OnEvent(ShieldsUpdateDelay& delay) override { Hold("shields", delay.UpdateNumbers); }
  void OnEvent(InventoryUpdateDelay& delay) override { Hold("items", delay.UpdateNumbers); }
  void OnEvent(SoftCurrencyUpdateExecute& release) override {
    Release("coins", release);
    Start = release.AnimationStart;
  }
  void OnEvent(EnergyUpdateExecute& release) override { Release("energy", release); }
  void OnEvent(ShieldsUpdateExecute& release) override { Release("shields", release); }
  void OnEvent(InventoryUpdateExecute& release) override { Release("items", release); }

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

class HomeRollTest : public ViewTest {
 protected:
  HomeRollTest() {
    Core->AddService<INetworkClient>(Client);
    Core->AddService<IPanelsManager>(Panels);
    SceneObject& host = SceneObject::Create("features", nullptr, false);
    auto& adapter = host.AddComponent<HomeRollAdapter>();
    Controller = &host.AddComponent<HomeRollController>();
    host.AddComponent<PartsContainer>().Adapter = &adapter;
    host.SetActive(true);
    Model = &static_cast<HomeRollModel&>(adapter.Gameplay());
    Settings = &adapter.StaticData().GameSettings();
    Settings->ProcessLine("home_roll_multiplier_req_energy,[[1,0],[2,20],[5,50]]");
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
  void Play(double seconds) {
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
      Core->Tick();
      FrameLoop::Step();
    }
  }
  // Merges the JSON into the data and answers the latest request.
  template <class T>
  void Answer(T& live, std::string_view json, std::int32_t updateNumber) {
    live.Update(*Json::Deserialize<T>(json));
    Client->Answers.back().Resolve(ServerAnswer(updateNumber));
    Core->Tick();
    Core->Tick();
  }
  void SetMiniGames(std::string_view json) { Model->MiniGames->Update(*Json::Deserialize<PlayerMiniGames>(json)); }
  void OfferSabotage(std::int64_t player, std::int64_t end) {
    SetMiniGames(R"({"sabotage": {"pl": )" + std::to_string(player) + R"(, "exp": )" + std::to_string(end) + "}}");
  }

  std::shared_ptr<HomeRollClient> Client = std::make_shared<HomeRollClient>();
  std::shared_ptr<HomeRollPanels> Panels = std::make_shared<HomeRollPanels>();
  HeldNumbers Counters{*Core->EventsHub};
  HomeRollController* Controller;
  HomeRollModel* Model;
  LazyContainer* Settings;
};

}  // namespace Parts
