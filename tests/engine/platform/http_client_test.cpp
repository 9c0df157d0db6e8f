/*
 * Sends real requests to servers on this machine and checks what they receive, what HttpResult
 * contains and how failures are reported. Send returns an HttpExchange at once and the transfer
 * goes on in the background, while callbacks wait in the PlatformQueue until the test's thread
 * calls Process. The fixture supplies the services for this and a loop that keeps the queue
 * running. A complete response counts as completed even if it is an error page, whereas a
 * truncated or oversized one is an error.
 */
#include "engine/platform/http_client.h"

#include <gtest/gtest.h>

#include <future>
#include <memory>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"
#include "tests/loopback_server.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace HttpClientTests {

// The loops below sleep for a millisecond in each round, so this is also their number of rounds.
// They wait for at least 10 seconds before they give up.
constexpr int maxWaitMilliseconds = 10000;

class HttpClientTest : public testing::Test {
 protected:
  // Keeps requests to the local servers away from a proxy that the environment may name. The 1
  // replaces an existing value.
  HttpClientTest() { setenv("no_proxy", "127.0.0.1", 1); }

  // Runs the queue until the exchange has a result. If none arrives in time, the test is marked as
  // failed and gets a default result, so that no null pointer is followed.
  HttpResult Wait(const std::shared_ptr<HttpExchange>& exchange) {
    for (int round = 0; round < maxWaitMilliseconds && exchange->GetResult() == nullptr; ++round) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // Nothing else runs the queue during the wait, and callbacks are only called from here.
      GetService<PlatformQueue>().Process(0);
    }
    if (exchange->GetResult() == nullptr) {
      ADD_FAILURE() << "No result has arrived.";
      return {};
    }
    // Returned as a copy, which stays valid when the exchange is gone.
    return *exchange->GetResult();
  }
  HttpResult Exchange(HttpRequest request) {
    return Wait(GetService<HttpClient>().Send(std::move(request)));
  }

  Services services_;
  // Declared after services_, because it is constructed from it and must be destroyed before it.
  ServicesScope scope_{services_};
};

// Makes a LoopbackServer send the request back as the response's body.
std::string EchoRequest(const std::string& request) {
  return tests::LoopbackServer::MakeResponse("200 OK", request);
}

// Makes a LoopbackServer never answer.
std::string StaySilent(const std::string&) {
  return "";
}

TEST_F(HttpClientTest, SendsQueryHeadersAndBody) {
  tests::LoopbackServer server(EchoRequest);
  HttpRequest request;
  // The address already has a query, so the parameters below must be added with "&" and not with a
  // second "?".
  request.address = server.GetAddress() + "/api/?fixed=1";
  request.method = HttpMethod::Post;
  request.query = {{"a b", "1&2=3"}, {"platform", "G"}};
  request.headers = {{"X-Key", "value"}, {"X-Empty", ""}};
  // The null byte in the middle shows whether the body is sent by its size or only up to the first
  // null.
  request.body = std::string("{\0}", 3);
  request.contentType = "application/json";

  const HttpResult result = Exchange(request);
  ASSERT_EQ(result.state, HttpState::Completed) << result.errorText;
  // The server echoes the request, so this is the raw text that it has received.
  const std::string seen(AsText(result.body));
  // The query's special characters are escaped: & as %26, = as %3D, and a space as a plus sign.
  EXPECT_TRUE(seen.starts_with("POST /api/?fixed=1&a+b=1%262%3D3&platform=G HTTP/1.1\r\n")) << seen;
  // A header with an empty value must be sent too, not left out.
  for (const char* line :
       {"X-Key: value\r\n", "X-Empty:\r\n", "Content-Type: application/json\r\n"}) {
    EXPECT_NE(seen.find(line), std::string::npos) << seen;
  }
  // An empty line ends the headers, so nothing may stand between it and the body.
  EXPECT_TRUE(seen.ends_with("\r\n\r\n" + request.body));
}

