using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>What the services alone know about raids: who comes, what a kill pays, and how hard the neighbours strike.</summary>
internal sealed class RaidBalance
{
    private static readonly Lazy<RaidBalance> Described = new(() => WorldFile.Read<RaidBalance>());

    public static RaidBalance Current => Described.Value;

    [Refers(To.GreatDragon)] public List<string> Alphas { get; set; } = [];

    [Positive, Usual(5)] public int KeysOfAKill { get; set; }

    [Positive, Usual(40)] public int KeysOfAStar { get; set; }

    [Usual(150)] public int PointsOfAStar { get; set; }

    [Positive(AtMost = 24)] public double AttacksADay { get; set; }

    [Usual(0.3)] public double EarlyAttacks { get; set; }

    [Positive, Graded] public List<int> Damage { get; set; } = [];

    public double AttacksOf(Neighbour neighbour) => AttacksADay * neighbour.Zeal;

    /// <summary>How many of them come as soon as a raid begins.</summary>
    public double EarlyAttacksOf(Neighbour neighbour) => Math.Min(EarlyAttacks, AttacksADay) * neighbour.Zeal;

    /// <summary>Of one attack, on average.</summary>
    public double DamageOf(Neighbour neighbour)
    {
        var place = neighbour.Strength * (Damage.Count - 1);
        return double.Lerp(Damage[(int)place], Damage[(int)Math.Ceiling(place)], place % 1);
    }

    /// <summary>In round numbers, so that two of them sometimes share a rank.</summary>
    public long DamageOf(Deed attack)
    {
        const int Step = 20;
        return Step * (long)(DamageOf(attack.Doer) * (0.6 + (0.8 * attack.Dice.NextDouble())) / Step);
    }
}
