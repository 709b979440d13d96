using Kelvar.Engine;

namespace Kelvar.LocalServices;

/// <summary>What happens by the clock and not by a command: a season ends, a raid begins. The services find each such class.</summary>
public interface IDueWork
{
    /// <summary>Does, as a whole, all that has fallen due by now, also while the services were off.</summary>
    /// <returns>When there is more to do, in Unix milliseconds; none for not until <see cref="DueWork.WakeAt"/>.</returns>
    long? CatchUp(ServiceWorld world);
}

/// <summary>Does due work before any command sees the world, and on time while somebody is online. An empty world costs nothing.</summary>
public sealed class DueWork : IDisposable
{
    private static readonly TimeSpan LongestSleep = TimeSpan.FromHours(1);
    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromMinutes(1);

    private readonly ServiceWorld _world;
    private readonly Dictionary<IDueWork, long> _dueTimes;
    private readonly ITimer _alarm;

    public DueWork(ServiceWorld world, IEnumerable<IDueWork> works)
    {
        _world = world;
        _dueTimes = works.ToDictionary(work => work, _ => long.MinValue);
        _alarm = world.Clock.CreateTimer(_ => OnAlarm(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Tells that a command has given that work something to do.</summary>
    public void WakeAt<TWork>(long time) where TWork : IDueWork => _world.Documents.Afterwards(() => _world.Documents.Exclusively(() =>
    {
        var work = _dueTimes.Keys.OfType<TWork>().Single();
        _dueTimes[work] = Math.Min(_dueTimes[work], time);
        SetAlarm();
    }));

    /// <summary>Lets all work look again, as after a jump of the clock.</summary>
    public void WakeAll() => _world.Documents.Afterwards(() => _world.Documents.Exclusively(() =>
    {
        _dueTimes.Keys.ToList().ForEach(work => _dueTimes[work] = long.MinValue);
        SetAlarm();
    }));

    public void CatchUp() => _world.Documents.Exclusively(() =>
    {
        foreach (var work in _dueTimes.Keys.Where(work => _dueTimes[work] <= _world.Now).ToList())
        {
            _dueTimes[work] = long.MaxValue;
            var next = Do(work);
            _dueTimes[work] = Math.Min(_dueTimes[work], next);
        }

        SetAlarm();
    });

    public void DoNow<TWork>() where TWork : IDueWork => _world.Documents.Exclusively(() => Do(_dueTimes.Keys.OfType<TWork>().Single()));

    public void Dispose() => _world.Documents.Exclusively(_alarm.Dispose);

    private long Do(IDueWork work)
    {
        try
        {
            return _world.AsAWhole(() => work.CatchUp(_world)) ?? long.MaxValue;
        }
        catch (Exception error)
        {
            Log.Error($"{work.GetType().Name} could not catch up", error);
            return _world.Now + (long)PauseAfterFailure.TotalMilliseconds;
        }
    }

    private void OnAlarm()
    {
        if (_world.Online.AccountIds.Count > 0)
        {
            CatchUp();
        }
    }

    private void SetAlarm()
    {
        var wait = (double)_dueTimes.Values.DefaultIfEmpty(long.MaxValue).Min() - _world.Now;
        _alarm.Change(TimeSpan.FromMilliseconds(Math.Clamp(wait, 1, LongestSleep.TotalMilliseconds)), Timeout.InfiniteTimeSpan);
    }
}
