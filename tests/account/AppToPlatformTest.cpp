/*
 * Checks what the game learns from the phone with a host and without one, and that a message from
 * the host reaches a component through the name of its object.
 */
#include "account/AppToPlatform.h"

#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "account/AndroidComBase.h"
#include "engine/scene/App.h"
#include "engine/system/Phone.h"
#include "engine/system/Services.h"

using engine::Host;

struct AppToPlatformTest : testing::Test {
    engine::App app{{.headless = true}};
    const AppToPlatform& phone = *AppToPlatform::Singleton();
};

TEST_F(AppToPlatformTest, KnowsWhatToSayWithoutAHost) {
    Host::Set() = {.configuration = "[Config]", .country = "DE", .locale = "de_DE", .permissionGranted = false};
    EXPECT_EQ(phone.GetConfig() + phone.GetCountry() + phone.GetLocale(), "[Config]DEde_DE");
    EXPECT_FALSE(phone.CheckPermission());
    // permissionGranted is still false from above, so the granted permission below comes from the
    // missing host alone, as do KR and KO.
    Host::Set().present = false;
    EXPECT_EQ(phone.GetConfig() + phone.GetCountry() + phone.GetLocale(), "KRKO");
    EXPECT_TRUE(phone.CheckPermission());
    EXPECT_EQ(phone.GetToken(), "");
    // None of these has a host to turn to; they must return quietly, and the frames afterwards
    // must not bring a consumed product.
    phone.RequestPermission();
    phone.OpenAppInfo();
    phone.IAPInit();
    phone.PurchaseProduct("ruby", "");
    phone.ConsumeProduct("ruby");
    app.Run(2, 0.02f);
    EXPECT_TRUE(engine::Store::Set().consumed.empty());
}

TEST_F(AppToPlatformTest, TheHostAnswersByName) {
    RegisterRooms();
    auto* greeted = engine::Object::Make("Greeted")->Add<AndroidComBase>();
    // Set beforehand, so that finding it false shows that the message arrived.
    greeted->clicked = true;
    Host::Greet("Greeted", "ResultFromAndroid");
    Host::Greet("Nobody", "ResultFromAndroid");
    app.Run(2, 0.02f);
    EXPECT_EQ(greeted->resultPrint, "Hello");
    EXPECT_FALSE(greeted->clicked);
}
