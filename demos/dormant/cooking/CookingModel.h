#pragma once

namespace Wavecrest {

// Implement the contracts of the cooking module here.

template <class TBase>
class CookingGameplay : public TBase {};

template <class TBase>
class CookingStatic : public TBase {};

}  // namespace Wavecrest
