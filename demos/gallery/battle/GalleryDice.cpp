/*
 * Lets the roll button run without a server. Roll stores a scripted result and starts the roll
 * through Run, whose request is served by the coroutine Answer. Answer turns the text into JSON,
 * updates a DataProvider of its own with it, reports the answer and raises the battle move on the
 * events hub. The provider is registered as a service from Awake to OnDestroy.
 */
#include <memory>
#include <sstream>
#include <string>

#include "engine/base/Type.h"
#include "framework/data/Json.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

// A roll button that answers itself, as the server would.
class GalleryPlayButton : public PlayButton {
 protected:
  void Awake() override {
    _data = std::make_shared<DataProvider>(std::make_shared<Root>(), std::make_shared<StaticData>());
    GameServices::AddService(_data);
  }
  void OnDestroy() override { GameServices::RemoveService(_data.get()); }

  bool CanPlay() override { return CanRun(); }
  bool Run() override {
    return CanPlay() && StartRoll([this](const Answered& onAnswered, const Done&) {
             StartSequence(Answer(_result, onAnswered));
             return true;
           });
  }

 private:
  friend struct GalleryPlayButtonType;

  // "Attack 66 Attack Attack Attack": the reward, its amount and the symbols.
  void Roll(const std::string& result) {
    _result = result;
    Run();
  }

  // Takes its arguments by value because the coroutine goes on after the call that started it has
  // returned.
  Sequence Answer(std::string result, Answered onAnswered) {
    co_await Seconds(_serverSeconds);
    std::istringstream words(result);
    std::string type, amount, symbols;
    words >> type >> amount;
    // Quotes each symbol and puts a comma before all but the first: Attack Attack becomes
    // "Attack","Attack". The amount goes into the JSON without quotes, so it must be a number.
    for (std::string symbol; words >> symbol;) symbols += (symbols.empty() ? "\"" : ",\"") + symbol + "\"";
    const auto answer = Json::Deserialize<Root>(R"({"move":{"type":")" + type + R"(","val":)" + amount +
                                                R"(,"uncap_val":0,"slots":[)" + symbols + "]}}");
    // The model is updated before anyone is told, so the callback and the listeners on the hub
    // find the new move in it.
    _data->Root->Update(*answer);
    onAnswered(ServerAnswer(_data->Root->UpdateNumber()));
    Services::Core()->EventsHub->RiseAs(_data->Root->BattleMove);
  }

  std::shared_ptr<DataProvider> _data;
  std::string _result;
  float _serverSeconds = 0.1f;
};

TYPE(GalleryPlayButton, PlayButton) {
  Field("_result", &GalleryPlayButton::_result);
  Field("_serverSeconds", &GalleryPlayButton::_serverSeconds);
  Handler("Roll", &GalleryPlayButton::Roll);
}

}  // namespace Zemlo
