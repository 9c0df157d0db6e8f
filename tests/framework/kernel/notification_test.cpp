#include "framework/kernel/notification_manager.h"

#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "tests/application_fixture.h"

namespace Brumbold::NotificationManagement {
namespace NotificationTests {

class Hit : public BaseNotification {
 public:
  explicit Hit(int distance = 0) : distance(distance) {}
  const int distance;
};
class HomeRun final : public Hit {};

class Listener : public INotificationListener {};

// The indices of the listeners that were called.
using Calls = std::vector<int>;

class NotificationTest : public tests::ApplicationFixture {
 protected:
  NotificationTest() {
    StartEmptyScene();
    bus_ = engine::GetService<engine::Scenes>()
               .CreateObject("Bus")
               ->AddComponent<NotificationManager>();
  }

  // Subscribes one of listeners_ to hits.
  void Listen(int index, int priority = 0) {
    const auto onHit = [this, index](const Hit&) {
      calls_.push_back(index);
      // Call a copy, because the function may replace itself.
      if (const std::function<void(int)> onCalled = onCalled_) {
        onCalled(index);
      }
    };
    bus_->Listen<Hit>(listeners_[index],
                      std::make_shared<NotificationTriggerAction<Hit>>(onHit, priority));
  }
  // Returns the listeners that were called for the hit.
  Calls Trigger(const Hit& hit = Hit()) {
    calls_.clear();
    bus_->Trigger(hit);
    return calls_;
  }

