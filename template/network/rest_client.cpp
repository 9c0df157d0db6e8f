/*
 * Takes a REST request from its creation to its response or cancellation. The client copies its
 * defaults into each new request and lists it until it finishes or is cancelled. A sent request
 * goes to engine::HttpClient, whose callback leads to Receive; that builds a short-lived Response,
 * lets the client pick a serialiser for the body, and runs the response action. The request's
 * state_ guards the order: Created leads to InFlight and then Finished, or to Aborted, after which
 * it is never sent. The client owns its listed requests, but they refer to it weakly, so a request
 * can outlive its client.
 */
#include "template/network/rest_client.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/text/encoding.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Networking {

namespace {

constexpr int millisecondsPerSecond = 1000;

int ToMilliseconds(double seconds) {
  return engine::SaturatingCast<int>(seconds * millisecondsPerSecond);
}
// The cast comes before the division, so that 1500 gives 1.5 and not 1.
double ToSeconds(int milliseconds) {
  return static_cast<double>(milliseconds) / millisecondsPerSecond;
}

// Only a leading "*" is a wildcard: "*+json" matches "application/problem+json", because the type
// ends with "+json". A lone "*" matches everything.
bool MatchesContentType(std::string_view contentType, std::string_view pattern) {
  return pattern.starts_with('*') ? contentType.ends_with(pattern.substr(1))
                                  : contentType == pattern;
}

}  // namespace

// Refers to the request and the result without owning them, so it must not outlive the call of
// Receive that creates it. The status and the HTTP state are separate: if parsing fails, the
// status becomes Exception, but the body, headers and HTTP status can still be read.
class DefaultClient::Response final : public IResponse {
 public:
  Response(const IRequest& request, const engine::HttpResult& result)
      : request_(request), result_(result) {
    // A timeout stores no exception, so GetException throws after it. Other failures are wrapped
    // with the error text of the result.
    if (result.state == engine::HttpState::TimedOut) {
      status_ = ResponseStatus::TimedOut;
    } else if (result.state != engine::HttpState::Completed) {
      Fail(std::make_exception_ptr(engine::InvalidOperationError(result.errorText)));
    }
  }

  void ReadData(const ISerialiser& serialiser, const engine::ValueType& type) {
    try {
      std::shared_ptr<void> data = type.Create();
      serialiser.Deserialise(data.get(), type, engine::AsText(result_.body));
      // Assigned only after parsing has succeeded, so a half-filled object is never handed out and
      // data_ stays null after an error.
      data_ = std::move(data);
    } catch (const engine::Error&) {
      Fail(std::current_exception());
    }
  }
  void SetExpectedType(const engine::ValueType* type) { dataType_ = type; }

  const IRequest& GetRequest() const override { return request_; }
  ResponseStatus GetStatus() const override { return status_; }
  std::exception_ptr GetException() const override {
    if (exception_ == nullptr) {
      throw engine::InvalidOperationError(
          "Execption has not been set. Check Status for 'Exception' before calling");
    }
    return exception_;
  }
  const Networking::Error& GetError() const override {
    throw engine::InvalidOperationError(
        "Error has not been set. Check Status for 'Error' before calling");
  }

  const std::vector<std::uint8_t>& GetRawBytes() const override { return GetResult().body; }
  std::string_view GetContent() const override { return engine::AsText(GetResult().body); }
  const std::string& GetContentType() const override { return GetResult().contentType; }
  std::int64_t GetContentLength() const override {
    return static_cast<std::int64_t>(GetResult().body.size());
  }
  std::string GetContentEncoding() const override {
    return FindHeader("Content-Encoding").value_or("");
  }
  int GetStatusCode() const override { return GetResult().statusCode; }
  const Headers& GetHeaders() const override {
    const engine::HttpFields& fields = GetResult().headers;
    // Join the headers only once, at the first call.
    if (headers_.empty()) {
      for (const auto& [name, value] : fields) {
        // The map ignores case, so "Via: a" and "via: b" become one entry, "a, b", under the
        // spelling that came first.
        const auto [header, isNew] = headers_.try_emplace(name, value);
        if (!isNew) {
          header->second += ", " + value;
        }
      }
    }
    return headers_;
  }
  std::optional<std::string> GetErrorCode() const override { return FindHeader("EC"); }

