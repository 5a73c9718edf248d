/*
 * Gives the inbox screens one place to read messages, claim rewards and resolve file names. Reads
 * go through `Messages()`, which returns null while there is no model, and callers then fall back
 * to empty results. Changes go out through `PlayerActions`. The badge data is cached here,
 * recomputed on message events and after reading, and announced only when it differs.
 */
#include "game/seasons/messages/SocialInfoController.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Type.h"
#include "framework/assets/catalogue/GraphicFiles.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/model/player/PlayerMessages.h"

namespace Zemlo {

TYPE(SocialInfoController, PartControllerBase) {
  Field("_supportedMedia", &SocialInfoController::_supportedMedia);
}

void SocialInfoController::Start() {
  // The slots use the formatter through a plain dereference, so it has to exist before anything
  // asks for it. It gets its own copy of the media list.
  _messageFormatter = std::make_unique<Parts::MessageFormatter>(_supportedMedia);
  GameServices::Subscribe<PlayerMessages>(this);
  // Picks up messages that were there before the subscription.
  RefreshBadge();
}

std::shared_ptr<IPlayerMessages> SocialInfoController::Messages() const {
  const auto* model = Model() == nullptr ? nullptr : GameplayModel();
  return model == nullptr ? nullptr : model->PlayerMessages();
}

// Ids below 1 stand for no message and are not looked up, so callers may pass 0.
std::shared_ptr<IPlayerMessage> SocialInfoController::FindMessage(std::int64_t id) const {
  const auto messages = Messages();
  return messages && id > 0 ? messages->GetMessageById(id) : nullptr;
}

SocialInfoController::News SocialInfoController::GetNews() const {
  const auto messages = Messages();
  return messages ? messages->GetAllMessages() : News();
}

void SocialInfoController::RefreshBadge() {
  const auto messages = Messages();
  // The last badge stays as it was while there are no messages to read.
  if (!messages) return;
  const News news = messages->GetAllMessages();
  PersonalMessagesBadgeData badge;
  badge.ShowExclamationMark = messages->GetAwardsExpireSoonCount(GetCurrentTimestamp()) > 0 ||
                              std::ranges::any_of(news, [](const auto& message) { return !message->IsRead(); });
  badge.BadgeCount = messages->GetAwardsToClaimCount();
  if (badge == _personalMessagesBadge) return;
  // Stored before the event, so a listener that asks the controller sees the new value, and a
  // nested refresh with the same data stops at the comparison above.
  _personalMessagesBadge = badge;
  PersonalMessagesBadgeChanged.Raise(badge);
}

void SocialInfoController::MarkMessageAsRead(std::int64_t messageId) {
  GameServices::Game()->PlayerActions->MarkMessageAsRead(messageId);
  // Updates the badge at once, without waiting for the next message event.
  RefreshBadge();
}

Promise<ServerAnswer> SocialInfoController::ClaimMessageRewards(std::int64_t messageId,
                                                                std::optional<Vector2> rewardsPosition) {
  using Result = Promise<ServerAnswer>;
  if (messageId < 1) return Result::Rejected("message id not specified.");
  const auto message = FindMessage(messageId);
  // An unknown id and a message already taken end in the same rejection, and no request is sent.
  if (!message || message->IsTaken()) return Result::Rejected("message already taken.");
  const Result result;
  // Holds a copy of `result`, through which it settles the promise that the caller receives below.
  const auto onSettled = [this, result, rewardsPosition](RequestOutcome outcome) {
    if (!outcome) {
      result.Reject("the rewards were not claimed.");
      return;
    }
    // Raised before the promise is resolved, so the panel handles the rewards before the caller's
    // own follow-up is triggered.
    ShowClaimedRewards.Raise({*outcome.Answer, rewardsPosition});
    result.Resolve(*outcome.Answer);
  };
  GameServices::Game()->PlayerActions->ClaimMessageRewards(messageId, onSettled);
  return result;
}

bool SocialInfoController::ShowMessageExclamationMark(std::int64_t messageId) const {
  const auto message = FindMessage(messageId);
  return message && (!message->IsRead() || message->HasRewardToClaim());
}

std::int64_t SocialInfoController::GetFirstMessageToShowOnStart() const {
  const News news = GetNews();
  const auto first =
      std::ranges::find_if(news, [](const auto& message) { return message->GetShowOnStart() && !message->IsRead(); });
  // The list is newest first, so the newest unread letter of this kind is chosen. Once read, it no
  // longer qualifies at the next start.
  return first == news.end() ? 0 : (*first)->GetId();
}

std::uint64_t SocialInfoController::GetAssetId(const FileMessageConfig& config) const {
  // Stored files are named "<name>_<32 digits>.png".
  constexpr std::size_t versionLength = 37;
  std::string_view name = config.Key;
  std::uint64_t id = 0;
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
  // Accepts a key as an id only if all of it is a number: "4711" returns 4711, but "12_a.png" goes
  // on to the lookup by name.
  if (!name.empty() && error == std::errc() && end == name.data() + name.size()) return id;
  // The 37 characters are "_", 32 digits and ".png" (1 + 32 + 4), which leaves "harbour" of a
  // stored harbour picture. The name must be longer than that, so at least one character remains.
  // "harbour.png", with 11, is looked up whole.
  if (name.size() > versionLength && name.ends_with(".png")) name.remove_suffix(versionLength);
  const auto* model = StaticModel();
  const auto* files = model == nullptr ? nullptr : model->GraphicFiles();
  id = files == nullptr ? 0 : files->GetId(name);
  if (id == 0) Log().Warning("cannot find asset for file: " + std::string(name));
  return id;
}

}  // namespace Zemlo
