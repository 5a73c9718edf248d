#include "app/live/LiveScene.h"
#include "launcher/Program.h"

int main(int argc, char** argv) {
  return Wavecrest::RunProgram(argc, argv, {.Title = "Dice and guilds", .BuildFirstScene = Wavecrest::BuildLiveScene});
}
