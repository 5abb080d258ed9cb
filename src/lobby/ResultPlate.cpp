#include "lobby/ResultPlate.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"

engine::Task ShowResultPlate(engine::Ref<engine::Object> board, bool isWon) {
    if (board) {
        board->SetVisible(true);
        if (engine::Object* plate = board->Find(isWon ? "Win" : "Lose")) plate->SetVisible(true);
        engine::SetAlpha(board, 0);
        engine::Tween::Alpha(board, 1, 1);
    }
    co_await engine::WaitForSeconds{3};
}
