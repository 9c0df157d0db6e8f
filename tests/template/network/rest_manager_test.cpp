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
  RestManagerTest() { setenv("no_proxy", "127.0.0.1", 1); }

  std::shared_ptr<IClient> CreateClient(const std::string& address) {
    StartScene<RestManager>();
    const std::shared_ptr<IClient> client = Get<RestManager>().CreateClient(address);
    client->AddResponseSerialiser(std::make_shared<Serialiser>());
    return client;
  }
  static std::size_t CountRequests(const std::shared_ptr<IClient>& client) {
    return dynamic_cast<DefaultClient&>(*client).GetRequestList().size();
  }

  bool WaitUntil(const std::function<bool()>& condition) {
    for (int round = 0; round < 10000 && !condition(); ++round) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      RunFrames(1);
    }
    return condition();
  }

  // Sends a request that expects numbers, and describes what came back.
  std::string Exchange(const std::shared_ptr<IRequest>& request) {
    std::string outcome;
    request->Send<Numbers>([&outcome](const IResponse& response) {
      switch (response.GetStatus()) {
        case ResponseStatus::Completed: {
          const Numbers* const numbers = response.GetData<Numbers>();
          outcome = std::to_string(response.GetStatusCode()) + " " +
                    (numbers != nullptr ? std::to_string(numbers->size()) : "-");
          EXPECT_THROW(response.GetException(), engine::InvalidOperationError);
          break;
        }
        case ResponseStatus::Exception:
          outcome = "exception";
          EXPECT_NE(response.GetException(), nullptr);
          break;
        default:
          outcome = "timed out";
          EXPECT_THROW(response.GetContent(), engine::InvalidOperationError);
      }
    });
    WaitUntil([&outcome] { return !outcome.empty(); });
    return outcome;
  }
};

TEST_F(RestManagerTest, TheServerGetsTheWholeRequest) {
  tests::LoopbackServer server([](const std::string& request) {
    return tests::LoopbackServer::MakeResponse(
        "404 Not Found", request, "Content-Type: application/json; charset=utf-8\r\nEC: 17\r\n");
  });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress() + "/api");
  const std::shared_ptr<IRequest> request =
      client->CreateRequest("waterfall/{id}", RequestMethod::Post);
  request->AddUrlSegmentParameter("id", "7f3 a/b");
  request->AddQueryParameter("platform", "G");
  request->SetJsonSerialiser(std::make_shared<Serialiser>());
  request->AddBody(Numbers{1, 2});
  request->AddHeader("Place", "west");
  EXPECT_EQ(std::dynamic_pointer_cast<DefaultClient::Request>(request)->FormatParameters(),
            "Place : west\napplication/json : [1,2]");

  std::string seen;
  request->Send<Numbers>([&seen](const IResponse& response) {
    EXPECT_EQ(response.GetStatus(), ResponseStatus::Completed);
    EXPECT_EQ(response.GetStatusCode(), 404);
    EXPECT_EQ(response.GetErrorCode(), "17");
    EXPECT_EQ(response.GetData<Numbers>(), nullptr);
    seen = response.GetContent();
  });
  EXPECT_THROW(request->Send({}), engine::InvalidOperationError);
  ASSERT_TRUE(WaitUntil([&seen] { return !seen.empty(); }));
  EXPECT_TRUE(seen.starts_with("POST /api/waterfall/7f3%20a%2Fb?platform=G HTTP/1.1\r\n")) << seen;
  EXPECT_NE(seen.find("Content-Type: application/json\r\n"), std::string::npos);
  EXPECT_TRUE(seen.ends_with("\r\n\r\n[1,2]")) << seen;
  EXPECT_EQ(CountRequests(client), 0u);
}

TEST_F(RestManagerTest, ReportsHowARequestFailed) {
  const std::string json = "Content-Type: application/json\r\n";
  std::string answer;
  std::string closedAddress;
  {
    tests::LoopbackServer closed([](const std::string&) { return "x"; });
    closedAddress = closed.GetAddress();
  }
  EXPECT_EQ(Exchange(CreateClient(closedAddress)->CreateRequest(RequestMethod::Get)), "exception");

  tests::LoopbackServer server([&answer](const std::string&) { return answer; });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  client->SetReadWriteTimeout(0.2);
  const std::vector<std::pair<std::string, std::string>> cases = {
      {tests::LoopbackServer::MakeResponse("200 OK", "[1,2,3]", json), "200 3"},
      {tests::LoopbackServer::MakeResponse("200 OK", "null", json), "200 0"},
      {tests::LoopbackServer::MakeResponse("200 OK", "[1,2", json), "exception"},
      {tests::LoopbackServer::MakeResponse("200 OK", "<html>", "Content-Type: text/html\r\n"),
       "200 -"},
      {tests::LoopbackServer::MakeResponse("500 Oh", "{}", json), "500 -"},
      {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[1", "exception"},
      {"", "timed out"}};
  for (const auto& [response, outcome] : cases) {
    answer = response;
    EXPECT_EQ(Exchange(client->CreateRequest(RequestMethod::Get)), outcome) << response;
  }
}

TEST_F(RestManagerTest, AReleasedClientCancelsItsRequests) {
  tests::LoopbackServer server([](const std::string&) { return ""; });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  std::string events;
  const auto fail = [](const IResponse&) { ADD_FAILURE(); };
  const std::shared_ptr<IRequest> sent = client->CreateRequest(RequestMethod::Get);
  const std::shared_ptr<IRequest> waiting = client->CreateRequest(RequestMethod::Get);
  const std::shared_ptr<IHandle> handle = sent->Send(fail, [&events] { events += "sent "; });

  client->Release();
  EXPECT_EQ(events, "sent ");
  EXPECT_EQ(CountRequests(client), 0u);
  EXPECT_FALSE(handle->Cancel());
  waiting->Send(fail, [&events] { events += "waiting "; });
  client->CreateRequest(RequestMethod::Get)->Send(fail, [&events] { events += "late"; });
  EXPECT_EQ(events, "sent waiting late");
  RunFrames(3);
}

TEST_F(RestManagerTest, AQueueContinuesAfterErrorsAndCancellations) {
  tests::LoopbackServer server(
      [](const std::string&) { return tests::LoopbackServer::MakeResponse("200 OK", "x"); });
  const std::shared_ptr<IClient> client = CreateClient(server.GetAddress());
  const std::shared_ptr<RequestQueue> queue = Get<RestManager>().CreateQueue();
  std::string events;
  const auto add = [&](const std::string& name) {
    return queue->QueueRequest(
        client->CreateRequest(RequestMethod::Get),
        [&events, name](const IResponse&) {
          events += name;
          if (name == "a") {
            throw engine::InvalidOperationError("a");
          }
        },
        [&events, name] { events += "-" + name; });
  };
  add("a");
  const std::shared_ptr<IHandle> second = add("b");
  add("c");
  EXPECT_TRUE(second->Cancel());
  EXPECT_FALSE(second->Cancel());
  EXPECT_TRUE(WaitUntil([&events] { return events == "-bac"; })) << events;
  EXPECT_EQ(TakeExceptions().size(), 1u);

  const std::shared_ptr<IHandle> running = add("d");
  add("e");
  EXPECT_TRUE(running->Cancel());
  EXPECT_TRUE(WaitUntil([&events] { return events == "-bac-de"; })) << events;
}

}  // namespace RestManagerTests
}  // namespace Brumbold::Networking
