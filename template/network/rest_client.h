#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/kernel/managed_object.h"
#include "template/network/rest_manager.h"

namespace Brumbold::Networking {

// Sends REST requests through engine::HttpClient.
class DefaultClient final : public ManagedObject<RestManager>,
                            public IClient,
                            public std::enable_shared_from_this<DefaultClient> {
 public:
  class Request;

  explicit DefaultClient(std::string url);

  using IClient::CreateRequest;
  std::shared_ptr<IRequest> CreateRequest(std::string resource, RequestMethod method) override;
  void AddResponseSerialiser(std::shared_ptr<const ISerialiser> serialiser) override;
  double GetTimeout() const override;
  void SetTimeout(double seconds) override;
  double GetReadWriteTimeout() const override;
  void SetReadWriteTimeout(double seconds) override;
  void Release() override;

  void OnShutdown() override;

  // The requests that are neither finished nor cancelled.
  const std::vector<std::shared_ptr<Request>>& GetRequestList() const { return requestList_; }

 private:
  class Response;

  const ISerialiser* FindSerialiser(std::string_view contentType) const;
  void RemoveRequest(const Request& request);

  // The address, timeouts and other settings that each new request starts with.
  engine::HttpRequest defaults_;
  bool isReleased_ = false;
  std::vector<std::shared_ptr<Request>> requestList_;
  std::vector<std::shared_ptr<const ISerialiser>> serialisers_;
};

class DefaultClient::Request final : public IRequest,
                                     public IHandle,
                                     public std::enable_shared_from_this<Request> {
 public:
  Request(std::weak_ptr<DefaultClient> client, engine::HttpRequest httpRequest);

  void SetFormat(RequestFormat format) override { format_ = format; }
  void SetJsonSerialiser(std::shared_ptr<const IJsonSerialiser> serialiser) override {
    jsonSerialiser_ = std::move(serialiser);
  }
  void SetXmlSerialiser(std::shared_ptr<const IXmlSerialiser> serialiser) override {
    xmlSerialiser_ = std::move(serialiser);
  }
  void AddJsonBody(std::string json) override;
  void AddHeader(std::string name, std::string value) override;
  void AddQueryParameter(std::string name, std::string value) override;
  void AddUrlSegmentParameter(std::string_view name, std::string_view value) override;

  std::string GetUri() const override { return engine::GetFullAddress(httpRequest_); }
  std::string GetContent() const override;
  IResponse::Headers GetHeaders() const override;
  // The headers and the body, one per line, as "name : value".
  std::string FormatParameters() const;

  double GetTimeout() const override;
  void SetTimeout(double seconds) override;
  double GetReadWriteTimeout() const override;
  void SetReadWriteTimeout(double seconds) override;

  std::shared_ptr<IHandle> SendExpecting(const engine::ValueType* dataType,
                                         ResponseAction responseAction,
                                         CancelAction cancelAction) override;

  // Returns false if there is nothing to cancel, for example because the request has already
  // finished.
  bool Cancel() override;
  // Prevents a request that has not been sent yet from ever being sent.
  void Abort();

 protected:
  void AddSerialisedBody(const void* body, const engine::ValueType& type) override;

 private:
  enum class State { Created, Aborted, InFlight, Finished };

  void Receive(const engine::HttpResult& result, const engine::ValueType* dataType,
               const ResponseAction& responseAction);
  void RemoveFromClient();

  std::weak_ptr<DefaultClient> client_;
  engine::HttpRequest httpRequest_;
  // The unescaped parameters from AddUrlSegmentParameter. Only used by GetContent.
  engine::HttpFields segments_;
  RequestFormat format_ = RequestFormat::Json;
  std::shared_ptr<const IJsonSerialiser> jsonSerialiser_;
  std::shared_ptr<const IXmlSerialiser> xmlSerialiser_;
  State state_ = State::Created;
  std::shared_ptr<engine::HttpExchange> exchange_;
  CancelAction cancelAction_;
};

}  // namespace Brumbold::Networking
