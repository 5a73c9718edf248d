/*
 * Runs HTTP requests through curl, with retries, cancellation and an optional download to a file.
 * Send keeps a numbered promise on the main thread and hands the transfer to one background
 * thread, whose response comes back through the dispatcher to settle that promise. While frames
 * are stepped, attempts are posted as background work instead of going to that thread. SendAndWait
 * makes its attempts on the calling thread and uses no promise. Each attempt starts with Begin and
 * finishes with End, which decides whether another one follows.
 */
#include "framework/net/HttpClient.h"

#include <atomic>
#include <cstdio>
#include <list>
#include <map>
#include <mutex>
#include <thread>

#include <curl/curl.h>

#include "engine/app/DeviceFacts.h"
#include "engine/base/Enum.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/NetworkAddress.h"

namespace Halvik {

using Clock = std::chrono::steady_clock;

namespace {

struct Closer {
  void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
  void operator()(curl_mime* mime) const { curl_mime_free(mime); }
  void operator()(std::FILE* file) const { std::fclose(file); }
};

// A proxy cannot reach a server of this machine.
bool NeedsNoProxy(const std::string& url) {
  try {
    return NetworkAddress::Parse(url).IsThisMachine();
  } catch (const std::invalid_argument&) {
    return false;  // curl reports it
  }
}

void StartCurl() {
  static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (started != CURLE_OK) throw std::runtime_error(curl_easy_strerror(started));
}

std::string Escaped(CURL* easy, const std::string& text) {
  char* escaped = curl_easy_escape(easy, text.data(), static_cast<int>(text.size()));
  std::string copy = escaped == nullptr ? "" : escaped;
  curl_free(escaped);
  return copy;
}

}  // namespace

// End retries only ConnectionError and ProtocolError; the other results are final.
ENUM(HttpResult, Success, ConnectionError, ProtocolError, DataProcessingError, StorageError, Cancelled);

// One request with all its attempts.
struct HttpTransfer {
  explicit HttpTransfer(HttpRequest request) : _request(std::move(request)), _retriesLeft(_request.Retries) {
    if (_request.HasSecrets && !IsSafeForSecrets(_request.Url)) {
      _refusal = "passwords and tokens may not be sent unencrypted";
    }
    StartCurl();
  }
  ~HttpTransfer() { DropFile(); }

  std::atomic<bool> IsCancelled{false};
  Clock::time_point NotBefore{};

  // Prepares an attempt. Returns null if the URL is not safe or the output file cannot be created.
  CURL* Begin() {
    // A retry reuses this object. A leftover error would hide the new one in SetResult, and old
    // bytes would count towards MaxResponseSize.
    _response = {};
    _received = 0;
    _isUnsaved = false;
    if (!_refusal.empty()) {
      _response = {.Result = HttpResult::DataProcessingError, .Error = _refusal};
      return nullptr;
    }
    _easy.reset(curl_easy_init());
    if (!_request.SaveAs.empty()) {
      // The download goes to a file beside the target and gets its real name only after a complete
      // success, so a broken download does not replace an existing file. For example, map.bin is
      // first written as map.bin.part.
      _partial = _request.SaveAs;
      _partial += ".part";
      std::error_code ignored;
      std::filesystem::create_directories(_request.SaveAs.parent_path(), ignored);
      _file.reset(std::fopen(_partial.c_str(), "wb"));
      if (!_file) {
        _isUnsaved = true;
        _response.Error = "cannot write " + _partial.string();
        return nullptr;
      }
    }
    SetUp();
    return _easy.get();
  }

  // Finishes an attempt. Returns false if it will be retried.
  bool End(CURLcode code) {
    // The order matters: SetResult reads the status from the handle before it is destroyed, and
    // KeepFile needs the result to know whether the file may stay.
    SetResult(code);
    _easy.reset();
    KeepFile();
    bool isRetryable = _response.Result == HttpResult::ConnectionError || _response.Result == HttpResult::ProtocolError;
    if (IsCancelled) _response = {.Result = HttpResult::Cancelled, .Error = "cancelled"};
    if (IsCancelled || !isRetryable || _retriesLeft <= 0) return true;
    // With Retries at 2, two failed attempts bring this to 0, and the third ends the request
    // whatever its result.
    --_retriesLeft;
    NotBefore = DeviceClock::Steady() + _request.RetryDelay;
    if (_request.OnRetry) _request.OnRetry(_response.Error);
    return false;
  }

