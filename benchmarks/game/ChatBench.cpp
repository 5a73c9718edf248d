#include <algorithm>
#include <chrono>

#include "benchmarks/Bench.h"
#include "benchmarks/game/RunningGame.h"
#include "framework/data/Json.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {
namespace {

using Clock = std::chrono::steady_clock;

// The open chat screen in the game itself.
class OpenChat : RunningGame {
 public:
  OpenChat() {
    GameServices::Data()->Chat->Clear();
    PanelsManager::Show(PanelType::GuildChat);
    RunUntil([] { return OnScreen::FindPanel("GuildChat") != nullptr; });
  }

  // Fills up the guild's channel and two others.
  void Hold(int messages) {
    for (; _count < messages; ++_count) Arrive(_count % 3 == 0 ? "" : _count % 3 == 1 ? R"(,"g2":11)" : R"(,"g2":12)");
    for (int frame = 0; frame < 30; ++frame) Frame();
  }

  // The seconds for a new message, from its merge until it has been drawn. The median of many.
  double Measure() {
    std::vector<double> times;
    for (int round = 0; round < 41; ++round) {
      const auto start = Clock::now();
      Arrive("");
      for (int frame = 0; frame < 3; ++frame) FrameLoop::StepAsInRealTime(1. / 60);
      times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
    }
    if (OnScreen::Find("GuildChat/ChatSlot").size() < times.size())
      throw std::runtime_error("the messages are not shown");
    std::ranges::nth_element(times, times.begin() + 20);
    return times[20];
  }

 private:
  void Arrive(const std::string& fields) {
    const std::string key = std::to_string(1'749'643'800'000'000'000 + ++_sent * 1'000'000'000LL);
    GameServices::Data()->Update(*Json::Deserialize<Root>(R"({"chat":{"_)" + key +
                                                          R"(":{"t":"Normal","p":7,"msg":"Message )" +
                                                          std::to_string(_sent) + "\"" + fields + "}}}"));
    Services::Core()->EventsHub->RiseAs(GameServices::Data()->Chat);
  }

  int _count = 0;
  std::int64_t _sent = 0;
};

// The time for a new message must not grow with the messages held.
BENCH(ChatMessage, "chat-message") {
  OpenChat chat;
  chat.Hold(50);
  const double few = chat.Measure();
  chat.Hold(2000);
  Bench::Report(name, chat.Measure() * 1e3, "ms", few * 1e3, "50-messages");
}

}  // namespace
}  // namespace Zemlo
