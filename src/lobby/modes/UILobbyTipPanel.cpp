/*
 * Shows pages of advice as a ring, using three pictures: the current page and its two neighbours.
 * A turn fades and slides them for half a second, then EndTurn changes curPage and has them
 * redrawn, which puts the same three pictures back at rest with new contents. While a turn runs,
 * autoPage keeps a second one from starting.
 */
#include "lobby/modes/UILobbyTipPanel.h"

#include <algorithm>

#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "ui/ScreenParts.h"

void UILobbyTipPanel::Loaded() {
    tipTexture = FindPart<engine::Picture>(object, "Pages/TipTexture");
    prevTipTexture = FindPart<engine::Picture>(object, "Pages/PrevTipTexture");
    nextTipTexture = FindPart<engine::Picture>(object, "Pages/NextTipTexture");
}

void UILobbyTipPanel::Open() {
    // A turn left over from before would still change curPage at its end. Once stopped it never
    // reaches EndTurn, so autoPage has to be cleared here as well.
    turning.Stop();
    curPage = 0;
    maxPage = static_cast<int>(tipTextures.size());
    autoPage = false;
    UpdateTip();
}

void UILobbyTipPanel::Show(engine::Picture* page, int number) const {
    // Adding maxPage first keeps the remainder from being negative: of 5 pages, -1 gives 4 and 5
    // gives 0. The callers make sure that maxPage isn't 0.
    const int there = (number + maxPage) % maxPage;  // the last one lies before the first
    page->picture = tipTextures[static_cast<size_t>(there)];
    // Pages count from 0, the text keys from 1, so page 0 reads tippage1.
    SetText(FindPart<engine::Label>(page, "Text"), ZKLocalization::getString("tippage" + engine::ToText(there + 1)));
    // A turn leaves pictures partly or wholly faded.
    page->color.a = 1;
}

void UILobbyTipPanel::UpdateTip() {
    if (maxPage == 0 || !tipTexture || !prevTipTexture || !nextTipTexture) return;
    Show(prevTipTexture, curPage - 1);
    Show(tipTexture, curPage);
    Show(nextTipTexture, curPage + 1);
    tipTexture->object->SetLocalPosition({});
    // The previous page waits one width to the left. The next one is never moved: it lies in place
    // and comes to light as the current page slides away.
    prevTipTexture->object->SetLocalPosition({-Way, 0, 0});
    SetText(FindPart<engine::Label>(object, "Page"), engine::ToText(curPage + 1) + " / " + engine::ToText(maxPage));
}

void UILobbyTipPanel::Turn(bool forward) {
    // Without pages the remainder in EndTurn would divide by zero.
    if (autoPage || maxPage == 0) return;
    turning = engine::Start(this, forward ? NextPageProcess() : PrevPageProcess());
}

engine::Task UILobbyTipPanel::NextPageProcess() {
    autoPage = true;
    for (float share = 0; share < 1;) {
        // Twice the frame time makes the turn last half a second. The cap makes the last step land
        // exactly on 1, however long the frame was.
        share = std::min(share + 2 * engine::Clock::FrameTime(), 1.0f);
        nextTipTexture->color.a = 0.5f + 0.5f * share;
        tipTexture->object->SetLocalPosition({-Way * share, 0, 0});
        tipTexture->color.a = 1 - share;
        co_await engine::NextFrame{};
    }
    EndTurn(1);
}

engine::Task UILobbyTipPanel::PrevPageProcess() {
    autoPage = true;
    for (float share = 0; share < 1;) {
        share = std::min(share + 2 * engine::Clock::FrameTime(), 1.0f);
        // Going back, the previous page slides in over the current one, which stays put: at a
        // share of 0.25 it stands at -960, at 1 it stands at 0.
        prevTipTexture->object->SetLocalPosition({-Way * (1 - share), 0, 0});
        prevTipTexture->color.a = 0.5f + 0.5f * share;
        co_await engine::NextFrame{};
    }
    EndTurn(-1);
}

void UILobbyTipPanel::EndTurn(int by) {
    // Wraps both ways: of 5 pages, 4 and one more gives 0, and 0 less one gives 4.
    curPage = (curPage + by + maxPage) % maxPage;
    autoPage = false;
    Refresh();
}

void UILobbyTipPanel::OnClickBackButton() {
    if (LobbyManager* lobby = LobbyManager::Singleton()) lobby->OnClickBack();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyTipPanel() {
    using Screen = UILobbyTipPanel;
    engine::Describe<Screen>("UILobbyTipPanel")
        .Base<UILobbyPanel>()
        .Fields<&Screen::tipTextures>()
        .Operations<&Screen::OnClickNext, &Screen::OnClickPrev, &Screen::OnClickBackButton>();
}
