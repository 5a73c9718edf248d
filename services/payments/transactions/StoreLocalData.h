/*
 * Groups the four settings that the payment code keeps between runs, all in one storage file. A
 * purchase record starts in the ordered list and moves to the saved one once it is paid.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/files/LocalDataSetting.h"
#include "services/payments/transactions/TransactionEventData.h"

namespace Halvik {

// What the store keeps on the device.
class StoreLocalData {
 public:
  // Creates the storage once and delegates, so that all four settings share it.
  explicit StoreLocalData(ServiceLocator& services)
      : StoreLocalData(JsonFileLocalDataStorage::Create(services, "HalvikPayments", "transactions.dat")) {}

  LocalDataSetting<std::vector<TransactionEventData>> OrderedTransactionsData;  // their payment is not yet reported
  // Paid purchases, looked up by transaction id until they are complete.
  LocalDataSetting<std::vector<TransactionEventData>> SavedTransactionsData;
  LocalDataSetting<std::vector<std::int64_t>> PlayersWithoutAccount;  // they can't return to their heroes
  LocalDataSetting<std::string> LastCurrencyCode;

 private:
  // The strings are storage keys, so changing one would leave data stored under the old key
  // unread.
  explicit StoreLocalData(const std::shared_ptr<ILocalDataStorage>& storage)
      : OrderedTransactionsData(storage, "ordered_transaction_data"),
        SavedTransactionsData(storage, "saved_transaction_data"),
        PlayersWithoutAccount(storage, "players_without_account"),
        LastCurrencyCode(storage, "last_currency_code") {}
};

}  // namespace Halvik
