#include "engine/platform/http_client.h"

#include <curl/curl.h>

#include <chrono>
#include <exception>
#include <fstream>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/files.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/text/uri.h"

namespace engine {

namespace {

// How long it may take to notice an abort or an idle timeout.
constexpr int pollMilliseconds = 50;
// While there is nothing to send or receive, the thread only waits for the next request.
constexpr int idlePollMilliseconds = 60000;
constexpr long maximumRedirections = 10;

const char* GetMethodName(HttpMethod method) {
  // In the order of HttpMethod.
  static constexpr const char* names[] = {"GET",  "POST",    "PUT",   "DELETE",
                                          "HEAD", "OPTIONS", "PATCH", "MERGE"};
  return names[static_cast<int>(method)];
}

// With these methods, servers expect a body, even if it is empty.
bool AlwaysHasBody(HttpMethod method) {
  return method == HttpMethod::Post || method == HttpMethod::Put || method == HttpMethod::Patch ||
         method == HttpMethod::Merge;
}

}  // namespace

std::string GetFullAddress(const HttpRequest& request) {
  std::string address = request.address;
  if (!request.resource.empty()) {
    // Remove slashes at the end, so that a single slash separates the address and the resource.
    address.resize(address.find_last_not_of('/') + 1);
    address += request.resource.starts_with('/') ? "" : "/";
    address += request.resource;
  }
  Uri uri(address);
  if ((uri.GetScheme() != "http" && uri.GetScheme() != "https") || uri.GetHost().empty()) {
    throw FormatError("Not an http or https address: " + address);
  }
  if (!request.query.empty()) {
    std::string query = uri.GetQuery();
    if (query.starts_with('?')) {
      // SetQuery expects the query without its question mark.
      query.erase(0, 1);
    }
    for (const auto& [name, value] : request.query) {
      query += query.empty() ? "" : "&";
      query += EscapeUrl(name) + "=" + EscapeUrl(value);
    }
    uri.SetQuery(query);
  }
  return uri.ToString();
}

bool HttpExchange::Abort() {
  if (done_) {
    return false;
  }
  const bool wasAborted = aborted_.exchange(true);
  return !wasAborted;
}

// One request. While it runs, only the client's thread may use it; before and after that, only the
// main thread.
class HttpTransfer {
 public:
  HttpTransfer(HttpRequest request, HttpClient::Callback onResult)
      : request_(std::move(request)),
        onResult_(std::move(onResult)),
        place_(GetService<PlatformQueue>().Reserve()) {}
  ~HttpTransfer() {
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  const std::shared_ptr<HttpExchange>& GetExchange() const { return exchange_; }
  PlatformQueue::Place GetPlace() const { return place_; }

  // Sets everything up, but sends nothing yet. Throws an exception if the request can't be sent.
  CURL* Prepare() {
    easy_ = curl_easy_init();
    if (easy_ == nullptr) {
      throw InvalidOperationError("The HTTP request could not be set up.");
    }
    const std::string address = GetFullAddress(request_);
    Set(CURLOPT_URL, address.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, address.starts_with("https:") ? "https" : "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, maximumRedirections);
    Set(CURLOPT_SSL_VERIFYPEER, 1L);
    Set(CURLOPT_SSL_VERIFYHOST, 2L);
    // Without this, libcurl may use signals for timeouts, which isn't safe with several threads.
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request_.timeoutMilliseconds));
    Set(CURLOPT_ERRORBUFFER, errorText_);
    SetMethod();
    SetHeaders();

    if (request_.downloadPath.empty()) {
      // The empty text asks for any compression that libcurl supports. Files to download, such as
      // videos, are usually compressed already.
      Set(CURLOPT_ACCEPT_ENCODING, "");
    } else {
      OpenDownloadFile();
    }
    SetCallbacks();
    lastChange_ = std::chrono::steady_clock::now();
    return easy_;
  }

