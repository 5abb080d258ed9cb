#include "server/Account.h"

void Account::Fields(Columns& row) {
    row("usn", usn);
    row("nickname", nickname);
    row("icon", icon);
    row("gameServer", gameServer);
    row("loginKey", loginKey);
    row("gameKey", gameKey);
    row("channel", channel);
    row("level", level);
    row("created", created);
}

void SignIn::Fields(Columns& row) {
    row("token", token);
    row("key", key);
    row("usn", usn);
    row("lastNumber", lastNumber);
    row("lastAnswer", lastAnswer);
}
