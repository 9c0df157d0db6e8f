#pragma once

#include <functional>
#include <string>
#include <thread>
#include <vector>

namespace tests {

// A small HTTP server on this machine. It handles one request at a time, on its own thread.
class LoopbackServer {
 public:
  // Returns the response to a request, both as raw text. With an empty response, the client keeps
  // waiting.
  using Handler = std::function<std::string(const std::string& request)>;

  explicit LoopbackServer(Handler handler);
  ~LoopbackServer();
  LoopbackServer(const LoopbackServer&) = delete;
  LoopbackServer& operator=(const LoopbackServer&) = delete;

  // For example "http://127.0.0.1:40123".
  const std::string& GetAddress() const { return address_; }

  // Builds the text of a response. Each header must end with a line break.
  static std::string MakeResponse(const std::string& status, const std::string& body,
                                  const std::string& headers = "");

 private:
  void Serve();

  Handler handler_;
  int listener_ = -1;
  std::string address_;
  std::thread thread_;
};

}  // namespace tests
