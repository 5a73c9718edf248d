/*
 * Keeps typed values in memory and mirrors them in preferences.json in the data folder. Each
 * operation goes through LoadedStore, which loads the file on first use and again when
 * Application::DataFolder changes. Setters and deletions only mark the store as changed; Save
 * writes the whole map, and a failed write leaves the mark in place for another attempt. Nothing
 * here locks, so callers share one thread.
 */
#include "engine/app/Preferences.h"

#include <filesystem>
#include <map>
#include <variant>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/base/Json.h"
#include "engine/base/Values.h"

namespace Engine {
namespace {

using Value = std::variant<std::int32_t, float, std::string>;

struct Store {
  std::filesystem::path Folder;  // the folder these values were loaded from
  std::map<std::string, Value, std::less<>> Values;
  bool IsChanged = false;
  bool IsFileDamaged = false;

  std::filesystem::path File() const { return Folder / "preferences.json"; }

  // Loads every readable value. A damaged file is flagged so that Save backs it up instead of overwriting it.
  void Load() {
    // Cleared by a reported error as well as by an exception. Values read before the failure stay
    // in the map.
    bool isWhole = true;
    auto report = [&](std::string_view message, std::string_view path) {
      isWhole = false;
      Console::Write(LogType::Error, File().string() + ": " + std::string(message) + " at " + std::string(path));
    };
    auto readAll = [this](JsonReader& reader) {
      reader.ReadObject([this](std::string_view key, JsonReader& value) { Values[std::string(key)] = Read(value); });
    };
    try {
      if (const std::optional<std::string> text = ReadFile(File())) ReadJsonText(*text, readAll, report);
    } catch (...) {
      isWhole = false;
      Console::WriteException("preferences");
    }
    IsFileDamaged = !isWhole;
  }

  // The form of the value in the file decides its type: quoted text is a string, 5 is an integer
  // and 5.0 is a float. The integer is tried first because the text 5 would also parse as a float.
  static Value Read(JsonReader& value) {
    if (value.Kind() == JsonKind::Text) return std::string(value.ReadText());
    // Floats are always written with a point or an exponent, so they never parse as integers.
    const std::string_view number = value.ReadRaw();
    std::int32_t whole = 0;
    if (ReadTextForm(number, whole)) return whole;
    float share = 0;
    if (!ReadTextForm(number, share)) throw JsonError("expected a number or a string");
    return share;
  }
};

// Changes not yet saved are dropped when the data folder differs, so call Preferences::Save before
// a Start that moves it. Folder has to be set before Load, which derives the file's path from it.
Store& LoadedStore() {
  static Store& store = *new Store;
  if (store.Folder != Application::DataFolder()) {
    store = {.Folder = Application::DataFolder()};
    store.Load();
  }
  return store;
}

// Returns null both for a missing key and for a value of another type. The pointer is valid only
// until the entry is changed or removed or the store is reloaded, so the getters copy from it at
// once.
template <class T>
const T* Find(std::string_view key) {
  auto found = LoadedStore().Values.find(key);
  return found == LoadedStore().Values.end() ? nullptr : std::get_if<T>(&found->second);
}

void Set(std::string_view key, Value value) {
  Store& store = LoadedStore();
  auto found = store.Values.find(key);
  // Setting an equal value causes no write. Variants of different types are unequal, so replacing
  // the integer 1 with the float 1.0 counts as a change.
  if (found != store.Values.end() && found->second == value) return;
  store.Values.insert_or_assign(std::string(key), std::move(value));
  store.IsChanged = true;
}

}  // namespace

std::int32_t Preferences::GetInt(std::string_view key, std::int32_t otherwise) {
  const auto* value = Find<std::int32_t>(key);
  return value == nullptr ? otherwise : *value;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
  const auto* value = Find<float>(key);
  return value == nullptr ? otherwise : *value;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  const auto* value = Find<std::string>(key);
  return value == nullptr ? std::string(otherwise) : *value;
}

void Preferences::SetInt(std::string_view key, std::int32_t value) {
  Set(key, value);
}
void Preferences::SetFloat(std::string_view key, float value) {
  Set(key, value);
}
void Preferences::SetText(std::string_view key, std::string_view value) {
  Set(key, std::string(value));
}

// Ignores the type: a key that holds text is present, although GetInt returns its default for it.
bool Preferences::Has(std::string_view key) {
  return LoadedStore().Values.contains(key);
}

void Preferences::Delete(std::string_view key) {
  Store& store = LoadedStore();
  auto found = store.Values.find(key);
  if (found == store.Values.end()) return;
  store.Values.erase(found);
  store.IsChanged = true;
}

void Preferences::DeleteAll() {
  // The |= keeps an earlier unsaved change pending even if the map is already empty.
  LoadedStore().IsChanged |= !LoadedStore().Values.empty();
  LoadedStore().Values.clear();
}

bool Preferences::Save() {
  Store& store = LoadedStore();
  // This also leaves a damaged file where it is until some value changes.
  if (!store.IsChanged) return true;
  JsonWriter writer(true);
  writer.BeginObject();
  for (const auto& [key, value] : store.Values) {
    writer.Key(key);
    // A variant holds one alternative at a time, so exactly one of these three lines writes.
    if (const auto* whole = std::get_if<std::int32_t>(&value)) writer.Int(*whole);
    if (const auto* number = std::get_if<float>(&value)) writer.Number(*number);
    if (const auto* text = std::get_if<std::string>(&value)) writer.Text(*text);
  }
  writer.EndObject();
  try {
    // The damaged file is moved aside before the new one takes its name, replacing an older
    // backup. If the move throws, the flag stays set and the next Save tries it again.
    if (store.IsFileDamaged && std::filesystem::exists(store.File())) {
      std::filesystem::rename(store.File(), store.Folder / "preferences.damaged.json");
    }
    store.IsFileDamaged = false;
    ReplaceFile(store.File(), writer.Take());
    // Cleared only after the write succeeded; otherwise the next Save would skip the values.
    store.IsChanged = false;
    return true;
  } catch (...) {
    Console::WriteException("preferences");
    return false;
  }
}

}  // namespace Engine
