#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/data/Array.h"

namespace Zemlo {

// A banner's appearance: one image index per element. Looks with equal keys are identical.
class IGuildBannerLook {
 public:
  virtual ~IGuildBannerLook() = default;
  virtual std::int32_t DataCount() const = 0;
  virtual std::int32_t GetElement(std::int32_t elementId) const = 0;
  virtual const std::vector<std::int32_t>& GetRawData() const = 0;
  virtual std::string GetKey() const = 0;  // e.g. "1_2_0"
  virtual void Copy(const IGuildBannerLook& otherLook) = 0;
  virtual bool ChangeElement(std::int32_t elementId, std::int32_t id) = 0;
};

// The banner as sent by the server. Local edits last until the next update.
class GuildBannerLook : public Array<std::int32_t>, public IGuildBannerLook {
 public:
  std::int32_t DataCount() const override { return static_cast<std::int32_t>(GetRawData().size()); }
  std::int32_t GetElement(std::int32_t elementId) const override;
  const std::vector<std::int32_t>& GetRawData() const override { return _isChanged ? _rawData : Value(); }
  std::string GetKey() const override;
  void Copy(const IGuildBannerLook& otherLook) override;
  bool ChangeElement(std::int32_t elementId, std::int32_t id) override;

  void Clear() override;

 protected:
  void OnUpdate() override { _isChanged = false; }

 private:
  std::vector<std::int32_t> _rawData;
  bool _isChanged = false;
};

namespace GuildBannerLookExtension {

void Set(IGuildBannerLook& banner, const IGuildBannerLook* other);
bool IsSame(const IGuildBannerLook& banner, const IGuildBannerLook* other);
std::string GenerateKey(const IGuildBannerLook* banner);

}  // namespace GuildBannerLookExtension

}  // namespace Zemlo
