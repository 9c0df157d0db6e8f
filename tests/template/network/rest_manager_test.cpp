/*
 * Tests the REST client and its request queue, mostly against a loopback server that runs inside
 * the test. A test creates a client, which also starts the scene, then builds a request and sends
 * it with a callback. Responses arrive while frames run, so the tests call WaitUntil, which
 * alternates short sleeps with frames until the callback has left its mark in a local variable.
 * Cancellations take effect inside the call itself, and the tests check them without running a
 * frame.
 */
#include "template/network/rest_manager.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "template/network/rest_client.h"
#include "template/network/rest_request_queue.h"
#include "tests/framework/manager_fixture.h"
#include "tests/loopback_server.h"

namespace Brumbold::Networking {
namespace RestManagerTests {

using tests::LoopbackServer;
using Numbers = std::vector<int>;
using Lines = std::vector<std::string>;

// Converts values to and from JSON. Both directions use the same rules, which leave out private
// variables and type information, so {1, 2} becomes just [1,2].
class Serialiser final : public JsonSerialiserCommon {
 public:
  std::string Serialise(const void* value, const engine::ValueType& type) const override {
    JsonDotNetHelper::CustomContractResolver rules(PrivateVariables::Exclude,
                                                   JsonTypeHandling::Off);
    return engine::FormatJson(type.Write(value, rules));
  }
  void Deserialise(void* value, const engine::ValueType& type,
                   std::string_view text) const override {
    JsonDotNetHelper::CustomContractResolver rules(PrivateVariables::Exclude,
                                                   JsonTypeHandling::Off);
    type.Read(value, JsonDotNetHelper::ParseText(text), rules);
  }
};

class RestManagerTest : public tests::ManagerFixture {
 protected:
  // Keeps requests to the loopback server from going through a proxy that is set in the
  // environment. The last argument replaces an existing value.
  RestManagerTest() { setenv("no_proxy", "127.0.0.1", 1); }

  // Starts the scene first, because the manager only exists there. Tests that call
  // Get<RestManager>() themselves must therefore call this before.
  std::shared_ptr<IClient> CreateClient(const std::string& address) {
    StartScene<RestManager>();
    const std::shared_ptr<IClient> client = Get<RestManager>().CreateClient(address);
    client->AddResponseSerialiser(std::make_shared<Serialiser>());
    return client;
  }
  // The cast to a reference throws if the client is of another class, so a wrong type can't pass
  // as an empty list.
  static std::size_t CountRequests(const std::shared_ptr<IClient>& client) {
    return dynamic_cast<DefaultClient&>(*client).GetRequestList().size();
  }

  // Gives up after 10000 rounds of at least 1 ms each, so a lost response costs a test at least
  // ten seconds but doesn't hang it. The result is false if the condition still doesn't hold then.
  bool WaitUntil(const std::function<bool()>& condition) {
    for (int round = 0; round < 10000 && !condition(); ++round) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      RunFrames(1);
    }
    return condition();
  }

  // Sends a request that expects a list of numbers. Returns "exception", "timed out", or the HTTP
  // status and what the data was, such as "200, 3 numbers" or "200, no data".
  std::string DescribeResponse(const std::shared_ptr<IRequest>& request) {
    std::string description;
    request->Send<Numbers>([&description](const IResponse& response) {
      switch (response.GetStatus()) {
        case ResponseStatus::Completed: {
          // A null pointer means that the response has no data, which differs from an empty list:
          // that one gives "0 numbers".
          const Numbers* const numbers = response.GetData<Numbers>();
          description =
              std::to_string(response.GetStatusCode()) + ", " +
              (numbers != nullptr ? std::to_string(numbers->size()) + " numbers" : "no data");
          // The exception can only be read when the status is Exception. In a completed response,
          // even asking for it throws.
          EXPECT_THROW(response.GetException(), engine::InvalidOperationError);
          break;
        }
        case ResponseStatus::Exception:
          description = "exception";
          EXPECT_NE(response.GetException(), nullptr);
          break;
        default:
          description = "timed out";
          EXPECT_THROW(response.GetContent(), engine::InvalidOperationError);
      }
    });
    // Each branch of the callback sets a text that isn't empty, so an empty description means that
    // no response has arrived yet.
    WaitUntil([&description] { return !description.empty(); });
    return description;
  }
};

TEST_F(RestManagerTest, ARequestListsItsHeadersAndItsBody) {
  const std::shared_ptr<IClient> client = CreateClient("http://stadium.example");
  const std::shared_ptr<IRequest> request = client->CreateRequest(RequestMethod::Post);
  request->SetJsonSerialiser(std::make_shared<Serialiser>());
  request->AddBody(Numbers{1, 2});
  request->AddHeader("Place", "west");
  // The header comes first, although the body was added before it. Nothing is sent here, so the
  // address needn't exist.
  EXPECT_EQ(std::dynamic_pointer_cast<DefaultClient::Request>(request)->FormatParameters(),
            "Place : west\napplication/json : [1,2]");
}

TEST_F(RestManagerTest, TheServerGetsTheWholeRequest) {
  // The server sends the text of the request back, so that the test can check it.
  LoopbackServer server(
      [](const std::string& request) { return LoopbackServer::MakeResponse("200 OK", request); });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress() + "/api");
  const std::shared_ptr<IRequest> request =
      client->CreateRequest("waterfall/{id}", RequestMethod::Post);
  // The space and the slash must be escaped, as %20 and %2F. A bare slash would split the value
  // into two path segments.
  request->AddUrlSegmentParameter("id", "7f3 a/b");
  request->AddQueryParameter("platform", "G");
  request->SetJsonSerialiser(std::make_shared<Serialiser>());
  request->AddBody(Numbers{1, 2});
  request->AddHeader("Place", "west");

