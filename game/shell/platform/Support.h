#pragma once

namespace Zemlo {

struct Support {
  // Opens the support desk's help pages or, without a support desk, an email to support.
  static void Contact();
};

}  // namespace Zemlo
