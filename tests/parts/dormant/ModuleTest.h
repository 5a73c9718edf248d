/*
 * Builds the surroundings in which the controller of a single feature module can run without a
 * server or real panels. The fixture registers a recording client and a recording panel manager as
 * services, then puts an adapter with the two models next to the controller on one scene object.
 * Tests change the models, call the controller, and read from the recorders what it sent or
 * showed.
 */
#pragma once

#include <map>

#include "framework/data/Json.h"
#include "framework/net/INetworkClient.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {

// Static data without contents. A module's test overrides what the module reads.
struct EmptyStaticModel : StaticModel {
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
  // Returns a reference, so there is no null to give back, and a module that reads the settings
  // without an override fails at once.
  LazyContainer& GameSettings() const override { throw std::logic_error("not needed"); }
};

// The base class owns both models. The gameplay model has to have a Root member, and the cast is
// valid because the constructor created exactly this type.
template <class TModel, class TStaticModel>
struct TestAdapter : ModelAdapter {
  TestAdapter() : ModelAdapter(std::make_unique<TModel>(), std::make_unique<TStaticModel>()) {}
  Data::Root& GetDataRoot() const override { return static_cast<TModel&>(Gameplay()).Root; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
};

// Records the requests as JSON. The test answers them.
struct RecordingClient : INetworkClient {
  INetworkSettingsProvider& NetworkSettings() override { throw std::logic_error("not needed"); }
  using INetworkClient::Send;
  // Sent and Answers grow together, so the answer at an index belongs to the request at the same
  // index. The promise stays pending until the test settles it.
  Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) override {
    Sent.push_back(message->Get().Bytes);
    return Answers.emplace_back();
  }
  void RecreateClient(const std::string&, std::function<void()>, std::function<void()>,
                      std::function<void()>) override {}
  void StopClient(const std::string&) override {}
  void DropReceivedData() override {}
  bool KeepAlive() const override { return false; }
  void SetKeepAlive(bool) override {}
  void SetMessageParsingTimeout(std::int32_t) override {}

  std::vector<std::string> Sent;
  std::vector<Promise<ServerAnswer>> Answers;
};

// Shows no panels, but remembers which ones it was asked for.
struct RecordingPanels : IPanelsManager {
  GamePanelBase* GetCurrentPanel() const override { return nullptr; }
  bool IsPanelDue() const override { return false; }
  // Keeps one config per panel name, so showing a panel again releases the earlier config. When
  // Accepts is false, the config is not kept and is released with the parameter.
  bool ShowPanel(const PanelType& type, PanelConfigPtr config, int, std::optional<int>) override {
    if (Accepts) Shown[type.Name()] = std::move(config);
    return Accepts;
  }
  void ClosePanel(const PanelType& type, bool) override { Closed.push_back(type.Name()); }
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return OpenedEvent; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return ClosedEvent; }

  bool Accepts = true;
  std::map<std::string, PanelConfigPtr> Shown;
  std::vector<std::string> Closed;
  WeakEvent<GamePanelBase> OpenedEvent;
  WeakEvent<GamePanelBase> ClosedEvent;
};

// The controller of a feature module with the data that it needs.
template <class TController, class TModel, class TStaticModel>
class ModuleTest : public ViewTest {
 protected:
  ModuleTest() {
    // The services come first so that the controller can find them. The host is created inactive
    // and is switched on only after the container has its adapter; otherwise the components could
    // start without their data.
    Core->AddService<INetworkClient>(Client);
    Core->AddService<IPanelsManager>(Panels);
    SceneObject& host = SceneObject::Create("features", nullptr, false);
    auto& adapter = host.AddComponent<TestAdapter<TModel, TStaticModel>>();
    Controller = &host.AddComponent<TController>();
    host.AddComponent<PartsContainer>().Adapter = &adapter;
    host.SetActive(true);
    Model = &static_cast<TModel&>(adapter.Gameplay());
    Statics = &static_cast<TStaticModel&>(adapter.StaticData());
  }

  // Shared with Core, so the test sees the same objects that the controller uses. Being
  // initialized here, they exist before the constructor body registers them.
  const std::shared_ptr<RecordingClient> Client = std::make_shared<RecordingClient>();
  const std::shared_ptr<RecordingPanels> Panels = std::make_shared<RecordingPanels>();
  // These point into the scene object and its adapter, which own the targets, so they must not be
  // deleted or used after the host is gone.
  TController* Controller = nullptr;
  TModel* Model = nullptr;
  TStaticModel* Statics = nullptr;
};

}  // namespace Parts
