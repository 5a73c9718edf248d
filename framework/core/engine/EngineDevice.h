#pragma once

#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

// Describes this device from the engine and the start options. Throws if the platform name is unknown.
DeviceDescription DescribeEngineDevice();

}  // namespace Halvik
