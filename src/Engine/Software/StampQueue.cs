using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvar.Engine;

/// <summary>
/// Collects stamps and lays them band by band. A band stays in the processor's cache through all of them, and several cores take a band each.
/// </summary>
internal sealed class StampQueue : IThreadPoolWorkItem
{
    private const int BandHeight = 32;

    /// <summary>Waking another core pays for about this many pixels.</summary>
    private const int PixelsForAHelper = 500_000;

    private static readonly int MostHelpers = Math.Min(3, Environment.ProcessorCount - 1);

    private readonly List<Stamp> _stamps = [];
    private PixelGrid? _surface;
    private long _pixels;
    private int _untaken;
    private int _unfinished;

    public void Add(in Stamp stamp)
    {
        if (stamp.Bounds is { Width: > 0, Height: > 0 })
        {
            _stamps.Add(stamp);
            _pixels += stamp.Bounds.Width * stamp.Bounds.Height;
        }
    }

    public void Clear()
    {
        _stamps.Clear();
        _pixels = 0;
    }

    /// <summary>Returns when all of them are on the surface.</summary>
    public void LayOn(PixelGrid surface)
    {
        if (_stamps.Count == 0)
        {
            return;
        }

        _surface = surface;
        _unfinished = (surface.Height + BandHeight - 1) / BandHeight;
        Volatile.Write(ref _untaken, _unfinished);
        for (var i = 0; i < Math.Min(MostHelpers, _pixels / PixelsForAHelper); i++)
        {
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        }

        Execute();
        for (var wait = default(SpinWait); Volatile.Read(ref _unfinished) > 0;)
        {
            wait.SpinOnce(sleep1Threshold: -1);
        }

        Clear();
    }

    /// <summary>Takes bands until none is left. Nobody waits for a helper that comes late: it finds nothing to do.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Execute()
    {
        while (Interlocked.Decrement(ref _untaken) is var band and >= 0)
        {
            var (top, bottom) = (band * BandHeight, (band + 1) * BandHeight);
            foreach (ref readonly var stamp in CollectionsMarshal.AsSpan(_stamps))
            {
                if (stamp.Bounds.Top < bottom && stamp.Bounds.Bottom > top)
                {
                    StampPress.Lay(stamp, _surface!, top, bottom);
                }
            }

            Interlocked.Decrement(ref _unfinished);
        }
    }
}
