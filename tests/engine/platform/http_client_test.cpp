#include "engine/platform/http_client.h"

#include <gtest/gtest.h>

#include <future>
#include <optional>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"
#include "tests/loopback_server.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace HttpClientTests {

constexpr int maxWaitMilliseconds = 10000;

class HttpClientTest : public testing::Test {
 protected:
  HttpClientTest() { setenv("no_proxy", "127.0.0.1", 1); }

  HttpResult Wait(const std::shared_ptr<HttpExchange>& exchange) {
    for (int round = 0; round < maxWaitMilliseconds && exchange->GetResult() == nullptr; ++round) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      GetService<PlatformQueue>().Process(0);
    }
    return exchange->GetResult() != nullptr ? *exchange->GetResult() : HttpResult{.errorText = "-"};
  }
  HttpResult Exchange(HttpRequest request) {
    return Wait(GetService<HttpClient>().Send(std::move(request)));
  }

  Services services_;
  ServicesScope scope_{services_};
};

TEST_F(HttpClientTest, SendsMethodQueryHeadersAndBody) {
  tests::LoopbackServer server([](const std::string& request) {
    return tests::LoopbackServer::MakeResponse("404 Not Found", request,
                                               "Content-Type: text/plain\r\nEC: \t17 \r\n");
  });
  HttpRequest request;
  request.address = server.GetAddress() + "/api/?fixed=1";
  request.method = HttpMethod::Post;
  request.query = {{"a b", "1&2=3"}, {"platform", "G"}};
  request.headers = {{"X-Key", "value"}, {"X-Empty", ""}};
  request.body = std::string("{\0}", 3);
  request.contentType = "application/json";

  const HttpResult result = Exchange(request);
  ASSERT_EQ(result.state, HttpState::Completed) << result.errorText;
  EXPECT_EQ(result.statusCode, 404);
  EXPECT_EQ(result.contentType, "text/plain");
  EXPECT_EQ(result.headers.back(), (std::pair<std::string, std::string>("EC", "17")));
  const std::string seen(AsText(result.body));
  EXPECT_TRUE(seen.starts_with("POST /api/?fixed=1&a+b=1%262%3D3&platform=G HTTP/1.1\r\n")) << seen;
  for (const char* line :
       {"X-Key: value\r\n", "X-Empty:\r\n", "Content-Type: application/json\r\n"}) {
    EXPECT_NE(seen.find(line), std::string::npos) << seen;
  }
  EXPECT_TRUE(seen.ends_with("\r\n\r\n" + request.body));

  const std::pair<HttpMethod, std::string> methods[] = {{HttpMethod::Get, "GET"},
                                                        {HttpMethod::Put, "PUT"},
                                                        {HttpMethod::Delete, "DELETE"},
                                                        {HttpMethod::Options, "OPTIONS"},
                                                        {HttpMethod::Merge, "MERGE"}};
  for (const auto& [method, name] : methods) {
    const HttpResult answer =
        Exchange({.address = server.GetAddress() + "/", .resource = "/x", .method = method});
    EXPECT_TRUE(AsText(answer.body).starts_with(name + " /x HTTP/1.1\r\n")) << AsText(answer.body);
  }
  const HttpResult head = Exchange({.address = server.GetAddress(), .method = HttpMethod::Head});
  EXPECT_EQ(head.statusCode, 404);
  EXPECT_TRUE(head.body.empty());
}

TEST_F(HttpClientTest, ReportsRequestsThatCannotBeSent) {
  const HttpRequest requests[] = {
      {.address = "file:///etc/hostname"},
      {.address = "no address"},
      {.address = "http://127.0.0.1:1", .headers = {{"A", "b\r\nC: d"}}},
      // No server listens at this port.
      {.address = "http://127.0.0.1:1"}};
  for (const HttpRequest& request : requests) {
    const HttpResult result = Exchange(request);
    EXPECT_EQ(result.state, HttpState::Error);
    EXPECT_GT(result.errorText.size(), 1u);
  }
}

TEST_F(HttpClientTest, FollowsRedirectsOnlyToWebAddresses) {
  tests::LoopbackServer server([](const std::string& request) {
    if (request.starts_with("GET /file")) {
      return tests::LoopbackServer::MakeResponse("302 Found", "",
                                                 "Location: file:///etc/hostname\r\n");
    }
    return request.starts_with("GET /old")
               ? tests::LoopbackServer::MakeResponse("302 Found", "gone", "Location: /new\r\n")
               : tests::LoopbackServer::MakeResponse("200 OK", "here", "X-Last: 1\r\n");
  });
  const HttpResult result = Exchange({.address = server.GetAddress(), .resource = "old"});
  EXPECT_EQ(AsText(result.body), "here");
  EXPECT_EQ(result.headers.size(), 3u);
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .resource = "file"}).state, HttpState::Error);
}

