#pragma once

namespace Wavecrest {

// Implement the contracts of the home roll module here.

template <class TBase>
class HomeRollGameplay : public TBase {};

template <class TBase>
class HomeRollStatic : public TBase {};

}  // namespace Wavecrest
