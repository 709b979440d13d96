using System.Collections.Frozen;
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Helpers of battles. Here: how the colours of the board and the classes of dragons relate.</summary>
public static partial class BattleUtil
{
    /// <summary>The colour that each colour is strong against. Blue, green and red form a circle; purple and yellow face each other.</summary>
    public static readonly FrozenDictionary<TileColor, TileColor> SpecializationStrengths = new Dictionary<TileColor, TileColor>
    {
        [TileColor.Blue] = TileColor.Red,
        [TileColor.Red] = TileColor.Green,
        [TileColor.Green] = TileColor.Blue,
        [TileColor.Yellow] = TileColor.Purple,
        [TileColor.Purple] = TileColor.Yellow,
    }.ToFrozenDictionary();

    /// <summary>The colour that each colour is weak against: for purple and yellow it is their own.</summary>
    public static readonly FrozenDictionary<TileColor, TileColor> SpecializationWeaknesses = new Dictionary<TileColor, TileColor>
    {
        [TileColor.Blue] = TileColor.Green,
        [TileColor.Red] = TileColor.Blue,
        [TileColor.Green] = TileColor.Red,
        [TileColor.Purple] = TileColor.Purple,
        [TileColor.Yellow] = TileColor.Yellow,
    }.ToFrozenDictionary();

    /// <summary>The class to bring against each class.</summary>
    public static readonly FrozenDictionary<DragonClass, DragonClass> DragonClassWeaknesses = new Dictionary<DragonClass, DragonClass>
    {
        [DragonClass.Defender] = DragonClass.Tactical,
        [DragonClass.Savage] = DragonClass.Defender,
        [DragonClass.Tactical] = DragonClass.Savage,
        [DragonClass.Valorous] = DragonClass.Cunning,
        [DragonClass.Cunning] = DragonClass.Valorous,
    }.ToFrozenDictionary();

    public static readonly FrozenDictionary<TileColor, DragonClass> ElementToClassReference = new Dictionary<TileColor, DragonClass>
    {
        [TileColor.Blue] = DragonClass.Defender,
        [TileColor.Green] = DragonClass.Tactical,
        [TileColor.Red] = DragonClass.Savage,
        [TileColor.Purple] = DragonClass.Cunning,
        [TileColor.Yellow] = DragonClass.Valorous,
    }.ToFrozenDictionary();

    public static readonly FrozenDictionary<DragonClass, TileColor> ClassToElementReference =
        ElementToClassReference.ToFrozenDictionary(pair => pair.Value, pair => pair.Key);

    /// <summary>The colour against which the class is weak.</summary>
    public static TileColor GetClassWeakness(DragonClass drgClass) => SpecializationWeaknesses[ClassToElementReference[drgClass]];
}
