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
  static inline int last = 0;
};

TEST(Event, HandlerChangesTakeEffectAtTheNextRaise) {
  EventSource<> event;
  std::vector<std::string> called;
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
  event.Raise();
  EXPECT_EQ(called, (std::vector<std::string>{"first", "added"}));
}

TEST(Event, MovingAnEventMovesItsHandlers) {
  EventSource<int> first;
  EventSource<int> second;
  std::vector<int> heard;
  const Event<int>::Token replaced = first.Add([&heard](int) { heard.push_back(1); });
  const Event<int>::Token token = second.Add([&heard](int) { heard.push_back(2); });
  first = std::move(second);
  // This handler is gone, and its token must not match the one that has taken its place.
  first.Remove(replaced);
  first.Raise(0);
  EXPECT_EQ(heard, std::vector<int>{2});
  first.Remove(token);
  EXPECT_FALSE(first.HasHandlers());
}

TEST(Event, RemovesOneOfEqualHandlersAtATime) {
  EventSource<int> event;
  Listener listener;
  Listener other;
  event.Add(&listener, &Listener::Add);
  event.Add(&other, &Listener::Add);
  event.Add(&listener, &Listener::Add);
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
  event.Add([&](int) { subscription.End(); });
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
  subscription.End();
}

TEST(Event, SkipsHandlersOfDestroyedObjects) {
  Services services;
  const ServicesScope scope(services);
  EventSource<int> event;
  const Ref<ObjectListener> listener = services.Get<ObjectHeap>().Create<ObjectListener>();
  event.Add(&*listener, &ObjectListener::Hear);
  event.Raise(1);
  services.Get<ObjectHeap>().DestroyNow(listener);
  event.Raise(2);
  EXPECT_EQ(ObjectListener::last, 1);
  EXPECT_FALSE(event.HasHandlers());
}

}  // namespace EventTests
}  // namespace engine
