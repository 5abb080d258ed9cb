/*
 * Hands over to the registering function of each UI component; a further component needs its
 * header and its call here.
 */
#include "ui/RegisterUi.h"

#include "ui/Kit.h"
#include "ui/MessageBox.h"
#include "ui/ScreenFit.h"
#include "ui/TweenRotation360.h"
#include "ui/UILobbyInfoMsg.h"
#include "ui/ZKSoundContainer.h"
#include "ui/ZKUIAlertView.h"

void RegisterUi() {
    RegisterKit();
    RegisterMessageBox();
    RegisterScreenFit();
    RegisterTweenRotation360();
    RegisterUILobbyInfoMsg();
    RegisterZKSoundContainer();
    RegisterZKUIAlertView();
}