  std::string received;
  request->Send([&received](const IResponse& response) { received = response.GetContent(); });
  // The echoed request is never empty, so any text in received means that the response has
  // arrived. ASSERT stops the test here if none comes, because the checks below need the text.
  ASSERT_TRUE(WaitUntil([&received] { return !received.empty(); }));
  EXPECT_TRUE(received.starts_with("POST /api/waterfall/7f3%20a%2Fb?platform=G HTTP/1.1\r\n"))
      << received;
  EXPECT_NE(received.find("Content-Type: application/json\r\n"), std::string::npos);
  EXPECT_NE(received.find("Place: west\r\n"), std::string::npos);
  // The blank line ends the headers, so this checks that the body is exactly the serialised list.
  EXPECT_TRUE(received.ends_with("\r\n\r\n[1,2]")) << received;
}

TEST_F(RestManagerTest, AnErrorResponseHasAnErrorCodeButNoData) {
  LoopbackServer server([](const std::string& /*request*/) {
    return LoopbackServer::MakeResponse(
        "404 Not Found", "[1,2]", "Content-Type: application/json; charset=utf-8\r\nEC: 17\r\n");
  });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  bool hasEnded = false;
  // The body is a valid list with a JSON content type, so only the 404 status can be the reason
  // for the missing data. The error code is the value of the EC header.
  client->CreateRequest(RequestMethod::Get)->Send<Numbers>([&hasEnded](const IResponse& response) {
    EXPECT_EQ(response.GetStatus(), ResponseStatus::Completed);
    EXPECT_EQ(response.GetStatusCode(), 404);
    EXPECT_EQ(response.GetErrorCode(), "17");
    EXPECT_EQ(response.GetData<Numbers>(), nullptr);
    hasEnded = true;
  });
  // Without this check, the test would pass even if the callback and its expectations never ran.
  EXPECT_TRUE(WaitUntil([&hasEnded] { return hasEnded; }));
}

TEST_F(RestManagerTest, ARequestCanOnlyBeSentOnce) {
  LoopbackServer server(
      [](const std::string& /*request*/) { return LoopbackServer::MakeResponse("200 OK", ""); });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  const std::shared_ptr<IRequest> request = client->CreateRequest(RequestMethod::Get);
  bool hasEnded = false;
  request->Send([&hasEnded](const IResponse& /*response*/) { hasEnded = true; });
  EXPECT_THROW(request->Send({}), engine::InvalidOperationError);
  // The rejected second call must not add another entry. No frame has run since the first call, so
  // that request is still listed.
  EXPECT_EQ(CountRequests(client), 1u);
  EXPECT_TRUE(WaitUntil([&hasEnded] { return hasEnded; }));
  EXPECT_EQ(CountRequests(client), 0u) << "The client should forget a finished request.";
}

TEST_F(RestManagerTest, ReportsAnExceptionIfTheServerCannotBeReached) {
  std::string closedAddress;
  {
    // The server closes at the end of this block.
    const LoopbackServer server([](const std::string&) { return "x"; });
    // Taking the address from a real server gives a port that nothing listens on once the server
    // has closed.
    closedAddress = server.GetAddress();
  }
  const std::shared_ptr<IClient> client = CreateClient(closedAddress);
  EXPECT_EQ(DescribeResponse(client->CreateRequest(RequestMethod::Get)), "exception");
}

