#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/errors.h"
#include "engine/platform/http_client.h"
#include "engine/text/text.h"
#include "framework/kernel/error_value.h"
#include "framework/kernel/handle.h"

namespace engine {
class ValueType;
template <typename Value>
const ValueType& ValueTypeOf();
}  // namespace engine

// Requests to REST services as their users see them. Bodies and typed answers are values that the
// engine can store; whoever uses these templates includes engine/type/type_builder.h.
namespace Brumbold::Networking {

// The HTTP implementation behind a client.
enum class SubSystem { Default = 0 };
using RequestMethod = engine::HttpMethod;
enum class RequestFormat { Json = 0, XML = 1 };

// Completed means that a response arrived, whatever its HTTP status. Exception stands for a broken
// exchange and for a body that could not be read. The HTTP client here reports no plain errors.
enum class ResponseStatus { Completed = 0, Exception = 1, Error = 2, TimedOut = 3 };

class Error final : public Brumbold::Error::IError {
 public:
  explicit Error(std::string message) : message(std::move(message)) {}

  void Log() const override {}

  const std::string message;
};

// Turns values into texts and back. The type describes the value at the address.
class ISerialiser {
 public:
  virtual ~ISerialiser() = default;

  virtual std::string Serialise(const void* value, const engine::ValueType& type) const = 0;
  // Raises a format error for text that does not fit.
  virtual void Deserialise(void* value, const engine::ValueType& type,
                           std::string_view text) const = 0;

  virtual std::string GetRequestContentType() const = 0;
  // "*" at the beginning of a type stands for any text.
  virtual std::vector<std::string> GetReponseContentTypeList() const = 0;

  // For formats that know them; JSON does not.
  std::string rootElement;
  std::string xmlNamespace;
  std::string dateFormat;
};

class IJsonSerialiser : public ISerialiser {};
class IXmlSerialiser : public ISerialiser {};

class JsonSerialiserCommon : public IJsonSerialiser {
 public:
  std::string GetRequestContentType() const override { return "application/json"; }
  std::vector<std::string> GetReponseContentTypeList() const override {
    return {"application/json", "text/json", "text/x-json", "text/javascript", "*+json"};
  }
};

struct IgnoringCaseLess {
  bool operator()(const std::string& left, const std::string& right) const {
    return engine::CompareIgnoringCase(left, right) < 0;
  }
};

// What is asked and answered, whatever carries it; REST is one way.
class ITransportRequest {
 public:
  virtual ~ITransportRequest() = default;
};
class ITransportResponse {
 public:
  virtual ~ITransportResponse() = default;

  // Of a REST response the HTTP status.
  virtual int GetStatusCodeValue() const = 0;
  // The service's own code, which a REST service sends as the header "EC".
  virtual std::optional<std::string> GetErrorCode() const = 0;
};

class IRequest;

// Lives during the call that delivers it. All but the request and the status raise an
// invalid-operation error when the status has no such part.
class IResponse : public ITransportResponse {
 public:
  using Headers = std::map<std::string, std::string, IgnoringCaseLess>;

  virtual const IRequest& GetRequest() const = 0;
  virtual ResponseStatus GetStatus() const = 0;
  virtual std::exception_ptr GetException() const = 0;
  virtual const Error& GetError() const = 0;

  virtual const std::vector<std::uint8_t>& GetRawBytes() const = 0;
  virtual std::string_view GetContent() const = 0;
  virtual const std::string& GetContentType() const = 0;
  virtual std::int64_t GetContentLength() const = 0;
  virtual std::string GetContentEncoding() const = 0;
  // The HTTP status.
  virtual int GetStatusCode() const = 0;
  int GetStatusCodeValue() const final { return GetStatusCode(); }
  // A name that occurs several times has all values, joined with ", ".
  virtual const Headers& GetHeaders() const = 0;

  // The body as the type that the request expected. Nullptr when the server reported a failure, or
  // answered with a kind of content that no serialiser reads.
  template <typename TData>
  const TData* GetData() const {
    return static_cast<const TData*>(FindData(engine::ValueTypeOf<TData>()));
  }

 protected:
  // Raises an invalid-cast error for any other type than the expected one.
  virtual const void* FindData(const engine::ValueType& type) const = 0;
};

class IRequest : public ITransportRequest {
 public:
  using ResponseAction = std::function<void(const IResponse&)>;
  using CancelAction = std::function<void()>;

  virtual void SetFormat(RequestFormat format) = 0;
  virtual void SetJsonSerialiser(std::shared_ptr<const IJsonSerialiser> serialiser) = 0;
  virtual void SetXmlSerialiser(std::shared_ptr<const IXmlSerialiser> serialiser) = 0;

  // Written by the serialiser of the request's format, which must have been set.
  template <typename TBody>
  void AddBody(const TBody& body) {
    AddSerialisedBody(&body, engine::ValueTypeOf<TBody>());
  }
  virtual void AddJsonBody(std::string json) = 0;
  virtual void AddHeader(std::string name, std::string value) = 0;
  virtual void AddQueryParameter(std::string name, std::string value) = 0;
  // Takes the place of "{name}" in the resource, escaped.
  virtual void AddUrlSegmentParameter(std::string_view name, std::string_view value) = 0;

  virtual std::string GetUri() const = 0;
  // The parameters as "name=value", for people.
  virtual std::string GetContent() const = 0;
  virtual IResponse::Headers GetHeaders() const = 0;

  // For the whole exchange, and for any stretch without a byte. Seconds; 0 sets no limit.
  virtual double GetTimeout() const = 0;
  virtual void SetTimeout(double seconds) = 0;
  virtual double GetReadWriteTimeout() const = 0;
  virtual void SetReadWriteTimeout(double seconds) = 0;

  // A request is sent once. One of the two actions follows, on the main thread: the response with a
  // later frame, the cancellation during the call that cancels. A request whose client is gone is
  // cancelled at once.
  std::shared_ptr<IHandle> Send(ResponseAction responseAction, CancelAction cancelAction = {}) {
    return SendExpecting(nullptr, std::move(responseAction), std::move(cancelAction));
  }
  template <typename TData>
  std::shared_ptr<IHandle> Send(ResponseAction responseAction, CancelAction cancelAction = {}) {
    return SendExpecting(&engine::ValueTypeOf<TData>(), std::move(responseAction),
                         std::move(cancelAction));
  }
  // The type of the response's data, or nullptr.
  virtual std::shared_ptr<IHandle> SendExpecting(const engine::ValueType* dataType,
                                                 ResponseAction responseAction,
                                                 CancelAction cancelAction) = 0;

 protected:
  virtual void AddSerialisedBody(const void* body, const engine::ValueType& type) = 0;
};

// Makes requests to one base address.
class IClient {
 public:
  virtual ~IClient() = default;

  // The resource is a path below the base address.
  virtual std::shared_ptr<IRequest> CreateRequest(std::string resource, RequestMethod method) = 0;
  std::shared_ptr<IRequest> CreateRequest(RequestMethod method) {
    return CreateRequest("", method);
  }

  // Reads the typed responses of its content types.
  virtual void AddResponseSerialiser(std::shared_ptr<const ISerialiser> serialiser) = 0;

  // What requests made from now on begin with.
  virtual double GetTimeout() const = 0;
  virtual void SetTimeout(double seconds) = 0;
  virtual double GetReadWriteTimeout() const = 0;
  virtual void SetReadWriteTimeout(double seconds) = 0;

  // Cancels all requests and ends the client.
  virtual void Release() = 0;
};

}  // namespace Brumbold::Networking
