/*
 * Exercises the store and the in-app purchase manager through sessions that each start with a
 * recording analytics manager and the manager under test. A small store with a fixed catalogue
 * supplies prices, availability and selection modes through overrides, and the base class does the
 * counting, buying and selecting that the tests check. The store tests look products up by class
 * and position, so they depend on the order of that catalogue. The purchase tests instead pass in
 * the owned items and read back which features they enable.
 */
#include "template/store/template_iap_manager.h"
#include "template/store/template_store_manager.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace StoreTests {

// One ball leaves 1000 - 300 = 700 coins, which would pay for another ball but not for the crown
// at 5000. The refusals in the purchase test rely on both facts.
constexpr int initialCurrency = 1000;
constexpr int ballPrice = 300;

// Sells balls (ProductClass::Basic) and badges (ProductClass::Premium). All balls have the same
// price, and only one can be selected. Badges have prices of their own, and any number of them can
// be selected.
class BallStore final : public TemplateStoreManager {
 public:
  ENGINE_BASES(BallStore, TemplateStoreManager);

  std::int32_t GetProductClassCost(ProductClass productClass) const override {
    // Balls take the class price, so the cost of 0 in their details is not what the player pays.
    // For other classes individualCost is returned in place of a common price, which sends the
    // base class to the cost of each product.
    return productClass == ProductClass::Basic ? ballPrice : individualCost;
  }
  std::string GetProductClassTitle(ProductClass) const override { return {}; }
  std::string GetProductClassSubtitle(ProductClass) const override { return {}; }
  std::string GetCombinedMenuSubtitle() const override { return {}; }
  std::string GetProductClassMenuSubtitle(ProductClass) const override { return {}; }
  bool IsProductClassAvailable(ProductClass productClass) const override {
    // This compares enumerators by order, so a class placed after Premium, such as Special, is
    // unavailable. Reordering the enumeration would change which classes are sold.
    return productClass <= ProductClass::Premium;
  }
  bool UseCombinedButtonForProductClass(ProductClass) const override { return true; }
  SelectMode GetProductClassSelectMode(ProductClass productClass) const override {
    return productClass == ProductClass::Basic ? SelectMode::Single : SelectMode::Multiple;
  }
  PageMode GetProductClassPageMode(ProductClass) const override { return PageMode::Nine; }
  engine::Ref<engine::SceneObject> GetPurchaseEffectObject(ProductClass) const override {
    return {};
  }
  bool ShowPurchaseEffect(ProductClass) const override { return false; }
  std::int32_t GetDefaultCurrency() const override { return initialCurrency; }
  std::int32_t GetRewardCurrency() const override { return 0; }

 protected:
  // The order within a class matters: the tests expect white, red and blue at indices 0, 1 and 2
  // of the balls, and star and crown at 0 and 1 of the badges. New products are best added at the
  // end of their class.
  std::optional<ProductList> Activate() override {
    const auto make = [this](const char* id, ProductClass productClass, int cost,
                             Product::Ownership ownership = Product::Ownership::ToBuy) {
      // Each product receives a reference to this store, which is why the lambda captures this.
      return std::make_shared<Product>(
          *this, Product::Details{.id = id, .productClass = productClass, .individualCost = cost},
          ownership);
    };
    return ProductList{make("white", ProductClass::Basic, 0, Product::Ownership::PrePurchased),
                       make("red", ProductClass::Basic, 0),
                       make("blue", ProductClass::Basic, 0),
                       make("star", ProductClass::Premium, 50),
                       make("crown", ProductClass::Premium, 5000),
                       make("hidden", ProductClass::Special, 1)};
  }
};

class StoreTest : public tests::TemplateFixture {};

TEST_F(StoreTest, CountsTheProductsThatThePlayerCanAfford) {
  StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  // The player has 1000 coins. They own the white ball, and can afford the two others for 300 each.
  static_assert(initialCurrency == 1000 && ballPrice == 300);
  // White is left out of the count because it is already owned, so the result is 2 and not 3.
  EXPECT_EQ(store.GetAffordableProductCount(ProductClass::Basic), 2);
  // They can afford the star for 50 coins, but not the crown for 5000.
  EXPECT_EQ(store.GetAffordableProductCount(ProductClass::Premium), 1);
}

