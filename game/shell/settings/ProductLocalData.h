#pragma once

#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

// The product's local data. It defaults to the device's language and adds state that lasts for one run.
class ProductLocalDataManager : public LocalDataManager {
 public:
  ProductLocalDataManager(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ILocalDataStorage> storage,
                          std::shared_ptr<CredentialStore> credentials, std::shared_ptr<EventsHub> changeNotifier)
      : LocalDataManager(logger, std::move(storage), std::move(credentials), std::move(changeNotifier),
                         /*deviceLanguage=*/true) {}

  bool PenaltyShotInProgress = false;
  std::int32_t LastBattleSummaryDescription = 0;  // index of the text shown last, which the next summary avoids
};

struct ZevovoVarizEzevOdavude {
  // Returns null if the local data service is missing or of another class.
  static ProductLocalDataManager* LocalData();
};

}  // namespace Zemlo
