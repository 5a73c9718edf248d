#pragma once

#include <memory>
#include <vector>

#include "framework/ui/pickers/ItemPickerDataProviderBase.h"
#include "game/cards/views/pickers/GroupedCollectibleData.h"
#include "game/config/items/StaticItem.h"

// What the pickers of cards list. Only sets that are open to the player are considered.

namespace Zemlo {

// Lists sets, whose cards can be selected.
class CollectibleGroupsDataProvider : public ItemPickerDataProviderBase<GroupedCollectibleData> {
 public:
  using ItemPickerDataProviderBase::ItemPickerDataProviderBase;

 protected:
  std::vector<std::shared_ptr<GroupedCollectibleData>> GetDataInternal() override;
  virtual std::vector<std::uint64_t> SetIds() const = 0;
};

// The sets of all running card events.
class ActiveEventCollectibleSetsDataProvider : public CollectibleGroupsDataProvider {
 public:
  using CollectibleGroupsDataProvider::CollectibleGroupsDataProvider;

 protected:
  std::vector<std::uint64_t> SetIds() const override;
};

// The sets that the running exchange event trades.
class ExchangeEventItemsDataProvider : public CollectibleGroupsDataProvider {
 public:
  using CollectibleGroupsDataProvider::CollectibleGroupsDataProvider;

 protected:
  std::vector<std::uint64_t> SetIds() const override;
};

// The campaign sets and those of running card events.
class RequestableCollectiblesDataProvider : public CollectibleGroupsDataProvider {
 public:
  using CollectibleGroupsDataProvider::CollectibleGroupsDataProvider;

 protected:
  std::vector<std::uint64_t> SetIds() const override;
};

// Lists cards of which the player has more than one copy.
class CollectibleDuplicatesDataProvider : public ItemPickerDataProviderBase<StaticItem> {
 public:
  using Cards = std::vector<std::shared_ptr<StaticItem>>;

 protected:
  // By quality, then by set.
  Cards GetDataInternal() override;
  virtual std::vector<std::uint64_t> CardIds() const = 0;
};

// The following three share no cards, so that no copy is offered twice.

class CampaignDuplicatesDataProvider : public CollectibleDuplicatesDataProvider {
 protected:
  std::vector<std::uint64_t> CardIds() const override;
};

class DuplicatesFromCurrentEventDataProvider : public CollectibleDuplicatesDataProvider {
 protected:
  std::vector<std::uint64_t> CardIds() const override;
};

class DuplicatesFromPreviousEventsDataProvider : public CollectibleDuplicatesDataProvider {
 protected:
  std::vector<std::uint64_t> CardIds() const override;
};

// The duplicates that can be sent at any time, newest sets first.
class SendableDuplicatesDataProvider : public CollectibleDuplicatesDataProvider {
 protected:
  Cards GetDataInternal() override;
  std::vector<std::uint64_t> CardIds() const override;
};

}  // namespace Zemlo
