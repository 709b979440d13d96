using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// One kind of thing that neighbours do to the world, such as attacking or writing. Each deed is done once and in the order of time,
/// also those that fell into the last week while the services were off. Whatever is older has to follow from the seed alone.
/// </summary>
public abstract class NeighbourDoings : IDueWork
{
    private const long LongestCatchUp = 7 * TimeSpan.MillisecondsPerDay;

    private string Kind => GetType().Name;

    public long? CatchUp(ServiceWorld world)
    {
        var (now, doneUntil) = (world.Now, world.Shared.Open<DoneDeeds>().Until);
        var after = Math.Max(doneUntil.GetValueOrDefault(Kind), now - LongestCatchUp);
        var deeds = Doers(world).SelectMany(doer => doer.Deeds(Kind, TimesADay(doer), after, now + TimeSpan.MillisecondsPerDay)).OrderBy(deed => deed.Time).ToList();
        doneUntil[Kind] = Math.Max(after, now);
        foreach (var deed in deeds.TakeWhile(deed => deed.Time <= now))
        {
            Do(deed, world);
        }

        return deeds.Find(deed => deed.Time > now)?.Time ?? now + TimeSpan.MillisecondsPerDay;
    }

    /// <summary>Who does it at all. A command that adds somebody calls <see cref="DueWork.WakeAt"/>.</summary>
    protected virtual IEnumerable<Neighbour> Doers(ServiceWorld world) => world.Neighbours.All;

    /// <summary>On average. It must not change with time, or the deeds of a day would change with it.</summary>
    protected abstract double TimesADay(Neighbour doer);

    /// <summary>The deed's time may be long past, and before a player had begun.</summary>
    protected abstract void Do(Deed deed, ServiceWorld world);

    private sealed class DoneDeeds
    {
        /// <summary>By kind.</summary>
        public Dictionary<string, long> Until { get; set; } = [];
    }
}