TEST_F(RestManagerTest, ReportsWhatTheServerAnswered) {
  // Declared before the server, whose handler reads it by reference, so it outlives the server.
  std::string answer;
  const LoopbackServer server([&answer](const std::string&) { return answer; });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  // Keeps the last case short, in which the server stays silent. The timeout must stay well below
  // the limit of WaitUntil, or the description would remain empty.
  client->SetReadWriteTimeout(0.2);
  const std::string json = "Content-Type: application/json\r\n";
  const std::string html = "Content-Type: text/html\r\n";
  // The content type and the status decide whether the body is parsed at all. "<html>" and the
  // "{}" of the 500 response aren't lists of numbers, yet they cause no exception, whereas the
  // broken "[1,2" does despite its status 200. A JSON null counts as an empty list.
  const std::vector<std::pair<std::string, std::string>> cases = {
      {LoopbackServer::MakeResponse("200 OK", "[1,2,3]", json), "200, 3 numbers"},
      {LoopbackServer::MakeResponse("200 OK", "null", json), "200, 0 numbers"},
      {LoopbackServer::MakeResponse("200 OK", "[1,2", json), "exception"},
      {LoopbackServer::MakeResponse("200 OK", "<html>", html), "200, no data"},
      {LoopbackServer::MakeResponse("500 Internal Server Error", "{}", json), "500, no data"},
      // The body is shorter than its announced length.
      {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[1", "exception"},
      // The server does not answer.
      {"", "timed out"}};
  for (const auto& [response, description] : cases) {
    // DescribeResponse waits for the previous response, so the new answer applies to the next
    // request only.
    answer = response;
    EXPECT_EQ(DescribeResponse(client->CreateRequest(RequestMethod::Get)), description) << response;
  }
}

TEST_F(RestManagerTest, AReleasedClientCancelsItsRequests) {
  const LoopbackServer neverAnswers([](const std::string&) { return ""; });
  const std::shared_ptr<IClient> client = CreateClient(neverAnswers.GetAddress());
  // Shared by all three requests, since none of them may get a response.
  const auto fail = [](const IResponse&) { ADD_FAILURE() << "The request should be cancelled."; };
  Lines cancelled;
  const std::shared_ptr<IRequest> sent = client->CreateRequest(RequestMethod::Get);
  // Created before the release but sent after it, to show that the client's state at the time of
  // sending counts.
  const std::shared_ptr<IRequest> unsent = client->CreateRequest(RequestMethod::Get);
  const std::shared_ptr<IHandle> handle =
      sent->Send(fail, [&cancelled] { cancelled.push_back("sent before"); });

  client->Release();
  // No frame has run since the release, so Release itself must have called the cancel callback.
  EXPECT_EQ(cancelled, Lines{"sent before"});
  EXPECT_EQ(CountRequests(client), 0u);
  EXPECT_FALSE(handle->Cancel()) << "The request has already been cancelled.";

  // Requests that are sent after the release are cancelled immediately.
  unsent->Send(fail, [&cancelled] { cancelled.push_back("created before"); });
  // A released client still creates requests. They are cancelled only when they are sent.
  const std::shared_ptr<IRequest> late = client->CreateRequest(RequestMethod::Get);
  late->Send(fail, [&cancelled] { cancelled.push_back("created after"); });
  EXPECT_EQ(cancelled, (Lines{"sent before", "created before", "created after"}));
  // No response may arrive later.
  RunFrames(3);
}

TEST_F(RestManagerTest, AQueueContinuesAfterErrorsAndCancellations) {
  const LoopbackServer server(
      [](const std::string&) { return LoopbackServer::MakeResponse("200 OK", "x"); });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  // The queue comes from the manager, not from the client, and each queued request brings its own
  // client along.
  const std::shared_ptr<RequestQueue> queue = Get<RestManager>().CreateQueue();
  Lines events;
  // The callbacks run after this function has returned, so they keep their own copy of the name.
  // Each request adds one event, either answered or cancelled, which lets the tests wait for a
  // number of events.
  const auto queueRequest = [&](const std::string& name) {
    return queue->QueueRequest(
        client->CreateRequest(RequestMethod::Get),
        [&events, name](const IResponse&) {
          events.push_back(name + " answered");
          if (name == "throwing") {
            throw engine::InvalidOperationError("");
          }
        },
        [&events, name] { events.push_back(name + " cancelled"); });
  };

  // The queue sends the first request at once. The others wait until it has been answered.
  queueRequest("throwing");
  const std::shared_ptr<IHandle> waiting = queueRequest("waiting");
  queueRequest("third");
  // Cancelling a request that hasn't been sent runs its callback at once, before any frame, so its
  // event comes first in the list.
  EXPECT_TRUE(waiting->Cancel());
  EXPECT_FALSE(waiting->Cancel()) << "The request has already been cancelled.";
  WaitUntil([&events] { return events.size() == 3; });
  // "third answered" shows that the queue moved on both after the exception and past the cancelled
  // request.
  EXPECT_EQ(events, (Lines{"waiting cancelled", "throwing answered", "third answered"}));
  // The exception is reported instead of reaching the test. Taking the report also removes it,
  // since a leftover report would fail the test.
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The first request's callback has thrown an exception.";

  // The wait below counts events, so the three old ones have to go.
  events.clear();
  const std::shared_ptr<IHandle> running = queueRequest("running");
  queueRequest("next");
  // The queue is idle before "running" is added, so that request has already been sent when it is
  // cancelled. The queue must then start "next" without a response to the first one.
  EXPECT_TRUE(running->Cancel());
  WaitUntil([&events] { return events.size() == 2; });
  EXPECT_EQ(events, (Lines{"running cancelled", "next answered"}));
}

}  // namespace RestManagerTests
}  // namespace Brumbold::Networking
