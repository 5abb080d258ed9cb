// Equipping a champion and levelling him up.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial10() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial11() {
    co_return;
}
