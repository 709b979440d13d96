using Kelvar.Data;

namespace Kelvar;

/// <summary>How a battle is likely to go, in the one word that the player reads.</summary>
internal enum Chances
{
    Hard,
    Even,
    Good,
}

internal static class ChancesExtensions
{
    /// <summary>
    /// Shares of the enemies' power. Only a clear lead brings everybody home: with equal powers a team wins four of five battles without much thought,
    /// but loses dragons on the way. With the second it wins every other.
    /// </summary>
    private const float GoodShare = 1.1f;
    private const float EvenShare = 0.85f;

    extension(Chances chances)
    {
        public static Chances Compare(IReadOnlyCollection<PlayerDragonData> team, int enemyPower) => Chances.Compare(DragonUtils.GetPowerRatingFromTeam(team), enemyPower);

        public static Chances Compare(int power, int enemyPower) => (power / (float)enemyPower) switch
        {
            >= GoodShare => Chances.Good,
            >= EvenShare => Chances.Even,
            _ => Chances.Hard,
        };

        public string TextKey => chances switch
        {
            Chances.Good => "arena_outlook_good",
            Chances.Even => "arena_outlook_even",
            _ => "arena_outlook_hard",
        };
    }
}
