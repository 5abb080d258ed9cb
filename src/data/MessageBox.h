#pragma once

#include <functional>
#include <string_view>

/// The game's one dialog: a notice, a question, or a lock while something is awaited. A further request takes over the
/// open box.
class MessageBox {
public:
    enum ButtonMode : int {
        MB_OK,
        MB_OK_CNT,
        MB_YESNO,
        MB_WAITING,
        MB_YESNO_COUNT,
        MB_ROOM,
        MB_CLOSE_COUNT,
        MB_BUY,
        MB_LOCK,
        MB_LOCKHIDDEN,
        MB_COIN_BUY,
        MB_LEVELUP,
    };
    /// 1 for the main button, 0 for "NO", -1 when the box was closed without one.
    using MessageBoxDelegate = std::function<void(int buttonIndex)>;

    // Texts may be keys of the languages. Without a callback the one of the open box stays.
    static void Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode);
    static void Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                       MessageBoxDelegate del);

    static void Lock() { Create({}, {}, {}, MB_LOCK); }
    static void LockHidden() { Create({}, {}, {}, MB_LOCKHIDDEN); }
    static void Unlock();  // closes a lock, nothing else
    static bool IsLock();
    static bool Close();  // false when none is open; a lock stays
};
