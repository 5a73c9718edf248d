/*
 * Puts a fixed prefix in front of message texts and hands the call to the wrapped logger, with
 * lines and context unchanged. Without a wrapped logger the calls do nothing. Exceptions carry no
 * text to tag, so they pass through as they are.
 */
#include "framework/core/LoggerWrapper.h"

namespace Halvik {

LoggerWrapper::LoggerWrapper(std::shared_ptr<ILogger> logger, std::string_view name)
    : _logger(std::move(logger)), _prefix("[" + std::string(name) + "] ") {}

std::string LoggerWrapper::Tagged(std::string_view text) const {
  return _prefix + std::string(text);
}

void LoggerWrapper::Info(std::string_view text, const Object* context) {
  if (_logger) _logger->Info(Tagged(text), context);
}
void LoggerWrapper::Warning(std::string_view text, LogLines lines, const Object* context) {
  if (_logger) _logger->Warning(Tagged(text), lines, context);
}
void LoggerWrapper::Error(std::string_view text, LogLines lines, const Object* context) {
  if (_logger) _logger->Error(Tagged(text), lines, context);
}
void LoggerWrapper::Exception(std::exception_ptr e, LogLines lines, const Object* context) {
  if (_logger) _logger->Exception(std::move(e), lines, context);
}
void LoggerWrapper::Debug(std::string_view text, const Object* context) {
  if (_logger) _logger->Debug(Tagged(text), context);
}
void LoggerWrapper::DebugWarning(std::string_view text, LogLines lines, const Object* context) {
  if (_logger) _logger->DebugWarning(text, lines, context);
}

// Wraps a copy of this wrapper, so the result does not depend on this one's lifetime and the tags
// add up: wrapper A asked for B logs "x" as "[A] [B] x".
std::shared_ptr<ILogger> LoggerWrapper::GetWrapper(std::string_view name) {
  return std::make_shared<LoggerWrapper>(std::make_shared<LoggerWrapper>(*this), name);
}

}  // namespace Halvik