  // Stores the result of a transfer that libcurl has ended with this code.
  void End(CURLcode code) {
    HttpResult& result = exchange_->result_;
    if (code == CURLE_OK && !headerComplete_) {
      // The connection was closed before all headers had arrived. libcurl treats this as a complete
      // response without a body.
      ownError_ = "The response was cut off.";
      code = CURLE_PARTIAL_FILE;
    }
    if (file_.is_open()) {
      file_.close();
      if (code == CURLE_OK && !TryRun([this] { FinishFile(); })) {
        code = CURLE_WRITE_ERROR;
      }
    }
    if (code == CURLE_OK) {
      long statusCode = 0;
      curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &statusCode);
      const char* contentType = nullptr;
      curl_easy_getinfo(easy_, CURLINFO_CONTENT_TYPE, &contentType);
      result.state = HttpState::Completed;
      result.statusCode = static_cast<int>(statusCode);
      result.contentType = contentType != nullptr ? contentType : "";
    } else if (idle_ || code == CURLE_OPERATION_TIMEDOUT) {
      Fail("The server did not answer in time.");
      result.state = HttpState::TimedOut;
    } else if (!ownError_.empty()) {
      Fail(ownError_);
    } else {
      const bool hasDetails = *errorText_ != '\0';
      Fail(hasDetails ? errorText_ : curl_easy_strerror(code));
    }
  }

  void Fail(std::string text) {
    exchange_->result_ = HttpResult();
    exchange_->result_.errorText = std::move(text);
  }

  // Runs on the main thread.
  void Deliver() {
    if (exchange_->aborted_) {
      exchange_->result_ = HttpResult();
      exchange_->result_.state = HttpState::Aborted;
    }
    exchange_->done_ = true;
    if (onResult_) {
      onResult_(exchange_->result_);
    }
  }

 private:
  template <typename Value>
  void Set(CURLoption option, Value value) {
    const CURLcode code = curl_easy_setopt(easy_, option, value);
    if (code != CURLE_OK) {
      throw NotSupportedError(curl_easy_strerror(code));
    }
  }

