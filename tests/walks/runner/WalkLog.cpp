/*
 * Writes each logged line to the file, keeps it in memory for searches and passes it to _errors,
 * which knows what is expected. Take moves a mark past the line it finds, and later searches start
 * there. One lock guards all of this, since several threads log.
 */
#include "tests/walks/runner/WalkLog.h"

#include <stdexcept>

#include "tests/support/ClientSources.h"

namespace Walks {

void WalkLog::Note(const std::string& text) {
  std::scoped_lock guard(_lock);
  _file << text << std::endl;
}

void WalkLog::Add(const std::string& source, const std::string& text, bool isError) {
  // Called before the lock is taken, so a callback may use the log without blocking itself.
  if (OnAdd) OnAdd(source, text);
  std::scoped_lock guard(_lock);
  _file << "  " << source << (isError ? " ERROR: " : ": ") << text << '\n';
  _lines.push_back(text);
  _size += text.size();
  _errors.Add(source, text, isError);
}

void WalkLog::Announce(const std::string& text) {
  std::scoped_lock guard(_lock);
  _errors.Announce(text);
}

void WalkLog::Tolerate(const std::string& text) {
  std::scoped_lock guard(_lock);
  _errors.Tolerate(text);
}

void WalkLog::EndTolerance() {
  std::scoped_lock guard(_lock);
  _errors.EndTolerance();
}

void WalkLog::CheckErrors() {
  std::scoped_lock guard(_lock);
  const std::string unexpected = _errors.TakeUnexpected();
  if (!unexpected.empty()) throw std::runtime_error("unexpected error:\n" + WithPlaces(unexpected));
}

void WalkLog::CheckAnnouncements() {
  std::scoped_lock guard(_lock);
  const std::string missing = _errors.FindMissing();
  if (!missing.empty()) throw std::runtime_error("the announced error never came: " + missing);
}

// The caller must hold the lock. Returns the number of lines if none matches.
std::size_t WalkLog::Find(const std::string& text) const {
  std::size_t index = _firstUntaken;
  while (index < _lines.size() && _lines[index].find(text) == text.npos) ++index;
  return index;
}

std::size_t WalkLog::Size() {
  std::scoped_lock guard(_lock);
  return _size;
}

bool WalkLog::Contains(const std::string& text) {
  std::scoped_lock guard(_lock);
  return Find(text) < _lines.size();
}

bool WalkLog::Take(const std::string& text) {
  std::scoped_lock guard(_lock);
  const std::size_t index = Find(text);
  if (index == _lines.size()) return false;
  // Earlier lines that did not match are given up too.
  _firstUntaken = index + 1;
  return true;
}

}  // namespace Walks
