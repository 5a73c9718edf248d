#pragma once

// Each layer can use the names of the layers below it without qualification.
namespace Engine {}
namespace Halvik {
using namespace Engine;
}
namespace Parts {
using namespace Halvik;
}
namespace Zemlo {
using namespace Parts;
using namespace Halvik;
}  // namespace Zemlo
namespace Wavecrest {
using namespace Zemlo;
}
