// Walking, fighting, skills.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial3() {
    co_return;
}
