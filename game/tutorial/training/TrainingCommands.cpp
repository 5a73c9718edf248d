/*
 * Adds a console command that replaces the training battles and opens their home panel. With the
 * default number 0, no battle is resumed.
 */
#include "engine/base/Command.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

namespace {

std::string StartTrainings(int number, int roll) {
  // Comes before the panel is shown, so that the panel finds the new battles as it opens.
  Trainings::Initialize(std::make_shared<TrainingsDataInitializer>(number, roll));
  return PanelsManager::Show(VuderiPanelType::HomePanelTraining) ? "" : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("training.") {
  Command("start", &StartTrainings, "opens the tutorial's training battles, and resumes one at a roll",
          {Arg("number").Default("0"), Arg("roll").Default("1")});
}

}  // namespace Zemlo
