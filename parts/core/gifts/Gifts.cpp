/*
 * Sorts the listed gifts into a battle list and a list of all others, then answers queries from
 * them. PreloadCache does this once and also notes which gifts are hidden and which appear only
 * from a certain time; the queries call it first, directly or through GetGifts. Returned lists are
 * filtered copies in cache order that share the gift objects, except GetBattleGifts, which returns
 * the stored list itself.
 */
#include "parts/core/gifts/Gifts.h"

namespace Parts {

std::map<GiftGroup, std::shared_ptr<ITimedGiftsTimestampsProvider>> Gifts::TimedGiftsTimestampProviders;

void Gifts::PreloadCache() {
  // An existing cache is reused as it is, so after a change to the gifts Cache must be reset
  // before the lists can reflect it.
  if (Cache) return;
  Cache.emplace();
  _battleGifts.clear();
  _hiddenGifts.clear();
  _timedGifts.clear();
  ForEachListed([&](const std::shared_ptr<Gift>& gift) {
    const GiftGroup group = gift->GetGroup();
    const auto provider = TimedGiftsTimestampProviders.find(group);
    // A group with a provider is ruled by its timestamp alone: its gifts are not marked hidden,
    // even if IsVisible rejects the group.
    if (provider != TimedGiftsTimestampProviders.end()) {
      _timedGifts[gift->Id] = provider->second->GetTimedGiftTimestamp(*gift);
    } else if (!Gift::IsVisible(group)) {
      _hiddenGifts.insert(gift->Id);
    }
    const bool isBattle = group == GiftGroup::Battle || group == GiftGroup::BattleTournament;
    (isBattle ? _battleGifts : *Cache).push_back(gift);
  });
  Sort(*Cache);
  Sort(_battleGifts);
}

const Gifts::List& Gifts::GetBattleGifts() {
  PreloadCache();
  return _battleGifts;
}

Gifts::List Gifts::GetGifts(std::optional<GiftGroup> group, bool visibleOnly, std::optional<std::int64_t> currentTs) {
  PreloadCache();
  List gifts;
  // Battle gifts are not in Cache, so asking for group Battle or BattleTournament gives an empty
  // list. Without currentTs, the time check is skipped.
  std::ranges::copy_if(*Cache, std::back_inserter(gifts), [&](const std::shared_ptr<Gift>& gift) {
    if (group && gift->GetGroup() != *group) return false;
    if (!visibleOnly) return true;
    return !_hiddenGifts.contains(gift->Id) && (!currentTs || IsTimedGiftVisible(gift->Id, *currentTs));
  });
  return gifts;
}

bool Gifts::IsTimedGiftVisible(std::int64_t giftId, std::int64_t currentTs) {
  PreloadCache();
  const auto timed = _timedGifts.find(giftId);
  // Gifts without a timestamp pass. The comparison is strict: with timestamp 100 a gift is still
  // hidden at 100 and appears at 101.
  return timed == _timedGifts.end() || timed->second < currentTs;
}

Gifts::List Gifts::GetNewVisibleGifts(std::int64_t lastSeenTimestamp, std::int64_t currentTimestamp) {
  List gifts = GetVisibleGifts(currentTimestamp);
  // A gift stamped exactly at lastSeenTimestamp counts as seen.
  std::erase_if(gifts, [&](const auto& gift) { return gift->Timestamp <= lastSeenTimestamp; });
  return gifts;
}

Gifts::List Gifts::GetJokerCardGifts(std::int64_t currentTs) {
  List gifts = GetGifts(GiftGroup::JokerCard);
  std::erase_if(gifts, [&](const auto& gift) { return gift->EndTimestamp() <= currentTs; });
  return gifts;
}

std::shared_ptr<Gift> Gifts::GetNewestGift() {
  PreloadCache();
  // Relies on the order made by Sort, and battle gifts are not considered.
  return Cache->empty() ? nullptr : Cache->front();
}

std::shared_ptr<Gift> Gifts::GetFirstGiftOrDefault(GiftGroup group) {
  const List gifts = GetGifts(group);
  return gifts.empty() ? nullptr : gifts.front();
}

std::shared_ptr<Gift> Gifts::GetMilestoneGift(std::uint64_t milestoneThreshold, GiftGroup group) {
  for (const auto& gift : GetGifts(group)) {
    const auto& threshold = gift->MilestonePointsThreshold;
    // The IsSent check keeps a gift without a threshold from matching a milestone of 0.
    if (threshold.IsSent() && threshold.Value() == milestoneThreshold) return gift;
  }
  return nullptr;
}

std::int32_t Gifts::GetVisibleGiftsToClaimCount(std::int64_t currentTimestamp) {
  return Count(GetVisibleGifts(currentTimestamp), [](const Gift&) { return true; });
}

std::int32_t Gifts::GetVisibleGiftsSoonToExpireCount(std::int64_t currentTimestamp) {
  return Count(GetVisibleGifts(currentTimestamp),
               [&](const Gift& gift) { return ExpiresSoon(gift, currentTimestamp); });
}

}  // namespace Parts
