/*
 * Finds templates by name, asking the bundle lookup first and then a process-wide cache of the
 * content folders. The first lookup that needs the cache scans the folders for paths only; a file
 * is read and parsed when it is first requested. Parsed files are dropped when the last Use ends,
 * except those with errors.
 */
#include "engine/template/TemplateFiles.h"

#include <filesystem>
#include <map>
#include <memory>
#include <optional>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/template/TemplateFile.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

struct Entry {
  fs::path Folder;  // the "templates" folder that holds the file
  fs::path Path;
  std::unique_ptr<TemplateFile> File;
};

struct FileCache {
  std::optional<std::map<std::string, Entry, std::less<>>> Entries;  // nullopt until the folder is scanned
  std::vector<std::string> Errors;
  int Uses = 0;
};

FileCache& TheFileCache() {
  // Never destroyed, so a Use that outlives other statics can still reach it at exit.
  static FileCache& state = *new FileCache;
  return state;
}

std::map<std::string, Entry, std::less<>>& Entries() {
  FileCache& state = TheFileCache();
  if (state.Entries) return *state.Entries;
  auto& entries = state.Entries.emplace();
  for (const fs::path& content : Application::ContentFolders()) {
    const fs::path folder = content / "templates";
    if (!fs::is_directory(folder)) continue;
    for (const fs::path& path : fs::recursive_directory_iterator(folder)) {
      if (path.extension() != ".xml") continue;
      auto [at, isNew] = entries.try_emplace(path.stem().string());
      if (!isNew) state.Errors.push_back(path.string() + ": " + at->second.Path.string() + " has the same name");
      // The lowest path wins, whatever order the scan yields: of a/Shop.xml and b/Shop.xml, the
      // first is kept and the clash is reported.
      if (isNew || path < at->second.Path) at->second = {.Folder = folder, .Path = path};
    }
  }
  return entries;
}

}  // namespace

TemplateFile* TemplateFiles::Find(std::string_view name) {
  if (TemplateFile* file = BundleLookup::FindTemplateFile(name)) return file;
  auto found = Entries().find(name);
  if (found == Entries().end()) return nullptr;
  Entry& entry = found->second;
  if (!entry.File) {
    entry.File = std::make_unique<TemplateFile>(entry.Path.lexically_relative(entry.Folder).string(),
                                                ReadFile(entry.Path).value_or(std::string()));
    entry.File->CheckRoot(name);
  }
  return entry.File.get();
}

std::vector<std::string> TemplateFiles::Names() {
  std::vector<std::string> names;
  for (const auto& [name, entry] : Entries()) names.push_back(name);
  return names;
}

std::vector<std::string> TemplateFiles::TakeErrors() {
  std::vector<std::string> errors = std::exchange(TheFileCache().Errors, {});
  for (auto& [name, entry] : Entries()) {
    if (!entry.File) continue;
    for (std::string& error : entry.File->TakeErrors()) errors.push_back(std::move(error));
  }
  return errors;
}

void TemplateFiles::Forget() {
  // Destroys the parsed files too, so cached pointers from Find become invalid. The next lookup
  // scans the folders again.
  TheFileCache().Entries.reset();
}

TemplateFiles::Use::Use() {
  ++TheFileCache().Uses;
}
TemplateFiles::Use::~Use() {
  FileCache& state = TheFileCache();
  if (--state.Uses > 0 || !state.Entries) return;
  for (auto& [name, entry] : *state.Entries) {
    // Only the parsed file goes; its path stays, so Find can read it again without a scan. Keeping
    // files with errors preserves their record of what was already returned.
    if (entry.File && !entry.File->HasErrors()) entry.File = nullptr;  // each error is returned only once
  }
}

}  // namespace Engine
