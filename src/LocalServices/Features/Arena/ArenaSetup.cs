/*
 * Holds the arena's adjustable numbers for the rest of the services, which reach them through
 * Current. The nested groups only carry values, except Stake, which also works out how many
 * trophies a battle is worth from the gap between the two sides.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The arena's numbers that only the services know. content/world/arena.yaml explains them.</summary>
internal sealed class ArenaSetup
{
    /// <summary>
    /// The file is read at the first use of Current and then kept, so later changes to it go
    /// unseen. A failed read is kept too, and thrown again at each use.
    /// </summary>
    private static readonly Lazy<ArenaSetup> Read = new(() => WorldFile.Read<ArenaSetup>());

    public static ArenaSetup Current => Read.Value;

    [Positive] public int SeasonDays { get; set; }

    [Positive] public int DownTimeMinutes { get; set; }

    [Positive] public int LeaderboardLength { get; set; }

    [Positive] public int LogLength { get; set; }

    [Positive, Usual(90)] public int SilenceSeconds { get; set; }

    [Positive, Graded] public List<int> SearchRanges { get; set; } = [];

    public Lead StrongerBots { get; set; } = new();

    public Stake Win { get; set; } = new();

    public Stake Loss { get; set; } = new();

    public double DefenderShare { get; set; }

    public Crowd Neighbours { get; set; } = new();

    /// <summary>The trophies that change hands, which follow the gap between the two.</summary>
    public sealed class Stake
    {
        public int Even { get; set; }

        /// <summary>
        /// At divides by this, so it must not be zero.
        /// </summary>
        [Positive] public int GapForOneMore { get; set; } = 1;

        public int Least { get; set; }

        public int Most { get; set; }

        /// <summary>
        /// The division drops the remainder, so a gap smaller than GapForOneMore changes nothing in
        /// either direction. With Even 30 and GapForOneMore 10, a gap of -25 gives 28. Least must
        /// not exceed Most, or Clamp throws.
        /// </summary>
        public int At(int gap) => Math.Clamp(Even + (gap / GapForOneMore), Least, Most);
    }

    public sealed class Lead
    {
        public int Trophies { get; set; }

        [Positive, Usual(1.2)] public double Growth { get; set; } = 1;
    }

    public sealed class Crowd
    {
        public List<int> Trophies { get; set; } = [];

        public int Legends { get; set; }

        public int LegendsLead { get; set; }

        public int DailySway { get; set; }

        public double LeastPower { get; set; }

        public double MostPower { get; set; }

        public double ProtectedShare { get; set; }

        [Positive] public int Adjectives { get; set; }

        [Positive] public int Nouns { get; set; }

        [Positive(AtMost = 24), Usual(0.4)] public double AttacksADay { get; set; }

        [Positive, Usual(5)] public int HoursBetweenAttacks { get; set; }

        public double GrudgeShare { get; set; }
    }
}
