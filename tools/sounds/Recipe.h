#pragma once

#include <string>
#include <vector>

// One line of a recipe: an instrument that plays notes one after the other.
struct Layer {
  std::string Instrument;
  struct Note {
    std::vector<std::pair<float, float>> Tones;  // from and to, in Hz; none is a rest
  };
  std::vector<Note> Notes;
  float At = 0;      // seconds, as all times
  float Step = 0.1;  // from one note to the next
  float For = 0;     // 0: as long as a step
  float Volume = 1;
  float Pan = 0;
  float Attack = -1;  // below 0: as the instrument has it
  float Decay = -1;
  int Times = 1;  // that all its notes are played
};

struct Recipe {
  std::string Name;
  float Loop = 0;  // seconds; what rings on after that is heard at the start
  float Room = 0;  // how much of it comes back from the walls
  std::vector<Layer> Layers;
};

// Throws std::runtime_error with "file:line: reason".
std::vector<Recipe> ReadRecipes(const std::string& file);
