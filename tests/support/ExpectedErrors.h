#pragma once

#include <algorithm>
#include <string>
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

  void Add(const std::string& source, const std::string& error) {
    bool isAnnounced = false;
    for (Announcement& announcement : _announcements) {
      if (error.find(announcement.Text) != error.npos) isAnnounced = announcement.WasLogged = true;
    }
    if (!isAnnounced) _unexpected += "  " + source + ": " + error + "\n";
  }

  // Returns the unexpected errors since the last call, one a line.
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
  std::string _unexpected;
};
