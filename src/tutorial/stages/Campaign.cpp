// The first stage of the campaign.

#include "tutorial/UITutorialPopup.h"

engine::Task UITutorialPopup::Tutorial9() {
    co_return;
}
engine::Task UITutorialPopup::Tutorial9_1() {
    co_return;
}
