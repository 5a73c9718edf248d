#pragma once

#include <string>
#include <vector>

// One line of a recipe: an instrument playing a series of notes.
struct Layer {
  std::string Instrument;
  struct Note {
    std::vector<std::pair<float, float>> Tones;  // start and end frequency in Hz; empty for a rest
  };
  std::vector<Note> Notes;
  float At = 0;      // all times are in seconds
  float Step = 0.1;  // interval between notes
  float For = 0;     // note length; 0 means one step
  float Volume = 1;
  float Pan = 0;
  float Attack = -1;  // negative uses the instrument's default
  float Decay = -1;
  int Times = 1;  // repeat count
};

struct Recipe {
  std::string Name;
  float Loop = 0;  // loop length in seconds; the tail wraps around to the start
  float Room = 0;  // reverb amount
  std::vector<Layer> Layers;
};

// Throws std::runtime_error with "file:line: reason".
std::vector<Recipe> ReadRecipes(const std::string& file);