  void SetMethod() {
    const HttpMethod method = request_.method;
    if (method == HttpMethod::Head) {
      // This makes libcurl send HEAD. Don't pass it a body, because it would then send a POST.
      Set(CURLOPT_NOBODY, 1L);
      return;
    }
    const bool hasBody = !request_.body.empty() || AlwaysHasBody(method);
    if (hasBody) {
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body.size()));
      Set(CURLOPT_POSTFIELDS, request_.body.data());
    }
    // Set the method's name only if libcurl would otherwise use another method. With an explicit
    // name, libcurl couldn't turn a POST into a GET after a redirection.
    const HttpMethod defaultMethod = hasBody ? HttpMethod::Post : HttpMethod::Get;
    if (method != defaultMethod) {
      Set(CURLOPT_CUSTOMREQUEST, GetMethodName(method));
    }
  }

  void SetHeaders() {
    for (const auto& [name, value] : request_.headers) {
      AddHeader(name, value);
    }
    if (!request_.contentType.empty()) {
      AddHeader("Content-Type", request_.contentType);
    } else {
      // An empty header tells libcurl not to send a Content-Type. Otherwise, it would guess one.
      AddHeaderLine("Content-Type:");
    }
    // Send the body at once. By default, libcurl first asks the server for permission, and waiting
    // for the answer costs more time than it saves.
    AddHeaderLine("Expect:");
    Set(CURLOPT_HTTPHEADER, headers_);
  }

  void SetCallbacks() {
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &HttpTransfer::OnBody);
    // Don't pass the headers of a proxy to OnHeader.
    Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_HEADERFUNCTION, &HttpTransfer::OnHeader);
    // libcurl calls OnProgress only if this is 0.
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFODATA, this);
    Set(CURLOPT_XFERINFOFUNCTION, &HttpTransfer::OnProgress);
  }

  void AddHeader(const std::string& name, const std::string& value) {
    // A line break would start another header, and the character 0 would cut the header off.
    static constexpr std::string_view forbiddenInValue("\r\n\0", 3);
    static constexpr std::string_view forbiddenInName("\r\n\0:; ", 6);
    if (name.empty() || name.find_first_of(forbiddenInName) != std::string::npos ||
        value.find_first_of(forbiddenInValue) != std::string::npos) {
      throw FormatError("Not a valid header: " + name);
    }
    // libcurl expects a semicolon after the name of a header without a value.
    AddHeaderLine(value.empty() ? name + ";" : name + ": " + value);
  }

  void AddHeaderLine(const std::string& line) {
    curl_slist* longer = curl_slist_append(headers_, line.c_str());
    if (longer == nullptr) {
      throw std::bad_alloc();
    }
    headers_ = longer;
  }

  void OpenDownloadFile() {
    if (request_.downloadPath.has_parent_path()) {
      CreateFolder(request_.downloadPath.parent_path());
    }
    file_.open(request_.downloadPath, std::ios::binary | std::ios::trunc);
    CheckFile();
  }

  void CheckFile() const {
    if (!file_) {
      throw FileError(request_.downloadPath.string() + ": The download cannot be written.");
    }
  }

  void FinishFile() const {
    // Closing the file writes its last bytes, which may have failed.
    CheckFile();
    SyncFile(request_.downloadPath);
  }

  // Returns false if the work throws an exception, and stores the error message. Exceptions must
  // not pass through libcurl.
  template <typename Work>
  bool TryRun(Work&& work) {
    try {
      work();
      return true;
    } catch (const std::exception& error) {
      ownError_ = error.what();
      return false;
    }
  }

  // libcurl passes received data to OnBody and OnHeader. It ends the transfer if they don't return
  // the length of the data. The parameter without a name is always 1.
  static std::size_t OnBody(char* data, std::size_t, std::size_t length, HttpTransfer* transfer) {
    const bool succeeded = transfer->TryRun([&] { transfer->AddToBody({data, length}); });
    return succeeded ? length : 0;
  }

  static std::size_t OnHeader(char* data, std::size_t, std::size_t length, HttpTransfer* transfer) {
    const bool succeeded = transfer->TryRun([&] { transfer->ReadHeader({data, length}); });
    return succeeded ? length : 0;
  }

  void AddToBody(std::string_view data) {
    bodyLength_ += data.size();
    if (request_.maximumBytes != 0 && bodyLength_ > request_.maximumBytes) {
      throw OverflowError("The response is too long.");
    }
    if (file_.is_open()) {
      file_.write(data.data(), static_cast<std::streamsize>(data.size()));
      CheckFile();
    } else {
      std::vector<std::uint8_t>& body = exchange_->result_.body;
      body.insert(body.end(), data.begin(), data.end());
    }
  }

  void ReadHeader(std::string_view line) {
    HttpFields& headers = exchange_->result_.headers;
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
      // A response begins. Forget the headers of an earlier one, such as a redirection.
      headers.clear();
      headerComplete_ = false;
    } else if (Trim(line).empty()) {
      headerComplete_ = true;
    } else if (colon != std::string_view::npos) {
      headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
    }
  }

  // libcurl calls this all the time, even if nothing has arrived. Any result except 0 ends the
  // transfer.
  static int OnProgress(HttpTransfer* transfer, curl_off_t expected, curl_off_t received,
                        curl_off_t, curl_off_t sent) {
    HttpExchange& exchange = *transfer->exchange_;
    exchange.expectedBytes_ = static_cast<std::uint64_t>(expected);
    exchange.receivedBytes_ = static_cast<std::uint64_t>(received);

    const auto now = std::chrono::steady_clock::now();
    const curl_off_t movedBytes = received + sent;
    if (movedBytes != transfer->movedBytes_) {
      transfer->movedBytes_ = movedBytes;
      transfer->lastChange_ = now;
    }
    const std::chrono::milliseconds limit(transfer->request_.idleTimeoutMilliseconds);
    const bool hasLimit = limit.count() != 0;
    transfer->idle_ = hasLimit && now - transfer->lastChange_ > limit;
    const bool mustEnd = transfer->idle_ || exchange.aborted_;
    return mustEnd ? 1 : 0;
  }

  HttpRequest request_;
  HttpClient::Callback onResult_;
  const PlatformQueue::Place place_;
  std::shared_ptr<HttpExchange> exchange_ = std::make_shared<HttpExchange>();

  CURL* easy_ = nullptr;
  curl_slist* headers_ = nullptr;
  // Written by libcurl if the transfer fails.
  char errorText_[CURL_ERROR_SIZE] = {};
  // Why this class has ended the transfer or rejected the response.
  std::string ownError_;
  std::ofstream file_;
  bool headerComplete_ = false;
  std::uint64_t bodyLength_ = 0;
  // How many bytes were sent and received, and when that number last changed.
  curl_off_t movedBytes_ = 0;
  std::chrono::steady_clock::time_point lastChange_;
  // Whether nothing has moved for longer than the request's idle timeout.
  bool idle_ = false;
};

