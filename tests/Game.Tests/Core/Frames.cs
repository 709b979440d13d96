using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

/// <summary>A stage whose frames the frame hook relays.</summary>
public sealed class Frames : IDisposable
{
    public Frames() => RuntimeHook.Initialize();

    public TestStage Stage { get; } = new();

    /// <summary>Lets time pass and runs one frame at its end.</summary>
    public void Run(double seconds = 0) => Stage.Run(seconds: (float)seconds);

    public void Dispose()
    {
        RuntimeHook.Deinitialize();
        Stage.Run();
        Stage.Dispose();
    }
}