  // Makes one attempt on the calling thread. Returns false if another one should follow.
  bool Perform() {
    CURL* easy = Begin();
    // The code passed here does not decide the result. After a refusal there is no handle, so
    // SetResult keeps the response, and a file that cannot be created has set _isUnsaved, which is
    // tested first.
    if (easy == nullptr) return End(CURLE_WRITE_ERROR);
    const bool isOffline = BackgroundWork::IsStepped() && DeviceFacts::Network() == NetworkKind::None;
    return End(isOffline ? CURLE_COULDNT_CONNECT : curl_easy_perform(easy));
  }
  std::chrono::milliseconds RetryDelay() const { return _request.RetryDelay; }

  HttpResponse& Response() { return _response; }
  CURL* Easy() const { return _easy.get(); }

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    curl_easy_setopt(_easy.get(), option, value);
  }

  void SetUp() {
    Set(CURLOPT_URL, _request.Url.c_str());
    if (NeedsNoProxy(_request.Url)) Set(CURLOPT_PROXY, "");
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    // A form may hold a password or a token, which must not reach another server.
    Set(CURLOPT_FOLLOWLOCATION, IsPost() ? 0L : 1L);
    Set(CURLOPT_REDIR_PROTOCOLS_STR, _request.Url.starts_with("http:") ? "http,https" : "https");
    Set(CURLOPT_MAXREDIRS, 5L);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_ACCEPT_ENCODING, "");  // all encodings that curl supports
    if (!BackgroundWork::IsStepped()) SetTimeout();
    if (!_request.UserName.empty()) {
      Set(CURLOPT_USERNAME, _request.UserName.c_str());
      Set(CURLOPT_PASSWORD, _request.Password.c_str());
    }
    if (!_request.TrustedCertificates.empty()) Set(CURLOPT_CAINFO, _request.TrustedCertificates.c_str());
    _errorText[0] = 0;
    Set(CURLOPT_ERRORBUFFER, _errorText);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &HttpTransfer::Write);
    Set(CURLOPT_XFERINFODATA, this);
    Set(CURLOPT_XFERINFOFUNCTION, &HttpTransfer::Watch);
    // Watch is called only while progress reporting is on, and cancelling a running transfer
    // depends on it.
    Set(CURLOPT_NOPROGRESS, 0L);

    _headers.reset();
    for (const auto& [name, value] : _request.Headers) {
      // In curl, "name:" removes a header and "name;" sends an empty one.
      std::string line = name + (value.empty() ? ";" : ": " + value);
      _headers.reset(curl_slist_append(_headers.release(), line.c_str()));
    }
    Set(CURLOPT_HTTPHEADER, _headers.get());
    SetBody();
  }

  void SetTimeout() {
    const auto milliseconds = static_cast<long>(_request.Timeout.count());
    if (!_request.MayTakeLong) {
      Set(CURLOPT_TIMEOUT_MS, milliseconds);
      return;
    }
    // A long transfer has no total limit. It fails if connecting takes too long or if less than
    // one byte a second arrives for the whole period. A timeout of 30000 ms gives a period of 30
    // seconds; 500 ms gives 1, because 0 would switch the check off.
    Set(CURLOPT_CONNECTTIMEOUT_MS, milliseconds);
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
    Set(CURLOPT_LOW_SPEED_TIME, std::max(milliseconds / 1000, 1L));
  }

  bool IsPost() const {
    return _request.IsPost || !_request.Form.empty() || !_request.Parts.empty() || !_request.Body.empty();
  }

  void SetBody() {
    if (!_request.Parts.empty()) {
      _mime.reset(curl_mime_init(_easy.get()));
      for (const HttpPart& part : _request.Parts) {
        curl_mimepart* field = curl_mime_addpart(_mime.get());
        if (!part.Name.empty()) curl_mime_name(field, part.Name.c_str());
        if (!part.FileName.empty()) curl_mime_filename(field, part.FileName.c_str());
        if (!part.ContentType.empty()) curl_mime_type(field, part.ContentType.c_str());
        curl_mime_data(field, part.Content.data(), part.Content.size());
      }
      void(Set(CURLOPT_MIMEPOST, _mime.get()));
      return;
    }
    if (!IsPost()) return;
    // Body comes first and the form fields follow, so the Body x=1 and a field a with the value "1
    // 2" become x=1&a=1%202. curl keeps only a pointer to this text, so it is a member and must
    // not change until the transfer ends.
    _body = _request.Body;
    for (const auto& [name, value] : _request.Form) {
      if (!_body.empty()) _body += '&';
      _body += Escaped(_easy.get(), name) + "=" + Escaped(_easy.get(), value);
    }
    Set(CURLOPT_POST, 1L);
    Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_body.size()));
    Set(CURLOPT_POSTFIELDS, _body.c_str());
  }

  static std::size_t Write(const char* data, std::size_t, std::size_t size, void* self) {
    return static_cast<HttpTransfer*>(self)->Take({data, size});
  }
  std::size_t Take(std::string_view data) {
    // This counts bytes after decompression, so a small compressed response can still exceed the
    // limit. Returning 0 makes curl stop with CURLE_WRITE_ERROR, which becomes a
    // DataProcessingError with the text set here.
    _received += std::ssize(data);
    if (_received > _request.MaxResponseSize) {
      _response.Error = "the response has more than " + std::to_string(_request.MaxResponseSize) + " bytes";
      return 0;  // ends the transfer
    }
    long status = 0;
    curl_easy_getinfo(_easy.get(), CURLINFO_RESPONSE_CODE, &status);
    // Do not write an error page to the file.
    if (_file && status < 400) {
      const std::size_t written = std::fwrite(data.data(), 1, data.size(), _file.get());
      _isUnsaved = written != data.size();
      return written;
    }
    _response.Body += data;
    return data.size();
  }
  static int Watch(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<HttpTransfer*>(self)->IsCancelled ? 1 : 0;
  }

  void SetResult(CURLcode code) {
    if (!_easy) return;
    long status = 0;
    curl_easy_getinfo(_easy.get(), CURLINFO_RESPONSE_CODE, &status);
    _response.StatusCode = static_cast<std::int32_t>(status);
    // The disk failure is tested first, because curl reports a short write to the file with the
    // same code as a response that is too large.
    if (_isUnsaved) {
      _response.Result = HttpResult::StorageError;
    } else if (code == CURLE_WRITE_ERROR || code == CURLE_BAD_CONTENT_ENCODING) {
      _response.Result = HttpResult::DataProcessingError;
    } else if (code != CURLE_OK) {
      _response.Result = HttpResult::ConnectionError;
    } else {
      // curl counts any complete response as a success, so error statuses and redirects that were
      // not followed are sorted out here.
      _response.Result = status >= 300 ? HttpResult::ProtocolError : HttpResult::Success;
    }
    if (!_response.Error.empty()) return;  // already known
    if (code != CURLE_OK) {
      _response.Error = _errorText[0] != 0 ? _errorText : curl_easy_strerror(code);
    } else if (status >= 300) {
      _response.Error = "HTTP status " + std::to_string(status);
    }
  }

  void KeepFile() {
    if (!_file) return;
    // Closing writes the last buffered bytes and can fail on a full disk, so its result is checked
    // here instead of being lost in the deleter.
    bool isWhole = std::fclose(_file.release()) == 0;
    if (_response.IsSuccess() && !IsCancelled) {
      std::error_code error;
      if (isWhole) std::filesystem::rename(_partial, _request.SaveAs, error);
      if (isWhole && !error) return;
      _response.Result = HttpResult::StorageError;
      _response.Error = "cannot write " + _request.SaveAs.string();
    }
    DropFile();
  }
  void DropFile() {
    std::error_code ignored;
    _file.reset();
    if (!_partial.empty()) std::filesystem::remove(_partial, ignored);
  }

  const HttpRequest _request;
  std::string _refusal;  // why the request is never sent
  std::int32_t _retriesLeft;
  HttpResponse _response;
  std::int64_t _received = 0;
  bool _isUnsaved = false;  // the file cannot be created or does not fit on the disk
  std::unique_ptr<CURL, Closer> _easy;
  std::unique_ptr<curl_slist, Closer> _headers;
  std::unique_ptr<curl_mime, Closer> _mime;
  std::string _body;
  std::filesystem::path _partial;
  std::unique_ptr<std::FILE, Closer> _file;
  char _errorText[CURL_ERROR_SIZE] = {};
};

