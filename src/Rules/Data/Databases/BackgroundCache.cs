namespace Kelvar.Data;

/// <summary>A value that is expensive to build: once, in the background or at the first use, whichever comes first.</summary>
internal sealed class BackgroundCache<T>(Func<T> build) where T : class
{
    private readonly Lock _building = new();
    private T? _value;

    public T Value
    {
        get
        {
            lock (_building)
            {
                return _value ??= build();
            }
        }
    }

    /// <summary>Builds it on a worker thread. A failure shows at the first use, which tries again.</summary>
    public void Prepare() => Task.Run(() => Value);
}
