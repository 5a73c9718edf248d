/*
 * Defines fuzz targets that push arbitrary bytes through the engine's readers of pictures, sounds,
 * fonts, marked-up text and bundles, and then use the result, so that damage which survives
 * parsing can still show up in painting, mixing or cloning. Every target pairs a body with a
 * source of valid inputs to start from, and pictures also get a repair step. The bundle, template
 * and animation targets share LoadBundle, which has to tidy up after itself because one process
 * runs many inputs in a row.
 */
#include <array>
#include <cmath>
#include <cstdint>

#include <boost/crc.hpp>

#include "engine/app/Application.h"
#include "engine/app/UnusedAssets.h"
#include "engine/base/File.h"
#include "engine/bundle/Bundle.h"
#include "engine/draw/Picture.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioPlayer.h"
#include "engine/text/FontFace.h"
#include "engine/text/TextLayout.h"
#include "framework/core/util/Packer.h"
#include "tests/engine/sound/SampleBanks.h"
#include "tests/fuzz/Fuzz.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

// Gives every chunk of a PNG the right checksum.
void RepairPng(std::string& file) {
  // Reads four bytes, most significant first. The caller makes sure that they exist. Without the
  // cast to an unsigned byte, a char such as 0x80 could be negative and would set all the higher
  // bits of the value.
  const auto numberAt = [&](std::size_t at) {
    std::size_t value = 0;
    for (std::size_t index = at; index < at + 4; ++index) value = value << 8 | static_cast<std::uint8_t>(file[index]);
    return value;
  };
  // Skips the 8 bytes of the signature. A chunk is a length, a type, its data and a checksum, so
  // the smallest takes 12 bytes. For a first chunk with 13 bytes of data, end is 8 + 8 + 13 = 29,
  // the checksum fills 29 to 32 and the next chunk begins at 33.
  for (std::size_t at = 8; at + 12 <= file.size();) {
    const std::size_t end = at + 8 + numberAt(at);
    // A damaged length can point past the end of the file. The chunks from here on then keep the
    // checksums they have.
    if (end + 4 > file.size()) return;
    boost::crc_32_type sum;
    // The checksum covers the type and the data, but not the length in front of them.
    sum.process_bytes(&file[at + 4], end - at - 4);
    for (int byte = 0; byte < 4; ++byte) file[end + byte] = static_cast<char>(sum.checksum() >> (24 - 8 * byte));
    at = end + 4;
  }
}

Fuzz::Inputs SamplePictures() {
  Fuzz::Inputs inputs = Fuzz::FilesBelow(Application::ContentFolder() / "assets", ".png", 10);
  for (const char* kind : {".png", ".jpg"}) {  // valid and hostile ones
    std::ranges::copy(Fuzz::FilesBelow("tests/support", kind), std::back_inserter(inputs));
  }
  return inputs;
}

FUZZ(Pictures, "pictures", SamplePictures, RepairPng) {
  Picture::Decode(input).Halved();
}

