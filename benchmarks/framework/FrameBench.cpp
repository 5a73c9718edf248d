/*
 * Measures reading JSON into a typed tree of guilds and members and merging it into a live one.
 * MakeFrame writes the large message, SmallAnswer is a partial one, and Merge takes either through
 * the same two steps. The large case is compared with two JSON parsers that only parse, the small
 * one with a merge into a nearly empty tree. FrameTree at the end offers the same work to other
 * benchmarks without showing them the types.
 */
#include <fmt/core.h>
#include <nlohmann/json.hpp>
#include <simdjson.h>

#include "benchmarks/Bench.h"
#include "benchmarks/framework/FrameTree.h"
#include "framework/data/Json.h"
#include "framework/data/Map.h"
#include "framework/data/Root.h"

namespace Halvik {
namespace {

class BenchMember : public Bridge {
 public:
  Primitive<std::string> Name;
  Primitive<std::int32_t> Level;
  Primitive<std::int64_t> Xp;
  Primitive<std::int64_t> Score;
  Primitive<std::int64_t> LastSeen;
  Primitive<std::int32_t> Skin;
  Primitive<bool> IsOnline;
  Primitive<std::uint64_t> Flag;
};

class BenchGuild : public Bridge {
 public:
  Primitive<std::string> Name;
  std::shared_ptr<Map<std::int64_t, BenchMember>> Members;
};

class BenchRoot : public Data::Root {
 public:
  Primitive<std::int64_t> Time;
  std::shared_ptr<Map<std::int64_t, BenchGuild>> Guilds;
};

// The keys have to match those that MakeFrame and SmallAnswer write.
TYPE(BenchMember, Bridge) {
  Member("name", &BenchMember::Name);
  Member("lvl", &BenchMember::Level);
  Member("xp", &BenchMember::Xp);
  Member("score", &BenchMember::Score);
  Member("seen", &BenchMember::LastSeen);
  Member("skin", &BenchMember::Skin);
  Member("online", &BenchMember::IsOnline);
  Member("flag", &BenchMember::Flag);
}
TYPE(BenchGuild, Bridge) {
  Member("name", &BenchGuild::Name);
  Member("members", &BenchGuild::Members);
}
TYPE(BenchRoot, Data::Root) {
  Member("ts", &BenchRoot::Time);
  Member("guilds", &BenchRoot::Guilds);
}

// Guilds with 50 members of 8 fields each.
std::string MakeFrame(int guilds) {
  std::string text = R"({"ts":1766736000,"guilds":{)";
  for (int guild = 0; guild < guilds; ++guild) {
    text += fmt::format(R"({}"{}":{{"name":"Guild {}","members":{{)", guild ? "," : "", 1000 + guild, guild);
    for (int member = 0; member < 50; ++member) {
      // Ids run on across guilds: member 0 of guild 100 has id 5000 and the key 55000.
      int id = guild * 50 + member;
      text += fmt::format(
          R"({}"{}":{{"name":"Player {}","lvl":{},"xp":{},"score":{},"seen":{},"skin":{},"online":{},"flag":{}}})",
          member ? "," : "", 50000 + id, id, id % 90, id * 37, id * 1001, 1766000000 + id, id % 40,
          id % 3 == 0 ? "true" : "false", id * 12345);
    }
    // Closes the members and the guild. Outside fmt::format these are two real braces, while in
    // the format strings a doubled brace stands for one.
    text += "}}";
  }
  return text + "}}";
}
const std::string& Frame() {
  // Built at the first call and then kept, with 200 * 50 = 10,000 members.
  static const std::string frame = MakeFrame(200);
  return frame;
}
// Names two members that the large frame also has: guild 1100 is number 100, whose first ids are
// 5000 and 5001. The guild comes without its name, as an update of a part.
constexpr std::string_view SmallAnswer =
    R"({"ts":1766736001,"guilds":{"1100":{"members":{"55000":{"name":"Player 5000","lvl":7,"xp":185001,)"
    R"("score":5005001,"seen":1766005001,"skin":1,"online":true,"flag":61725000},"55001":{"name":"Player 5001",)"
    R"("lvl":8,"xp":185037,"score":5006001,"seen":1766005002,"skin":2,"online":false,"flag":617345}}}}})";

void Merge(BenchRoot& live, std::string_view text) {
  // The text becomes a tree of its own first, and the live tree is then updated from it, so the
  // time covers both steps.
  auto message = Json::Deserialize<BenchRoot>(text);
  live.Update(*message);
}

BENCH(FrameMerge, "frame-merge") {
  BenchRoot live;
  // Fills the tree before the timing, so that the measured merges meet existing guilds and
  // members.
  Merge(live, Frame());
  simdjson::dom::parser parser;
  // simdjson reads a little past the end of its input and needs padding there. The copy is made
  // once, outside the timing.
  simdjson::padded_string padded(Frame());
  Bench::Compare(name, [&] { Merge(live, Frame()); },
                 {{"nlohmann-parse", [&] { Bench::Use(nlohmann::json::parse(Frame())); }},
                  {"simdjson-dom-parse", [&] { Bench::Use(parser.parse(padded).value()); }}});
}

BENCH(FrameSmall, "frame-small") {
  // The second tree starts empty and from its first merge on holds just the one guild and two
  // members of the small answer.
  BenchRoot full, empty;
  Merge(full, Frame());
  Bench::Compare(name, [&] { Merge(full, SmallAnswer); }, {{"empty-tree", [&] { Merge(empty, SmallAnswer); }}});
}

}  // namespace
}  // namespace Halvik

namespace Bench {

struct FrameTree::Live {
  std::string Frame;
  Halvik::BenchRoot Root;
};

FrameTree::FrameTree(std::size_t bytes) : _live(std::make_unique<Live>()) {
  // Scales the 200 guilds of the standard frame by the wanted size, so half its size gives 100
  // guilds. The division rounds down, and less than a 200th of it gives none.
  _live->Frame = Halvik::MakeFrame(static_cast<int>(200 * bytes / Halvik::Frame().size()));
  MergeFrame();
}
// Defined here because the unique_ptr needs the complete Live type to delete it.
FrameTree::~FrameTree() = default;

void FrameTree::MergeFrame() {
  Halvik::Merge(_live->Root, _live->Frame);
}
void FrameTree::MergeSmallAnswer() {
  Halvik::Merge(_live->Root, Halvik::SmallAnswer);
}

}  // namespace Bench
