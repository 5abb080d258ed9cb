// The first champion, and what happens next.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial1() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial2() {
    co_return;
}
