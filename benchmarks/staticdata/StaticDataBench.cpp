/*
 * Measures what loading static data costs in time and memory, and what reading single entries
 * costs the first time and again. Installed writes generated files and sets the service locator,
 * so it has to be alive before Load builds the groups from them. Each result is set against a
 * plainer way to do similar work: reading the files and finding their lines, parsing one entry
 * with simdjson, or looking it up in an unordered_map.
 */
#include <filesystem>
#include <fstream>
#include <random>

#include <fcntl.h>
#include <fmt/core.h>
#include <simdjson.h>
#include <sys/stat.h>
#include <unistd.h>

#include "benchmarks/Bench.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/staticdata/LazyMap.h"
#include "framework/staticdata/Stopwatch.h"

namespace Halvik {
namespace {

class BenchItem : public Bridge {
 public:
  Primitive<std::string> Name;
  Primitive<std::string> Description;
  Primitive<std::int32_t> Quality;
  Primitive<std::uint64_t> Icon;
  Primitive<std::int64_t> Price;
  Primitive<bool> IsPromo;
};

// These keys have to match the ones in the JSON that Installed writes.
TYPE(BenchItem, Bridge) {
  Member("n", &BenchItem::Name);
  Member("text", &BenchItem::Description);
  Member("q", &BenchItem::Quality);
  Member("i", &BenchItem::Icon);
  Member("pr", &BenchItem::Price);
  Member("promo", &BenchItem::IsPromo);
}

// The indexes are added in the order of the columns that follow the id in each line: quality, then
// tag.
class BenchGroup : public LazyMap<std::uint64_t, BenchItem> {
 public:
  using LazyMap::LazyMap;

  IndexData<std::uint64_t, std::int32_t>& Quality = AddIndex<std::int32_t>("QualityIndex");
  IndexData<std::uint64_t, std::string>& Tag = AddIndex<std::string>("TagIndex");
};

constexpr int Groups = 40;
constexpr int Lines = 2500;  // per group

std::string NameOf(int group) {
  return fmt::format("group_{}", group);
}

// Installs 40 groups with 100,000 lines (20 MB) in total.
class Installed {
 public:
  Installed() {
    for (int group = 0; group < Groups; ++group) {
      std::string text = fmt::format("|2|{}", Lines);
      for (int line = 0; line < Lines; ++line) {
        const int id = 1000 + line * 7;
        text += fmt::format(R"({}{},{},T_ITEM_{},{{"n":"Item {}","text":"{:-^117}","q":{},"i":{},"pr":{},"promo":{}}})",
                            '\n', id, line % 5, id, id, " a thing that one may own ", line % 5, id * 31, id * 10,
                            line % 9 == 0);
      }
      _size += text.size();
      Storage->ReplaceFile("halvik/static_data/" + NameOf(group) + ".txt", std::as_bytes(std::span(text)));
    }
    Services::SetServiceLocator(ServiceLocator::Create({.FileStorage = Storage}));
  }
  ~Installed() {
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(Folder);
  }
  std::size_t Size() const { return _size; }

  // The process id keeps runs at the same time apart. Folder must stay declared before Storage,
  // which is initialized from it.
  const std::string Folder = std::filesystem::temp_directory_path() / fmt::format("static-bench-{}", getpid());
  const std::shared_ptr<IFileStorage> Storage = std::make_shared<FileStorage>(Folder);

