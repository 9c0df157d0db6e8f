/*
 * Keeps the player's currency and each product's purchased and selected flags in the save game,
 * and derives from them what the store shows. GetProductList creates the products on first use,
 * GetProductMap groups them by class, and GetProductsRemainingMap counts the unowned ones; all
 * three results are cached, and a purchase drops just the counts. The flags themselves are read
 * from the save game on each query. A class either has one price for all its products or, if its
 * cost equals individualCost, leaves the price to each product. GameStoreManager, at the end, is a
 * store without products.
 */
#include "template/store/template_store_manager.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/template_initialiser.h"

namespace Template {

using engine::InvalidOperationError;

namespace {

// The menu label in Describe repeats this number as text, so change both together.
constexpr std::int32_t debugCurrency = 10000;

// The order matters: it is the order in which ForEachCombined visits the classes, and so decides
// ties in GetCombinedProductClass. A class that is left out gets no guaranteed entry in
// GetProductMap, and looking it up with at() throws if it has no products.
constexpr std::array allProductClasses = {ProductClass::Basic, ProductClass::Premium,
                                          ProductClass::Special, ProductClass::Environment};

// Being noreturn lets the GameStoreManager functions below end with this call although they have
// return types.
[[noreturn]] void ThrowNoProducts() {
  throw engine::NotImplementedError("This game's store has no products.");
}

}  // namespace

void TemplateStoreManager::Describe(engine::TypeBuilder<TemplateStoreManager>& type) {
  type.Base<Manager>();
  // This option is used like a button: any change of its value adds currency.
  type.Property(
          "DebugAddCurrency", [](const TemplateStoreManager&) { return false; },
          [](TemplateStoreManager& self, bool) { self.AwardCurrency(debugCurrency); })
      .SerialisedOnly()
      .Mark(Brumbold::DebugManager::OptionAttribute{.name = "Template/Store/Add 10000 Currency"});
}

void TemplateStoreManager::OnInitialise() {
  Manager::OnInitialise();
  // Make sure that the debug menu exists, because it shows the store's debug options.
  GetInitialiser()->AcquireManager<Brumbold::DebugManager>();
}

// Needs an initialiser that implements ITemplateInitialiser and already has a save game manager,
// because both results are dereferenced directly.
Brumbold::SaveGameManager& TemplateStoreManager::GetSaveGameManager() const {
  return *GetInitialiser().As<ITemplateInitialiser>()->GetSaveGameManager();
}

// GetDefaultCurrency runs on each call, even when a balance is saved, because arguments are
// evaluated before the call.
std::int32_t TemplateStoreManager::GetCurrency() const {
  return ReadSavedInt(GetSaveGameManager(), currencyKey, GetDefaultCurrency());
}

void TemplateStoreManager::SetCurrency(std::int32_t currency) {
  const std::int32_t before = GetCurrency();
  // Setting the same balance again neither writes, saves nor notifies. On a real change the save
  // comes before the notification, so handlers that call GetCurrency already see the new balance.
  if (currency != before) {
    GetSaveGameManager().SetInt(currencyKey, currency);
    GetSaveGameManager().Save();
    Trigger(CurrencyChangeNotification(*this, before, currency));
  }
}

void TemplateStoreManager::AwardCurrency(std::int32_t amount) {
  using Limits = std::numeric_limits<std::int32_t>;
  // The sum is made in 64 bits and then clamped, because a 32-bit sum could overflow. With a
  // balance of 2147483000, adding 10000 gives 2147493000, which is stored as 2147483647. A
  // negative amount lowers the balance.
  const std::int64_t balance = std::int64_t{GetCurrency()} + amount;
  SetCurrency(
      static_cast<std::int32_t>(std::clamp<std::int64_t>(balance, Limits::min(), Limits::max())));
}

const TemplateStoreManager::ProductList& TemplateStoreManager::GetProductList() {
  if (cachedProductList_) {
    return *cachedProductList_;
  }
  // Activate creates all products, or returns nothing if the game has no store (yet).
  cachedProductList_ = Activate();
  // The missing result is not kept, so the next call tries Activate again. The static empty list
  // gives callers a reference that stays valid.
  if (!cachedProductList_) {
    static const ProductList noProducts;
    return noProducts;
  }
  // Products of unavailable classes are removed here once, so the map, the counts and the
  // selections built from this list don't contain them.
  std::erase_if(*cachedProductList_,
                [](const ProductReference& product) { return !product->IsAvailable(); });
  // EnsureSelections calls this function again, so the cached list must be complete by now.
  EnsureSelections();
  return *cachedProductList_;
}

// For each product class with SelectMode::Single, selects the first product that the player owns,
// unless one is already selected. Skips product classes whose products have individual prices.
void TemplateStoreManager::EnsureSelections() {
  for (const ProductClass productClass : allProductClasses) {
    // The order of these tests matters: GetSelectedProduct throws for a class whose mode is not
    // Single, so the mode must be tested before it.
    if (!IsProductClassAvailable(productClass) || ProductClassHasIndividualCost(productClass) ||
        GetProductClassSelectMode(productClass) != SelectMode::Single ||
        GetSelectedProduct(productClass) != nullptr) {
      continue;
    }
    const ProductList& products = GetProductMap().at(productClass);
    // The order of the product list decides: if the first product is not owned but the second and
    // third are, the second is selected. If none is owned, the class stays without a selection.
    const auto owned = std::ranges::find_if(products, &Product::IsPurchased);
    if (owned != products.end()) {
      (*owned)->SetSelected(true);
    }
  }
}

const std::map<ProductClass, TemplateStoreManager::ProductList>&
TemplateStoreManager::GetProductMap() {
  if (!cachedProductMap_) {
    // The first call can re-enter this function through EnsureSelections, which then fills the
    // cached map itself. The recursion ends there because the product list is already cached, and
    // the outer call replaces the map with one of the same content.
    const ProductList& products = GetProductList();
    std::map<ProductClass, ProductList> map;
    for (const ProductClass productClass : allProductClasses) {
      // Create an entry even for a class without products.
      map[productClass];
    }
    for (const ProductReference& product : products) {
      map[product->GetDetails().productClass].push_back(product);
    }
    cachedProductMap_ = std::move(map);
  }
  return *cachedProductMap_;
}

const std::map<ProductClass, std::int32_t>& TemplateStoreManager::GetProductsRemainingMap() {
  if (!cachedProductsRemainingMap_) {
    std::map<ProductClass, std::int32_t> map;
    for (const auto& [productClass, products] : GetProductMap()) {
      // A class without products gets no entry, whereas a class whose products are all owned gets
      // 0. GetAffordableProductCount and the analytics in Purchase rely on this map.
      if (!products.empty()) {
        map[productClass] =
            static_cast<std::int32_t>(std::ranges::count(products, false, &Product::IsPurchased));
      }
    }
    cachedProductsRemainingMap_ = std::move(map);
  }
  return *cachedProductsRemainingMap_;
}

bool TemplateStoreManager::HasProductsOfClass(ProductClass productClass) {
  return !GetProductMap().at(productClass).empty();
}

bool TemplateStoreManager::ShowProductClass(ProductClass productClass) {
  // A class with products gets either its own button or a share of the combined one, never both,
  // since ForEachCombined tests the opposite condition.
  return HasProductsOfClass(productClass) && !UseCombinedButtonForProductClass(productClass);
}

void TemplateStoreManager::ForEachCombined(const std::function<void(ProductClass)>& action) {
  for (const ProductClass productClass : allProductClasses) {
    if (HasProductsOfClass(productClass) && UseCombinedButtonForProductClass(productClass)) {
      action(productClass);
    }
  }
}

bool TemplateStoreManager::ShowCombined() {
  bool shown = false;
  ForEachCombined([&shown](ProductClass) { shown = true; });
  return shown;
}

// Picks the class for the combined button: the most expensive one that the player can afford. With
// prices of 300, 400 and 800 and a balance of 500 it returns the class for 400; with a balance of
// 100 nothing is affordable and it returns the one for 800. Equal prices keep the class that was
// visited first. Throws if no combined class has a price above 0, so ask ShowCombined first.
ProductClass TemplateStoreManager::GetCombinedProductClass() {
  // The cost starts at 0 so that classes whose products have individual prices are never chosen:
  // GetProductClassCost returns 0 for them.
  struct MostExpensive {
    std::int32_t cost = 0;
    std::optional<ProductClass> productClass;
  };
  MostExpensive affordable;
  MostExpensive overall;
  const std::int32_t currency = GetCurrency();
  ForEachCombined([&](ProductClass productClass) {
    const std::int32_t cost = GetProductClassCost(productClass);
    if (cost > overall.cost) {
      overall = {cost, productClass};
    }
    if (cost > affordable.cost && cost <= currency) {
      affordable = {cost, productClass};
    }
  });
  // If the player can't afford any class, show them the most expensive one.
  const std::optional<ProductClass>& found =
      affordable.productClass ? affordable.productClass : overall.productClass;
  if (!found) {
    throw InvalidOperationError("There is no combined product class.");
  }
  return *found;
}

// Counts how many more products of the class the player could buy now. With a class price of 1000,
// a balance of 2500 and five products left, the result is min(2, 5) = 2; with one product left it
// is 1.
std::int32_t TemplateStoreManager::GetAffordableProductCount(ProductClass productClass) {
  const std::int32_t classCost = GetProductClassCost(productClass);
  if (classCost == individualCost) {
    const ProductList& products = GetProductMap().at(productClass);
    return static_cast<std::int32_t>(
        std::ranges::count_if(products, [](const ProductReference& product) {
          // With individual prices each product is compared with the full balance on its own, so
          // the count can be higher than the number that could be bought together.
          return !product->IsPurchased() && product->IsAffordable();
        }));
  }
  const auto& remainingMap = GetProductsRemainingMap();
  const auto remaining = remainingMap.find(productClass);
  if (remaining == remainingMap.end()) {
    return 0;
  }
  // The price is not 0, because that would mean individual prices.
  return std::min(GetCurrency() / classCost, remaining->second);
}

TemplateStoreManager::ProductReference TemplateStoreManager::GetSelectedProduct(
    ProductClass productClass) {
  const SelectMode mode = GetProductClassSelectMode(productClass);
  // Multiple selection has no single answer, so asking for one is an error. A Single class in
  // which nothing is selected is normal and gives null.
  if (mode != SelectMode::Single) {
    throw engine::ArgumentError("Product class: " + engine::GetEnumerationName(productClass) +
                                ": mode: " + engine::GetEnumerationName(mode) +
                                ": does not have a single selected product");
  }
  const ProductList selected = GetSelectedProducts(productClass);
  return selected.empty() ? nullptr : selected.front();
}

TemplateStoreManager::ProductList TemplateStoreManager::GetSelectedProducts(
    ProductClass productClass) {
  const SelectMode mode = GetProductClassSelectMode(productClass);
  if (mode == SelectMode::None) {
    throw engine::ArgumentError("Product class: " + engine::GetEnumerationName(productClass) +
                                ": mode: " + engine::GetEnumerationName(mode) +
                                ": cannot have selected items");
  }
  // This is a copy, so removing the unselected products leaves the cached map intact. The products
  // themselves are shared with it.
  ProductList selected = GetProductMap().at(productClass);
  std::erase_if(selected, [](const ProductReference& product) { return !product->IsSelected(); });
  return selected;
}

TemplateStoreManager::Product::Product(TemplateStoreManager& manager, Details details,
                                       Ownership ownership)
    : manager_(&manager), details_(std::move(details)) {
  // Creating such a product writes its purchased flag and saves at once, so from then on it counts
  // as owned like a bought one.
  if (ownership == Ownership::PrePurchased) {
    SetPurchased(true);
  }
}

std::int32_t TemplateStoreManager::Product::GetCost() const {
  const std::int32_t classCost = manager_->GetProductClassCost(details_.productClass);
  // The product's own price is used just when the class has none; otherwise it is ignored.
  return classCost != TemplateStoreManager::individualCost ? classCost : details_.individualCost;
}

bool TemplateStoreManager::Product::IsSelectable() const {
  return manager_->GetProductClassSelectMode(details_.productClass) != SelectMode::None;
}

bool TemplateStoreManager::Product::IsAvailable() const {
  return manager_->IsProductClassAvailable(details_.productClass);
}

// Buys the product or throws before anything has been changed. Ownership, availability and price
// are checked in that order, so an owned product reports that it is owned even if it is also too
// expensive.
void TemplateStoreManager::Product::Purchase() {
  if (IsPurchased()) {
    throw InvalidOperationError("Already purchased");
  }
  if (!IsAvailable()) {
    throw InvalidOperationError("Product is not available");
  }
  if (!IsAffordable()) {
    throw InvalidOperationError("Cannot afford product");
  }
  // Computed once, before anything is written, and used for both the save and the analytics. A
  // balance of 1200 and a cost of 500 give 700.
  const std::int32_t newBalance = manager_->GetCurrency() - GetCost();
  // Dropped before SetCurrency notifies its listeners, so that a handler asking for the remaining
  // counts gets them recounted with this purchase included.
  manager_->cachedProductsRemainingMap_.reset();
  // Store the purchase before the currency, so that the player never pays for nothing.
  manager_->GetSaveGameManager().SetBoolean(GetPurchasedKey(), true);
  manager_->SetCurrency(newBalance);
  // SetCurrency doesn't save if the product was free.
  manager_->GetSaveGameManager().Save();

  std::map<std::string, std::int32_t> productsLeftByClass;
  // The counts are rebuilt here from the saved flags, so they already leave out the product just
  // bought.
  for (const auto& [productClass, count] : manager_->GetProductsRemainingMap()) {
    productsLeftByClass[engine::GetEnumerationName(productClass)] = count;
  }
  // Without an analytics manager the purchase is still complete; it is just not logged.
  if (const auto analytics =
          manager_->GetInitialiser().As<ITemplateInitialiser>()->GetAnalyticsManager()) {
    analytics->LogPurchase(details_.id, engine::GetEnumerationName(details_.productClass),
                           newBalance, productsLeftByClass);
  }
}

bool TemplateStoreManager::Product::IsPurchased() const {
  return ReadSavedBoolean(manager_->GetSaveGameManager(), GetPurchasedKey(), false);
}

void TemplateStoreManager::Product::SetPurchased(bool purchased) {
  // Ownership goes one way: false is rejected even for a product that was never bought.
  if (!purchased) {
    throw InvalidOperationError("Cannot unpurchase products");
  }
  manager_->GetSaveGameManager().SetBoolean(GetPurchasedKey(), true);
  manager_->GetSaveGameManager().Save();
}

bool TemplateStoreManager::Product::IsSelected() const {
  // The mode is tested first, so a selected flag left in the save game has no effect in a class
  // that does not allow selection.
  return IsSelectable() &&
         ReadSavedBoolean(manager_->GetSaveGameManager(), GetSelectedKey(), false);
}

void TemplateStoreManager::Product::SetSelected(bool selected) {
  Brumbold::SaveGameManager& saves = manager_->GetSaveGameManager();
  const SelectMode mode = manager_->GetProductClassSelectMode(details_.productClass);
  // Ignore the selection of a product that cannot be selected, but always allow deselecting it.
  if (!selected || mode != SelectMode::None) {
    saves.SetBoolean(GetSelectedKey(), selected);
  }
  if (selected && mode == SelectMode::Single) {
    // Deselect the product that was selected until now.
    for (const ProductReference& other : manager_->GetSelectedProducts(details_.productClass)) {
      if (other.get() != this) {
        saves.SetBoolean(other->GetSelectedKey(), false);
      }
    }
  }
  saves.Save();
}

// This and the following overrides fill in the questions about classes and currency that a store
// has to answer. With no products there is no meaningful answer, so they throw instead of
// returning a value that could pass for a real price or mode.
std::int32_t GameStoreManager::GetProductClassCost(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
std::string GameStoreManager::GetProductClassTitle(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
std::string GameStoreManager::GetProductClassSubtitle(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
std::string GameStoreManager::GetCombinedMenuSubtitle() const {
  ThrowNoProducts();
}
std::string GameStoreManager::GetProductClassMenuSubtitle(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
bool GameStoreManager::IsProductClassAvailable(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
bool GameStoreManager::UseCombinedButtonForProductClass(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
SelectMode GameStoreManager::GetProductClassSelectMode(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
PageMode GameStoreManager::GetProductClassPageMode(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
engine::Ref<engine::SceneObject> GameStoreManager::GetPurchaseEffectObject(
    ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
bool GameStoreManager::ShowPurchaseEffect(ProductClass /*productClass*/) const {
  ThrowNoProducts();
}
std::int32_t GameStoreManager::GetDefaultCurrency() const {
  ThrowNoProducts();
}
std::int32_t GameStoreManager::GetRewardCurrency() const {
  ThrowNoProducts();
}

void GameStoreAsset::Describe(engine::TypeBuilder<GameStoreAsset>& type) {
  type.Base<engine::DataAsset>();
  // Lists the members by name for the type system, so a renamed or added field must be changed
  // here too.
  ENGINE_MEMBERS(GameStoreAsset, defaultIcon, purchaseEffectObject);
}
ENGINE_REGISTER_TYPE(GameStoreAsset);

}  // namespace Template