TEST_F(HttpClientTest, SendsTheMethod) {
  tests::LoopbackServer server(EchoRequest);
  // Post is covered by the test above, and Head follows separately because its response can't echo
  // anything.
  const std::pair<HttpMethod, std::string> methods[] = {{HttpMethod::Get, "GET"},
                                                        {HttpMethod::Put, "PUT"},
                                                        {HttpMethod::Delete, "DELETE"},
                                                        {HttpMethod::Options, "OPTIONS"},
                                                        {HttpMethod::Merge, "MERGE"}};
  for (const auto& [method, name] : methods) {
    const HttpResult answer =
        Exchange({.address = server.GetAddress(), .resource = "/x", .method = method});
    EXPECT_TRUE(AsText(answer.body).starts_with(name + " /x HTTP/1.1\r\n")) << AsText(answer.body);
  }
  // The response to a HEAD request has no body, whatever the server sends.
  const HttpResult head = Exchange({.address = server.GetAddress(), .method = HttpMethod::Head});
  EXPECT_EQ(head.statusCode, 200);
  EXPECT_TRUE(head.body.empty());
}

TEST_F(HttpClientTest, JoinsTheAddressAndTheResourceWithASingleSlash) {
  tests::LoopbackServer server(EchoRequest);
  // Both parts bring a slash here, and plain joining would give "//x". The redirection test below
  // covers the case that neither does.
  const HttpResult answer = Exchange({.address = server.GetAddress() + "/", .resource = "/x"});
  EXPECT_TRUE(AsText(answer.body).starts_with("GET /x HTTP/1.1\r\n")) << AsText(answer.body);
}

TEST_F(HttpClientTest, SendsHeadRequestsWithoutTheirBody) {
  // The response to a HEAD request has no body to echo, so the server itself checks the request
  // and answers through the status code. If the body "ignored" were sent, the request would not
  // end with the empty line, and the code would be 400.
  tests::LoopbackServer server([](const std::string& request) {
    const bool isExpected = request.starts_with("HEAD ") && request.ends_with("\r\n\r\n");
    return tests::LoopbackServer::MakeResponse(isExpected ? "200 OK" : "400 Bad Request", "");
  });
  const HttpRequest request = {
      .address = server.GetAddress(), .method = HttpMethod::Head, .body = "ignored"};
  EXPECT_EQ(Exchange(request).statusCode, 200);
}

TEST_F(HttpClientTest, ErrorPageIsACompletedResponse) {
  tests::LoopbackServer server([](const std::string&) {
    return tests::LoopbackServer::MakeResponse("404 Not Found", "no picture",
                                               "Content-Type: text/plain\r\nEC: \t17 \r\n");
  });
  const HttpResult result = Exchange({.address = server.GetAddress()});
  // The state only tells that the whole response has arrived. IsSuccessful also considers the
  // status code.
  EXPECT_EQ(result.state, HttpState::Completed);
  EXPECT_FALSE(result.IsSuccessful());
  EXPECT_EQ(result.statusCode, 404);
  EXPECT_EQ(result.contentType, "text/plain");
  // The server's last header, without the white space around its value.
  EXPECT_EQ(result.headers.back(), (std::pair<std::string, std::string>("EC", "17")));
}

TEST_F(HttpClientTest, ReportsRequestsThatCannotBeSent) {
  tests::LoopbackServer server(EchoRequest);
  // Normally nothing listens on port 1, so the connection is refused.
  const std::string addressWithoutServer = "http://127.0.0.1:1";
  // In order: a scheme other than HTTP, text that is no address, a header whose line break would
  // smuggle in a second header, and a server that can't be reached.
  const HttpRequest requests[] = {
      {.address = "file:///etc/hostname"},
      {.address = "no address"},
      {.address = server.GetAddress(), .headers = {{"Name", "line break\r\nOther: value"}}},
      {.address = addressWithoutServer}};
  for (const HttpRequest& request : requests) {
    const HttpResult result = Exchange(request);
    EXPECT_EQ(result.state, HttpState::Error) << request.address;
    EXPECT_FALSE(result.errorText.empty()) << request.address;
  }
}