 private:
  std::size_t _size = 0;
};

using LoadedGroups = std::vector<std::shared_ptr<BenchGroup>>;

LoadedGroups Load() {
  LoadedGroups groups;
  for (int group = 0; group < Groups; ++group) {
    groups.push_back(std::make_shared<BenchGroup>(NameOf(group)));
    groups.back()->Load();
  }
  return groups;
}

std::string ReadPlainly(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY);
  struct stat info{};
  std::string text;
  if (file >= 0 && fstat(file, &info) == 0) text.resize(static_cast<std::size_t>(info.st_size));
  // After a failed open, read returns -1 while st_size is still 0, so this check catches that too,
  // as well as a short read.
  if (read(file, text.data(), text.size()) != info.st_size) throw std::runtime_error("cannot read " + path);
  close(file);
  return text;
}

// Returns the resident set size, which is independent of the allocator.
std::size_t HeldMemory() {
  std::size_t total = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> total >> resident;
  return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
}

// Keeps all file contents in memory, as our loader does.
std::size_t ReadAndFindLines(const Installed& installed) {
  std::vector<std::string> texts;
  std::size_t lines = 0;
  for (int group = 0; group < Groups; ++group) {
    texts.push_back(ReadPlainly(installed.Folder + "/halvik/static_data/" + NameOf(group) + ".txt"));
    const std::string& text = texts.back();
    // The last pass, which finds nothing, counts as well: 2500 line breaks give 2501 lines, the
    // header included.
    for (std::size_t at = 0; at != text.npos; ++lines) at = text.find('\n', at + 1);
  }
  return lines;
}

BENCH(StaticLoad, "static-load") {
  const Installed installed;
  {
    // Taken before Compare below, whose repeated loads could already have raised the resident
    // size. The groups must still be alive at the second reading.
    const std::size_t before = HeldMemory();
    const LoadedGroups groups = Load();
    constexpr double megabyte = 1 << 20;
    Bench::Report("static-load-memory", static_cast<double>(HeldMemory() - before) / megabyte, "MB",
                  static_cast<double>(installed.Size()) / megabyte, "size-of-files");
  }
  Bench::Compare(name, [] { Bench::Use(Load().size()); },
                 {{"read-and-find-lines", [&] { Bench::Use(ReadAndFindLines(installed)); }}});
}

// Returns the best time per entry over many rounds.
template <class TPrepare, class TRun>
double Nanoseconds(std::size_t entries, TPrepare prepare, TRun run) {
  // Only run is timed; preparing and destroying its input are not. A best round of 5 ms over
  // 100,000 entries gives 50 ns.
  double best = 1e9;
  for (int round = 0; round < 30; ++round) {
    auto prepared = prepare();
    const Stopwatch stopwatch;
    run(prepared);
    best = std::min(best, stopwatch.Ms());
  }
  return best * 1e6 / static_cast<double>(entries);
}

// Reads entries from all groups in random order, as the game does.
BENCH(StaticRead, "static-read") {
  const Installed installed;
  struct Key {
    std::size_t Group;
    std::uint64_t Id;
  };
  std::vector<Key> keys;
  for (int at = 0; at < Groups * Lines; ++at) {
    // Covers each line of each group once: 83 gives group 3 and id 1000 + 2 * 7 = 1014.
    keys.push_back({static_cast<std::size_t>(at % Groups), static_cast<std::uint64_t>(1000 + at / Groups * 7)});
  }
  // The fixed seed repeats the same order in each run.
  std::ranges::shuffle(keys, std::mt19937(1));
  auto readAll = [&](const LoadedGroups& groups) {
    for (const Key& key : keys) Bench::Use(groups[key.Group]->Get(key.Id));
  };

  const LoadedGroups groups = Load();
  std::vector<std::vector<simdjson::padded_string>> texts(Groups);
  std::vector<std::unordered_map<std::uint64_t, std::shared_ptr<BenchItem>>> tables(Groups);
  // Getting each item here also means that the groups have been read once before
  // "static-read-again" times them. The tables share the same items, so that comparison is about
  // the lookup alone.
  for (std::size_t group = 0; group < Groups; ++group) {
    for (std::uint64_t id : groups[group]->Keys()) {
      const std::shared_ptr<BenchItem>& item = groups[group]->Get(id);
      // Texts are found by position later, id 1014 at (1014 - 1000) / 7 = 2, so Keys has to give
      // the ids in the order of the file.
      texts[group].emplace_back(ToJson(*item));
      tables[group].emplace(id, item);
    }
  }

  simdjson::dom::parser parser;
  // Load runs anew before each round, outside the timing, so each Get meets a group that has not
  // been read yet.
  const double first = Nanoseconds(keys.size(), Load, readAll);
  const double parse = Nanoseconds(
      keys.size(), [] { return 0; },
      [&](int) {
        for (const Key& key : keys) Bench::Use(parser.parse(texts[key.Group][(key.Id - 1000) / 7]).value());
      });
  Bench::Report("static-read-first", first, "ns", parse, "simdjson-parse");

  Bench::Compare("static-read-again", [&] { readAll(groups); },
                 {{"unordered-map-find", [&] {
                     for (const Key& key : keys) Bench::Use(tables[key.Group].find(key.Id)->second);
                   }}});
}

}  // namespace
}  // namespace Halvik
