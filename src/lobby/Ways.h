#pragma once

/// Where the goals of quests and achievements are reached.
enum class Way {
    None,
    Champions,
    Items,
    Workshop,
    Gachar,
    Campaign,
    CampaignElite,  // once the first area is done
    QuickMatch,
    Challenge,
    Expedition,
    Arena,
    Coins,  // the offer of them
};

/// Leads to that screen of the lobby, or says why it is still closed. False when the player stays where he is.
bool Go(Way way);
