/*
 * Provides a small data model, an event recorder and a fixture that drives a real
 * GameNetworkClient frame by frame. Connect builds a client for a seat and ties its callbacks to
 * that seat and to Events. A test then sends messages and runs frames until a condition holds;
 * replies are merged into the seat's Live data, while events and restart requests become lines in
 * Events, in the order they happened. Callbacks hold the seat by reference, so it must not move
 * while its client exists.
 */
#pragma once

#include <chrono>
#include <thread>

#include "framework/data/Array.h"
#include "framework/data/Map.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/net/NetworkEvents.h"
#include "framework/staticdata/IStaticDataStorage.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {

struct Login : Bridge {
  Primitive<std::int64_t> Id;
  Primitive<std::string> Token;
};
struct Purse : Bridge {
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Guild;
  Primitive<std::int64_t> Gems;
  Primitive<std::int64_t> Energy;
};
struct Fighter : Bridge {
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Score;
};
struct Battle : Bridge {
  Primitive<std::int64_t> Lines;
  Primitive<std::int64_t> FinishedLines;
  Primitive<std::int64_t> Start;
  std::shared_ptr<Map<std::int32_t, Array<Fighter>>> Fighters;
};
struct ChatLine : Bridge {
  Primitive<std::int64_t> Writer;
  Primitive<std::string> Text;
};

// A minimal data root for tests.
struct SampleRoot : Connection::Model::Root {
  // The type needs its namespace because the member has the same name and would hide it.
  std::shared_ptr<Halvik::Login> Login;
  std::shared_ptr<Purse> Player;
  std::shared_ptr<Map<std::int64_t, Battle>> Battles;
  std::shared_ptr<Map<std::string, ChatLine>> Chat;
};

// A request with no fields of its own; tests add what they need. The name "a" is sent as the task
// "logged/a".
struct PlainMessage : LoggedMessage {
  explicit PlainMessage(std::string_view name, bool isBlocking = false) : LoggedMessage(name) {
    IsBlocking = isBlocking;
  }
};

// Records events in a single list.
struct EventRecorder : Tracked,
                       IEventListener<NetworkStatusEvent>,
                       IEventListener<MessageEventData>,
                       IEventListener<ErrorEventData>,
                       IEventListener<GameStateEventData>,
                       IEventListener<NetworkReloadGameRequestEventData>,
                       IEventListener<Purse> {
  explicit EventRecorder(EventsHub& hub) {
    hub.Subscribe<MessageEventData>(this);
    hub.Subscribe<ErrorEventData>(this);
    hub.Subscribe<GameStateEventData>(this);
    hub.Subscribe<NetworkReloadGameRequestEventData>(this);
    hub.Subscribe<Purse>(this);
  }
  void OnEvent(NetworkStatusEvent&) override {}
  // Keeps only the latest state and adds no line, so blocking does not disturb tests that count or
  // compare Lines.
  void OnEvent(MessageEventData& event) override { IsBlocked = event.Block; }
  void OnEvent(ErrorEventData& event) override { Add("error " + event.Message); }
  void OnEvent(GameStateEventData& event) override { Add(event.ToString()); }
  void OnEvent(NetworkReloadGameRequestEventData&) override { Add("reload"); }
  void OnEvent(Purse& purse) override { Add("hub " + std::to_string(purse.Gems.Value())); }

  void Add(std::string line) { Lines.push_back(std::move(line)); }
  // Leaves the list empty, so the next check sees only newer events.
  std::vector<std::string> Take() { return std::exchange(Lines, {}); }

  std::vector<std::string> Lines;
  bool IsBlocked = false;
};

// Runs the real client with a stepped clock against a server chosen by the test.
class NetTest : public CoreTest {
 public:
  // One player's client and data.
  struct TestPlayer {
    // Stops the client while the token, data and OnRestore that its callbacks use still exist. A
    // seat that never connected has no client.
    ~TestPlayer() {
      if (Client) Client->StopClient("the test ends");
    }
    std::shared_ptr<SampleRoot> Live = std::make_shared<SampleRoot>();
    std::string Token = "T0p-secret";
    std::function<void()> OnRestore;
    std::shared_ptr<GameNetworkClient> Client;
  };

  void Connect(TestPlayer& seat, const std::string& url, IDataUpdateListener<SampleRoot>* listener = nullptr) {
    Settings->Servers = {{"dev", url, "http" + url.substr(url.find(':'))}};
    seat.Client = std::make_shared<GameNetworkClient>(Settings, [this] { Events.Add("full restart"); });
    NetworkClientSetup setup;
    setup.Data = LiveData::Of(seat.Live, listener);
    setup.Restart = [this, &seat] {
      Events.Add("restore");
      if (seat.OnRestore) seat.OnRestore();
    };
    setup.ServerTypeProvider = [] { return "dev"; };
    setup.UnLoggedMessageParams = [](NetworkMessage& message) { message.Add("version", "1.0"); };
    // Reads the token when called, so a test can switch accounts by assigning seat.Token.
    setup.LoggedMessageParams = [&seat](NetworkMessage& message) {
      message.Add("version", "1.0");
      message.Add("token", seat.Token);
    };
    seat.Client->Initialize(Core->Logger, std::move(setup));
  }

  // Runs frames until the condition holds.
  template <class F>
  bool FramesUntil(F condition) {
    // The limit is 60 seconds of real time, independent of the stepped clock. A condition that
    // already holds returns true without running a frame.
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!condition()) {
      Core->Tick();
      if (std::chrono::steady_clock::now() > end) return false;
      // Gives the network threads time to work between frames.
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return true;
  }
  bool FramesUntilSettled(const Promise<>& promise) {
    return FramesUntil([&] { return !promise.IsPending(); });
  }
  // Get throws the reason of a rejected promise, so an empty text means it was resolved. Use it
  // once the promise has settled.
  static std::string ErrorOf(const Promise<>& promise) {
    try {
      promise.Get();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  }

  std::shared_ptr<ConnectionSettings> Settings = std::make_shared<ConnectionSettings>();
  EventRecorder Events{*Core->EventsHub};
};

}  // namespace Halvik
