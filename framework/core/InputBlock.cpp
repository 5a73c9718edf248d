/*
 * Counts the live instances, so overlapping blocks stay active until the last one is destroyed.
 */
#include "framework/core/InputBlock.h"

namespace Halvik {

static int inputBlocksCount = 0;

InputBlock::InputBlock() {
  ++inputBlocksCount;
}

InputBlock::~InputBlock() {
  --inputBlocksCount;
}

bool InputBlock::IsAnyActive() {
  return inputBlocksCount > 0;
}

}  // namespace Halvik
