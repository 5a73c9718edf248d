/*
 * Lets the player choose a language and shows the choice in two places. The panel writes the code
 * to the local data and marks the matching entry, while PreferredLanguageSwitch turns the code
 * into a position for a single switch. Both read it through PreferredLanguage, so the codes in
 * their lists must be in lower case to match.
 */
#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

namespace {

// The code in lower case.
std::string PreferredLanguage() {
  std::string language = GameServices::LocalData()->PreferredLanguage->Get();
  // Only the letters A to Z change, by the fixed distance of 32 in ASCII: "pt-BR" becomes "pt-br".
  // Hyphens, digits and other bytes stay as they are.
  for (char& letter : language) letter = letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
  return language;
}

}  // namespace

struct LanguageConfig {
  std::string Language;     // code, in lower case
  Ref<MultiSwitch> Switch;  // marks the language as chosen
};

TYPE(LanguageConfig, void) {
  Field("Language", &LanguageConfig::Language);
  Field("Switch", &LanguageConfig::Switch);
}

class LanguagePanel : public GamePanel {
 public:
  void ChooseLanguage(const std::string& language) {
    const auto& preferred = GameServices::LocalData()->PreferredLanguage;
    // Choosing the stored language again writes nothing, so the setting is not touched without
    // need.
    if (preferred->Get() == language) return;
    preferred->Set(language);
    UpdateSwitches();
  }

 protected:
  void OnEnable() override { UpdateSwitches(); }

 private:
  friend struct LanguagePanelType;

  void UpdateSwitches() {
    std::string chosen = PreferredLanguage();
    // The stored code may be one that the panel does not list, such as that of the device. The
    // default language is then marked, so the player does not see a list without a choice.
    const bool isOffered = std::ranges::count(_languages, chosen, &LanguageConfig::Language) > 0;
    if (!isOffered) chosen = ClientStrings::DEFAULT_LANG;
    for (const LanguageConfig& entry : _languages) SetStateSafe(entry.Switch, entry.Language == chosen);
  }

  std::vector<LanguageConfig> _languages;
};

TYPE(LanguagePanel, GamePanel) {
  Field("_languages", &LanguagePanel::_languages);
  Handler("ChooseLanguage", &LanguagePanel::ChooseLanguage);
}

// Shows the chosen language elsewhere: the switch takes its position in the list.
class PreferredLanguageSwitch : public RefreshedOn<Component, LocalizationChangedEvent> {
  friend struct PreferredLanguageSwitchType;

  void Refresh() override {
    const auto found = std::ranges::find(_languages, PreferredLanguage());
    // For the list en, de, fr the code "fr" gives state 2. An unlisted code gives 0, the first
    // entry, whereas the panel falls back to DEFAULT_LANG. The default language therefore belongs
    // at the front if both are to agree.
    SetStateSafe(_switch, found == _languages.end() ? 0 : found - _languages.begin());
  }

  std::vector<std::string> _languages;
  Ref<MultiSwitch> _switch;
};

TYPE(PreferredLanguageSwitch, Component) {
  Field("_languages", &PreferredLanguageSwitch::_languages);
  Field("_switch", &PreferredLanguageSwitch::_switch);
}

}  // namespace Zemlo
