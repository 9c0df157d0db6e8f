/*
 * Sends authored calls as messages, testing each target just before its own call, because an
 * earlier call may have destroyed it.
 */
#include "engine/assets/authored_calls.h"

#include "engine/type/type_builder.h"

namespace engine {

void AuthoredCall::Describe(TypeBuilder<AuthoredCall>& type) {
  ENGINE_MEMBERS(AuthoredCall, target, method, text);
}

void Run(const std::vector<AuthoredCall>& calls) {
  for (const AuthoredCall& call : calls) {
    if (call.target) {
      call.target->SendMessage(call.method, call.text);
    }
  }
}

}  // namespace engine
