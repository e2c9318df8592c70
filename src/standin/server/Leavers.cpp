#include "standin/server/Leavers.h"
#include "server/client/request/ServerDatas.h"
#include "standin/messenger/Messenger.h"

namespace {
constexpr double TIME_TO_RETURN = 30 * 86'400'000.0;

/// ?1 is the player, ?2 the account that he plays with, ?3 his player id at the messenger. Texts are searched
/// and not read: a damaged one would keep him for ever.
constexpr const char* STATEMENTS[] = {
    "DELETE FROM players WHERE id = ?1",
    "DELETE FROM records WHERE player = ?1",
    "DELETE FROM answers WHERE player = ?1",
    "DELETE FROM devices WHERE player = ?1",
    "DELETE FROM leavers WHERE player = ?1",
    "DELETE FROM letters WHERE ?3 != '' AND instr(form || '&', '&player=' || ?3 || '&')",
    // What his friends have of him. They ask again for an answer that they have missed.
    "DELETE FROM records WHERE kind IN ('friend_set', 'sent_set') AND id = ?2",
    "DELETE FROM records WHERE kind = 'message_set' AND instr(value, '\"' || ?1 || '\"')",
    "DELETE FROM answers WHERE instr(answer, '\"' || ?1 || '\"') OR instr(answer, '\"' || ?2 || '\"')",
    // These still count, but for nobody.
    "UPDATE coupons SET player = hex(randomblob(8)) WHERE player = ?1",
    "UPDATE records SET value = replace(value, '\"' || ?1 || '\"', '\"\"') WHERE player = '' AND "
    "kind = 'payment_tickets'",
};
} // namespace

void Leavers::Add(const PlayerCall& inCall)
{
    inCall.player.File().Run("INSERT OR IGNORE INTO leavers VALUES (?, ?)",
                             {inCall.player.Player(), Text::FromNumber(inCall.now + TIME_TO_RETURN)});
}

void Leavers::Remove(const PlayerCall& inCall)
{
    inCall.player.File().Run("DELETE FROM leavers WHERE player = ?", {inCall.player.Player()});
}

void Leavers::Prepare(Database& ioFile, double inNow)
{
    ioFile.Run("CREATE TABLE IF NOT EXISTS leavers (player TEXT PRIMARY KEY, due INTEGER)");
    ioFile.Run("DELETE FROM leavers WHERE NOT EXISTS (SELECT 1 FROM records WHERE records.player = "
               "leavers.player AND kind = 'user_info' AND instr(value, '\"status\":\"6\"'))");
    ioFile.Run("INSERT OR IGNORE INTO leavers SELECT player, ? FROM players JOIN records ON player = "
               "players.id AND kind = 'user_info' WHERE instr(value, '\"status\":\"6\"')",
               {Text::FromNumber(inNow + TIME_TO_RETURN)});
}

// One at a time: each takes a search of the whole file, and anybody can make accounts by the thousand.
void Leavers::Forget(Database& ioFile, double inNow)
{
    for (const Database::Row& row :
         ioFile.Run("SELECT id, platform_id FROM leavers JOIN players ON player = id WHERE due <= ? LIMIT 1",
                    {Text::FromNumber(inNow)})) {
        Messenger messenger(ioFile);
        const auto member = messenger.Find(row[1]);
        for (const char* statement : STATEMENTS)
            ioFile.Run(statement, {row[0], row[1], member ? member->playerId : ""});
        if (member)
            messenger.Forget(*member);
    }
}