void HttpCall::Cancel() const {
  // This only raises a flag; the promise settles later, when the transfer has noticed it.
  if (auto transfer = _transfer.lock()) transfer->IsCancelled = true;
}

// Runs requests concurrently on one thread.
class HttpClient::Transfers {
 public:
  using Done = std::function<void(HttpResponse)>;

  Transfers() : _multi((StartCurl(), curl_multi_init())), _thread([this](std::stop_token stop) { Run(stop); }) {}
  ~Transfers() {
    _thread.request_stop();
    // The thread may be asleep in curl_multi_poll for up to 60 seconds. It must be joined before
    // the cleanup, because Run uses the multi handle until it returns.
    curl_multi_wakeup(_multi);
    _thread.join();
    curl_multi_cleanup(_multi);
  }

  void Add(std::shared_ptr<HttpTransfer> transfer, Done done) {
    if (BackgroundWork::IsStepped()) {
      PostAttempt(std::move(transfer), std::move(done), {});
      return;
    }
    {
      // Callers touch only _new. The other two lists belong to Run, which takes over the new items
      // once a round and so needs no lock for them.
      std::scoped_lock guard(_lock);
      _new.push_back({std::move(transfer), std::move(done)});
    }
    curl_multi_wakeup(_multi);
  }

 private:
  struct Item {
    std::shared_ptr<HttpTransfer> Transfer;
    Done OnDone;
  };
  using Items = std::list<Item>;

