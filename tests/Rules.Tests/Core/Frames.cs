using Kelvar.Engine;
using Microsoft.Extensions.Time.Testing;
using Zodireru.Toolbox;

namespace Kelvar.Rules.Tests.Core;

/// <summary>The tests that run frames share the program's clocks and its frame hook, so they run one after another.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class FrameTests
{
    public const string Name = "Frames";
}

/// <summary>A frame loop whose clock the test moves.</summary>
public sealed class Frames : IDisposable
{
    private readonly FakeTimeProvider _time = new();

    public Frames()
    {
        FrameTime.Start(_time);
        RuntimeHook.Initialize();
    }

    /// <summary>Lets time pass and runs one frame at its end.</summary>
    public void Run(double seconds = 0)
    {
        _time.Advance(TimeSpan.FromSeconds(seconds));
        FrameTime.BeginFrame();
        RuntimeHook.RunFrame();
    }

    public void Dispose() => RuntimeHook.Deinitialize();
}
