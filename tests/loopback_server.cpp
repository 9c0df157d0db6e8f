/*
 * Runs a small HTTP server on the loopback address that answers with what a handler function
 * returns. The constructor binds a free port and starts a thread, on which Serve handles one
 * connection at a time. The destructor stops that thread before it releases the listening socket.
 */
#include "tests/loopback_server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string_view>
#include <utility>

#include "engine/base/errors.h"

namespace tests {

namespace {

constexpr int timeoutMilliseconds = 10000;

// Whether the request contains all headers, and as much of the body as they announce.
bool IsComplete(const std::string& request) {
  constexpr std::string_view emptyLine = "\r\n\r\n";
  constexpr std::string_view lengthHeader = "Content-Length: ";
  const std::size_t headersEnd = request.find(emptyLine);
  if (headersEnd == std::string::npos) {
    return false;
  }
  const std::size_t bodyStart = headersEnd + emptyLine.size();
  const std::size_t header = request.find(lengthHeader);
  // Without the header, find returns npos, which is greater than headersEnd, so the body counts as
  // empty. A match inside the body is ignored too.
  const bool hasBody = header < headersEnd;
  const std::size_t bodyLength =
      hasBody ? std::strtoul(&request[header + lengthHeader.size()], nullptr, 10) : 0;
  return request.size() >= bodyStart + bodyLength;
}

std::string ReadRequest(int client) {
  std::string request;
  pollfd readable = {client, POLLIN, 0};
  // The time limit applies to each wait for data, not to the whole request. After a timeout, the
  // caller gets whatever has arrived.
  while (!IsComplete(request) && poll(&readable, 1, timeoutMilliseconds) == 1) {
    char buffer[4096];
    const ssize_t count = recv(client, buffer, sizeof buffer, 0);
    if (count <= 0) {
      break;
    }
    request.append(buffer, static_cast<std::size_t>(count));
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
  constexpr int maxWaitingConnections = 8;
  // The address contains no port, so bind chooses a free one. getsockname returns it.
  if (bind(listener_, reinterpret_cast<sockaddr*>(&address), length) != 0 ||
      listen(listener_, maxWaitingConnections) != 0 ||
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
  // Serve must have returned before the listener is closed, or it could call accept on a closed or
  // reused descriptor.
  thread_.join();
  close(listener_);
}

// Each line in `headers` must end with \r\n itself, because only the blank line is added after it.
std::string LoopbackServer::MakeResponse(const std::string& status, const std::string& body,
                                         const std::string& headers) {
  return "HTTP/1.1 " + status +
         "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
         headers + "\r\n" + body;
}

void LoopbackServer::Serve() {
  std::vector<int> unansweredClients;
  while (true) {
    const int client = accept(listener_, nullptr, nullptr);
    const bool isShutDown = client < 0;
    if (isShutDown) {
      break;
    }
    const std::string response = handler_(ReadRequest(client));
    // An empty response keeps the client waiting, with its connection open until the server shuts
    // down.
    if (response.empty()) {
      unansweredClients.push_back(client);
      continue;
    }
    // With MSG_NOSIGNAL, a client that has already gone makes send fail instead of raising
    // SIGPIPE.
    send(client, response.data(), response.size(), MSG_NOSIGNAL);
    close(client);
  }
  for (const int client : unansweredClients) {
    close(client);
  }
}

}  // namespace tests
