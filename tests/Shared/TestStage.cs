using Kelvar.Engine;
using Microsoft.Extensions.Time.Testing;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Kelvar.Tests;

/// <summary>A stage without a window whose clock stands still until the test moves it. A mistake in any hook fails the test.</summary>
public sealed partial class TestStage : IDisposable
{
    private readonly SynchronizationContext? _outer = SynchronizationContext.Current;
    private readonly List<Exception> _errors = [];

    public TestStage()
    {
        Stage = Stage.Open(Clock);
        Stage.Report = (message, error) => _errors.Add(new InvalidOperationException(message, error));
    }

    public FakeTimeProvider Clock { get; } = new();

    public Stage Stage { get; }

    /// <summary>Lets the time pass and runs that many frames, one after each share of it.</summary>
    public void Run(int frames = 1, float seconds = 1 / 60f)
    {
        for (var i = 0; i < frames; i++)
        {
            Clock.Advance(TimeSpan.FromSeconds(seconds));
            Stage.RunFrame();
            ThrowErrors();
        }
    }

    /// <summary>The mistake that hooks have reported since the last look; none when all went well.</summary>
    public Exception? TakeError()
    {
        var error = _errors.FirstOrDefault();
        _errors.Clear();
        return error;
    }

    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(_outer);
        ThrowErrors();
    }

    private void ThrowErrors()
    {
        if (TakeError() is { } error)
        {
            throw error;
        }
    }
}
