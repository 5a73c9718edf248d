#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Tells the errors that a test provokes from those that reveal a fault. Not thread-safe.
class ExpectedErrors {
 public:
  // Errors that contain this text are expected from now on, and at least one must come.
  void Announce(const std::string& text) { _announcements.push_back({.Text = text}); }
  // As above, but none has to come.
  void Tolerate(const std::string& text) { _announcements.push_back({.Text = text, .IsOptional = true}); }
  void EndTolerance() { std::erase_if(_announcements, &Announcement::IsOptional); }

  // Takes every line of a log. The details of an error, such as the path of a wrong value, are logged just before it.
  void Add(const std::string& source, const std::string& line, bool isError) {
    if (!isError) {
      constexpr std::string_view mark = "ERROR INFO: ";
      if (line.starts_with(mark)) _details[source] += "    " + line.substr(mark.size()) + "\n";
      return;
    }
    const std::string details = std::exchange(_details[source], {});
    bool isAnnounced = false;
    for (Announcement& announcement : _announcements) {
      if (line.find(announcement.Text) != line.npos) isAnnounced = announcement.WasLogged = true;
    }
    if (!isAnnounced) _unexpected += "  " + source + ": " + line + "\n" + details;
  }

  // Returns the unexpected errors since the last call, each followed by its details.
  std::string TakeUnexpected() { return std::exchange(_unexpected, {}); }
  // Returns an announced text for which no error has come, or an empty string.
  std::string FindMissing() const {
    for (const Announcement& announcement : _announcements) {
      if (!announcement.WasLogged && !announcement.IsOptional) return announcement.Text;
    }
    return "";
  }

 private:
  struct Announcement {
    std::string Text;
    bool WasLogged = false;
    bool IsOptional = false;
  };

  std::vector<Announcement> _announcements;
  std::map<std::string, std::string> _details;  // of each source's next error
  std::string _unexpected;
};
