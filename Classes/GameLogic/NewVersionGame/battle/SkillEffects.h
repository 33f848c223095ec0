#pragma once

// What the skills of generals leave on units, by the numbers in the skill table; the icons have the same
// ones.

enum BuffId {
    BUFF_NONE = 0,
    BUFF_DEFENCE = 1,
    BUFF_ATTACK = 2,  // general 25's own grows with his losses instead
    BUFF_RAGE = 3,
    BUFF_PACE = 4,
    BUFF_VALOUR = 5,     // attack and pace
    BUFF_FORMATION = 6,  // defence and attack
    BUFF_SHIELD = 7,     // blows do nothing, lasting damage wears it down
    BUFF_FIRMNESS = 8,   // defence
    BUFF_DODGE = 9,
    BUFF_CRIT = 10,
    BUFF_WALL = 11,   // defence
    BUFF_GUARD = 12,  // a shield through which no debuff comes
};

enum DebuffId {
    DEBUFF_NONE = 0,
    DEBUFF_FIRE = 1,  // these four take a share of all soldiers with every tick
    DEBUFF_POISON = 2,
    DEBUFF_BLEEDING = 3,
    DEBUFF_THUNDER = 4,
    DEBUFF_SLOW = 5,     // walks slowly
    DEBUFF_TRAPPED = 6,  // can neither walk nor use its skill
    DEBUFF_BLINDED = 7,  // misses more
    DEBUFF_CONFUSED = 8,
    DEBUFF_BROKEN = 9,     // blows take a tenth more
    DEBUFF_CHAINED = 10,   // suffers with its whole side
    DEBUFF_SLUGGISH = 11,  // strikes slowly
    DEBUFF_STUNNED = 12,
    DEBUFF_SCORCHED = 13,  // 3 % with every tick
    DEBUFF_CORRODED = 14,  // 1 %
    DEBUFF_ASLEEP = 15,
    DEBUFF_KNOCKED_DOWN = 16,
    DEBUFF_CURSED = 17,  // the end of any effect costs it soldiers
    DEBUFF_AFRAID = 18,  // does not strike
    DEBUFF_SILENCED = 19,
    DEBUFF_BOUND = 20,
    DEBUFF_WEAK = 22,  // attack and defence
    DEBUFF_FROZEN = 23,
    DEBUFF_VENGEANCE = 24,  // nothing to its carrier: the skill strikes harder once a friend has fallen
};