Fuzz::Inputs SampleSounds() {
  Fuzz::Inputs inputs = Fuzz::FilesBelow("tests/support/hostile", ".bank");
  // A bank that uses nested groups, loops, fades, pitch ranges, parameter curves and a snapshot,
  // so that mutations start from data that already reaches these features.
  inputs.push_back(SampleBank("sample", R"("groups":{"all":{},"music":{"in":"all"}},"parameters":{"danger":0},
      "events":{
        "event:/theme":{"sounds":["one"],"group":"music","loop":true,"fadeOut":0.4,"pitch":[0.8,1.2],"pan":-1},
        "event:/drums":{"sounds":["half"],"parameters":{"danger":{"volume":[[0,0],[1,1]],"pitch":[[0,1],[1,2]]}}}},
      "snapshots":{"snapshot:/talk":{"groups":{"music":0.5},"fade":0.2}})"));
  return inputs;
}

FUZZ(Sounds, "sounds", SampleSounds) {
  AudioPlayer player;
  player.Load([&] { return AudioBank::Read(std::string(input)); });
  // Everything is started before the first mix, so that the sounds overlap. Three rounds of update
  // and mix also take them past their first block of samples.
  for (const auto& [id, playable] : player.Playables) player.Play(id);
  std::array<float, 256> samples{};
  for (int round = 0; round < 3; ++round) {
    player.RunFrame();
    player.Mixer.Mix(samples);
  }
}

FUZZ(Fonts, "fonts", [] { return Fuzz::FilesBelow("/usr/share/fonts/truetype", ".ttf", 5); }) {
  const TemporaryFolder folder;
  const std::string file = folder / "font.ttf";
  // The font is loaded by its path, so the input has to become a file first.
  ReplaceFile(file, input, false);
  const std::shared_ptr<const FontFace> face = FontFace::Load(file);
  // A null face ends the loop before the first glyph. Otherwise glyphs 0 to 9 are painted, whether
  // or not the font has that many.
  for (std::uint32_t glyph = 0; face && glyph < 10; ++glyph) face->Paint(glyph, {.Size64 = 40 * 64, .Outline64 = 100});
}

Fuzz::Inputs SampleTexts() {
  return {
      "<b>Ann</b> has <color=#ff8800>won</color> <size=150%>5</size> <sprite name=\"icons/gem\"> <link=\"a\">x</link>",
      "<indent=2em>one<br>two</indent> <nobr>three four</nobr> <alpha=0.5><s>five</s></alpha>",
      "\u202Eabc \u05D0\u05D1\u05D2 123 \U0001F3B2\U0001F1F5\U0001F1F1 e\u0301"};
}

FUZZ(Texts, "texts", SampleTexts) {
  // Made on the first input and kept for the later ones, since only the text varies.
  static const auto font = std::make_shared<Font>(std::vector<FontFiles>{
      {"/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf", "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf"},
      {"/usr/share/fonts/truetype/noto/NotoNaskhArabic-Regular.ttf"}});
  TextLayout layout;
  // The second round reuses the layout, so a change of style, box and text on a layout that has
  // already been measured and drawn is covered as well.
  for (const TextOverflow overflow : {TextOverflow::Ellipsis, TextOverflow::Cut}) {
    layout.SetStyle({.Font = font, .Size = 30, .Overflow = overflow});
    layout.SetBox({300, 80});
    layout.SetText(input);
    layout.TextSize();
    layout.SelectionBoxes(0, layout.CharacterCount());
    DrawList list;
    layout.Draw(list);
  }
}

// Opening happens outside the try block: an archive that is refused there leaves nothing to
// unload, and its exception goes on to the caller. A std::runtime_error thrown later is caught
// here, so that the clean-up still runs. Other exceptions pass through as failures.
void LoadBundle(std::string_view archive, const std::function<void(SceneObject&)>& use) {
  const std::shared_ptr<Bundle> bundle = Bundle::Open("sample", archive);
  try {
    for (const std::shared_ptr<Object>& asset : bundle->LoadAllAssets()) {
      const auto prototype = std::dynamic_pointer_cast<SceneObject>(asset);
      // Assets that are not scene objects are only loaded, not cloned.
      if (prototype == nullptr) continue;
      SceneObject& clone = prototype->CloneInactive();
      use(clone);
      clone.Destroy();
    }
  } catch (const std::runtime_error&) {  // errors in a template
  }
  // Every input opens its bundle under the same name, so nothing of this one may stay loaded. The
  // frame comes last and gives work that was put off until the next frame a chance to run within
  // this input.
  bundle->Unload(true);
  UnloadUnusedAssets();
  FrameLoop::Step(0.1);
}

FUZZ(Bundles, "bundles", [] { return Fuzz::FilesBelow(Application::ContentFolder() / "assets", ".bundle", 10); }) {
  LoadBundle(input, [](SceneObject&) {});
}

Fuzz::Inputs SampleTemplates() {
  return Fuzz::FilesBelow("content/bundles", ".xml", 40);
}

// Templates without the checksums of an archive.
FUZZ(Templates, "templates", SampleTemplates) {
  // Finds the name that the archive entry must carry: name="Sample" gives Sample.xml. Both uses of
  // std::min keep the start within the text, because substr throws std::out_of_range beyond it,
  // which would count as a failure of the target. Without a name the entry is called ".xml".
  std::string_view name = input.substr(std::min(input.find("name=\""), input.size()));
  name = name.substr(std::min<std::size_t>(name.size(), 6));
  LoadBundle(Halvik::Packer::CreateZip(std::string(name.substr(0, name.find('"'))) + ".xml", input),
             [](SceneObject&) {});
}

FUZZ(Animations, "animations", [] { return Fuzz::FilesBelow("content/animations", ".json"); }) {
  // Only the JSON is damaged. The template around it is fixed, and its controller "sample" leads
  // to animations/sample.json.
  const Halvik::Packer::Entry entries[] = {
      {"animations/sample.json", std::string(input)},
      {"Sample.xml", R"(<template name="Sample"><Image/><Animator controller="sample"/></template>)"}};
  LoadBundle(Halvik::Packer::CreateZip(entries), [](SceneObject& object) {
    // Clones arrive inactive, so the animator needs this before the frames, which cover 1.5
    // seconds.
    object.SetActive(true);
    for (int frame = 0; frame < 5; ++frame) FrameLoop::Step(0.3);
  });
}

}  // namespace
}  // namespace Engine
