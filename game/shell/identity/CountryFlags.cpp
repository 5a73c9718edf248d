/*
 * Turns country codes into sprites from one atlas. CountryFlags finds the atlas in Awake and
 * registers itself as a scene service, and the static Show looks that service up for any image.
 * Both views go through Show, so a missing service, an empty code and a code without a flag all
 * end in a hidden image. The lists of offered countries come from a separate resource and are not
 * checked against the atlas.
 */
#include "game/shell/identity/CountryFlags.h"

#include "engine/app/Resources.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// The countries that the game offers: content/settings/game/CountryCodes.json.
struct CountryCodes {
  std::vector<std::string> Africa;
  std::vector<std::string> America;
  std::vector<std::string> Asia;
  std::vector<std::string> Europe;
  std::vector<std::string> International;
};

TYPE(CountryCodes, void) {
  Member("Africa", &CountryCodes::Africa);
  Member("America", &CountryCodes::America);
  Member("Asia", &CountryCodes::Asia);
  Member("Europe", &CountryCodes::Europe);
  Member("International", &CountryCodes::International);
}

TYPE(CountryFlags, Component) {}
TYPE(CountryFlag, Component) {
  Field("_flag", &CountryFlag::_flag);
}
TYPE(MyCountryFlag, Component) {
  Field("_image", &MyCountryFlag::_image);
}

void CountryFlags::Awake() {
  _flags = Sprites::FindAtlas("flags");
  // The atlas is looked up before this return, so GetFlag does not depend on the registration.
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<CountryFlags>(this);
  if (!_flags || _flags->Sprites().empty()) return;
  // Decodes the flags before the first one is drawn.
  const auto page = _flags->Sprites().begin()->second->Page();
  // The pixels are not used here: the call is made for the decoding alone. It covers the page of
  // the first sprite.
  const auto decode = [page](IDispatcher&, IThreadRun&) { page->Pixels(); };
  Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(decode, "decoding country flags");
}

std::shared_ptr<Sprite> CountryFlags::GetFlag(std::string_view countryCode) const {
  if (!_flags || countryCode.empty()) return nullptr;
  std::string name = "flag_";
  // "PL" becomes "flag_pl". The cast to unsigned char is needed because std::tolower is undefined
  // for negative values other than EOF.
  for (const char letter : countryCode) name += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return _flags->Find(name);
}

std::vector<std::string> CountryFlags::GetCountyCodes(CountryFlagRegion region) const {
  const auto codes = Resources::Load<CountryCodes>("game/CountryCodes");
  if (!codes) return {};
  // Indexed by the region's number, so the order must match CountryFlagRegion: Europe is 3 in
  // both. A new region needs an entry here at the same position.
  constexpr std::array lists{&CountryCodes::Africa, &CountryCodes::America, &CountryCodes::Asia, &CountryCodes::Europe,
                             &CountryCodes::International};
  return (*codes).*lists[static_cast<std::size_t>(region)];
}

void CountryFlags::Show(const Ref<Image>& image, std::string_view countryCode) {
  if (!image) return;
  const auto* flags = FindService<CountryFlags>();
  const auto flag = flags != nullptr ? flags->GetFlag(countryCode) : nullptr;
  image->SetSprite(flag);
  image->SetEnabled(flag != nullptr);
  // A hidden flag also leaves the layout, so it does not keep an empty gap between its neighbours.
  if (auto* element = image->Host().GetComponent<LayoutElement>()) element->SetIgnoresLayout(flag == nullptr);
}

void MyCountryFlag::Refresh() {
  const auto& player = Live().Player;
  // Without a player the code is empty, which hides the image.
  CountryFlags::Show(_image, player ? player->CountryCode.Value() : "");
}

}  // namespace Zemlo
