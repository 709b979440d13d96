/*
 * Reports at most one thing for each energy in the options: first a time to fill that is far from
 * the usual, and only otherwise a starting value that is small beside the maximum. The entry is
 * null, as these numbers stand in the options, so the reason itself names the energy.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>However much an energy holds, it is full again after some hours, and a new player begins with enough of it.</summary>
public sealed class EnergyRule : Rule
{
    /// <summary>
    /// With a maximum of 100, a start of 20 is told and one of 21 is not.
    /// </summary>
    private const int MostTimesTheFirst = 5;
    private static readonly UsualAttribute HoursToFill = new(5);

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var (energy, config) in content.Options.EnergyConfig?.EnergyConfigForType ?? [])
        {
            // FillRate counts as seconds for one unit: 60 * 300 gives 18000 seconds, which is 5
            // hours.
            var hours = TimeSpan.FromSeconds((double)config.BaseMaxValue * config.FillRate).TotalHours;
            if (hours > 0 && HoursToFill.IsFarFrom(hours))
            {
                yield return (null, $"options: Where BaseMaxValue is {config.BaseMaxValue} and FillRate is {config.FillRate}, {energy} fills up in {hours.ToString("0.#", CultureInfo.InvariantCulture)} hours, and it took about {HoursToFill.Amount} so far. Check both. If it is meant, say so in the class {nameof(EnergyRule)}.");
            }
            else if (config.InitialValue * MostTimesTheFirst <= config.BaseMaxValue)
            {
                yield return (null, $"options: InitialValue is {config.InitialValue}, and BaseMaxValue is {config.BaseMaxValue}, so a new player has hardly any {energy}. Check both.");
            }
        }
    }
}