TEST_F(HttpClientTest, FollowsRedirectsOnlyToWebAddresses) {
  // "/old" is redirected to "/new", and "/file" to a local file.
  tests::LoopbackServer server([](const std::string& request) {
    if (request.starts_with("GET /file")) {
      return tests::LoopbackServer::MakeResponse("302 Found", "",
                                                 "Location: file:///etc/hostname\r\n");
    }
    if (request.starts_with("GET /old")) {
      return tests::LoopbackServer::MakeResponse("302 Found", "gone", "Location: /new\r\n");
    }
    return tests::LoopbackServer::MakeResponse("200 OK", "here", "X-Last: 1\r\n");
  });
  // The resource has no slash, so the client must add it for the server to see "/old". The body
  // "gone" of the redirection must not appear in the result.
  const HttpResult result = Exchange({.address = server.GetAddress(), .resource = "old"});
  EXPECT_EQ(AsText(result.body), "here");
  // Connection, Content-Length and X-Last, but not the headers of the redirection.
  EXPECT_EQ(result.headers.size(), 3u);
  // Following this redirection would hand a local file to the caller as if it came from the web.
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .resource = "file"}).state, HttpState::Error);
}

TEST_F(HttpClientTest, DownloadsToAFile) {
  const std::string body(300000, 'x');
  tests::LoopbackServer server(
      [&body](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", body); });
  const tests::TemporaryFolder folder;
  // The folder "new" doesn't exist yet and must be created by the download.
  const std::filesystem::path file = folder.GetPath() / "new" / "video.dl";

  // Exchange() would return only the result, but the byte counters are read from the exchange
  // object afterwards.
  const auto exchange =
      GetService<HttpClient>().Send({.address = server.GetAddress(), .downloadPath = file});
  const HttpResult result = Wait(exchange);
  EXPECT_EQ(result.state, HttpState::Completed) << result.errorText;
  // The bytes go to the file instead of the result.
  EXPECT_TRUE(result.body.empty());
  // Comparing inside EXPECT_TRUE keeps 300000 characters out of the failure message.
  EXPECT_TRUE(ReadFileText(file) == body) << "The file must contain exactly the body.";
  EXPECT_EQ(exchange->GetReceivedBytes(), body.size());
  EXPECT_EQ(exchange->GetExpectedBytes(), body.size());
}

TEST_F(HttpClientTest, DownloadCannotReplaceAFolder) {
  tests::LoopbackServer server(EchoRequest);
  const tests::TemporaryFolder folder;
  // The server answers normally, so the error must come from storing the file.
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .downloadPath = folder.GetPath()}).state,
            HttpState::Error);
}

TEST_F(HttpClientTest, RejectsResponsesAboveTheSizeLimit) {
  const std::string body(300000, 'x');
  tests::LoopbackServer server(
      [&body](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", body); });
  // The limit itself is still allowed: 300000 bytes pass with a limit of 300000 and fail with
  // 299999.
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .maximumBytes = body.size()}).state,
            HttpState::Completed);
  const HttpResult tooLong =
      Exchange({.address = server.GetAddress(), .maximumBytes = body.size() - 1});
  EXPECT_EQ(tooLong.state, HttpState::Error);
  // The part received before the limit was exceeded must not be handed out.
  EXPECT_TRUE(tooLong.body.empty());
}

TEST_F(HttpClientTest, TruncatedResponseIsAnError) {
  // The server's function reads this variable through a reference, so it must be declared before
  // the server and changed only between two exchanges.
  std::string response;
  tests::LoopbackServer server([&response](const std::string&) { return response; });
  const tests::TemporaryFolder folder;
  const HttpRequest request = {.address = server.GetAddress(),
                               .downloadPath = folder.GetPath() / "file"};

  const std::string whole = tests::LoopbackServer::MakeResponse("200 OK", "the whole picture");
  // The server sends the response only up to one of these texts.
  for (const std::string lastText : {"HTTP/1.1 ", "200 OK\r\n", "Connection: c",
                                     "Content-Length: 17\r\n", "\r\n\r\n", "the whole pictur"}) {
    // Keeps everything up to and including lastText. The cuts go from the status line through the
    // headers to the body, where "the whole pictur" is 16 of the 17 announced bytes.
    response = whole.substr(0, whole.find(lastText) + lastText.size());
    const HttpResult result = Exchange(request);
    EXPECT_EQ(result.state, HttpState::Error) << response;
    EXPECT_FALSE(result.IsSuccessful()) << response;
  }

  response = whole;
  const HttpResult result = Exchange(request);
  EXPECT_EQ(result.state, HttpState::Completed);
  EXPECT_TRUE(result.IsSuccessful());
  EXPECT_EQ(ReadFileText(request.downloadPath), "the whole picture")
      << "The complete download must replace the truncated ones.";
}

