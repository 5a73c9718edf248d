/*
 * Measures the asset pipeline in two ways: scrolling a list whose pictures are already in memory,
 * and the longest frame while 100 pictures arrive from a local server. Pipeline sets up the
 * server, the services and the catalogue, and its Frame method drives services and scene together.
 * Loading goes on across frames, so code that waits for it has to keep calling Frame. PictureList
 * runs the same rows with either kind of image, so that the two sides of the list case differ in
 * how a picture is bound.
 */
#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <thread>

#include <unistd.h>

#include "benchmarks/Bench.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Sprites.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/AssetsLoaderGenerator.h"
#include "framework/assets/catalogue/GraphicFilesExtensions.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/files/FileStorage.h"
#include "server/GameServer.h"

namespace Halvik {
namespace {

// Both conversions look up the same file list under one fixed version. The list is empty of use
// until Pipeline has called Load on it.
struct BenchCatalogue : IFileIdToAssetConverter {
  std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const override {
    return GraphicFilesExtensions::Convert(Files.get(), GameVersion, fileId, raiseErrorOnFail);
  }
  AssetInfo Convert(std::string_view name) const override {
    return GraphicFilesExtensions::Convert(Files.get(), GameVersion, name);
  }

  const std::shared_ptr<GraphicFiles> Files = std::make_shared<GraphicFiles>("static_files");
  const Version GameVersion{{1, 0}};
};

// Pipeline has to set the catalogue and the server address before the installation starts. The
// remaining answers are fixed: no statistics server, no installed version, no timestamp and no
// cleaning.
struct BenchGenerator : AssetsLoaderGenerator {
  std::shared_ptr<IFileIdToAssetConverter> GetConverter() override { return Catalogue; }
  std::string GetAssetsServerUrl() const override { return ServerUrl; }
  std::string GetStatsServerUrl() const override { return {}; }
  std::int64_t GetFilesUpdatedTimestamp() const override { return 0; }
  std::string StreamingAssetsInstalledVersion() const override { return {}; }
  void SetStreamingAssetsInstalledVersion(const std::string&) override {}
  bool CleanOldAssetsWhenDownloading() const override { return false; }

  std::shared_ptr<BenchCatalogue> Catalogue;
  std::string ServerUrl;
};

// The game's catalogue and the whole pipeline, with an empty data folder and the local server.
class Pipeline {
 public:
  Pipeline() {
    Application::Start({.DataFolder = _folder});
    Screen::SetSize({1080, 1920});
    // The server can be made only after the application has started, because it is given the
    // content folder. That is why the member is optional.
    _server.emplace(Server::Options{.Content = Application::ContentFolder()});
    const auto storage = std::make_shared<FileStorage>(_folder);
    const auto stored = _folder / "halvik/static_data";
    std::filesystem::create_directories(stored);
    // The file list has to be in the data folder before the catalogue is loaded further down.
    std::filesystem::copy(Application::ContentFolder() / "halvik/static_data/static_files.txt", stored);
    _core = ServiceLocator::Create({.FileStorage = storage});

    SceneObject& host = SceneObject::Create("assets");
    auto& runner = host.AddComponent<CoroutineRunner>();
    _core->AddSceneService<ICoroutineRunner>(&runner);
    auto& generator = host.AddComponent<BenchGenerator>();
    generator.Catalogue = _catalogue = std::make_shared<BenchCatalogue>();
    generator.ServerUrl = Format("http://127.0.0.1:{0}/assets", _server->Port());
    _catalogue->Files->Load();
    Frame();
    // The installation is a coroutine on the scene, so it advances only while frames are run.
    const SequenceHandle installation = runner.Run(_core->GetService<AssetsLoader>()->Install());
    while (installation.IsRunning()) Frame();
    Root.AddComponent<Canvas>();
  }
  ~Pipeline() {
    // The scene goes first, while the services that its components use still exist. The folder is
    // removed after the services have shut down.
    SceneTree::DestroyAll();
    _core->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_folder);
  }

