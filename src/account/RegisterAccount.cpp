#include "account/RegisterAccount.h"

#include "account/ChampSkinManager.h"
#include "account/PurchaseManager.h"

void RegisterAccount() {
    RegisterChampSkinManager();
    RegisterPurchaseManager();
}
