using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>How a battle is likely to go, in the one word that the player reads.</summary>
internal enum Chances
{
    Hard,

    /// <summary>It is won about as often as it is lost.</summary>
    Even,

    /// <summary>It is mostly won.</summary>
    Risky,
    Good,
}

internal static class ChancesExtensions
{
    /// <summary>
    /// Shares of the enemies' power, once the colours are counted in. Only a clear lead brings everybody home: whoever has it wins nineteen of twenty battles
    /// with any moves. With equal powers a team wins four of five without much thought, but loses dragons on the way. With the second it wins every other.
    /// </summary>
    private const float GoodShare = 1.1f;
    private const float EvenShare = 0.85f;

    private const double NearlyAllVictories = 0.95;
    private const double LikelyVictories = 0.65;
    private const double EvenVictories = 0.45;

    extension(Chances chances)
    {
        /// <param name="enemies">None where they aren't known.</param>
        public static Chances Compare(IEnumerable<PlayerDragonData> team, int enemyPower, EnemyColors? enemies)
        {
            var worth = team.Sum(member => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1));
            return (worth / enemyPower) switch
            {
                >= GoodShare => Chances.Good,
                >= EvenShare => Chances.Even,
                _ => Chances.Hard,
            };
        }

        /// <summary>Goes by the victories alone, so that a longer bar never stands under a worse word.</summary>
        public static Chances Judge(Odds odds) => odds.Victories switch
        {
            >= NearlyAllVictories => Chances.Good,
            >= LikelyVictories => Chances.Risky,
            >= EvenVictories => Chances.Even,
            _ => Chances.Hard,
        };

        /// <summary>Not even one of ten would be won.</summary>
        public static bool IsLostCause(double victories) => victories < 0.1;

        /// <summary>The word, and what even a battle may cost that is likely to be won. Whoever reads it can check it afterwards.</summary>
        /// <param name="members">How many dragons there are to fall.</param>
        public static string Tell(Odds odds, int members)
        {
            var word = Chances.Name(odds);
            return (Chances.Judge(odds), odds.Fallen ?? members) switch
            {
                (Chances.Hard or Chances.Even, _) or (_, 0) => word,
                (_, 1) => Localization.Format("battle_chances_one_fallen", word),
                var (_, fallen) when fallen >= members => Localization.Format("battle_chances_all_fallen", word),
                var (_, fallen) => Localization.Format("battle_chances_fallen", word, fallen),
            };
        }

        /// <summary>Only the word.</summary>
        public static string Name(Odds odds) =>
            Localization.Get(Chances.IsLostCause(odds.Victories) ? "battle_chances_none" : $"battle_chances_{Chances.Judge(odds).ToString().ToLowerInvariant()}");

        /// <param name="victoriesKey">Tells how many of the trials were won.</param>
        public static string Explain(string victoriesKey, Odds odds) =>
            Localization.Format(victoriesKey, Math.Round(odds.Victories * Rehearsal.Trials), Rehearsal.Trials);

        /// <summary>Begins a text, or a part of one, that tells them.</summary>
        public string Style => $"<style=chance-{chances.ToString().ToLowerInvariant()}>";
    }
}
