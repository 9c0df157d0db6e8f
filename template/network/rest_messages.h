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

// The interfaces for requests to REST services. Request bodies and typed responses can be any
// values that the engine can serialise. To use the templates, include engine/type/type_builder.h.
namespace Brumbold::Networking {

// The HTTP implementation behind a client.
enum class SubSystem { Default = 0 };
using RequestMethod = engine::HttpMethod;
enum class RequestFormat { Json = 0, XML = 1 };

// Completed means that a response arrived, whatever its HTTP status. Exception means that the
// connection failed or that the body could not be parsed. DefaultClient never reports Error.
enum class ResponseStatus { Completed = 0, Exception = 1, Error = 2, TimedOut = 3 };

class Error final : public Brumbold::Error::IError {
 public:
  explicit Error(std::string message) : message(std::move(message)) {}

  void Log() const override {}

  const std::string message;
};

// Converts values to text and back. `type` describes the object that `value` points to.
class ISerialiser {
 public:
  virtual ~ISerialiser() = default;

  virtual std::string Serialise(const void* value, const engine::ValueType& type) const = 0;
  // Throws FormatError if the text does not match the type.
  virtual void Deserialise(void* value, const engine::ValueType& type,
                           std::string_view text) const = 0;

  virtual std::string GetRequestContentType() const = 0;
  // A content type may begin with "*" as a wildcard.
  virtual std::vector<std::string> GetResponseContentTypeList() const = 0;

  // Only for formats that support these settings. JSON does not.
  std::string rootElement;
  std::string xmlNamespace;
  std::string dateFormat;
};

class IJsonSerialiser : public ISerialiser {};
class IXmlSerialiser : public ISerialiser {};

class JsonSerialiserCommon : public IJsonSerialiser {
 public:
  std::string GetRequestContentType() const override { return "application/json"; }
  std::vector<std::string> GetResponseContentTypeList() const override {
    return {"application/json", "text/json", "text/x-json", "text/javascript", "*+json"};
  }
};

struct CaseInsensitiveLess {
  bool operator()(const std::string& left, const std::string& right) const {
    return engine::CompareIgnoringCase(left, right) < 0;
  }
};

// The base classes for requests and responses of all protocols, including REST.
class ITransportRequest {
 public:
  virtual ~ITransportRequest() = default;
};
class ITransportResponse {
 public:
  virtual ~ITransportResponse() = default;

  // For a REST response, this is the HTTP status.
  virtual int GetStatusCodeValue() const = 0;
  // The service's own error code. A REST service sends it in the "EC" header.
  virtual std::optional<std::string> GetErrorCode() const = 0;
};

class IRequest;

// The response to a request. Only valid during the callback that receives it. Check GetStatus
// first. After a timeout, for example, there is no body, and GetContent throws
// InvalidOperationError.
class IResponse : public ITransportResponse {
 public:
  using Headers = std::map<std::string, std::string, CaseInsensitiveLess>;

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
  // If a header occurs several times, its values are joined with ", ".
  virtual const Headers& GetHeaders() const = 0;

  // The body, converted to the type that the request expected. nullptr if the server reported a
  // failure, or if no serialiser supports the content type.
  template <typename TData>
  const TData* GetData() const {
    return static_cast<const TData*>(FindData(engine::ValueTypeOf<TData>()));
  }

 protected:
  // Throws InvalidCastError if `type` is not the type that the request expected.
  virtual const void* FindData(const engine::ValueType& type) const = 0;
};

class IRequest : public ITransportRequest {
 public:
  using ResponseAction = std::function<void(const IResponse&)>;
  using CancelAction = std::function<void()>;

  virtual void SetFormat(RequestFormat format) = 0;
  virtual void SetJsonSerialiser(std::shared_ptr<const IJsonSerialiser> serialiser) = 0;
  virtual void SetXmlSerialiser(std::shared_ptr<const IXmlSerialiser> serialiser) = 0;

  // Serialises the body in the request's format. Set the serialiser for that format first.
  template <typename TBody>
  void AddBody(const TBody& body) {
    AddSerialisedBody(&body, engine::ValueTypeOf<TBody>());
  }
  virtual void AddJsonBody(std::string json) = 0;
  virtual void AddHeader(std::string name, std::string value) = 0;
  virtual void AddQueryParameter(std::string name, std::string value) = 0;
  // Replaces "{name}" in the URL's path with the escaped value.
  virtual void AddUrlSegmentParameter(std::string_view name, std::string_view value) = 0;

  virtual std::string GetUri() const = 0;
  // All parameters as "name=value", for people to read.
  virtual std::string GetContent() const = 0;
  virtual IResponse::Headers GetHeaders() const = 0;

  // SetTimeout limits the whole exchange, and SetReadWriteTimeout the time without any data. Both
  // are in seconds; 0 means no limit.
  virtual double GetTimeout() const = 0;
  virtual void SetTimeout(double seconds) = 0;
  virtual double GetReadWriteTimeout() const = 0;
  virtual void SetReadWriteTimeout(double seconds) = 0;

  // A request can only be sent once. Calls `cancelAction` if the request is cancelled. Otherwise,
  // calls `responseAction`, even if the request fails. Both are called on the main thread.
  std::shared_ptr<IHandle> Send(ResponseAction responseAction, CancelAction cancelAction = {}) {
    return SendExpecting(nullptr, std::move(responseAction), std::move(cancelAction));
  }
  template <typename TData>
  std::shared_ptr<IHandle> Send(ResponseAction responseAction, CancelAction cancelAction = {}) {
    return SendExpecting(&engine::ValueTypeOf<TData>(), std::move(responseAction),
                         std::move(cancelAction));
  }
  // `dataType` is the type of the response's data, or nullptr if no data is expected.
  virtual std::shared_ptr<IHandle> SendExpecting(const engine::ValueType* dataType,
                                                 ResponseAction responseAction,
                                                 CancelAction cancelAction) = 0;

 protected:
  virtual void AddSerialisedBody(const void* body, const engine::ValueType& type) = 0;
};

// Creates requests to a server. All requests of a client have the same base address.
class IClient {
 public:
  virtual ~IClient() = default;

  // The resource is a path below the base address.
  virtual std::shared_ptr<IRequest> CreateRequest(std::string resource, RequestMethod method) = 0;
  std::shared_ptr<IRequest> CreateRequest(RequestMethod method) {
    return CreateRequest("", method);
  }

  // Adds a serialiser for the bodies of responses. It is used if it supports the response's content
  // type.
  virtual void AddResponseSerialiser(std::shared_ptr<const ISerialiser> serialiser) = 0;

  // The default timeouts of new requests.
  virtual double GetTimeout() const = 0;
  virtual void SetTimeout(double seconds) = 0;
  virtual double GetReadWriteTimeout() const = 0;
  virtual void SetReadWriteTimeout(double seconds) = 0;

  // Cancels all requests. Requests that are sent later are cancelled immediately.
  virtual void Release() = 0;
};

}  // namespace Brumbold::Networking
