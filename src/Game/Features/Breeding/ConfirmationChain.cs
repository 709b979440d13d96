namespace Kelvar;

/// <summary>Questions that are put one after the other before something is done. It ends where one of them doesn't go on.</summary>
public sealed class ConfirmationChain(Action final)
{
    private readonly Queue<Action<Action>> _steps = [];

    /// <param name="ask">Is given what goes on.</param>
    public void Add(Action<Action> ask) => _steps.Enqueue(ask);

    public void Run()
    {
        if (_steps.TryDequeue(out var ask))
        {
            ask(Run);
        }
        else
        {
            final();
        }
    }
}
