/*
 * Shows the plate for the outcome and fades the board in over one second. The three-second wait
 * runs even when there is no board, so the caller's timing stays the same.
 */
#include "lobby/ResultPlate.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"
#include "ui/ScreenParts.h"

engine::Task ShowResultPlate(engine::Ref<engine::Object> board, bool isWon) {
    if (board) {
        board->SetVisible(true);
        ShowPart(FindPart(board, isWon ? "Win" : "Lose"), true);
        engine::SetAlpha(board, 0);
        engine::Tween::Alpha(board, 1, 1);
    }
    co_await engine::WaitForSeconds{3};
}
