namespace OmbrelNet.Framework;

/// <summary>An element that passes requests on, and may delay, change or answer them.</summary>
public abstract class HttpConnectionDecorator : IHttpConnection, IInitializable, IDisposable
{
    private IHttpConnection? _inner;

    /// <summary>Puts another element behind this one and gives it, so that a chain reads from its head to its end.</summary>
    public HttpConnectionDecorator Extend(HttpConnectionDecorator decorated)
    {
        _inner = decorated ?? throw new ArgumentNullException(nameof(decorated));
        return decorated;
    }

    public void Extend(HttpConnection decorated) => _inner = decorated ?? throw new ArgumentNullException(nameof(decorated));

    public virtual Task InitializeAsync() => (_inner as IInitializable)?.InitializeAsync() ?? Task.CompletedTask;

    public virtual Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress) =>
        (_inner ?? throw new InvalidOperationException($"The decorated {GetType().Name} doesn't have inner value."))
            .SendAsync(instruction, cancellation, progress);

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        (_inner as IDisposable)?.Dispose();
    }
}
