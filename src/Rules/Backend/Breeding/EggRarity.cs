/*
 * Orders eggs so that a higher number is a rarer egg, and gives each value its lower-case wire
 * name.
 */
using OmbrelNet.Framework;

namespace Kelvar;

public enum EggRarity
{
    [WireName("common")] Common = 0,
    [WireName("uncommon")] Uncommon = 1,
    [WireName("rare")] Rare = 2,
    [WireName("epic")] Epic = 3,
}
