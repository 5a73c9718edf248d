/*
 * Sends requests for linked accounts, friends and deep links, and passes each outcome to the
 * caller's callback. Linking can take two rounds: if the server's answer asks for confirmation,
 * the caller is asked, and a yes sends the same ids again with the confirm flag set. The flag in
 * Root.SetPlatformId carries that question from the answer to the callback.
 */
#include "game/flow/player/SocialActions.h"

#include "game/model/Root.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"

namespace Zemlo {

namespace {

bool HasId(const Messages::PlatformIds& ids) {
  return !ids.FacebookId.empty() || !ids.AppleId.empty() || !ids.GooglePlayId.empty();
}

void ReportResult(const Finished& onFinish, bool isSuccess) {
  if (onFinish) onFinish(isSuccess);
}

}  // namespace

void SocialActions::LoginByPlatformId(const PlatformIds& ids, Finished onFinish) {
  AttachCallback(HasId(ids) ? SendRequest<Messages::LoginByPlatformIdMessage>(ids) : NotSent(), std::move(onFinish));
}

// Clears the flag after reading it, because it applies to a single response.
bool SocialActions::NeedsConfirmation() {
  const bool needsConfirmation = Root().SetPlatformId.NeedConfirm();
  if (needsConfirmation) Root().SetPlatformId.Clear();
  return needsConfirmation;
}

void SocialActions::SetPlatformId(const PlatformIds& ids, Finished onFinish, NeedConfirm needConfirm, bool confirm) {
  // Captures copies of the ids and callbacks, because the answer comes after this call has
  // returned.
  const auto onAnswer = [this, ids, onFinish, needConfirm](bool isSuccess) {
    // The order matters: NeedsConfirmation clears the flag, so it is asked only after a success.
    if (!isSuccess || !NeedsConfirmation()) {
      ReportResult(onFinish, isSuccess);
      return;
    }
    // Nobody can be asked, so the link counts as failed.
    if (!needConfirm) {
      ReportResult(onFinish, false);
      return;
    }
    needConfirm([this, ids, onFinish](bool isConfirmed) {
      if (!isConfirmed) {
        ReportResult(onFinish, false);
        return;
      }
      // The second round passes no `needConfirm`, so if the server asks again, linking fails
      // instead of asking in a loop.
      SetPlatformId(ids, onFinish, {}, true);
    });
  };
  AttachCallback(HasId(ids) ? SendRequest<Messages::PlayerSetPlatformIdMessage>(ids, confirm) : NotSent(), onAnswer);
}

void SocialActions::SendFacebookFriends(const std::vector<std::string>& ids, bool changed) {
  std::string joined;
  // Joins the ids with commas: "1" and "2" become "1,2". An empty list is still sent, as an empty
  // string.
  for (const std::string& id : ids) (joined.empty() ? joined : joined += ',') += id;
  SendRequest<Messages::PlayerFacebookFriendsMessage>(joined, changed);
}

void SocialActions::ClaimFacebookFriendsReward(std::int32_t rewardNo, Settled onFinished) {
  AttachCallback(SendRequest<Messages::ClaimFacebookFriendsRewardMessage>(rewardNo), std::move(onFinished));
}

void SocialActions::SendFriendCode(const std::string& code, Settled onFinish) {
  AttachCallback(SendRequest<Messages::PlayerUserFriendCodeMessage>(code), std::move(onFinish));
}

void SocialActions::SendDeepLinks(const std::string& links, Settled onFinish) {
  // Without links nothing is sent and `onFinish` does not run.
  if (!links.empty()) AttachCallback(SendRequest<Messages::PlayerUseDeepLinkMessage>(links), std::move(onFinish));
}

}  // namespace Zemlo