 protected:
  const void* FindData(const engine::ValueType& type) const override {
    GetResult();  // Throws if the request has not completed.
    // Types are compared by address, so the caller must pass the same ValueType object that the
    // request was sent with. If no type was expected, dataType_ is null and every call throws.
    if (&type != dataType_) {
      throw engine::InvalidCastError("The request did not expect a " + type.GetName() + ".");
    }
    return data_.get();
  }

 private:
  // Sets both members together, so that the status Exception always comes with an exception for
  // GetException to return.
  void Fail(std::exception_ptr exception) {
    status_ = ResponseStatus::Exception;
    exception_ = std::move(exception);
  }

  const engine::HttpResult& GetResult() const {
    if (result_.state != engine::HttpState::Completed) {
      throw engine::InvalidOperationError(
          "The request did not complete. Check Status for 'Completed' before calling");
    }
    return result_;
  }

  // Returns nullopt for a missing header, but throws if the request did not complete, because
  // GetHeaders does.
  std::optional<std::string> FindHeader(const std::string& name) const {
    const Headers& headers = GetHeaders();
    const auto header = headers.find(name);
    return header != headers.end() ? std::optional(header->second) : std::nullopt;
  }

  const IRequest& request_;
  const engine::HttpResult& result_;
  ResponseStatus status_ = ResponseStatus::Completed;
  std::exception_ptr exception_;
  const engine::ValueType* dataType_ = nullptr;
  std::shared_ptr<void> data_;
  // Filled by the first call of GetHeaders.
  mutable Headers headers_;
};

DefaultClient::DefaultClient(std::string url) {
  defaults_.address = std::move(url);
}

std::shared_ptr<IRequest> DefaultClient::CreateRequest(std::string resource, RequestMethod method) {
  // This is a copy, so changing the client's timeouts later does not affect requests that already
  // exist.
  engine::HttpRequest httpRequest = defaults_;
  httpRequest.resource = std::move(resource);
  httpRequest.method = method;
  auto request = std::make_shared<Request>(weak_from_this(), std::move(httpRequest));
  // After the shutdown, a request is still returned, but it is aborted and not listed. Sending it
  // only runs its cancel action.
  if (isReleased_) {
    request->Abort();
  } else {
    requestList_.push_back(request);
  }
  return request;
}

void DefaultClient::AddResponseSerialiser(std::shared_ptr<const ISerialiser> serialiser) {
  serialisers_.push_back(std::move(serialiser));
}

double DefaultClient::GetTimeout() const {
  return ToSeconds(defaults_.timeoutMilliseconds);
}
void DefaultClient::SetTimeout(double seconds) {
  defaults_.timeoutMilliseconds = ToMilliseconds(seconds);
}
double DefaultClient::GetReadWriteTimeout() const {
  return ToSeconds(defaults_.idleTimeoutMilliseconds);
}
void DefaultClient::SetReadWriteTimeout(double seconds) {
  defaults_.idleTimeoutMilliseconds = ToMilliseconds(seconds);
}

void DefaultClient::Release() {
  // Without a manager, this does nothing.
  if (const engine::Ref<RestManager> manager = GetManager()) {
    manager->ReleaseManagedObject(*this);
  }
}

void DefaultClient::OnShutdown() {
  // Set before any callback can run, so that a request created by a cancel action is aborted at
  // once.
  isReleased_ = true;
  // Copy the list, because Cancel removes requests from it.
  const std::vector<std::shared_ptr<Request>> requests = requestList_;
  // Abort all unsent requests first, so that a callback of a cancelled request cannot send them.
  for (const std::shared_ptr<Request>& request : requests) {
    request->Abort();
  }
  for (const std::shared_ptr<Request>& request : requests) {
    // Each request is guarded separately, so that an error in one cancel action does not keep the
    // remaining requests from being cancelled.
    engine::CatchAndLog(nullptr, [&request] { request->Cancel(); });
  }
  ManagedObject::OnShutdown();
}

