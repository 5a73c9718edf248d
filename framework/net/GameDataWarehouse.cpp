/*
 * Moves received responses from a queue into the live data and announces the results. Tick takes
 * queued responses and merges their messages one after another, collecting the changed members and
 * one answer per reported message. When the merging is done, it raises the collected events and
 * then hands the answers to the network client, so request continuations run after the event
 * listeners. Static data bypasses the merge and goes to its own storage.
 */
#include "framework/net/GameDataWarehouse.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/ConnectionDebugger.h"
#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "framework/staticdata/IStaticDataStorage.h"

namespace Halvik {

using namespace Connection::Model;

namespace {

std::string NamesOf(const std::vector<std::shared_ptr<IEventData>>& members, std::string_view separator) {
  std::string names;
  for (const auto& member : members) {
    if (!names.empty()) names += separator;
    names += ShortTypeName(typeid(*member));
  }
  return names;
}

}  // namespace

void GameDataWarehouse::Initialize(const std::shared_ptr<ILogger>& logger, OnResponseArrived onResponseArrived,
                                   OnDataUpdate listener, std::shared_ptr<Root> data) {
  _logger = logger->GetWrapper("DATA");
  _onResponseArrived = std::move(onResponseArrived);
  _onDataUpdate = std::move(listener);
  _data = std::move(data);
}

void GameDataWarehouse::OnNetworkDataReceived(std::shared_ptr<NetworkResponse> response) {
  // Tick takes a null from the queue as its end, so a null response must not get in.
  if (response) _responses.Enqueue(std::move(response));
}

void GameDataWarehouse::Tick() {
  Events toRaise;
  std::vector<NetworkResponseArrived> answers;
  int taken = 0;
  // An answer ends the tick: listeners must be able to tell its data from what a later push has changed.
  const auto hasAnswer = [&] { return std::ranges::any_of(answers, &NetworkResponseArrived::ReqId); };
  // Pushes have ReqId 0 and do not end the loop. For a queue of push, push, answer, push, three
  // responses are taken and the last waits for the next tick. A response is always handled whole,
  // even if its first message is an answer.
  for (; taken < MaxResponsesPerTick && !hasAnswer(); ++taken) {
    auto response = _responses.Dequeue();
    if (!response) break;
    for (ServerMessage& message : response->Messages) Handle(message, response->Timestamp, toRaise, answers);
  }
  if (taken == 0) return;

  if (toRaise.empty()) {
    _logger->Info("data arrived, but nothing to update");
    ConnectionDebugger::Log("data arrived, but nothing to update");
  } else {
    _logger->Info("types:\n" + NamesOf(toRaise, "\n"));
    if (Services::Initialized()) Services::Core()->EventsHub->Rise(toRaise);
  }
  // Runs when all taken responses are merged and their events raised, so a continuation already
  // sees the updated data.
  for (const NetworkResponseArrived& answer : answers) _onResponseArrived(answer);
}

void GameDataWarehouse::Handle(ServerMessage& message, double timestamp, Events& toRaise,
                               std::vector<NetworkResponseArrived>& answers) {
  if (!message.Update) {
    SaveStaticData(message.RawData);
    return;
  }
  const std::int32_t reqId = message.Update->ReqId.Value();  // read first: merging moves values out
  Events updated;
  NetworkResponseArrived answer;
  try {
    updated = Update(*message.Update);
    // An update that changes no event member produces neither an event nor an answer.
    if (updated.empty()) {
      ConnectionDebugger::Log("data: False\nreq_id:\nupdated types: <null>");
      return;
    }
    answer = MakeAnswer(updated);
  } catch (...) {
    // Fail this request only, and continue with the frame's other messages.
    _logger->Exception(std::current_exception());
    // The members in updated are kept if the failure came after the merge, and their events are
    // still raised.
    answer = {.ReqId = reqId, .Success = false};
  }
  ConnectionDebugger::Log("data: True\nreq_id:" + (reqId > 0 ? std::to_string(reqId) : "") +
                          "\nupdated types: " + NamesOf(updated, ","));
  answer.RawData = std::move(message.RawData);
  // Read right after this message's merge, before a later message can raise the number.
  answer.UpdateNumber = _data->UpdateNumber();
  answer.Timestamp = timestamp;
  answers.push_back(std::move(answer));

  for (auto& member : updated) {
    auto isOfItsType = [&](const auto& other) { return typeid(*other) == typeid(*member); };
    // Plain values are published as copies, so keep only the latest.
    const auto earlier = std::ranges::find_if(toRaise, isOfItsType);
    // A replacement keeps the earlier position: members A, B and then a new A are raised as the
    // new A, then B.
    earlier == toRaise.end() ? toRaise.push_back(std::move(member)) : void(*earlier = std::move(member));
  }
}

std::vector<std::shared_ptr<IEventData>> GameDataWarehouse::Update(Root& update) {
  // The listener runs before the merge, so it can compare the update with the old live values.
  if (_onDataUpdate) _onDataUpdate(update, *_data);
  _data->Update(update);
  Events updated;
  for (const UpdatedData& member : _data->GetLastUpdated()) {
    // Changed members without event data are skipped here, although they have been merged.
    if (member.Data) updated.push_back(member.Data);
  }
  return updated;
}

// Builds the answer from the changed members, whatever their order. A non-empty error or server
// message marks it as failed but leaves the request id in place: ReqId 7 with an error gives a
// failed answer to request 7, so its sender is still notified. A game error also enters the
// critical game state.
NetworkResponseArrived GameDataWarehouse::MakeAnswer(const Events& updated) {
  NetworkResponseArrived answer;
  for (const auto& member : updated) {
    if (const auto* error = dynamic_cast<const Error*>(member.get()); error && !error->Value().empty()) {
      _logger->Error("game error: " + error->Value());
      EnterGameState(std::make_shared<GameStateCritical>(), error->Value());
      answer.Success = false;
    } else if (const auto* info = dynamic_cast<const ServerInfo*>(member.get()); info && !info->Value().empty()) {
      _logger->Info("server message: " + info->Value());
      if (Services::Initialized()) {
        Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>(info->Value()));
      }
      answer.Success = false;
    } else if (const auto* reqId = dynamic_cast<const ReqId*>(member.get()); reqId && reqId->Value() >= 1) {
      answer.ReqId = reqId->Value();
    }
  }
  return answer;
}

void GameDataWarehouse::SaveStaticData(std::string_view message) {
  auto* storage = Services::Initialized() ? Services::Core()->GetService<IStaticDataStorage>() : nullptr;
  if (storage == nullptr) return;
  // A storage failure is only logged, so the remaining messages of the frame are still handled.
  try {
    message.starts_with(DataParser::STATIC_DATA) ? storage->Save(message) : storage->ApplyAbTest(message);
  } catch (...) {
    _logger->Exception(std::current_exception());
  }
}

}  // namespace Halvik
