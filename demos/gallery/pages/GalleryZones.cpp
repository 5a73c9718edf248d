/*
 * Shows an invented battle in a zone location without touching a running game's battle. Show
 * builds a SampleBattle from the team sizes of one line and asks the provider for a location. Once
 * the location is there, a SampleModel takes the place of the model service just while Setup reads
 * the battle, and its destructor puts the game's adapter back.
 */
#include "demos/gallery/pages/GalleryZones.h"

#include <stdexcept>
#include <utility>

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/model/ModelAdapter.h"

namespace Parts {

TYPE(GalleryBattleLines, Component) {
  Field("_parts", &GalleryBattleLines::_parts);
  Field("_provider", &GalleryBattleLines::_provider);
  Field("_team1", &GalleryBattleLines::_team1);
  Field("_team2", &GalleryBattleLines::_team2);
  Handler("Show", &GalleryBattleLines::Show);
}

namespace {

constexpr std::int64_t BattleId = 1;

class SampleFighter : public IFighterLog {
 public:
  SampleFighter(std::int64_t id, std::int32_t team) : _id(id), _team(team) {}
  std::int64_t GetId() const override { return _id; }
  std::int32_t GetTeamNumber() const override { return _team; }
  bool IsLineOwner() const override { return false; }

 private:
  std::int64_t _id;
  std::int32_t _team;
};

// A battle log with one battle that has the same fighters on every line.
class SampleBattle : public IBattleLog,
                     public IBattle,
                     public IBattleLines,
                     public IFighters,
                     public std::enable_shared_from_this<SampleBattle> {
 public:
  SampleBattle(int team1, int team2) {
    // Ids run from 1 through both teams. With teams of 2 and 3, fighters 1 and 2 get team 1, and
    // fighters 3 to 5 get team 2.
    for (int id = 1; id <= team1 + team2; ++id)
      _fighters[id] = std::make_shared<SampleFighter>(id, id <= team1 ? 1 : 2);
  }
  std::vector<std::shared_ptr<IBattle>> GetBattles() const override { return {Self()}; }
  std::shared_ptr<IBattle> GetBattleById(std::int64_t id) const override { return id == BattleId ? Self() : nullptr; }
  std::int64_t GetId() const override { return BattleId; }
  std::shared_ptr<IBattleLines> GetBattleLines() const override { return Self(); }
  std::vector<std::string> GetBattleTags(std::int32_t) const override { return {}; }
  std::shared_ptr<IFighters> GetFighters(std::int32_t) const override { return Self(); }
  std::map<std::int64_t, std::shared_ptr<IFighterLog>> GetAllFighters() const override { return _fighters; }

 private:
  // In a const method shared_from_this gives a pointer to const, so the cast is needed for the
  // interfaces. The battle must be owned by a shared_ptr, as in Show, or this throws
  // std::bad_weak_ptr.
  std::shared_ptr<SampleBattle> Self() const { return std::const_pointer_cast<SampleBattle>(shared_from_this()); }

  std::map<std::int64_t, std::shared_ptr<IFighterLog>> _fighters;
};

// Replaces the IModelAdapter service for its lifetime. Use it only within a single call, because a game may be running
// behind the gallery.
class SampleModel : public Tracked, public IModelAdapter, private GameplayModel {
 public:
  explicit SampleModel(std::shared_ptr<IBattleLog> battles) : _battles(std::move(battles)) {
    // The game's adapter has to leave before this model registers for the same interface. The
    // destructor does the same steps in reverse.
    if (_gameAdapter != nullptr) _services.RemoveService<IModelAdapter>();
    _services.AddSceneService<IModelAdapter>(this);
  }
  ~SampleModel() override {
    _services.RemoveService<IModelAdapter>();
    if (_gameAdapter != nullptr) _services.AddSceneService<IModelAdapter>(_gameAdapter);
  }

 private:
  // The model is its own gameplay model. The getter is const but hands out a mutable reference,
  // hence the cast.
  GameplayModel& Gameplay() const override { return const_cast<SampleModel&>(*this); }
  // A reference cannot be null like the pointers below, so a location that needs static data fails
  // with an exception.
  StaticModel& StaticData() const override { throw std::logic_error("the sample model has no static data"); }

  std::shared_ptr<IBattleLog> BattleLog() const override { return _battles; }
  std::int32_t UpdateNumber() const override { return 0; }
  Connection::Model::ServerTimestamp& ServerTimestamp() const override { return _time; }
  std::shared_ptr<IPlayer> Player() const override { return nullptr; }
  std::shared_ptr<ISeason> Season() const override { return nullptr; }
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return nullptr; }
  std::shared_ptr<ISetup> Setup() const override { return nullptr; }
  std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const override { return nullptr; }
  std::shared_ptr<IPlayersInfo> PlayersInfo() const override { return nullptr; }

  ServiceLocator& _services = *Services::Core();
  // Members are initialized in the order of declaration, so _services must stay above this line.
  // The lookup also has to happen before the constructor's body replaces the service. It gives
  // null if there is no adapter or if the service is of another class.
  ModelAdapter* const _gameAdapter = dynamic_cast<ModelAdapter*>(_services.TryGetService<IModelAdapter>());
  std::shared_ptr<IBattleLog> _battles;
  // Mutable, because the const getter returns a reference that callers may write to.
  mutable Connection::Model::ServerTimestamp _time;
};

}  // namespace

void GalleryBattleLines::Start() {
  _parts.Load();
  Show(0);
}

void GalleryBattleLines::Show(int lineIndex) {
  const auto line = static_cast<std::size_t>(lineIndex);
  // Both lists need an entry for the line, otherwise at() throws std::out_of_range. A negative
  // index becomes a huge number in the cast and ends the same way.
  const auto battle = std::make_shared<SampleBattle>(_team1.at(line), _team2.at(line));
  // The callback shares ownership of the battle, so the battle is still alive if the location
  // arrives after Show has returned.
  _provider->Get(&Host(), lineIndex, [battle, lineIndex](IBattleLocation& location) {
    // The model must exist before Setup and lives until the callback ends, even when Setup throws.
    SampleModel model(battle);
    location.Setup(BattleId, lineIndex);
  });
}

}  // namespace Parts