  // The first pictures of the catalogue that are not shipped with the game.
  std::vector<std::uint64_t> Pictures(std::size_t count) const {
    const GraphicFiles& files = *_catalogue->Files;
    const std::vector<std::uint64_t> shipped = files.GetAll("in");
    std::vector<std::uint64_t> ids = files.GetAllKeys();
    std::erase_if(ids, [&](auto id) { return files.GetExtension(id) != "png" || std::ranges::count(shipped, id) > 0; });
    // Sorting makes the choice independent of the order in which the catalogue returns its keys,
    // so rounds load the same pictures.
    std::ranges::sort(ids);
    ids.resize(count);
    return ids;
  }

  void Frame() {
    _core->Tick();
    FrameLoop::Step();
  }

  // Shows the pictures in a grid and returns the longest frame until all have arrived, in seconds.
  double Show(const std::vector<std::uint64_t>& ids) {
    std::vector<AssetImage*> images;
    for (std::size_t index = 0; index < ids.size(); ++index) {
      SceneObject& cell = SceneObject::Create("cell", &Root);
      // Ten cells per row: index 23 is in column 3 and row 2, at x = 300 - 450 = -150 and y = 200
      // - 450 = -250.
      cell.Rect().SetAnchoredPosition({index % 10 * 100.f - 450, static_cast<float>(index / 10) * 100 - 450});
      images.push_back(&cell.AddComponent<AssetImage>());
    }
    // The new cells get a frame of their own, so that creating them does not count in the frame
    // that starts the loads.
    Frame();
    std::size_t arrived = 0;
    double worst = SecondsOf([&] {
      for (std::size_t index = 0; index < ids.size(); ++index) {
        // The callback refers to a local counter, which holds because the loop below does not end
        // before the last callback has come.
        images[index]->LoadAssetAsync(ids[index], [&](const auto&) { ++arrived; });
      }
      Frame();
    });
    while (arrived < ids.size()) {
      // The pause gives the loading time to go on between frames. It lies outside SecondsOf, so it
      // does not lengthen the measured frame.
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
      worst = std::max(worst, SecondsOf([this] { Frame(); }));
    }
    // Arrivals are counted without a look at the result, so the sprites are checked here before
    // the time is accepted.
    if (!std::ranges::all_of(images, [](const AssetImage* image) { return image->CurrentSprite() != nullptr; })) {
      throw std::runtime_error("a picture did not load");
    }
    Root.DestroyChildren();
    Frame();
    return worst;
  }

  static double SecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  }

  SceneObject& Root = SceneObject::Create("canvas");

 private:
  // The process id keeps runs at the same time out of each other's folders.
  const std::filesystem::path _folder =
      std::filesystem::temp_directory_path() / ("assets-bench-" + std::to_string(getpid()));
  std::optional<Server::GameServer> _server;
  std::shared_ptr<ServiceLocator> _core;
  std::shared_ptr<BenchCatalogue> _catalogue;
};

// An endless list that reuses its rows, each of which has a card, a picture and two texts.
template <class TImage>
class PictureList {
 public:
  using Bind = std::function<void(TImage& picture, std::size_t item)>;

  PictureList(Pipeline& pipeline, Bind bind)
      : _pipeline(pipeline), _bind(std::move(bind)), _view(SceneObject::Create("list", &pipeline.Root, false)) {
    _view.Rect().SetSizeDelta({1080, 1920});
    _view.AddComponent<RectMask>();
    for (Row& row : _rows) {
      row.Object = &Place(_view, {}, {1000, 150});
      row.Object->template AddComponent<Image>().SetSprite(Sprites::Find("ui/panel_card"));
      row.Picture = &Place(*row.Object, {-410, 0}, {120, 120}).template AddComponent<TImage>();
      row.Name = &Place(*row.Object, {0, 0}, {600, 60}).template AddComponent<Label>();
      row.Amount = &Place(*row.Object, {400, 0}, {160, 60}).template AddComponent<Label>();
    }
  }

