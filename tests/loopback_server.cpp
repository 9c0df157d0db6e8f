#include "tests/loopback_server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <utility>

#include "engine/base/errors.h"

namespace tests {

namespace {

constexpr int timeoutMilliseconds = 10000;

std::string ReadRequest(int client) {
  std::string request;
  std::size_t length = std::string::npos;
  pollfd readable = {client, POLLIN, 0};
  while (request.size() < length && poll(&readable, 1, timeoutMilliseconds) == 1) {
    char buffer[4096];
    const ssize_t count = recv(client, buffer, sizeof buffer, 0);
    if (count <= 0) {
      break;
    }
    request.append(buffer, static_cast<std::size_t>(count));
    const std::size_t end = request.find("\r\n\r\n");
    if (end != std::string::npos) {
      const std::size_t field = request.find("Content-Length: ");
      length = end + 4 + (field < end ? std::strtoul(&request[field + 16], nullptr, 10) : 0);
    }
  }
  return request;
}

}  // namespace

LoopbackServer::LoopbackServer(Handler handler) : handler_(std::move(handler)) {
  listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in address = {};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  if (bind(listener_, reinterpret_cast<sockaddr*>(&address), length) != 0 ||
      listen(listener_, 8) != 0 ||
      getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &length) != 0) {
    close(listener_);
    throw engine::InvalidOperationError("No local server can be made.");
  }
  address_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
  thread_ = std::thread([this] { Serve(); });
}

LoopbackServer::~LoopbackServer() {
  // Ends the loop in Serve.
  shutdown(listener_, SHUT_RDWR);
  thread_.join();
  close(listener_);
}

std::string LoopbackServer::MakeResponse(const std::string& status, const std::string& body,
                                         const std::string& headers) {
  return "HTTP/1.1 " + status +
         "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
         headers + "\r\n" + body;
}

void LoopbackServer::Serve() {
  std::vector<int> waiting;
  for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0;) {
    const std::string response = handler_(ReadRequest(client));
    if (response.empty()) {
      waiting.push_back(client);
      continue;
    }
    send(client, response.data(), response.size(), MSG_NOSIGNAL);
    close(client);
  }
  for (const int client : waiting) {
    close(client);
  }
}

}  // namespace tests
