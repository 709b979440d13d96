namespace Kelvar.Data;

/// <summary>One way to place a wave's dragons on the field.</summary>
[Record]
public partial class BattleFormationData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<BattlePosition>? Positions { get; set; }

    /// <summary>Begins with "reg" for regular waves and "boss" for boss waves.</summary>
    [Field(3), Refers(To.Nothing)] public partial string? Name { get; set; }

    public void SetupFields() => Positions = [];

    /// <summary>Whether it is one for the last wave, in which the bosses are, or one for the waves before.</summary>
    public bool IsFor(bool isBossWave) => Name?.StartsWith(isBossWave ? "boss" : "reg", StringComparison.OrdinalIgnoreCase) == true;

    /// <summary>Whether there is one place for each dragon, of its size.</summary>
    public static bool Fits<T>(List<BattlePosition> positions, List<T> dragons, Func<T, int> sizeOf)
    {
        foreach (var position in positions)
        {
            var (places, takers) = (0, 0);
            foreach (var other in positions)
            {
                places += other.Size == position.Size ? 1 : 0;
            }

            foreach (var dragon in dragons)
            {
                takers += sizeOf(dragon) == position.Size ? 1 : 0;
            }

            if (places != takers)
            {
                return false;
            }
        }

        return positions.Count == dragons.Count;
    }
}