TEST_F(HttpClientTest, WaitingForAllResponsesKeepsTheRequestOrder) {
  // The slow server only answers after the response of the quick one has arrived.
  std::promise<void> quickIsDone;
  tests::LoopbackServer slow([&quickIsDone](const std::string&) {
    quickIsDone.get_future().wait();
    return tests::LoopbackServer::MakeResponse("200 OK", "slow");
  });
  tests::LoopbackServer quick(
      [](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", "quick"); });
  PlatformQueue& queue = GetService<PlatformQueue>();
  std::vector<std::string> answers;
  const auto addAnswer = [&answers](const HttpResult& result) {
    answers.emplace_back(AsText(result.body));
  };
  // Each Send takes its place in the queue when it is called, as Post does. The quick answer must
  // therefore wait behind the slow one and "between", although it arrives first.
  GetService<HttpClient>().Send({.address = slow.GetAddress()}, addAnswer);
  queue.Post([&answers] { answers.emplace_back("between"); });
  const auto exchange = GetService<HttpClient>().Send({.address = quick.GetAddress()}, addAnswer);

  // Wait for the quick response.
  for (int waited = 0; waited < maxWaitMilliseconds && exchange->GetReceivedBytes() == 0;
       ++waited) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  // An ASSERT would leave the test before set_value is called, while the slow server is still
  // waiting for it.
  EXPECT_GT(exchange->GetReceivedBytes(), 0u);
  // A wait of zero only asks for the current state.
  EXPECT_FALSE(queue.WaitForReserved(std::chrono::milliseconds(0)))
      << "The first response must still be missing.";
  quickIsDone.set_value();

  // This waits for the responses but doesn't call anything: answers is still empty until Process
  // runs.
  EXPECT_TRUE(queue.WaitForReserved(std::chrono::milliseconds(maxWaitMilliseconds)));
  queue.Process(0);  // Runs the waiting callbacks.
  EXPECT_EQ(answers, (std::vector<std::string>{"slow", "between", "quick"}));
}

TEST_F(HttpClientTest, RequestsToSilentServersTimeOut) {
  tests::LoopbackServer server(StaySilent);
  // The server sends nothing, so the limit for the whole exchange and the limit for a pause
  // without data must each end it after 30 milliseconds. Both lead to the same state.
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .timeoutMilliseconds = 30}).state,
            HttpState::TimedOut);
  EXPECT_EQ(Exchange({.address = server.GetAddress(), .idleTimeoutMilliseconds = 30}).state,
            HttpState::TimedOut);
}

TEST_F(HttpClientTest, AbortedRequestStillDeliversOneResult) {
  tests::LoopbackServer server(StaySilent);
  // Counts the calls, since an abort must neither lose the callback nor call it twice.
  int results = 0;
  const auto exchange = GetService<HttpClient>().Send({.address = server.GetAddress()},
                                                      [&results](const HttpResult& result) {
                                                        EXPECT_EQ(result.state, HttpState::Aborted);
                                                        ++results;
                                                      });
  // The result true means that this very call has ended the exchange.
  EXPECT_TRUE(exchange->Abort());
  EXPECT_FALSE(exchange->Abort()) << "The exchange has already been aborted.";
  EXPECT_EQ(results, 0) << "The result must wait for a later frame.";
  // Runs the queue, and with it the callback.
  Wait(exchange);
  EXPECT_EQ(results, 1);
  EXPECT_FALSE(exchange->Abort()) << "The exchange has already ended.";
}

TEST_F(HttpClientTest, DestroyedClientDeliversNoResult) {
  tests::LoopbackServer server(StaySilent);
  // The test needs a client of its own, which it can destroy while the request is still under way.
  auto client = std::make_unique<HttpClient>();
  client->Send({.address = server.GetAddress()},
               [](const HttpResult&) { ADD_FAILURE() << "A result has arrived."; });
  client.reset();
  PlatformQueue& queue = GetService<PlatformQueue>();
  // The request had reserved a place in the queue. If the destroyed client didn't give it up, the
  // queue would go on waiting for a result that never comes.
  EXPECT_TRUE(queue.WaitForReserved(std::chrono::milliseconds(0)))
      << "The queue must not wait for the result.";
  queue.Process(0);  // Would run the callback if a result had arrived.
}

}  // namespace HttpClientTests
}  // namespace engine
