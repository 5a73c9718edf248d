/*
 * Starts the program with its title, the function that builds the first scene and the atlases
 * needed first.
 */
#include "launcher/Program.h"
#include "product/boot/StartScene.h"

int main(int argc, char** argv) {
  return Wavecrest::RunProgram(argc, argv,
                               {.Title = "Dice and guilds",
                                .BuildFirstScene = Wavecrest::BuildStartScene,
                                .FirstAtlases = {"background_splash", "startup", "ui", "splash_heroes"}});
}
