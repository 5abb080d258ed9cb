#include "server/Upgrade.h"

#include "server/Career.h"
#include "server/Commands.h"
#include "server/Mail.h"

/// Opponents have been told the old ones.
static void RenewGameKeys(Database& database) {
    for (const Account& account : database.All<Account>("WHERE gameKey <> 0"))
        database.Run("UPDATE accounts SET gameKey = ? WHERE usn = ?", NewGameKey(), account.usn);
}

/// Clients remember the numbers of mails that have long been taken.
static void SkipUsedMailNumbers(Database& database) {
    constexpr uint32_t farAhead = 1'000'000;
    database.Know<Mail>();
    Mail nobodys{.id = static_cast<uint32_t>(database.Number("SELECT MAX(id) FROM mails")) + farAhead};
    database.Save(nobodys);
}

/// Names were told apart by their case.
static void DropIndexOfNicknames(Database& database) {
    database.Run("DROP INDEX IF EXISTS accounts_nickname");
}

void Upgrade(Database& database) {
    static constexpr void (*steps[])(Database&) = {RenewGameKeys, SkipUsedMailNumbers, RenewRivals,
                                                   DropIndexOfNicknames};  // new ones at the end
    Database::Transaction transaction(database);
    for (auto step = database.Number("PRAGMA user_version"); step < std::ssize(steps); ++step)
        steps[step](database);
    database.Run("PRAGMA user_version = " + std::to_string(std::size(steps)));
    transaction.Commit();
}
