/*
 * Keeps the state of the one dialog, its mode and its callback, where a lock is just another mode.
 */
#include "data/MessageBox.h"

#include <optional>

#include "engine/Log.h"
#include "engine/Ref.h"

struct OpenBox {
    std::optional<MessageBox::ButtonMode> mode;  // none: no box is open
    MessageBox::MessageBoxDelegate callBack;
};
static engine::Single<OpenBox> box;

void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode) {
    box->mode = mode;
    if (!IsLock()) engine::Log::Debug("{0}: {1} {2}", title, description, alert);
}
void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                        MessageBoxDelegate del) {
    Create(title, description, alert, mode);
    box->callBack = std::move(del);
}

bool MessageBox::IsLock() {
    return box->mode == MB_LOCK || box->mode == MB_LOCKHIDDEN;
}

void MessageBox::Unlock() {
    if (!IsLock()) return;
    // `Close` refuses a lock, so it is first turned into a plain box. A callback kept from the box
    // before the lock then gets its -1.
    box->mode = MB_OK;
    Close();
}

bool MessageBox::Close() {
    if (!box->mode) return false;
    if (IsLock()) return true;
    // The state is emptied before the callback runs, so a box opened by the callback stays open.
    const OpenBox closed = std::exchange(*box, {});
    if (closed.callBack) closed.callBack(-1);
    return true;
}
