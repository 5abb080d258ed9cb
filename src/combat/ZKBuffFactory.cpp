/*
 * Makes a new buff from its code for the two kinds listed here; any other code gives null, so
 * callers must check the result.
 */
#include "combat/ZKBuffFactory.h"

#include "combat/buffs/ZKBuffStoneSkin.h"
#include "combat/buffs/ZKBuffThreeHitDeath.h"

std::shared_ptr<ZKBuffBase> ZKBuffFactory::CreateBuffWithCode(ZKBuffDefine::Code code) {
    switch (code) {
        case ZKBuffDefine::ThreeHitDeath:
            return CreateBuff<ZKBuffThreeHitDeath>();
        case ZKBuffDefine::Effect_StoneSkin:
            return CreateBuff<ZKBuffStoneSkin>();
        default:
            return nullptr;
    }
}
