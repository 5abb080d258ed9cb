/*
 * Calls the registration functions of the account parts, so callers need only one.
 */
#include "account/RegisterAccount.h"

#include "account/AndroidComBase.h"
#include "account/ChampSkinManager.h"
#include "account/PurchaseManager.h"

void RegisterAccount() {
    RegisterAndroidComBase();
    RegisterChampSkinManager();
    RegisterPurchaseManager();
}
