// The room before a match, and a match against weak opponents.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial6() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial7() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial8() {
    co_return;
}
