#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "server/base/Json.h"

namespace Server {

// The game's configuration as it ships: one text file a group, one line an entry. Read once.
class Statics {
 public:
  explicit Statics(const std::filesystem::path& content);  // an empty path or folder: no configuration

  Int Stamp() const { return _stamp; }
  const std::map<std::string, Json>& Entries(const std::string& group) const;  // by key; empty when there is no group
  Json Setting(const std::string& name, Json fallback) const;

  // All groups as one message, for a client whose copy has another stamp; empty when there is nothing to send.
  std::string Message() const;
  std::string Message(const std::string& group) const;

 private:
  struct Group {
    std::string Counts;  // "2|340": index columns and entries; empty for named values
    std::vector<std::string> Lines;
    std::map<std::string, Json> Entries;
  };

  void Read(const std::filesystem::path& file);
  static std::string Block(const std::string& name, const Group& group);

  Int _stamp = 0;
  std::map<std::string, Group> _groups;
};

}  // namespace Server
