using Kelvar.Data;

namespace Kelvar;

/// <summary>What a dragon gains when others are released for it.</summary>
/// <param name="Chance">That its ability rises by a rank; certain from 1 on.</param>
public readonly record struct ReleaseYield(int Experience, double Chance)
{
    /// <summary>Fewer dragons than a team takes may not be left.</summary>
    public const int DragonsToKeep = PlayerTeamData.TeamSize;

    private const int SameKindEntry = 5;

    public static ReleaseYield Of(GameContent content, DragonData pupil, IEnumerable<PlayerDragonData> released)
    {
        var options = content.Options.NurturingConfig ?? new();
        var chances = content.Curves.GetDoubleCurve(options.AbilityChanceCurve);
        var (experience, chance) = (0, 0.0);
        foreach (var dragon in released)
        {
            var kind = content.Dragons.GetDragonById(dragon.Id)!;
            var gain = kind.GetReleaseXp(Math.Min(dragon.Level, kind.MaxLevel));
            var entry = kind == pupil ? SameKindEntry : kind.Species.CanBeTrained() ? (int)kind.Rarity : GetSheepAbilityLevelCurve(kind.Rarity);
            var isSameClass = kind.ClassType == pupil.ClassType;
            experience += isSameClass ? (int)MathF.Ceiling(gain * (float)options.SameColorXpCoefficient) : gain;
            chance += chances.Nearest(entry) * (isSameClass ? options.SameColorAbilityCoefficient : 1);
        }

        return new ReleaseYield(experience, chance);
    }

    /// <summary>Where a sheep's chance stands in the curve of the ability chances.</summary>
    public static int GetSheepAbilityLevelCurve(DragonRarity sheepRarity) => sheepRarity switch
    {
        >= DragonRarity.Invalid and <= DragonRarity.Rare => 6,
        DragonRarity.Epic => 7,
        DragonRarity.Legendary => 8,
        _ => 0,
    };
}
