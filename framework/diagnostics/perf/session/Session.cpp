/*
 * Stores this run's statistics as JSON files and turns the folders of earlier runs into uploads.
 * The main thread serializes a record and puts the text into Writer, from which a pool job, or
 * Flush, writes it to disk. A session's id is its start time in Unix seconds and also its folder
 * name, so sorting the ids orders the sessions by age. TryGetDataToSend leaves a readable session
 * in place until TryRemoveSessionData is called for it.
 */
#include "framework/diagnostics/perf/session/Session.h"

#include <algorithm>
#include <filesystem>
#include <mutex>

#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/Exceptions.h"
#include "framework/diagnostics/perf/recorders/RecordersFactory.h"

namespace Halvik::PerformanceMonitoring {

namespace {

std::string SessionFolder(std::int64_t id) {
  return Format("{0}/{1}", Session::STORAGE_DIR, id);
}

std::string EnvironmentName() {
  if (DeviceInfo::IsProdBuild()) return "prod";
  return DeviceInfo::IsPTR() ? "ptr" : "dev";
}

std::string PlatformNameOf(const DeviceInfo& device) {
  if (DeviceInfo::IsEngineEditor()) return "editor";
  return device.PlatformName().empty() ? "unknown" : device.PlatformName();
}

// Returns false if any part of the text cannot be read.
template <class T>
bool ParseStrictly(const std::string& text, std::optional<T>& value) {
  bool isValid = true;
  // Both the result and the fault callback count, so a partly read record is rejected instead of
  // being uploaded with gaps.
  return FromJson(text, value, [&](JsonFault, std::string_view) { isValid = false; }) && isValid;
}

}  // namespace

// Holds the latest text of each file until it is written. Thread-safe.
class Session::Writer {
 public:
  explicit Writer(std::shared_ptr<IFileStorage> storage) : _storage(std::move(storage)) {}

  // Returns true if the caller must arrange for WriteAll to be called.
  bool Add(std::string path, std::string text) {
    const std::scoped_lock lock(_pendingLock);
    // Only the first text of a batch asks for a job. If three files are added before the job runs,
    // the calls return true, false and false, and one WriteAll covers them all. A second text for
    // the same path replaces the first.
    const bool wasEmpty = _pending.empty();
    _pending[std::move(path)] = std::move(text);
    return wasEmpty;
  }

  // The batch is taken after the write lock is held. Taken earlier, an old text could wait for the
  // lock and then overwrite a newer one.
  void WriteAll() {
    const std::scoped_lock writing(_writeLock);  // keeps the versions of a file in order
    for (const auto& [path, text] : TakePending()) SaveFile(*_storage, path, text);
  }

 private:
  // Empties the map under a short lock, so Add does not have to wait for the disk. The next Add
  // then finds the map empty and asks for a new job.
  std::map<std::string, std::string> TakePending() {
    const std::scoped_lock lock(_pendingLock);
    return std::exchange(_pending, {});
  }

