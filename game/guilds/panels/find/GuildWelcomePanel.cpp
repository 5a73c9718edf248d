/*
 * Fills the panel each time it is enabled and then lets its figures cheer in turn. OnEnable shows
 * the player and passes the guild's members to ShowTeam, which gives them the other figures and
 * hides those left over. Cheer starts last and passes over the hidden ones.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/heroes/HeroFigure.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Greets the player in a new guild, among some of its members.
class GuildWelcomePanel : public GamePanel {
 public:
  void OnEnable() override;

 private:
  friend struct GuildWelcomePanelType;

  void ShowTeam(GuildMembers::List team);
  Sequence Cheer();

  Ref<GuildIdProperty> _guildId;
  Ref<HeroFigure> _player;
  std::vector<Ref<HeroFigure>> _teamMates;  // the guild master comes first
  Ref<TextSetter> _speaker;
};

TYPE(GuildWelcomePanel, GamePanel) {
  Field("_guildId", &GuildWelcomePanel::_guildId);
  Field("_player", &GuildWelcomePanel::_player);
  Field("_teamMates", &GuildWelcomePanel::_teamMates);
  Field("_speaker", &GuildWelcomePanel::_speaker);
}

void GuildWelcomePanel::OnEnable() {
  GamePanel::OnEnable();
  _guildId->SetValue(MyGuildId());
  _player->ShowPlayer(MyPlayerId());
  const auto guild = FindMyGuild();
  ShowTeam(guild && guild->Members ? guild->Members->GetMembers(/*botsAtTheEnd=*/true) : GuildMembers::List());
  StartSequence(Cheer());
}

// Takes a copy, since it removes the player, who has a figure of their own, and moves the guild
// master to the front. The front member is also the speaker, so if the player is the master, the
// next member speaks. With 3 members left and 5 figures, the last 2 are hidden.
void GuildWelcomePanel::ShowTeam(GuildMembers::List team) {
  std::erase_if(team, [](const auto& member) { return member->Id == MyPlayerId(); });
  std::ranges::stable_partition(team, [](const auto& member) { return member->GuildMaster.Value(); });
  for (std::size_t i = 0; i < _teamMates.size(); ++i) {
    const bool exists = i < team.size();
    _teamMates[i]->Host().SetActive(exists);
    if (exists) _teamMates[i]->ShowPlayer(team[i]->Id);
  }
  if (!team.empty()) _speaker->SetText(team.front()->Name());
  _speaker->Host().SetActive(!team.empty());
}

// One after another, over and over.
Sequence GuildWelcomePanel::Cheer() {
  constexpr double Pause = 0.35;
  for (std::size_t next = 0;; ++next) {
    co_await Seconds(Pause);
    // Place 0 is the player. With 3 teammates the places run 0, 1, 2, 3, 0; a hidden figure still
    // uses up its pause.
    const std::size_t place = next % (_teamMates.size() + 1);
    const Ref<HeroFigure>& figure = place == 0 ? _player : _teamMates[place - 1];
    if (figure && figure->Host().IsActive()) figure->Host().GetComponent<Animator>()->SetTrigger("cheer");
  }
}

}  // namespace Zemlo
