/*
 * Draws a debug button that hands the host this object's name and the name of the method,
 * registered below, that takes the answer.
 */
#include "account/AndroidComBase.h"

#include "engine/base/Log.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/Values.h"
#include "engine/system/Phone.h"

void AndroidComBase::DebugGui() {
    engine::gui::SetFontSize(16, 16, 30);
    engine::gui::Label({10, 200, 300, 20}, resultPrint);
    const bool isPressed = engine::gui::Button({10, 10, 300, 100}, "HelloAndroid");
    if (!isPressed) return;
    // One request at a time: `clicked` stays set until `ResultFromAndroid` clears it, so presses
    // in between end here.
    if (clicked || engine::Device::Platform() != "Android") return engine::Log::Debug("Do not Execute this method");
    clicked = true;
    resultPrint.clear();
    engine::Host::Greet(object->name, "ResultFromAndroid");
}

void AndroidComBase::ResultFromAndroid(const std::string& text) {
    resultPrint = text;
    clicked = false;
}

void RegisterAndroidComBase() {
    engine::Describe<AndroidComBase>("AndroidComBase").Operations<&AndroidComBase::ResultFromAndroid>();
}