// Runs all transfers on one thread.
class HttpClient::Worker {
 public:
  explicit Worker(PlatformQueue& platformQueue) : platformQueue_(platformQueue) {
    // Static, because libcurl only needs to be initialised once in a process.
    static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (initialised == CURLE_OK) {
      multi_ = curl_multi_init();
    }
    if (multi_ == nullptr) {
      throw InvalidOperationError("The HTTP library cannot be used.");
    }
    thread_ = std::thread([this] { Work(); });
  }

  ~Worker() {
    ending_ = true;
    curl_multi_wakeup(multi_);
    thread_.join();
    for (const auto& [easy, transfer] : running_) {
      curl_multi_remove_handle(multi_, easy);
      added_.push_back(transfer);
    }
    // These transfers deliver no result. Fill their places in the queue nevertheless, because
    // PlatformQueue::WaitForReserved waits until no reserved place is left.
    for (const std::shared_ptr<HttpTransfer>& transfer : added_) {
      platformQueue_.PostAt(transfer->GetPlace(), [] {});
    }
    running_.clear();
    curl_multi_cleanup(multi_);
  }

  void Add(std::shared_ptr<HttpTransfer> transfer) {
    {
      const std::lock_guard lock(mutex_);
      added_.push_back(std::move(transfer));
    }
    curl_multi_wakeup(multi_);
  }

 private:
  void Work() {
    while (!ending_) {
      StartAdded();
      int runningCount = 0;
      curl_multi_perform(multi_, &runningCount);
      EndFinished();
      // This returns at once if curl_multi_wakeup was called since the last poll.
      const int waitMilliseconds = running_.empty() ? idlePollMilliseconds : pollMilliseconds;
      curl_multi_poll(multi_, nullptr, 0, waitMilliseconds, nullptr);
    }
  }

  void StartAdded() {
    std::vector<std::shared_ptr<HttpTransfer>> added;
    {
      const std::lock_guard lock(mutex_);
      added.swap(added_);
    }
    for (std::shared_ptr<HttpTransfer>& transfer : added) {
      try {
        CURL* easy = transfer->Prepare();
        curl_multi_add_handle(multi_, easy);
        running_.emplace(easy, std::move(transfer));
      } catch (const std::exception& error) {
        transfer->Fail(error.what());
        Deliver(std::move(transfer));
      }
    }
  }

  void EndFinished() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      CURL* const easy = message->easy_handle;
      const CURLcode code = message->data.result;
      curl_multi_remove_handle(multi_, easy);
      std::shared_ptr<HttpTransfer> transfer = std::move(running_.extract(easy).mapped());
      transfer->End(code);
      Deliver(std::move(transfer));
    }
  }

  void Deliver(std::shared_ptr<HttpTransfer> transfer) {
    const PlatformQueue::Place place = transfer->GetPlace();
    platformQueue_.PostAt(place, [transfer = std::move(transfer)] { transfer->Deliver(); });
  }

  PlatformQueue& platformQueue_;
  CURLM* multi_ = nullptr;
  std::atomic<bool> ending_ = false;
  // Transfers that the thread hasn't started yet. The mutex protects only this list.
  std::mutex mutex_;
  std::vector<std::shared_ptr<HttpTransfer>> added_;
  std::unordered_map<CURL*, std::shared_ptr<HttpTransfer>> running_;
  std::thread thread_;
};

// The worker's thread uses the PlatformQueue until it ends. Get the queue here, so that it is
// created before the HttpClient, and destroyed after it.
HttpClient::HttpClient() : worker_(std::make_unique<Worker>(GetService<PlatformQueue>())) {
}

HttpClient::~HttpClient() = default;

std::shared_ptr<HttpExchange> HttpClient::Send(HttpRequest request, Callback onResult) {
  auto transfer = std::make_shared<HttpTransfer>(std::move(request), std::move(onResult));
  std::shared_ptr<HttpExchange> exchange = transfer->GetExchange();
  worker_->Add(std::move(transfer));
  return exchange;
}

}  // namespace engine
