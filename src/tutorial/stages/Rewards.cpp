// Daily quests and mail.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial12() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial13() {
    co_return;
}
