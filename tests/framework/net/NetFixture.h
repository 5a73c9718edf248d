#pragma once

#include <chrono>
#include <thread>

#include "framework/data/IStaticDataStorage.h"
#include "framework/data/Map.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/net/NetworkEvents.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {

struct Purse : Bridge {
  Primitive<std::int64_t> Gems;
};

// A live tree small enough to see whole.
struct SampleRoot : Connection::Model::Root {
  std::shared_ptr<Purse> Player;
};

struct PlainMessage : LoggedMessage {
  explicit PlainMessage(std::string_view name, bool isBlocking = false) : LoggedMessage(name) {
    IsBlocking = isBlocking;
  }
};

// Writes down, in one list, what happens to whom.
struct Diary : Tracked,
               IEventListener<NetworkStatusEvent>,
               IEventListener<MessageEventData>,
               IEventListener<ErrorEventData>,
               IEventListener<GameStateEventData>,
               IEventListener<NetworkReloadGameRequestEventData>,
               IEventListener<Purse> {
  explicit Diary(EventsHub& hub) {
    hub.Subscribe<MessageEventData>(this);
    hub.Subscribe<ErrorEventData>(this);
    hub.Subscribe<GameStateEventData>(this);
    hub.Subscribe<NetworkReloadGameRequestEventData>(this);
    hub.Subscribe<Purse>(this);
  }
  void OnEvent(NetworkStatusEvent&) override {}
  void OnEvent(MessageEventData& event) override { IsBlocked = event.Block; }
  void OnEvent(ErrorEventData& event) override { Add("error " + event.Message); }
  void OnEvent(GameStateEventData& event) override { Add(event.ToString()); }
  void OnEvent(NetworkReloadGameRequestEventData&) override { Add("reload"); }
  void OnEvent(Purse& purse) override { Add("hub " + std::to_string(purse.Gems.Value())); }

  void Add(std::string line) { Lines.push_back(std::move(line)); }
  std::vector<std::string> Take() { return std::exchange(Lines, {}); }

  std::vector<std::string> Lines;
  bool IsBlocked = false;
};

// The real client in the real core, over a clock that is stepped, against whatever server a test names.
class NetTest : public CoreTest {
 public:
  ~NetTest() override {
    if (Client) Client->StopClient("the test ends");
  }

  void Connect(const std::string& url, IDataUpdateListener<SampleRoot>* listener = nullptr) {
    Settings->Servers = {{"dev", url, ""}};
    Client = std::make_shared<GameNetworkClient>(Settings, [this] { Story.Add("full restart"); });
    NetworkClientSetup setup;
    setup.Data = LiveData::Of(Live, listener);
    setup.Restart = [this] {
      Story.Add("restore");
      if (OnRestore) OnRestore();
    };
    setup.ServerTypeProvider = [] { return "dev"; };
    setup.UnLoggedMessageParams = [](NetworkMessage& message) { message.Add("version", "1.0"); };
    setup.LoggedMessageParams = [this](NetworkMessage& message) {
      message.Add("version", "1.0");
      message.Add("token", Token);
    };
    Client->Initialize(Core->Logger, std::move(setup));
  }

  // Runs frames until the condition holds.
  template <class F>
  bool FramesUntil(F condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!condition()) {
      Core->Tick();
      if (std::chrono::steady_clock::now() > end) return false;
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return true;
  }
  bool FramesUntilSettled(const Promise<>& promise) {
    return FramesUntil([&] { return !promise.IsPending(); });
  }
  static std::string ErrorOf(const Promise<>& promise) {
    try {
      promise.Get();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  }

  std::shared_ptr<ConnectionSettings> Settings = std::make_shared<ConnectionSettings>();
  std::shared_ptr<SampleRoot> Live = std::make_shared<SampleRoot>();
  Diary Story{*Core->EventsHub};
  std::function<void()> OnRestore;
  std::string Token = "T0p-secret";
  std::shared_ptr<GameNetworkClient> Client;
};

}  // namespace Halvik