  // While frames are stepped, each attempt is made as a whole between two frames.
  void PostAttempt(std::shared_ptr<HttpTransfer> transfer, Done done, std::chrono::milliseconds delay) {
    const auto attempt = [this, alive = std::weak_ptr(_alive), transfer, done] {
      // The posted work may outlive this object. _alive expires with it, and the attempt then ends
      // before it touches a member.
      if (alive.expired()) return;
      if (transfer->Perform()) {
        done(std::move(transfer->Response()));
      } else {
        PostAttempt(transfer, done, transfer->RetryDelay());
      }
    };
    BackgroundWork::Post(attempt, delay + DeviceFacts::Simulated.value_or(SimulatedNetwork{}).HttpLatency);
  }

  void Run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      {
        std::scoped_lock guard(_lock);
        _waiting.splice(_waiting.end(), _new);
      }
      StartDue();
      int running = 0;
      curl_multi_perform(_multi, &running);
      TakeFinished();
      // The short timeout picks up cancellations and due retries.
      curl_multi_poll(_multi, nullptr, 0, _waiting.empty() && _running.empty() ? 60'000 : 50, nullptr);
    }
    _waiting.splice(_waiting.end(), _new);
    _waiting.splice(_waiting.end(), _running);
    // Requests left over at shutdown still get a response. The flag makes End return true, so none
    // of them is retried.
    for (Item& item : _waiting) {
      // A running handle must leave the multi handle before End destroys it; items that were not
      // started have none.
      if (item.Transfer->Easy() != nullptr) curl_multi_remove_handle(_multi, item.Transfer->Easy());
      item.Transfer->IsCancelled = true;
      item.Transfer->End(CURLE_ABORTED_BY_CALLBACK);
      item.OnDone(std::move(item.Transfer->Response()));
    }
  }

  void StartDue() {
    for (auto item = _waiting.begin(); item != _waiting.end();) {
      auto next = std::next(item);
      HttpTransfer& transfer = *item->Transfer;
      if (transfer.IsCancelled) {
        Finish(_waiting, item, CURLE_ABORTED_BY_CALLBACK);
      } else if (transfer.NotBefore <= DeviceClock::Steady()) {
        if (CURL* easy = transfer.Begin()) {
          curl_multi_add_handle(_multi, easy);
          _running.splice(_running.end(), _waiting, item);
        } else {
          Finish(_waiting, item, CURLE_WRITE_ERROR);
        }
      }
      item = next;
    }
  }

  void TakeFinished() {
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(_multi, &left)) {
      // Both values are copied first, because the message is no longer valid once its handle is
      // removed. The handle then identifies the item, since each running transfer has its own.
      CURL* easy = message->easy_handle;
      CURLcode code = message->data.result;
      curl_multi_remove_handle(_multi, easy);
      Finish(_running, std::ranges::find(_running, easy, [](Item& item) { return item.Transfer->Easy(); }), code);
    }
  }

  void Finish(Items& items, Items::iterator item, CURLcode code) {
    if (!item->Transfer->End(code)) {
      _waiting.splice(_waiting.end(), items, item);
      return;
    }
    item->OnDone(std::move(item->Transfer->Response()));
    items.erase(item);
  }

  const std::shared_ptr<bool> _alive = std::make_shared<bool>();
  CURLM* _multi;
  std::mutex _lock;
  Items _new;
  Items _waiting;  // not yet due to start
  Items _running;
  std::jthread _thread;
};

