#include "tests/walks/runner/WalkLog.h"

#include <stdexcept>
#include <utility>

namespace Walks {

void WalkLog::Note(const std::string& text) {
  std::scoped_lock guard(_lock);
  _file << text << std::endl;
}

void WalkLog::Add(const std::string& source, const std::string& text, bool isError) {
  std::scoped_lock guard(_lock);
  _file << "  " << source << (isError ? " ERROR: " : ": ") << text << '\n';
  _lines.push_back(text);
  if (!isError) return;
  bool isAnnounced = false;
  for (Announcement& announcement : _announcements) {
    if (text.find(announcement.Text) != text.npos) isAnnounced = announcement.WasLogged = true;
  }
  if (!isAnnounced) _unexpectedErrors += "\n  " + source + ": " + text;
}

void WalkLog::Announce(const std::string& text) {
  std::scoped_lock guard(_lock);
  _announcements.push_back({text});
}

void WalkLog::Tolerate(const std::string& text) {
  std::scoped_lock guard(_lock);
  _announcements.push_back({.Text = text, .IsOptional = true});
}

void WalkLog::EndTolerance() {
  std::scoped_lock guard(_lock);
  std::erase_if(_announcements, [](const Announcement& announcement) { return announcement.IsOptional; });
}

void WalkLog::CheckErrors() {
  std::scoped_lock guard(_lock);
  if (!_unexpectedErrors.empty()) throw std::runtime_error("unexpected error:" + std::exchange(_unexpectedErrors, {}));
}

void WalkLog::CheckAnnouncements() {
  std::scoped_lock guard(_lock);
  for (const Announcement& announcement : _announcements) {
    if (announcement.WasLogged || announcement.IsOptional) continue;
    throw std::runtime_error("the announced error never came: " + announcement.Text);
  }
}

std::size_t WalkLog::Find(const std::string& text) const {
  std::size_t index = _firstUntaken;
  while (index < _lines.size() && _lines[index].find(text) == text.npos) ++index;
  return index;
}

bool WalkLog::Contains(const std::string& text) {
  std::scoped_lock guard(_lock);
  return Find(text) < _lines.size();
}

bool WalkLog::Take(const std::string& text) {
  std::scoped_lock guard(_lock);
  const std::size_t index = Find(text);
  if (index == _lines.size()) return false;
  _firstUntaken = index + 1;
  return true;
}

}  // namespace Walks
