/*
 * Reads a text file of sound recipes into Recipe objects. A line without indentation starts a
 * sound and sets its tempo, loop and room; the indented lines after it each add a layer to that
 * sound. ToLayer sorts the words of a layer into settings and notes, and ToNote and ToHertz turn
 * notes into frequencies. Times written in beats are converted to seconds here, so users of the
 * result need no tempo.
 */
#include "tools/sounds/Recipe.h"

#include <cmath>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

// Accepts a word only if all of it is a number. If stof throws, length stays 0; for "12x" it is 2
// of 3 characters. Both end in the same error.
float ToNumber(const std::string& word) {
  std::size_t length = 0;
  float number = 0;
  try {
    number = std::stof(word, &length);
  } catch (const std::exception&) {
  }
  if (length == 0 || length != word.size()) throw std::runtime_error("\"" + word + "\" is not a number");
  return number;
}

// Parses a note name ("A4" is 440 Hz; also "F#3", "Bb3") or a frequency in Hz.
float ToHertz(const std::string& word) {
  // Semitones above C within an octave.
  static const std::map<char, int> keys{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
  const auto key = word.empty() ? keys.end() : keys.find(word[0]);
  if (key == keys.end()) return ToNumber(word);
  std::size_t next = 1;
  int half = key->second;
  if (next < word.size() && word[next] == '#') ++half, ++next;
  if (next < word.size() && word[next] == 'b') --half, ++next;
  const float octave = ToNumber(word.substr(next));
  // Counts semitones from A4: C4 gives 440 * 2^(-9/12), about 261.6 Hz.
  return 440 * std::exp2(octave - 4 + static_cast<float>(half - 9) / 12);
}

std::vector<std::string> Split(const std::string& text, char at) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, at);) parts.push_back(part);
  return parts;
}

// "C4+E4+G4", "900>300", "-"
Layer::Note ToNote(const std::string& word) {
  Layer::Note note;
  if (word == "-") return note;
  for (const std::string& tone : Split(word, '+')) {
    const auto ends = Split(tone, '>');
    if (ends.empty() || ends.size() > 2) throw std::runtime_error("\"" + word + "\" is not a note");
    // Without ">" there is one end, so front and back are the same and the pitch stays constant.
    note.Tones.emplace_back(ToHertz(ends.front()), ToHertz(ends.back()));
  }
  return note;
}

Layer ToLayer(std::istringstream& words, float beat) {
  struct Setting {
    float Layer::* Value;
    bool IsTime;
  };
  // Settings marked IsTime are given in beats; attack and decay stay in seconds.
  static const std::map<std::string, Setting> settings{
      {"at", {&Layer::At, true}},          {"step", {&Layer::Step, true}}, {"for", {&Layer::For, true}},
      {"volume", {&Layer::Volume, false}}, {"pan", {&Layer::Pan, false}},  {"attack", {&Layer::Attack, false}},
      {"decay", {&Layer::Decay, false}},
  };
  Layer layer;
  // The default step counts as beats too: 0.1 at tempo 120 is 0.05 seconds.
  layer.Step *= beat;
  words >> layer.Instrument;
  for (std::string word; words >> word;) {
    std::string value;
    const auto setting = settings.find(word);
    // Any word that is not a setting is taken as a note, so a misspelt setting is reported as a
    // bad note or number.
    if (setting == settings.end() && word != "times") {
      layer.Notes.push_back(ToNote(word));
      continue;
    }
    if (!(words >> value)) throw std::runtime_error("\"" + word + "\" needs a number");
    if (word == "times") {
      layer.Times = static_cast<int>(ToNumber(value));
    } else {
      layer.*setting->second.Value = ToNumber(value) * (setting->second.IsTime ? beat : 1);
    }
  }
  if (layer.Notes.empty()) throw std::runtime_error("no notes");
  // Done after all words are read, because "step" may follow the notes or "for".
  if (layer.For == 0) layer.For = layer.Step;
  return layer;
}

}  // namespace

std::vector<Recipe> ReadRecipes(const std::string& file) {
  std::ifstream stream(file);
  if (!stream) throw std::runtime_error(file + ": cannot be read");
  std::vector<Recipe> recipes;
  float beat = 1;
  int number = 0;
  for (std::string line; std::getline(stream, line);) {
    ++number;
    // '#' also appears in notes, so only whole lines can be comments.
    const std::size_t first = line.find_first_not_of(' ');
    if (first == std::string::npos || line[first] == '#') continue;
    try {
      std::istringstream words(line);
      if (first > 0) {
        if (recipes.empty()) throw std::runtime_error("a layer before the first sound");
        recipes.back().Layers.push_back(ToLayer(words, beat));
        continue;
      }
      Recipe& recipe = recipes.emplace_back();
      words >> recipe.Name;
      // Tempo does not carry over from the previous sound; without one, a beat is one second.
      beat = 1;
      for (std::string word, value; words >> word >> value;) {
        if (word == "tempo") {
          // Tempo is in beats per minute, so 120 gives 0.5 seconds.
          beat = 60 / ToNumber(value);
        } else if (word == "loop") {
          recipe.Loop = ToNumber(value);
        } else if (word == "room") {
          recipe.Room = ToNumber(value);
        } else {
          throw std::runtime_error("unknown setting \"" + word + "\"");
        }
      }
      // Applied after the loop, so "tempo" may come before or after "loop".
      recipe.Loop *= beat;
    } catch (const std::exception& error) {
      throw std::runtime_error(file + ":" + std::to_string(number) + ": " + error.what());
    }
  }
  return recipes;
}
