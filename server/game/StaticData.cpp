/*
 * Loads text files of game data into groups and builds the message that brings a client's copy up
 * to date. The constructor reads the files first, then lets a stamp file override the stamp
 * gathered from them, and last applies the settings, which replace entries and move the stamp on.
 * Each group holds its data twice, as raw lines to send and as parsed entries for lookups, so a
 * change to one has to be made in the other. After construction the object is only read.
 */
#include "server/game/StaticData.h"

#include <fstream>

#include <fmt/format.h>

#include "server/base/Text.h"

namespace Server {

namespace {

constexpr const char* StampFile = "staticdata_sent_ts.txt";
constexpr const char* SettingsGroup = "static_gamesettings";

std::string ReadLine(std::istream& in) {
  std::string line;
  std::getline(in, line);
  if (!line.empty() && line.back() == '\r') line.pop_back();
  return line;
}

// Returns the JSON part of a "key,column,column,{...}" line. The group's header gives the number of columns.
std::string_view JsonOf(std::string_view line, Int columns) {
  // One comma more than the column count is passed, to drop the key as well. With 2 columns,
  // "7,a,b,{...}" loses "7,", "a," and "b,", while commas inside the JSON stay untouched. A line
  // with too few commas gives an empty view, from which Read gets no entry.
  for (Int left = columns + 1; left > 0; --left) {
    auto comma = line.find(',');
    if (comma == line.npos) return {};
    line.remove_prefix(comma + 1);
  }
  return line;
}

}  // namespace

StaticData::StaticData(const std::filesystem::path& content, const std::map<std::string, Json>& settings) {
  auto folder = content / "halvik" / "static_data";
  if (content.empty() || !std::filesystem::is_directory(folder)) return;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.path().extension() == ".txt" && entry.path().filename() != StampFile) Read(entry.path());
  if (std::ifstream stamp(folder / StampFile); stamp) _timestamp = ToNumber(Trim(ReadLine(stamp))).value_or(0);
  for (const auto& [name, value] : settings) Change(name, value);
}

// Without a stamp file, the stamp is the newest modification time, so clients pick up edited files.
void StaticData::Read(const std::filesystem::path& file) {
  auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file)).time_since_epoch();
  _timestamp = std::max<Int>(_timestamp, std::chrono::duration_cast<std::chrono::seconds>(written).count());
  std::ifstream in(file, std::ios::binary);
  Group group;
  Int columns = 0;
  while (in.good()) {
    std::string line = ReadLine(in);
    if (line.empty()) continue;
    // A header "|2|340" is kept as "2|340", and its first number tells JsonOf how many columns to
    // skip in the lines after it.
    if (line[0] == '|') {
      group.Counts = line.substr(1);
      auto counts = Split(group.Counts, '|');
      columns = counts.empty() ? 0 : ToNumber(counts[0]).value_or(0);
      continue;
    }
    std::string key = line.substr(0, line.find(','));
    // Parsing without exceptions lets a line pass whose rest is not JSON: it gets no entry but is
    // still sent to clients.
    Json entry = Json::parse(JsonOf(line, columns), nullptr, false);
    if (!entry.is_discarded()) group.Entries[key] = std::move(entry);
    group.Lines.push_back(std::move(line));
  }
  _groups[file.stem().string()] = std::move(group);
}

// The other stamp makes clients ask for the change. It depends on the value, which clients keep when the server
// restarts.
void StaticData::Change(const std::string& setting, const Json& value) {
  auto& [counts, lines, entries] = _groups[SettingsGroup];
  // The comma keeps a setting from also removing longer names that begin with it.
  std::erase_if(lines, [&](const std::string& line) { return line.starts_with(setting + ","); });
  lines.push_back(setting + "," + value.dump());
  entries[setting] = value;
  // Adds 1 to 1,000,000, so the stamp moves even when the remainder is 0.
  _timestamp += 1 + static_cast<Int>(std::hash<std::string>{}(lines.back()) % 1'000'000);
}

const std::map<std::string, Json>& StaticData::Entries(const std::string& group) const {
  // Static, because the caller gets a reference that has to outlive this call.
  static const std::map<std::string, Json> NoEntries;
  auto found = _groups.find(group);
  return found == _groups.end() ? NoEntries : found->second.Entries;
}

const Json& StaticData::Entry(const std::string& group, const std::string& key) const {
  static const Json NoEntry = Json::object();
  const auto& entries = Entries(group);
  const auto found = entries.find(key);
  return found == entries.end() ? NoEntry : found->second;
}

Json StaticData::Setting(const std::string& name, Json fallback) const {
  const auto& settings = Entries(SettingsGroup);
  auto found = settings.find(name);
  return found == settings.end() ? fallback : found->second;
}

// The header must count the whole group, because clients check it against the entries they hold.
std::string StaticData::Block(const std::string& name, const Group& group) {
  std::string block = "\n+" + name;
  if (!group.Counts.empty()) block += "|" + group.Counts;
  for (const auto& line : group.Lines) block += "\n" + line;
  return block;
}

std::string StaticData::Message() const {
  if (_groups.empty()) return {};
  std::string message = fmt::format("###STATICDATA###{}", _timestamp);
  for (const auto& [name, group] : _groups) message += Block(name, group);
  return message;
}

std::string StaticData::Message(const std::string& name) const {
  auto found = _groups.find(name);
  if (found == _groups.end()) return {};
  return fmt::format("###STATICDATA###{}", _timestamp) + Block(name, found->second);
}

}  // namespace Server
