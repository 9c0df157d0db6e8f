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
  // Joined to the address with one slash between them, when not empty.
  std::string resource;
  HttpMethod method = HttpMethod::Get;
  // Added to the address, escaped.
  HttpFields query;
  HttpFields headers;

  std::string body;
  std::string contentType;

  // For the whole exchange; 0 sets no limit.
  int timeoutMilliseconds = 10 * 60 * 1000;
  // For any stretch in which not a byte is sent or received; 0 sets no limit.
  int idleTimeoutMilliseconds = 60000;

  // When set, the response's body goes straight to this file, whatever the status code. Missing
  // folders are created, and what an unfinished download has written stays there.
  std::filesystem::path downloadPath;
  // A longer body ends the exchange with an error; 0 sets no limit.
  std::uint64_t maximumBytes = 256 << 20;
};

// The address that the request goes to, resource and query included. Raises a FormatError when it
// is no http or https address.
std::string GetFullAddress(const HttpRequest& request);

// Completed means that a whole response arrived, whatever its status code; a file that its body
// went to is then safe on the disk.
enum class HttpState { Completed, Error, TimedOut, Aborted };

struct HttpResult {
  HttpState state = HttpState::Error;
  // Why no response arrived.
  std::string errorText;

  int statusCode = 0;
  // Of the last response, when the server led on to another address; in the order of arrival.
  HttpFields headers;
  std::string contentType;
  // Empty when the body went to a file.
  std::vector<std::uint8_t> body;

  // Whether the server sent what was asked for, and no page about an error.
  bool IsSuccessful() const {
    return state == HttpState::Completed && statusCode >= 200 && statusCode < 300;
  }
};

// One exchange under way. Letting go of it does not end the exchange. All but the byte counts for
// the main thread only.
class HttpExchange {
 public:
  // The bytes of the response's body so far, and in all: 0 while that is not known.
  std::uint64_t GetReceivedBytes() const { return receivedBytes_; }
  std::uint64_t GetExpectedBytes() const { return expectedBytes_; }

  // From now on the result can only be "aborted"; it still arrives with a later frame. Returns
  // whether there was anything left to abort.
  bool Abort();

  // Nothing until the result has arrived.
  const HttpResult* GetResult() const { return done_ ? &result_ : nullptr; }

 private:
  friend class HttpTransfer;

  std::atomic<std::uint64_t> receivedBytes_ = 0;
  std::atomic<std::uint64_t> expectedBytes_ = 0;
  std::atomic<bool> aborted_ = false;
  bool done_ = false;
  HttpResult result_;
};

// Sends requests from a thread of its own. A service. Certificates are always checked, and a
// request that begins at a secure address is never led on to an insecure one.
class HttpClient {
 public:
  using Callback = std::function<void(const HttpResult&)>;

  HttpClient();
  // Ends what is under way; the results never arrive.
  ~HttpClient();
  HttpClient(const HttpClient&) = delete;
  HttpClient& operator=(const HttpClient&) = delete;

  // The result, whatever it is, arrives exactly once, on the main thread with a later frame.
  std::shared_ptr<HttpExchange> Send(HttpRequest request, Callback onResult = {});

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

}  // namespace engine
