#pragma once

#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

// What the engine and the start options say about this device. Throws when the platform's name is none.
DeviceDescription DescribeEngineDevice();

}  // namespace Halvik
