/*
 * Numbers for the event bus: special addresses, places in an event's argument list, and the event
 * types, which the `EVENT` macro generates from a list file.
 */
#pragma once

/// What the match's event bus carries, and the names of addresses and argument places.
struct ZKEventDefine {
    // The special addresses are all negative and distinct, which leaves 0 and above free.
    static constexpr int INVALID_ID = -1, GLOBAL_EVENT = -2, SYSTEM = -3, TO_ALL_UNIT = -4;
    static constexpr int INVALID_COMPONENT = -1, ALL_COMPONENT = -2;

    static constexpr int MAX_ARGS = 3;
    // Places run from 0 to `MAX_ARGS` - 1. Names may share a place as long as they do not meet in
    // one event; `VICTIM` and `KILLER` have different ones.
    static constexpr int ATTACK_ON_SPOTTED = 0, SIEGE_MODE = 1, CLEAR_TASKS = 2;
    static constexpr int LEVEL_VALUE = 0;
    static constexpr int DEFINED_TASK = 0, SKILL_NUMBER = 1;
    static constexpr int BUFF_TYPE = 0;
    static constexpr int SKILL_EVENT = 0, SKILL_IDENTIFIER = 1;
    static constexpr int AMOUNT_OF_DAMAGE = 0;
    static constexpr int MOVETODES_OR_CHASETARGET = 0;
    static constexpr int DESTINATION = 0, DIRECTION = 0, TARGET = 0;
    static constexpr int SHOOTER = 0, VICTIM = 0, KILLER = 1;
    static constexpr int ONCRYSTAL_DEATH_FORCECODE = 0;
    static constexpr int ONTASK_TASKOBJECT = 0;
    static constexpr int ONPATHAI_FOLLOWING_TARGET = 0;
    static constexpr int MESH_EFFECT_OBJECT = 0, XFFECT_EFFECT_OBJECT = 0;

    enum Type : int {
#define EVENT(name, value) name = value,
#include "data/EventTypes.def"
#undef EVENT
    };
};
