#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

enum class HttpMethod { Get, Post, Put, Delete, Head, Options, Patch, Merge };

using HttpFields = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  // An absolute http or https address.
  std::string address;
  // If not empty, this is appended to the address, with a single slash between them.
  std::string resource;
  HttpMethod method = HttpMethod::Get;
  // Appended to the address, with special characters escaped.
  HttpFields query;
  HttpFields headers;

  // Ignored for HttpMethod::Head, because HEAD requests have no body.
  std::string body;
  std::string contentType;

  // For the whole exchange. 0 means no limit.
  int timeoutMilliseconds = 10 * 60 * 1000;
  // The longest time without a single byte being sent or received. 0 means no limit.
  int idleTimeoutMilliseconds = 60000;

  // If set, the response's body is written to this file, whatever the status code. Missing folders
  // are created. A download that fails leaves an incomplete file.
  std::filesystem::path downloadPath;
  // The maximum size of the response's body. If the body is larger, the request fails. 0 means no
  // limit.
  std::uint64_t maximumBytes = 256 << 20;
};

// Returns the request's address, including the resource and the query. Throws a FormatError if it
// isn't an http or https address.
std::string GetFullAddress(const HttpRequest& request);

// Completed means that a whole response has arrived, whatever its status code. If the body was
// written to a file, the file is already safe on the disk.
enum class HttpState { Completed, Error, TimedOut, Aborted };

struct HttpResult {
  HttpState state = HttpState::Error;
  // Why no response arrived.
  std::string errorText;

  int statusCode = 0;
  // In the order of arrival. After a redirection, only the last response's headers are kept.
  HttpFields headers;
  std::string contentType;
  // Empty if the body was written to a file.
  std::vector<std::uint8_t> body;

  // Whether the server has sent what was requested, and not an error page.
  bool IsSuccessful() const {
    return state == HttpState::Completed && statusCode >= 200 && statusCode < 300;
  }
};

// A request and its response. The exchange continues even if nobody keeps this object. Only the
// byte counts may be read from other threads; everything else belongs to the main thread.
class HttpExchange {
 public:
  // How many bytes of the response's body have arrived, and how many bytes it has in total. The
  // total is 0 while it is unknown.
  std::uint64_t GetReceivedBytes() const { return receivedBytes_; }
  std::uint64_t GetExpectedBytes() const { return expectedBytes_; }

  // Makes the exchange end with HttpState::Aborted. The result still arrives, in a later frame.
  // Returns false if the exchange has already ended or been aborted.
  bool Abort();

  // Null until the result has arrived.
  const HttpResult* GetResult() const { return done_ ? &result_ : nullptr; }

 private:
  friend class HttpTransfer;

  std::atomic<std::uint64_t> receivedBytes_ = 0;
  std::atomic<std::uint64_t> expectedBytes_ = 0;
  std::atomic<bool> aborted_ = false;
  bool done_ = false;
  HttpResult result_;
};

// Sends HTTP requests on a separate thread. Get it with GetService<HttpClient>(). Certificates are
// always checked, and a request to an https address is never redirected to an http one.
class HttpClient {
 public:
  using Callback = std::function<void(const HttpResult&)>;

  HttpClient();
  // Ends all running exchanges. Their results never arrive.
  ~HttpClient();
  HttpClient(const HttpClient&) = delete;
  HttpClient& operator=(const HttpClient&) = delete;

  // Calls onResult exactly once, whether the request succeeds or fails, on the main thread in a
  // later frame.
  std::shared_ptr<HttpExchange> Send(HttpRequest request, Callback onResult = {});

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

}  // namespace engine