// The result still belongs to the client, so the caller must keep the client alive while using it.
// Returns nullptr if no pattern matches.
const ISerialiser* DefaultClient::FindSerialiser(std::string_view contentType) const {
  // Remove parameters, such as "; charset=utf-8".
  const std::string mediaType =
      engine::ToLower(engine::Trim(contentType.substr(0, contentType.find(';'))));
  // The serialiser that was added last takes precedence.
  for (auto serialiser = serialisers_.rbegin(); serialiser != serialisers_.rend(); ++serialiser) {
    for (const std::string& pattern : (*serialiser)->GetResponseContentTypeList()) {
      if (MatchesContentType(mediaType, pattern)) {
        return serialiser->get();
      }
    }
  }
  return nullptr;
}

// Does nothing if the request is not in the list. This may drop a reference that keeps the request
// alive, so a caller that goes on using the request needs its own.
void DefaultClient::RemoveRequest(const Request& request) {
  std::erase_if(requestList_, [&request](const auto& known) { return known.get() == &request; });
}

DefaultClient::Request::Request(std::weak_ptr<DefaultClient> client,
                                engine::HttpRequest httpRequest)
    : client_(std::move(client)), httpRequest_(std::move(httpRequest)) {
}

void DefaultClient::Request::AddSerialisedBody(const void* body, const engine::ValueType& type) {
  const ISerialiser* serialiser = jsonSerialiser_.get();
  if (format_ == RequestFormat::XML) {
    serialiser = xmlSerialiser_.get();
  }
  // Checked before anything is changed, so a missing serialiser leaves an earlier body and its
  // content type in place.
  if (serialiser == nullptr) {
    throw engine::InvalidOperationError("The request has no serialiser for its body.");
  }
  httpRequest_.body = serialiser->Serialise(body, type);
  httpRequest_.contentType = serialiser->GetRequestContentType();
}

// Takes the text as it is, whatever the request's format, and needs no serialiser. Replaces any
// earlier body.
void DefaultClient::Request::AddJsonBody(std::string json) {
  httpRequest_.body = std::move(json);
  httpRequest_.contentType = "application/json";
}

void DefaultClient::Request::AddHeader(std::string name, std::string value) {
  httpRequest_.headers.emplace_back(std::move(name), std::move(value));
}

void DefaultClient::Request::AddQueryParameter(std::string name, std::string value) {
  httpRequest_.query.emplace_back(std::move(name), std::move(value));
}

void DefaultClient::Request::AddUrlSegmentParameter(std::string_view name, std::string_view value) {
  // Escape spaces as "%20", because "+" only means a space in a query, not in a path.
  const std::string escaped = engine::Replace(engine::EscapeUrl(value), "+", "%20");
  httpRequest_.resource =
      engine::Replace(httpRequest_.resource, "{" + std::string(name) + "}", escaped);
  // The value is now part of the resource and can't be told apart from the path, so it is also
  // kept here for GetContent.
  segments_.emplace_back(name, value);
}

// Lists all parameters of the request for people to read, for example in a log.
std::string DefaultClient::Request::GetContent() const {
  std::vector<std::string> parameters;
  // Sets the order of the output. A segment id=7, a query parameter page=2 and the JSON body {}
  // give "id=7 page=2 application/json={}".
  for (const engine::HttpFields* fields :
       {&segments_, &httpRequest_.query, &httpRequest_.headers}) {
    for (const auto& [name, value] : *fields) {
      parameters.push_back(name + "=" + value);
    }
  }
  if (!httpRequest_.body.empty()) {
    parameters.push_back(httpRequest_.contentType + "=" + httpRequest_.body);
  }
  return engine::Join(parameters, " ");
}

// The map has one entry per name, ignoring case. Unlike in a response, the values of repeated
// headers are not joined.
IResponse::Headers DefaultClient::Request::GetHeaders() const {
  return {httpRequest_.headers.begin(), httpRequest_.headers.end()};
}

std::string DefaultClient::Request::FormatParameters() const {
  std::vector<std::string> lines;
  for (const auto& [name, value] : httpRequest_.headers) {
    lines.push_back(name + " : " + value);
  }
  if (!httpRequest_.body.empty()) {
    lines.push_back(httpRequest_.contentType + " : " + httpRequest_.body);
  }
  return engine::Join(lines, "\n");
}

