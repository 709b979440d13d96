using System.Runtime.CompilerServices;

namespace Ombrel.Tasks;

/// <summary>Lets asynchronous code come back to a context by awaiting it: at once when it is there already.</summary>
public readonly struct SynchronizationContextAwaiter : INotifyCompletion
{
    private static readonly SendOrPostCallback Resume = static continuation => ((Action)continuation!)();

    private readonly SynchronizationContext _context;

    internal SynchronizationContextAwaiter(SynchronizationContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        _context = context;
    }

    public bool IsCompleted => SynchronizationContext.Current == _context;

    public void OnCompleted(Action continuation) => _context.Post(Resume, continuation);

    public void GetResult()
    {
    }
}

public static class SynchronizationContextExtensions
{
    public static SynchronizationContextAwaiter GetAwaiter(this SynchronizationContext context) => new(context);
}