TEST_F(HttpClientTest, DownloadsToFilesAndEnforcesSizeLimits) {
  const std::string body(300000, 'x');
  tests::LoopbackServer server(
      [&body](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", body); });
  const tests::TemporaryFolder folder;
  const std::filesystem::path file = folder.GetPath() / "new" / "video.dl";

  const auto exchange =
      GetService<HttpClient>().Send({.address = server.GetAddress(), .downloadPath = file});
  const HttpResult result = Wait(exchange);
  EXPECT_EQ(result.state, HttpState::Completed) << result.errorText;
  EXPECT_TRUE(result.body.empty());
  EXPECT_TRUE(ReadFileText(file) == body);
  EXPECT_EQ(exchange->GetReceivedBytes(), body.size());
  EXPECT_EQ(exchange->GetExpectedBytes(), body.size());

  EXPECT_EQ(Exchange({.address = server.GetAddress(), .maximumBytes = body.size()}).state,
            HttpState::Completed);
  const HttpResult cut = Exchange({.address = server.GetAddress(), .maximumBytes = 299999});
  EXPECT_EQ(cut.state, HttpState::Error);
  EXPECT_TRUE(cut.body.empty());
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .downloadPath = folder.GetPath()}).state,
            HttpState::Error);
}

TEST_F(HttpClientTest, TruncatedResponseIsAnError) {
  std::string response;
  tests::LoopbackServer server([&response](const std::string&) { return response; });
  const tests::TemporaryFolder folder;
  const std::string whole = tests::LoopbackServer::MakeResponse("200 OK", "the whole picture");
  const std::size_t body = whole.find("\r\n\r\n") + 4;
  for (const std::size_t length : {std::size_t{9}, std::size_t{17}, std::size_t{30}, body - 2, body,
                                   whole.size() - 1, whole.size()}) {
    SCOPED_TRACE(length);
    response = whole.substr(0, length);
    const HttpResult result =
        Exchange({.address = server.GetAddress(), .downloadPath = folder.GetPath() / "file"});
    EXPECT_EQ(result.state, length == whole.size() ? HttpState::Completed : HttpState::Error);
    EXPECT_EQ(result.IsSuccessful(), length == whole.size());
  }
  response = tests::LoopbackServer::MakeResponse("404 Not Found", "no picture");
  EXPECT_FALSE(Exchange({.address = server.GetAddress()}).IsSuccessful());
}

TEST_F(HttpClientTest, WaitingForAllResponsesKeepsTheRequestOrder) {
  std::promise<void> quickIsDone;
  tests::LoopbackServer slow([&quickIsDone](const std::string&) {
    quickIsDone.get_future().wait();
    return tests::LoopbackServer::MakeResponse("200 OK", "slow");
  });
  tests::LoopbackServer quick(
      [](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", "quick"); });
  PlatformQueue& queue = GetService<PlatformQueue>();
  std::vector<std::string> answers;
  const auto note = [&answers](const HttpResult& result) {
    answers.emplace_back(AsText(result.body));
  };
  GetService<HttpClient>().Send({.address = slow.GetAddress()}, note);
  queue.Post([&answers] { answers.emplace_back("between"); });
  const auto exchange = GetService<HttpClient>().Send({.address = quick.GetAddress()}, note);
  while (exchange->GetReceivedBytes() == 0) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_FALSE(queue.WaitForReserved(std::chrono::milliseconds(0)));
  quickIsDone.set_value();
  EXPECT_TRUE(queue.WaitForReserved(std::chrono::milliseconds(maxWaitMilliseconds)));
  queue.Process(0);
  EXPECT_EQ(answers, (std::vector<std::string>{"slow", "between", "quick"}));
}

TEST_F(HttpClientTest, RequestsToSilentServersTimeOutOrAbort) {
  tests::LoopbackServer server([](const std::string&) { return std::string(); });
  HttpClient& client = GetService<HttpClient>();
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .timeoutMilliseconds = 30}).state,
            HttpState::TimedOut);
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .idleTimeoutMilliseconds = 30}).state,
            HttpState::TimedOut);

  int answers = 0;
  const auto exchange =
      client.Send({.address = server.GetAddress()}, [&answers](const HttpResult& result) {
        EXPECT_EQ(result.state, HttpState::Aborted);
        ++answers;
      });
  EXPECT_TRUE(exchange->Abort());
  EXPECT_FALSE(exchange->Abort());
  EXPECT_EQ(answers, 0);
  Wait(exchange);
  EXPECT_EQ(answers, 1);
  EXPECT_FALSE(exchange->Abort());

  // This request ends with the client, without an answer.
  client.Send({.address = server.GetAddress()}, [&answers](const HttpResult&) { ++answers; });
}

}  // namespace HttpClientTests
}  // namespace engine