// Main thread only, because promises are not thread-safe.
struct HttpClient::Waiting {
  std::map<std::uint64_t, Promise<HttpResponse>> Promises;
  std::uint64_t Last = 0;

  void Settle(std::uint64_t number, HttpResponse response) {
    // The promise leaves the map before it is resolved, so its handlers find the map without it,
    // and a second response for the same number does nothing.
    if (auto found = Promises.extract(number)) found.mapped().Resolve(std::move(response));
  }
};

HttpClient::HttpClient(std::shared_ptr<IDispatcher> dispatcher)
    : _dispatcher(std::move(dispatcher)),
      _waiting(std::make_shared<Waiting>()),
      _transfers(std::make_unique<Transfers>()) {}

HttpClient::~HttpClient() {
  // Once the thread is joined, it can post no more responses. Those still queued in the dispatcher
  // come too late: the promises are cancelled below, and the weak pointer to _waiting expires with
  // the client.
  _transfers.reset();
  while (!_waiting->Promises.empty()) {
    _waiting->Settle(_waiting->Promises.begin()->first, {.Result = HttpResult::Cancelled, .Error = "cancelled"});
  }
}

HttpClient& HttpClient::Shared() {
  ServiceLocator& core = *Services::Core();
  if (!core.HasService<HttpClient>()) core.AddService(std::make_shared<HttpClient>(core.Dispatcher));
  return *core.GetService<HttpClient>();
}

HttpCall HttpClient::Send(HttpRequest request) {
  HttpCall call;
  auto transfer = std::make_shared<HttpTransfer>(std::move(request));
  call._transfer = transfer;
  std::uint64_t number = ++_waiting->Last;
  _waiting->Promises.emplace(number, call.Response);
  _transfers->Add(std::move(transfer),
                  [dispatcher = _dispatcher, waiting = std::weak_ptr(_waiting), number](HttpResponse response) {
                    // This may run on the transfer thread, so it leaves the promise to the main
                    // thread. The shared pointer lets the closure be copied without copying the
                    // response body.
                    auto shared = std::make_shared<HttpResponse>(std::move(response));
                    dispatcher->TryExecuteOnMainThreadAsync([waiting, number, shared] {
                      if (auto promises = waiting.lock()) promises->Settle(number, std::move(*shared));
                    });
                  });
  return call;
}

std::size_t HttpClient::PendingCount() const {
  return _waiting->Promises.size();
}

HttpResponse HttpClient::SendAndWait(const HttpRequest& request) {
  HttpTransfer transfer(request);
  while (true) {
    if (transfer.Perform()) return transfer.Response();
    std::mutex lock;
    std::unique_lock guard(lock);
    // The mutex is local and the condition is never true, so this is simply a pause of RetryDelay
    // between two attempts. The transfer is local too, so no HttpCall can cancel it.
    BackgroundCondition().Wait(guard, [] { return false; }, transfer.RetryDelay());
  }
}

}  // namespace Halvik
