/*
 * Compares creating rows from an XML template with building the same rows by direct calls.
 * WriteRow puts the template into a temporary folder that serves as the content folder, so it has
 * to run before the application starts and the template is requested. Both ways go through the
 * same fill function, which makes a list of rows and destroys it again, so the timing covers
 * creation and removal.
 */
#include <filesystem>
#include <fstream>

#include "benchmarks/Bench.h"
#include "engine/app/Application.h"
#include "engine/base/Type.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneTree.h"
#include "engine/template/Templates.h"

namespace Engine {
namespace {

class BenchText : public Component {
 public:
  std::string Text;
  int Size = 0;
  Event<> Clicked;
};
class BenchRow : public Component {
 public:
  Ref<BenchText> First;
  Ref<BenchText> Last;
  int Clicks = 0;
  void Choose() { ++Clicks; }
};
TYPE(BenchText, Component) {
  Field("text", &BenchText::Text);
  Field("size", &BenchText::Size);
  Event("onClick", &BenchText::Clicked);
}
// These names are the attributes that WriteRow puts into the XML, and "Choose" is also the name
// that BuildByHand wires.
TYPE(BenchRow, Component) {
  Field("_first", &BenchRow::First);
  Field("_last", &BenchRow::Last);
  Handler("Choose", &BenchRow::Choose);
}

constexpr int Copies = 1000;
// With the row itself this makes ten objects. The reference to '#part8' in WriteRow is the last
// part only while this is 9.
constexpr int Parts = 9;

void WriteRow(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder / "templates");
  std::ofstream file(folder / "templates/BenchRow.xml");
  file << "<template name='BenchRow'><BenchRow _first='#part0' _last='#part8'/>";
  for (int part = 0; part < Parts; ++part) {
    file << "<object name='part" << part << "' anchor='left' pos='" << part * 50
         << " 0' size='50 80'><BenchText text='some text' size='20' onClick='^.Choose'/></object>";
  }
  file << "</template>";
}

// Builds the row that WriteRow describes, so a change to one has to be made in the other too. The
// row is switched on last, when its parts, references and click handlers are in place.
void BuildByHand(SceneObject& parent) {
  SceneObject& object = SceneObject::Create("BenchRow", &parent, false);
  BenchRow& row = object.AddComponent<BenchRow>();
  for (int part = 0; part < Parts; ++part) {
    SceneObject& child = SceneObject::Create("part" + std::to_string(part), &object);
    child.Rect().SetAnchors({0, 0.5f}, {0, 0.5f});
    child.Rect().SetPivot({0, 0.5f});
    child.Rect().SetSizeDelta({50, 80});
    child.Rect().SetAnchoredPosition({part * 50.f, 0});
    BenchText& text = child.AddComponent<BenchText>();
    text.Text = "some text";
    text.Size = 20;
    text.Clicked.Wire(row, "Choose");
    if (part == 0) row.First = &text;
    if (part == Parts - 1) row.Last = &text;
  }
  object.SetActive(true);
}

// A thousand rows of ten objects.
BENCH(Template, "template") {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "bench-template";
  WriteRow(folder);
  Application::Start({.DataFolder = folder, .ContentFolder = folder});
  // Requested once before the timing, so that the first access to the template is not part of the
  // measurement.
  Templates::Get("BenchRow");
  const auto fill = [](const std::function<void(SceneObject&)>& build) {
    SceneObject& list = SceneObject::Create("list");
    for (int copy = 0; copy < Copies; ++copy) build(list);
    list.Destroy();
    // No frame is stepped here, so the pending removal is carried out explicitly. Otherwise
    // destroyed rows would pile up from run to run.
    SceneTree::DestroyPending();
  };
  Bench::Compare(name, [&] { fill([](SceneObject& list) { Templates::Create("BenchRow", &list); }); },
                 {{"by-hand", [&] { fill(BuildByHand); }}});
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace Engine
