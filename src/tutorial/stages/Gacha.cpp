// Two books that give champions.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial4() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial5() {
    co_return;
}