double DefaultClient::Request::GetTimeout() const {
  return ToSeconds(httpRequest_.timeoutMilliseconds);
}
void DefaultClient::Request::SetTimeout(double seconds) {
  httpRequest_.timeoutMilliseconds = ToMilliseconds(seconds);
}
double DefaultClient::Request::GetReadWriteTimeout() const {
  return ToSeconds(httpRequest_.idleTimeoutMilliseconds);
}
void DefaultClient::Request::SetReadWriteTimeout(double seconds) {
  httpRequest_.idleTimeoutMilliseconds = ToMilliseconds(seconds);
}

std::shared_ptr<IHandle> DefaultClient::Request::SendExpecting(const engine::ValueType* dataType,
                                                               ResponseAction responseAction,
                                                               CancelAction cancelAction) {
  if (state_ == State::InFlight || state_ == State::Finished) {
    throw engine::InvalidOperationError("The request has been sent already.");
  }
  const std::shared_ptr<Request> self = shared_from_this();
  // Requests of a released client are cancelled immediately.
  if (state_ == State::Aborted || client_.expired()) {
    if (cancelAction) {
      cancelAction();
    }
    return self;
  }
  // The state must be InFlight before the exchange starts, because Receive ignores results in any
  // other state.
  state_ = State::InFlight;
  cancelAction_ = std::move(cancelAction);
  exchange_ = engine::GetService<engine::HttpClient>().Send(
      httpRequest_,
      [self, dataType, responseAction = std::move(responseAction)](
          const engine::HttpResult& result) { self->Receive(result, dataType, responseAction); });
  return self;
}

void DefaultClient::Request::Receive(const engine::HttpResult& result,
                                     const engine::ValueType* dataType,
                                     const ResponseAction& responseAction) {
  // Ignore the response if the request has been cancelled.
  if (state_ != State::InFlight) {
    return;
  }
  // Set before the response action runs, so that calling Cancel from that action returns false and
  // sending again throws.
  state_ = State::Finished;
  // The request can no longer be cancelled, so whatever the cancel action has captured is let go.
  cancelAction_ = {};
  Response response(*this, result);
  // Only the client knows the serialisers that can read the data.
  if (const std::shared_ptr<DefaultClient> client = client_.lock();
      client != nullptr && dataType != nullptr) {
    // Set even if nothing gets parsed, so that GetData returns nullptr for a failed request
    // instead of throwing InvalidCastError.
    response.SetExpectedType(dataType);
    const ISerialiser* const serialiser = client->FindSerialiser(result.contentType);
    if (result.IsSuccessful() && serialiser != nullptr) {
      response.ReadData(*serialiser, *dataType);
    }
  }
  // Done before the action, so that the request leaves the list even if the action throws.
  RemoveFromClient();
  if (responseAction) {
    responseAction(response);
  }
}

bool DefaultClient::Request::Cancel() {
  // An aborted request was never sent and has no stored cancel action, so leaving the list is all
  // that remains. SendExpecting runs the action if someone still tries to send it.
  if (state_ == State::Aborted) {
    RemoveFromClient();
    return true;
  }
  // A request that was created but not sent also returns false here, and can still be sent.
  if (state_ != State::InFlight) {
    return false;
  }
  // Changed before the exchange is aborted, so that Receive ignores any result that still arrives.
  state_ = State::Finished;
  exchange_->Abort();
  RemoveFromClient();
  // Clear the member, because an action that owns this request would keep it alive forever.
  const CancelAction cancelAction = std::exchange(cancelAction_, {});
  if (cancelAction) {
    cancelAction();
  }
  return true;
}

// Affects only unsent requests. One in flight carries on until Cancel is called.
void DefaultClient::Request::Abort() {
  if (state_ == State::Created) {
    state_ = State::Aborted;
  }
}

void DefaultClient::Request::RemoveFromClient() {
  if (const std::shared_ptr<DefaultClient> client = client_.lock()) {
    client->RemoveRequest(*this);
  }
}

}  // namespace Brumbold::Networking