  engine::Ref<NotificationManager> bus_;
  Listener listeners_[6];
  Calls calls_;
  // Called by each listener, with its index.
  std::function<void(int)> onCalled_;
};

TEST_F(NotificationTest, InsertsAListenerAmongOthersOfTheSamePriorityByBisection) {
  // This order is odd, but the game may rely on it. A new listener is inserted before the one in
  // the middle, or before the left one of the two in the middle:
  // 1 -> 2 1 -> 3 2 1 -> 3 4 2 1 -> 3 5 4 2 1
  for (int index = 1; index <= 5; ++index) {
    Listen(index);
  }
  EXPECT_EQ(Trigger(), (Calls{3, 5, 4, 2, 1}));
}

TEST_F(NotificationTest, CallsListenersWithAHigherPriorityFirst) {
  constexpr int low = -1;
  constexpr int normal = 0;
  constexpr int high = 5;
  Listen(1, normal);
  Listen(2, high);
  Listen(3, normal);
  Listen(4, low);
  Listen(5, high);
  // The newer of two listeners with the same priority comes first.
  EXPECT_EQ(Trigger(), (Calls{5, 2, 3, 1, 4}));
}

TEST_F(NotificationTest, CallsOnlyTheListenersOfTheExactClass) {
  Listen(1);
  EXPECT_EQ(Trigger(Hit()), Calls{1});
  EXPECT_EQ(Trigger(HomeRun()), Calls()) << "Listeners for the base class must not be called.";
}

TEST_F(NotificationTest, CanDeliverToTheListenersOfABaseClass) {
  Listen(1);
  bus_->Trigger(typeid(Hit), HomeRun());
  EXPECT_EQ(calls_, Calls{1});
}

TEST_F(NotificationTest, RefusesToDeliverToTheListenersOfAnotherClass) {
  Listen(1);
  EXPECT_THROW(bus_->Trigger(typeid(Hit), BaseNotification()), engine::InvalidCastError);
  EXPECT_EQ(calls_, Calls());
}

TEST_F(NotificationTest, ListenersMayChangeDuringADelivery) {
  Listen(1);
  Listen(2);
  ASSERT_EQ(Trigger(), (Calls{2, 1}));
  // During the next hit, listener 2 removes listener 1 and adds listener 3.
  onCalled_ = [this](int) {
    bus_->StopListener<Hit>(listeners_[1]);
    Listen(3);
  };
  EXPECT_EQ(Trigger(), Calls{2}) << "A new listener must only get later hits.";
  onCalled_ = nullptr;
  EXPECT_EQ(Trigger(), (Calls{3, 2}));
  EXPECT_FALSE(bus_->IsListening<Hit>(listeners_[1]));
}

TEST_F(NotificationTest, ListenersCanBeAddedAfterAnException) {
  Listen(1);
  // Each listener runs this function when it is called.
  onCalled_ = [](int) { throw engine::FormatError("broken"); };
  EXPECT_THROW(Trigger(), engine::FormatError);
  onCalled_ = nullptr;
  Listen(2);
  EXPECT_EQ(Trigger(), (Calls{2, 1}));
}

TEST_F(NotificationTest, APredicateFiltersNotifications) {
  std::vector<int> distances;
  bus_->Listen<Hit>(
      listeners_[0], [&distances](const Hit& hit) { distances.push_back(hit.distance); },
      [](const Hit& hit) { return hit.distance > 100; });
  bus_->Trigger(Hit(50));
  bus_->Trigger(Hit(120));
  EXPECT_EQ(distances, std::vector<int>{120});
}

TEST_F(NotificationTest, RefusesASecondSubscriptionToTheSameClass) {
  Listen(1);
  EXPECT_THROW(Listen(1), engine::DuplicateKeyError);
  EXPECT_EQ(Trigger(), Calls{1});
}

TEST_F(NotificationTest, DoesNotCallADestroyedListener) {
  int calls = 0;
  {
    const Listener shortLived;
    bus_->Listen<Hit>(shortLived, [&calls](const Hit&) { ++calls; });
  }
  // The first delivery removes the subscription, and the second one must cope without it.
  bus_->Trigger(Hit());
  bus_->Trigger(Hit());
  EXPECT_EQ(calls, 0);
}

TEST_F(NotificationTest, ValidatesThatAListenerHasSubscribed) {
  constexpr bool expectMap = true;
  constexpr bool expectListener = true;
  Listen(1);
  EXPECT_NO_THROW(bus_->ValidateMaps(typeid(Hit), listeners_[1], expectMap, expectListener));
  EXPECT_THROW(bus_->ValidateMaps(typeid(Hit), listeners_[2], expectMap, expectListener),
               engine::InvalidOperationError);
}

TEST_F(NotificationTest, ValidatesThatAListenerHasNoSubscriptionsLeft) {
  Listen(1);
  EXPECT_THROW(bus_->ValidateListenerRemoval(listeners_[1]), engine::InvalidOperationError);
  bus_->StopListener(listeners_[1]);
  EXPECT_NO_THROW(bus_->ValidateListenerRemoval(listeners_[1]));
  EXPECT_EQ(bus_->FindTriggerMap(typeid(Hit)), nullptr) << "Nobody listens to hits any more.";
}

TEST_F(NotificationTest, FindsTheListenerOfATrigger) {
  const auto trigger = std::make_shared<NotificationTriggerAction<Hit>>([](const Hit&) {});
  bus_->Listen<Hit>(listeners_[1], trigger);
  NotificationManager::TriggerMap* const map = bus_->FindTriggerMap(typeid(Hit));
  ASSERT_NE(map, nullptr);
  EXPECT_EQ(map->GetListener(*trigger), ListenerIdentity(listeners_[1]));
  const NotificationTriggerAction<Hit> unknownTrigger(nullptr);
  EXPECT_THROW(map->GetListener(unknownTrigger), engine::ArgumentOutOfRangeError);
}

TEST_F(NotificationTest, ValidationErrorsDescribeTheMismatch) {
  constexpr bool expectListener = true;
  Listen(1);
  NotificationManager::TriggerMap* const map = bus_->FindTriggerMap(typeid(Hit));
  ASSERT_NE(map, nullptr);
  EXPECT_NO_THROW(map->ValidateListener(listeners_[1], expectListener));
  try {
    map->ValidateListener(listeners_[2], expectListener);
    FAIL() << "Listener 2 has no subscription, so this must throw.";
  } catch (const engine::InvalidOperationError& error) {
    EXPECT_STREQ(error.what(),
                 "Listener mismatch in [TriggerMap] (expectedListener=True, "
                 "listenerPresent=False, listener=[Listener])");
  }
}

}  // namespace NotificationTests
}  // namespace Brumbold::NotificationManagement
