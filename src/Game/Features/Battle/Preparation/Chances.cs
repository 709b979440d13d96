using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>How a battle is likely to go, in the one word that the player reads.</summary>
internal enum Chances
{
    Hard,

    /// <summary>It may be lost, or most victories are dearly bought.</summary>
    Even,

    /// <summary>It is nearly always won, but some victories cost many dragons.</summary>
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

    private const double LeastRiskyLevel = 0.65;
    private const double LeastEvenLevel = 0.2;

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

        /// <summary>
        /// Good chances has a battle from which nine of ten players bring home all dragons but one at most, though they take any match that they see. Whoever reads
        /// it and then loses half of his team believes the word no more. The two powers on the screen say less than such a trial. It goes by whole steps, so that
        /// hardly a difference doesn't change the word. A newcomer wins nearly all of his battles, so what they cost tells them apart: where every second goes
        /// badly, it is a close fight.
        /// </summary>
        public static Chances Judge(Odds odds) => (Chances.CountOfTen(odds.Victories), Chances.CountOfTen(odds.Safe)) switch
        {
            ( >= 9, >= 9) => Chances.Good,
            ( >= 9, >= 5) => Chances.Risky,
            ( >= 5, _) => Chances.Even,
            _ => Chances.Hard,
        };

        /// <summary>The share of a bar that goes with the word. A better word never stands over a shorter bar, and only where hardly a dragon falls is it nearly full.</summary>
        public static double GetLevel(Odds odds) => Chances.Judge(odds) switch
        {
            Chances.Good => odds.Worth,
            Chances.Risky => LeastRiskyLevel + (0.2 * odds.Worth),
            Chances.Even => LeastEvenLevel + (0.55 * odds.Worth),
            _ => LeastRiskyLevel * odds.Victories,
        };

        /// <summary>Victories in ten battles, the steps in which the player sees a difference. None or all only where there was no exception.</summary>
        public static int CountOfTen(double victories) => victories switch
        {
            <= 0 => 0,
            >= 1 => 10,
            _ => Math.Clamp((int)Math.Round(victories * 10, MidpointRounding.AwayFromZero), 1, 9),
        };

        /// <summary>Not even one of ten would be won.</summary>
        public static bool IsLostCause(double victories) => victories < 0.1;

        /// <summary>Whoever asks why his chances aren't good in a battle that he would win wants to know what it may cost.</summary>
        /// <param name="victoriesKey">Tells how many of the trials were won.</param>
        public static string Explain(string victoriesKey, Odds odds)
        {
            var victories = Localization.Format(victoriesKey, CountTrials(odds.Victories), Rehearsal.Trials);
            return Chances.CountOfTen(odds.Victories) >= 9 && Chances.Judge(odds) != Chances.Good ? $"{victories} {Localization.Format("battle_chances_risky_hint", CountTrials(odds.Victories - odds.Safe))}" : victories;
        }

        /// <summary>Begins a text, or a part of one, that tells them.</summary>
        public string Style => $"<style=chance-{chances.ToString().ToLowerInvariant()}>";
    }

    private static double CountTrials(double share) => Math.Round(share * Rehearsal.Trials);
}
