#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "server/base/Json.h"

namespace Server {

// The game's static data, loaded once: one text file per group, one line per entry.
class StaticData {
 public:
  // Loads nothing if the path is empty or missing. `settings` replace those in the content.
  explicit StaticData(const std::filesystem::path& content, const std::map<std::string, Json>& settings = {});

  Int Timestamp() const { return _timestamp; }
  const std::map<std::string, Json>& Entries(const std::string& group) const;  // by key; empty for an unknown group
  const Json& Entry(const std::string& group, const std::string& key) const;   // an empty object for an unknown key
  const Json& Entry(const std::string& group, Int id) const { return Entry(group, std::to_string(id)); }
  Json Setting(const std::string& name, Json fallback) const;

  // The message that updates a client's static data, for all groups or for one. Empty if there is nothing to send.
  std::string Message() const;
  std::string Message(const std::string& group) const;

 private:
  struct Group {
    std::string Counts;  // index column and entry counts, e.g. "2|340"; empty for named values
    std::vector<std::string> Lines;
    std::map<std::string, Json> Entries;
  };

  void Read(const std::filesystem::path& file);
  void Change(const std::string& setting, const Json& value);
  static std::string Block(const std::string& name, const Group& group);

  Int _timestamp = 0;
  std::map<std::string, Group> _groups;
};

}  // namespace Server
