/*
 * Fills the level rewards from a JSON file in the install folder, and throws if the file cannot be
 * read.
 */
#include <stdexcept>

#include "demos/dormant/levelunlock/LevelUnlockModel.h"
#include "engine/app/Application.h"
#include "engine/base/File.h"

namespace Wavecrest {

LevelUnlockData::LevelUnlockData() : _rewards("levelunlock") {
  const auto text = ReadFile(Application::InstallFolder() / "dormant-content/static/levelunlock.json");
  if (!text) throw std::runtime_error("levelunlock.json is missing");
  const auto readReward = [this](std::string_view id, JsonReader& reward) {
    _rewards.ProcessLine(std::string(id) + "," + std::string(reward.ReadRaw()));
  };
  ReadJsonText(*text, [&](JsonReader& reader) { reader.ReadObject(readReward); }, Json::LogError);
}

}  // namespace Wavecrest
