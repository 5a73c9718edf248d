#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Bridge.h"

namespace Zemlo {

// The player's progress in the tutorial.
class TutorialSave : public Bridge {
 public:
  Primitive<std::int32_t> ReturnToStep;     // the index of the step at which the tutorial resumes
  Primitive<std::int32_t> TutorialVersion;  // of the script in which it was saved
  Primitive<std::int64_t> TutorialDamage;   // the player's score in the training battle
};

// The players who take part in the training battles, in groups of five.
class TutorialBattleIds : public Array<std::int64_t> {
 public:
  static constexpr std::int32_t IdsPerTrainingBattleCount = 5;

  // The first group also serves a battle without one of its own.
  std::vector<std::int64_t> GetTeamIds(std::int64_t battleId) const;
};

// The last training roll that the server allows; 0 means no limit. A bare number on the wire.
class TutorialBattleMaxSteps : public Bridge {
 public:
  std::int32_t Value() const { return _value; }
  void Clear() override { _value = 0; }

  void ReadJson(JsonReader& reader) { ReadValue(reader, _value); }
  void WriteJson(JsonWriter& writer) const { writer.Int(_value); }

 protected:
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;

 private:
  std::int32_t _value = 0;
};

// The tutorial's part of the live data. Members are null until the server has sent them.
struct TutorialRoot {
  static std::shared_ptr<Zemlo::TutorialSave> TutorialSave();
  static std::shared_ptr<Zemlo::TutorialBattleIds> TutorialBattleIds();
  static std::shared_ptr<Zemlo::TutorialBattleMaxSteps> TutorialBattleMaxSteps();
};

}  // namespace Zemlo
