/*
 * Registers console commands that reach the payment service through its interface. Each command
 * looks the store up when it runs, so registration does not need the store to exist yet, and it
 * throws if there is none.
 */
#include <stdexcept>

#include "engine/base/Command.h"
#include "framework/core/FindService.h"
#include "services/payments/Store.h"

namespace Halvik {

namespace {

IStoreClient& StoreOrThrow() {
  if (auto* store = FindService<IStoreClient>()) return *store;
  throw std::runtime_error("the store has not been set up");
}

void ConfirmAllCommand() {
  StoreOrThrow().ConfirmAllTransactions();
}

void CheckUnverifiedCommand() {
  StoreOrThrow().CheckUnverifiedTransactions();
}

void SendVerificationCommand(bool send) {
  StoreOrThrow().SetSendVerificationRequest(send);
}

void FakeBuyCommand(bool use) {
  StoreOrThrow().SetUseFakeBuy(use);
}

void EndTransactionCommand() {
  // EndTransaction and AbandonPurchase are not part of IStoreClient, so the command has no effect
  // on another implementation.
  auto* store = dynamic_cast<Store*>(&StoreOrThrow());
  if (store == nullptr) return;
  store->EndTransaction();
  // This rejects the promise of Buy, but a verification that is already queued goes on and its
  // verdict is still processed.
  store->AbandonPurchase("the transaction was ended from the console");
}

}  // namespace

COMMANDS_AS(PaymentCommands, "payments.") {
  Command("confirm_all", &ConfirmAllCommand, "confirms all pending purchases without verifying them");
  Command("check_unverified", &CheckUnverifiedCommand, "verifies the pending purchases again");
  Command("send_verification", &SendVerificationCommand, "false leaves purchases pending and unverified", {"send"});
  Command("fake_buy", &FakeBuyCommand, "false makes purchases go through the platform's store", {"use"});
  Command("end_transaction", &EndTransactionCommand, "frees the screen from the running purchase");
}

}  // namespace Halvik