TEST_F(StoreTest, OffersOnlyAvailableProductClasses) {
  StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  EXPECT_TRUE(store.HasProductsOfClass(ProductClass::Basic));
  // The catalogue contains a product of this class, but the class is not available.
  EXPECT_FALSE(store.HasProductsOfClass(ProductClass::Special));
}

TEST_F(StoreTest, TheCombinedButtonIgnoresClassesWithoutACommonPrice) {
  StartSession<tests::RecordingAnalyticsManager, BallStore>();
  // All balls (Basic) have the same price, but each badge (Premium) has its own.
  EXPECT_EQ(initialiser_->GetManager<BallStore>()->GetCombinedProductClass(), ProductClass::Basic);
}

TEST_F(StoreTest, PurchasesCostCurrency) {
  using Change = TemplateStoreManager::CurrencyChangeNotification;
  StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  std::vector<std::pair<int, int>> changes;
  store.Listen<Change>(
      store, [&changes](const Change& change) { changes.emplace_back(change.from, change.to); });
  // Index 1 is red, since the owned white ball comes first.
  const BallStore::ProductReference redBall = store.GetProductMap().at(ProductClass::Basic)[1];
  const BallStore::ProductReference crown = store.GetProductMap().at(ProductClass::Premium)[1];
  constexpr int currencyLeft = initialCurrency - ballPrice;

  // An award of zero must not send a notification, so the list is still empty before the purchase.
  store.AwardCurrency(0);
  EXPECT_TRUE(changes.empty()) << "Nothing has changed.";
  redBall->Purchase();
  // The single entry is the pair 1000 and 700, the balance before and after the purchase.
  EXPECT_EQ(changes, (std::vector{std::pair(initialCurrency, currencyLeft)}));
  // White was owned from the start and red has just been bought, which leaves only blue.
  EXPECT_EQ(store.GetProductsRemainingMap().at(ProductClass::Basic), 1);
  // The 700 coins left would cover a second payment of 300, so it is ownership and not the price
  // that causes this refusal.
  EXPECT_THROW(redBall->Purchase(), engine::InvalidOperationError) << "The player owns it already.";
  EXPECT_THROW(crown->Purchase(), engine::InvalidOperationError) << "The player cannot afford it.";
  // Neither refused purchase may take any coins.
  EXPECT_EQ(store.GetCurrency(), currencyLeft);
}

TEST_F(StoreTest, LogsPurchasesWithWhatIsLeft) {
  auto& analytics = StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  const BallStore::ProductReference redBall = store.GetProductMap().at(ProductClass::Basic)[1];
  redBall->Purchase();
  // Analytics keeps the event until it is activated.
  analytics.Activate();
  // The blue ball and both badges are left.
  const std::string expected =
      "Purchase Basic_Products_Left=1 Coins=" + std::to_string(initialCurrency - ballPrice) +
      " Premium_Products_Left=2 Product=red Product_Class=Basic";
  const std::vector<std::string> logged = analytics.Take();
  // Counting exact matches lets the log hold other events too, while still failing if the purchase
  // is logged twice.
  EXPECT_EQ(std::ranges::count(logged, expected), 1);
}

TEST_F(StoreTest, OnlyOneBallButAnyNumberOfBadgesCanBeSelected) {
  StartSession<tests::RecordingAnalyticsManager, BallStore>();
  BallStore& store = *initialiser_->GetManager<BallStore>();
  const auto balls = store.GetProductMap().at(ProductClass::Basic);
  const auto badges = store.GetProductMap().at(ProductClass::Premium);
  EXPECT_EQ(store.GetSelectedProduct(ProductClass::Basic), balls[0])
      << "The store did not select the ball that the player owns from the start.";
  // Red has not been bought, so selection does not depend on ownership here. White is never
  // deselected by the test; selecting red has to do that, because balls use the Single mode.
  balls[1]->SetSelected(true);
  EXPECT_EQ(store.GetSelectedProducts(ProductClass::Basic),
            TemplateStoreManager::ProductList{balls[1]});
  badges[0]->SetSelected(true);
  badges[1]->SetSelected(true);
  // The lists are compared in order, so the selected badges must come back in catalogue order.
  EXPECT_EQ(store.GetSelectedProducts(ProductClass::Premium), badges);
  // With two badges selected there is no single answer, and the call must throw instead of picking
  // one.
  EXPECT_THROW(store.GetSelectedProduct(ProductClass::Premium), engine::ArgumentError);
}

