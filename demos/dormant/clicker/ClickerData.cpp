/*
 * Reads the clicker's static data from one JSON file on construction, stages into _stages and the
 * rest into _games, which AddGames then attaches to items.
 */
#include "demos/dormant/clicker/ClickerData.h"

#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "framework/data/Json.h"
#include "parts/core/contracts/StaticContracts.h"

namespace Wavecrest {

using namespace Parts::ClickerMiniGames;

ClickerData::ClickerData() : _stages("clicker") {
  const auto text = ReadFile(Application::InstallFolder() / "dormant-content/static/clicker.json");
  if (!text) throw std::runtime_error("clicker.json is missing");
  // Stages go in as text lines, with the raw JSON quoted as a string: stage 7 with {"a":1} becomes
  // 7,"{\"a\":1}".
  const auto readStage = [this](std::string_view id, JsonReader& stage) {
    _stages.ProcessLine(std::string(id) + "," + ToJson(std::string(stage.ReadRaw())));
  };
  const auto readPart = [&](std::string_view name, JsonReader& part) {
    if (name == "stages") {
      part.ReadObject(readStage);
    } else {
      ReadValue(part, _games);
    }
  };
  ReadJsonText(*text, [&](JsonReader& reader) { reader.ReadObject(readPart); }, Json::LogError);
}

void ClickerData::AddGames(const IStaticItems& items) const {
  for (const auto& [id, games] : _games) {
    const auto item = items.GetItem(id);
    // Skips unknown items and those that already have games, so calling this again replaces
    // nothing.
    if (!item || item->GetExtensionData<std::shared_ptr<ClickerMiniGamesData>>("games")) continue;
    item->SetExtensionData("games", *games);
  }
}

}  // namespace Wavecrest
