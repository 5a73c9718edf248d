#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Root.h"
#include "services/payments/network/PaymentStatus.h"

namespace Halvik {

// The answer to "offer/addpending": a bare number, 1 if the server has registered the payment. It is a data object and
// not a Primitive, because only data objects can register themselves as root members.
class AddPendingPayment : public Bridge {
 public:
  std::int32_t Value() const { return _value; }
  void Clear() override { _value = 0; }

  void ReadJson(JsonReader& reader) { ReadValue(reader, _value); }
  void WriteJson(JsonWriter& writer) const { writer.Int(_value); }

 protected:
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;

 private:
  std::int32_t _value = 0;
};

// The part of the live data that the store reads. Each node is null until the server has sent it.
class IStorePayments {
 public:
  virtual ~IStorePayments() = default;
  virtual Halvik::PaymentStatus* PaymentStatus() = 0;
  virtual Halvik::AddPendingPayment* AddPendingPayment() = 0;
};

// Reads the nodes from a data root.
class RootPayments : public IStorePayments {
 public:
  explicit RootPayments(Data::Root& root) : _root(&root) {}
  Halvik::PaymentStatus* PaymentStatus() override;
  Halvik::AddPendingPayment* AddPendingPayment() override;

 private:
  const Ref<Data::Root> _root;
};

}  // namespace Halvik
