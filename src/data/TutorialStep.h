#pragma once

/// What a new player has learned last. His account keeps it, and the command that ends a lesson carries it.
struct TutorialStep {
    enum : int {
        None,
        FirstChampion,
        FirstBattle,
        CoinBook,
        RubyBook,
        Practice,
        Campaign,
        Equipment,
        Level,
        Quest,
        Mail,
        Done = 13,
    };
};