  const std::shared_ptr<IFileStorage> _storage;
  std::mutex _writeLock;
  std::mutex _pendingLock;
  std::map<std::string, std::string> _pending;
};

// Members are initialized in the order of their declaration, so _storage must stay ahead of
// _writer, and _id ahead of _device, which uses it as the timestamp.
Session::Session(const ServiceLocator& core, std::uint32_t maxSessionsToKeep)
    : _logger(core.Logger->GetWrapper("PERF_MONITOR_SENDER")),
      _storage(core.FileStorage),
      _worker(core.BackgroundWorker),
      _writer(std::make_shared<Writer>(_storage)),
      _id(core.UnixTimeProvider->GetUnixTimeSeconds()),
      _device{.Version = core.GameVersion,
              .Platform = PlatformNameOf(*core.DeviceInfo),
              .Device = core.DeviceInfo->Name(),
              .Model = core.DeviceInfo->Model(),
              .RamMemory = DeviceInfo::PhysicalMemoryMB(),
              .GPU = core.DeviceInfo->GraphicsDeviceName(),
              .DeviceID = core.DeviceInfo->DeviceId(),
              .OS = core.DeviceInfo->OperatingSystem(),
              .Timestamp = _id,
              .Environment = EnvironmentName(),
              .GameName = Application::ProductName()} {
  // The limit is raised to at least 1 because RemoveOldSessions subtracts 1 from it, which would
  // wrap around at 0.
  RemoveOldSessions(std::max(1u, maxSessionsToKeep));
  Write(std::string(DEVICE_FILE), SerializeDeviceData(_device));
}

// Folders whose names are not numbers are skipped. Without a storage the list is empty, and
// callers rely on this: they use _storage unchecked once they have an id from here.
std::vector<std::int64_t> Session::SavedSessions() const {
  const std::string root(STORAGE_DIR);
  std::vector<std::int64_t> ids;
  if (!_storage || !_storage->DirectoryExists(root)) return ids;
  for (const std::string& folder : _storage->GetAllDirectories(root, false).value_or(std::vector<std::string>())) {
    if (std::int64_t id = 0; ReadTextForm(std::filesystem::path(folder).filename().string(), id)) ids.push_back(id);
  }
  std::ranges::sort(ids, std::greater());
  return ids;
}

// Leaves room for the current session. With a limit of 3 and five saved sessions, indexes 2, 3 and
// 4 are removed, which keeps the two newest.
void Session::RemoveOldSessions(std::size_t maxSessions) {
  const std::vector<std::int64_t> ids = SavedSessions();
  if (ids.size() < maxSessions) return;
  int removed = 0;
  for (std::size_t index = maxSessions - 1; index < ids.size(); ++index) {
    if (_storage->RemoveDirectory(SessionFolder(ids[index]), true)) ++removed;
  }
  _logger->Info(Format("removed old performance stats data count: {0}", removed));
}

void Session::Write(const std::string& pathInSession, std::string text) {
  // If Add returns false, a job requested earlier will pick this text up too.
  if (!_storage || !_writer->Add(SessionFolder(_id) + "/" + pathInSession, std::move(text))) return;
  // The job shares ownership of the writer, so it can still finish if the Session is destroyed
  // first.
  const auto write = [writer = _writer](IDispatcher&, IThreadRun&) { writer->WriteAll(); };
  if (!_worker->TryExecuteOnBackgroundThread(write, "performance session")) Flush();  // the application is quitting
}

// If a job is writing, this waits for its batch through the write lock, then writes whatever is
// still pending on the calling thread.
void Session::Flush() {
  _writer->WriteAll();
}

// The record is serialized here, on the caller's thread, so the pool job handles only text. Saving
// the same recorder again replaces its file, such as session/mem_gc_used.json.
void Session::Save(const IRecorder& recorder) {
  Write(recorder.Group() + "/" + recorder.Name() + ".json", ToJson(recorder.GetData()));
}

// The device file is written again as a whole. An empty id is ignored, so a known user cannot be
// cleared this way.
void Session::SetUserId(const std::string& userId) {
  if (userId.empty() || userId == _device.UserId) return;
  _device.UserId = userId;
  Write(std::string(DEVICE_FILE), SerializeDeviceData(_device));
}

std::optional<SessionUpload> Session::TryGetDataToSend() {
  std::vector<std::int64_t> ids = SavedSessions();
  // The list is newest first, so the back is the oldest. With a current id of 300 and saved ids
  // 300, 200 and 100, it tries 100, then 200 if the device data of 100 is unreadable, and stops at
  // 300.
  for (; !ids.empty() && ids.back() != _id; ids.pop_back()) {
    const std::string folder = SessionFolder(ids.back());
    std::optional<MainData> main = ReadDevice(folder);
    if (!main) {
      _storage->RemoveDirectory(folder, true);  // or it would block the later sessions
      continue;
    }
    std::vector<RecorderData> extra;
    // Each subfolder is one recorder group; _device.json lies beside them and has been read
    // already.
    for (const std::string& group : _storage->GetAllDirectories(folder, false).value_or(std::vector<std::string>())) {
      CollectGroup(folder, std::filesystem::path(group).filename(), *main, extra);
    }
    return SessionUpload{ids.back(), SerializeDeviceData(*main), extra.empty() ? "" : ToJson(extra)};
  }
  return {};
}

std::optional<MainData> Session::ReadDevice(const std::string& folder) const {
  const std::string path = folder + "/" + std::string(DEVICE_FILE);
  std::exception_ptr error;
  const auto text = _storage->FileExists(path) ? LoadFile(*_storage, path, error) : std::nullopt;
  if (!text || text->empty()) {
    _logger->Warning("cannot read device data", {folder, error ? MessageOf(error) : ""});
    return {};
  }
  std::optional<MainData> main;
  if (!ParseStrictly(*text, main)) {
    _logger->Warning("cannot deserialize device data", {*text});
    return {};
  }
  // A file holding a JSON null parses without a fault but gives no object, so the caller treats it
  // like an unreadable one.
  if (!main) _logger->Warning("data to send is null");
  return main;
}

// Files of the group "session" go into the main part under their file name without the extension.
// Those of other groups go into `extra`: battle/load.json becomes a record with Name "load" and
// Type "battle". A file that cannot be read or parsed is logged and skipped, so it does not hold
// back the rest.
void Session::CollectGroup(const std::string& folder, const std::string& group, MainData& main,
                           std::vector<RecorderData>& extra) const {
  auto files = _storage->GetAllFilesInDirectory(folder + "/" + group, false, "*.json");
  if (!files) {
    _logger->Warning("cannot read files", {folder, group});
    return;
  }
  // Sorting gives the records of a group the same order on each attempt, whatever order the
  // storage lists them in.
  std::ranges::sort(*files);
  for (const std::string& file : *files) {
    std::exception_ptr error;
    const std::optional<std::string> text = LoadFile(*_storage, file, error);
    std::optional<RecorderData> record;
    if (!text) {
      _logger->Warning("cannot load data from file", {file});
    } else if (!ParseStrictly(*text, record)) {
      _logger->Warning("cannot deserialize data from file", {file, *text});
    } else if (record && group == SESSION_GROUP) {
      main.Session[std::filesystem::path(file).stem()] = *record;
    } else if (record) {
      record->Name = std::filesystem::path(file).stem();
      record->Type = group;
      extra.push_back(*record);
    }
  }
}

// The current session is refused because its folder is still being written.
bool Session::TryRemoveSessionData(std::int64_t sessionId) {
  return _storage && sessionId != _id && _storage->RemoveDirectory(SessionFolder(sessionId), true);
}

}  // namespace Halvik::PerformanceMonitoring
