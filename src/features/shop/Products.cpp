/*
 * Answers the questions that tiles, popups and purchases ask about a currency or a package: which
 * purse it draws on, how it is shown, and whether it can still be bought. The three currency
 * switches cover the same cases, so a new currency has to be added to each of them.
 */
#include "features/shop/Products.h"

#include "app/text/TextIds.h"
#include "assets/ResourceUtil.h"
#include "data/player/UserManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/WebViewDialogs.h"

namespace N7::Shop {

using Currency = Data::ConsumptionResourceId;
using Utils::ResourceUtil;

// Gives the live variable and not its value, so that a purchase can write through it and reach the
// subscribers of the balance. Callers have to check for null, which DailyBillingPoint gives, for
// one.
ReactiveVariable<int32_t>* PurseOf(Currency currency) {
    switch (currency) {
        case Currency::BillingPoint:
            return &UserManager::IData().BillingPoint;
        case Currency::GameCoinPoint:
            return &UserManager::IData().GameCoinPoint;
        case Currency::BraveCoinPoint:
            return &UserManager::IData().BraveCoinPoint;
        default:
            return nullptr;
    }
}

engine::Sprite IconOf(Currency currency) {
    switch (currency) {
        case Currency::BillingPoint:
            return ResourceUtil::GetBillingPointIcon();
        case Currency::GameCoinPoint:
            return ResourceUtil::GetGameCoinPointIcon();
        case Currency::BraveCoinPoint:
            return ResourceUtil::GetBraveCoinPointIcon();
        default:
            return ResourceUtil::GetNotFoundTexture();
    }
}

std::string NameOf(Currency currency) {
    using IDs = Utils::TextData::IDs;
    switch (currency) {
        case Currency::BillingPoint:
            return Utils::TextData::Get(IDs::BillingItem).text;
        case Currency::GameCoinPoint:
            return Utils::TextData::Get(IDs::Coin).text;
        case Currency::BraveCoinPoint:
            return Utils::TextData::Get(IDs::BraveCoin).text;
        default:
            return {};
    }
}

bool IsPaidOnly(const Package& package) {
    return package->consumption_resource_id == Currency::DailyBillingPoint;
}

// A limit of 0 or less means no limit. With a limit of 3, two purchases leave the package on sale
// and the third sells it out.
bool IsSoldOut(const Package& package) {
    return package->purchase_limit_quantity > 0 &&
           package->purchased_quantity >= package->purchase_limit_quantity;
}

// Paid-only packages are measured against paidPoint, others against the whole BillingPoint purse.
// At a price of 100, with 30 paid points and 150 in the purse, an ordinary package is affordable
// and a paid-only one is not. An exact match is enough.
bool CanAfford(const Package& package, int paidPoint) {
    return (IsPaidOnly(package) ? paidPoint : *UserManager::IData().BillingPoint) >= package->point_amount;
}

void ShowInfoPage(const Package& package) {
    // The address is copied into the callback, so that it does not depend on the package reference
    // when the dialog is set up.
    Dialog<GenericWebViewDialog>("Layouts/Prefabs/Modal/GenericWebViewDialog",
                                 [url = package->info_url](GenericWebViewDialog& dialog) {
                                     dialog.SetupHeader("");
                                     dialog.SetUpWebview(url, {}, {1580, 600});
                                 });
}

}  // namespace N7::Shop
