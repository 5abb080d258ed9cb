#include "account/RegisterAccount.h"

#include "account/ChampSkinManager.h"

void RegisterAccount() {
    RegisterChampSkinManager();
}
