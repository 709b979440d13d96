namespace Kelvar;

/// <summary>Questions that are put one after the other before something is done. It ends where one of them isn't answered with a yes.</summary>
public sealed class ConfirmationChain(Action final)
{
    private readonly Queue<Func<Question>> _steps = [];

    public void Add(Func<Question> ask) => _steps.Enqueue(ask);

    public void Run()
    {
        if (_steps.TryDequeue(out var ask))
        {
            ask().Then(Run);
        }
        else
        {
            final();
        }
    }
}
