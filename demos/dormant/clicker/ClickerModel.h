#pragma once

namespace Wavecrest {

// Implement the contracts of the clicker module here.

template <class TBase>
class ClickerGameplay : public TBase {};

template <class TBase>
class ClickerStatic : public TBase {};

}  // namespace Wavecrest
