using Ombrel.Support;
using OmbrelNet.Framework;

[assembly: Reflectable]

namespace Kelvar.Platform.Tests.Core;

/// <summary>A service of another library, which the framework finds by its mark.</summary>
[Service(typeof(TickProbe))]
[method: Inject]
public sealed class TickProbe(IServiceProvider services) : ITickable, IDisposable
{
    public int Ticks { get; private set; }

    public bool Disposed { get; private set; }

    public bool FindsOthers => services.GetService<IConfiguration>() is not null;

    public void Tick(TimeSpan elapsed) => Ticks++;

    public void Dispose() => Disposed = true;
}