TEST_F(StoreTest, TheStoreOfThisGameSellsNothing) {
  StartSession<tests::RecordingAnalyticsManager, GameStoreManager>();
  GameStoreManager& store = *initialiser_->GetManager<GameStoreManager>();
  EXPECT_FALSE(store.IsAvailable());
  // Every product class has an entry, even without products.
  EXPECT_EQ(store.GetProductMap().size(), engine::GetEnumerationValues<ProductClass>().size());
  EXPECT_FALSE(store.ShowCombined());
  // The cast to void discards the result on purpose, as only the exception matters.
  EXPECT_THROW(static_cast<void>(store.GetCurrency()), engine::NotImplementedError);
}

TEST_F(StoreTest, ABundleEnablesTheItemThatItContains) {
  StartSession<tests::RecordingAnalyticsManager, TemplateIapManager>();
  TemplateIapManager& items = *initialiser_->GetManager<TemplateIapManager>();
  items.Initialise({.managerIap = "manager"});
  // After this, owning bundle counts as owning manager, although manager itself never appears
  // among the owned items.
  items.AddAlias("manager", "bundle");
  EXPECT_FALSE(items.IsManagerPurchased());
  constexpr double price = 4.5;
  items.SetOwnedItems({{"bundle", price}});
  EXPECT_TRUE(items.IsManagerPurchased());
}

TEST_F(StoreTest, AnyPurchaseCanDisableInterstitials) {
  StartSession<tests::RecordingAnalyticsManager, TemplateIapManager>();
  TemplateIapManager& items = *initialiser_->GetManager<TemplateIapManager>();
  items.Initialise({.noInterstitialsOnPurchase = true});
  EXPECT_FALSE(items.HasPurchases());
  // The player's purchases become known, but there are none.
  items.SetOwnedItems({});
  EXPECT_FALSE(items.IsNoInterstitialsMode());

  constexpr double price = 4.5;
  items.SetOwnedItems({{"any item", price}});
  EXPECT_TRUE(items.IsNoInterstitialsMode());
  // The option affects interstitials alone: banners stay, and the item that removes adverts is not
  // reported as bought.
  EXPECT_FALSE(items.IsNoBannersMode());
  EXPECT_FALSE(items.IsNoAdsPurchased());
  // With one item the total is its own price. The exact comparison works because 4.5 has an exact
  // binary form.
  EXPECT_EQ(items.GetTotalValue(), price);
}

TEST_F(StoreTest, ReportsOnceThatThePlayerOwnsTheNoAdvertsItem) {
  StartSession<tests::RecordingAnalyticsManager, TemplateIapManager>();
  TemplateIapManager& items = *initialiser_->GetManager<TemplateIapManager>();
  items.Initialise({.noAdsIap = "no adverts"});
  int reports = 0;
  const engine::Subscription subscription =
      items.OnNoAdsPurchased().Subscribe([&reports] { ++reports; });
  constexpr double price = 2;
  items.SetOwnedItems({{"no adverts", price}});
  EXPECT_TRUE(items.IsNoAdsPurchased());
  EXPECT_EQ(reports, 1);
  // The second call passes the earlier item again along with the new one, so the manager has to
  // notice that it was already owned to keep the count at 1.
  items.SetOwnedItems({{"no adverts", price}, {"other", price}});
  EXPECT_EQ(reports, 1) << "A later purchase should not report the item again.";
}

}  // namespace StoreTests
}  // namespace Template
