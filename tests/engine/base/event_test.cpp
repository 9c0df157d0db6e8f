/*
 * Checks which handlers an event calls after they were added, removed, moved or destroyed, also in
 * the middle of a raise. The handlers record what they hear, and the tests compare these records
 * with the expected calls. Only the last test needs services, because its listener lives in the
 * object heap.
 */
#include "engine/base/event.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"

namespace engine {
namespace EventTests {

struct Listener {
  void Add(int value) { heard.push_back(value); }
  std::vector<int> heard;
};

class ObjectListener : public Object {
 public:
  void Hear(int value) { last = value; }
  // Static, so that it can still be read after the listener was destroyed.
  static inline int last = 0;
};

TEST(Event, HandlerChangesTakeEffectAtTheNextRaise) {
  EventSource<> event;
  std::vector<std::string> called;
  // Declared before the first handler, which captures it by reference. It gets its value below,
  // before the first raise.
  Event<>::Token removed = 0;
  event.Add([&] {
    called.push_back("first");
    event.Remove(removed);
    event.Add([&called] { called.push_back("added"); });
  });
  removed = event.Add([&called] { called.push_back("removed"); });
  event.Raise();
  EXPECT_EQ(called, (std::vector<std::string>{"first", "removed"}));
  called.clear();
  // "first" runs again and adds another handler, but that one would only be called by a third
  // raise. So "added" appears once.
  event.Raise();
  EXPECT_EQ(called, (std::vector<std::string>{"first", "added"}));
}

TEST(Event, MovingAnEventMovesItsHandlers) {
  EventSource<> source;
  EventSource<> target;
  std::vector<std::string> called;
  const Event<>::Token movedToken = source.Add([&called] { called.push_back("moved"); });
  // Each token comes from the first Add of its event. If every event counted its tokens on its
  // own, the two would be equal.
  const Event<>::Token replacedToken = target.Add([&called] { called.push_back("replaced"); });
  target = std::move(source);
  // The replaced handler is already gone. Its token must not remove the moved one instead.
  target.Remove(replacedToken);
  target.Raise();
  EXPECT_EQ(called, std::vector<std::string>{"moved"});
  target.Remove(movedToken);
  EXPECT_FALSE(target.HasHandlers());
}

TEST(Event, RemovesOneOfEqualHandlersAtATime) {
  EventSource<int> event;
  Listener listener;
  Listener other;
  event.Add(&listener, &Listener::Add);
  event.Add(&other, &Listener::Add);
  event.Add(&listener, &Listener::Add);
  // Removes one of the two equal entries, so the listener hears the 7 once instead of twice.
  event.Remove(&listener, &Listener::Add);
  event.Raise(7);
  event.Remove(&listener, &Listener::Add);
  event.Remove(&listener, &Listener::Add);  // Does nothing, because none is left.
  event.Raise(8);
  EXPECT_EQ(listener.heard, (std::vector<int>{7}));
  EXPECT_EQ(other.heard, (std::vector<int>{7, 8}));
}

TEST(Event, EndedSubscriptionsAreNotCalledEvenDuringARaise) {
  EventSource<int> event;
  int heard = 0;
  Subscription subscription;
  // This handler runs first, and ends the subscription before its handler is called.
  event.Add([&](int) { subscription.End(); });
  // Unlike a handler removed by its token, which still runs in the current raise, this one must be
  // skipped at once.
  subscription = event.Subscribe([&heard](int) { ++heard; });
  event.Raise(0);
  EXPECT_EQ(heard, 0);
}

TEST(Event, SubscriptionsMayOutliveTheEvent) {
  Subscription subscription;
  {
    EventSource<int> shortLived;
    subscription = shortLived.Subscribe([](int) {});
  }
  // This must not access the destroyed event.
  subscription.End();
}

TEST(Event, SkipsHandlersOfDestroyedObjects) {
  Services services;
  const ServicesScope scope(services);
  EventSource<int> event;
  const Ref<ObjectListener> listener = services.Get<ObjectHeap>().Create<ObjectListener>();
  event.Add(&*listener, &ObjectListener::Hear);
  event.Raise(1);  // Hear stores this value in `last`.
  services.Get<ObjectHeap>().DestroyNow(listener);
  event.Raise(2);
  EXPECT_EQ(ObjectListener::last, 1) << "The destroyed listener must not hear the 2.";
  // The handler is gone although nobody called Remove.
  EXPECT_FALSE(event.HasHandlers());
}

}  // namespace EventTests
}  // namespace engine
