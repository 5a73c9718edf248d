#pragma once

namespace Wavecrest {

// Implement the contracts of the level unlock module here.

template <class TBase>
class LevelUnlockGameplay : public TBase {};

template <class TBase>
class LevelUnlockStatic : public TBase {};

}  // namespace Wavecrest