  // One second of fast scrolling.
  void Scroll() {
    _view.SetActive(true);
    for (int frame = 0; frame < 60; ++frame) {
      _offset += 100;
      // The rows cover 13 items in sequence, so no row is used twice. At offset 500 the first item
      // is 500 / 166 = 3, and items 3 to 15 use rows 3 to 12 and then 0 to 2.
      for (std::size_t item = _offset / Step; item < _offset / Step + _rows.size(); ++item) {
        Row& row = _rows[item % _rows.size()];
        // At offset 500, item 3 gets y = 960 - (498 + 166 - 500) = 796. A growing offset moves the
        // rows up.
        row.Object->Rect().SetAnchoredPosition({0, 960.f - static_cast<float>(item * Step + Step - _offset)});
        // Stores the new item and compares it with the old one, so a row that still shows its item
        // is moved but not bound again.
        if (std::exchange(row.Item, item) == item) continue;
        _bind(*row.Picture, item);
        row.Name->SetText("Item number " + std::to_string(item % 1000));
        row.Amount->SetText(std::to_string(item * 7 % 1000));
      }
      _pipeline.Frame();
    }
    _view.SetActive(false);
  }

 private:
  static constexpr std::size_t Step = 166;
  struct Row {
    SceneObject* Object = nullptr;
    TImage* Picture = nullptr;
    Label* Name = nullptr;
    Label* Amount = nullptr;
    // Empty until the first scroll, so that the first pass binds all rows, even the one for item
    // 0.
    std::optional<std::size_t> Item;
  };

  static SceneObject& Place(SceneObject& parent, Vector2 position, Vector2 size) {
    SceneObject& object = SceneObject::Create("part", &parent);
    object.Rect().SetAnchoredPosition(position);
    object.Rect().SetSizeDelta(size);
    return object;
  }

  Pipeline& _pipeline;
  const Bind _bind;
  SceneObject& _view;
  // 13 rows of 166 cover 2,158 units, more than the 1,920 of the view, so a row can move from the
  // top to the bottom out of sight.
  std::array<Row, 13> _rows;
  // Goes on from one Scroll to the next, so the list never returns to its start.
  std::size_t _offset = 0;
};

// There are more pictures than rows, so each one is released and then served by the memory cache.
BENCH(AssetList, "asset-list") {
  Pipeline pipeline;
  const std::vector<std::uint64_t> ids = pipeline.Pictures(16);
  // Loads the pictures once, so that the scrolling below finds them in memory.
  pipeline.Show(ids);
  std::vector<std::shared_ptr<Sprite>> sprites;
  for (const auto& [spriteName, sprite] : Sprites::FindAtlas("icons")->Sprites()) sprites.push_back(sprite);

  PictureList<AssetImage> byId(pipeline, [&](AssetImage& picture, std::size_t item) {
    picture.LoadAssetAsync(ids[item % ids.size()]);
    // The sprite must be there as soon as the call returns. A picture that still had to be loaded
    // would make the comparison meaningless, so it ends the benchmark.
    if (!picture.CurrentSprite()) throw std::runtime_error("a picture was not cached");
  });
  PictureList<Image> builtIn(pipeline,
                             [&](Image& picture, std::size_t item) { picture.SetSprite(sprites[item % ids.size()]); });
  Bench::Compare(name, [&] { byId.Scroll(); }, {{"built-in-sprites", [&] { builtIn.Scroll(); }}});
}

// Every round starts with nothing on disk or in memory. As in other cases, the best round counts.
BENCH(AssetStall, "asset-stall") {
  double worstFrame = 1e9;
  for (int round = 0; round < 5; ++round) {
    Pipeline pipeline;
    worstFrame = std::min(worstFrame, pipeline.Show(pipeline.Pictures(100)));
  }
  // The reference screen is made when the last pipeline is gone, because both work with the same
  // global scene tree.
  CrowdedScreen screen;
  double uiFrame = 1e9;
  for (int round = 0; round < 30; ++round) {
    const double seconds = Pipeline::SecondsOf([&] {
      for (int frame = 0; frame < 10; ++frame) screen.BusyFrame();
    });
    // A round gives the average of ten busy frames, and the lowest average of the 30 rounds is
    // kept.
    uiFrame = std::min(uiFrame, seconds / 10);
  }
  Bench::Report(name, worstFrame * 1e3, "ms", uiFrame * 1e3, "ui-frame");
}

}  // namespace
}  // namespace Halvik
