#pragma once

namespace Halvik::DevConsole {

// The kind of an output line. The values up to Exception are those of Priority; Input is the echo of a typed line.
enum class MessageType { Debug, Trace, Info, Warning, Error, Exception, Input };

}  // namespace Halvik::DevConsole
