using System.Runtime.ExceptionServices;
using Ombrel.Support;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.Framework;

/// <summary>
/// A command for the game server. It can be sent many times; each time it tells how far it has come and why it failed.
/// </summary>
public abstract class SfcRequest
{
    public const long SequenceIdUnset = -1;

    private readonly RequestDeclaration _declaration;
    private Exception? _error;

    protected SfcRequest()
    {
        _declaration = RequestDeclaration.Of(GetType());
        NbRetries = _declaration.Command.NbRetries;
    }

    public event RateLimitingHandler? OnRateLimitedEvent;

    public event RequestQueuedHandler? OnQueuedEvent;

    /// <summary>The signature, renewed before every send.</summary>
    [SfcParameter("h", optional: true)]
    public string? Hash { get; set; }

    [SfcParameter("re")]
    public RetryState Retry { get; set; } = RetryState.Original;

    [SfcParameter("co", optional: true)]
    public string? Command { get; set; }

    [SfcParameter("s")]
    public long SequenceId { get; set; } = SequenceIdUnset;

    public SendingState SendingState { get; set; }

    public MonotonicTime TimeSent { get; set; }

    public int? NbRetries { get; set; }

    public bool IsRunning { get; set; }

    public bool IsCancelled { get; private set; }

    /// <summary>How long to wait for the reply: zero for the configured time, none for ever.</summary>
    public TimeSpan? TimeOut { get; set; } = TimeSpan.Zero;

    public string Id => _declaration.Command.Id;

    public bool IsCritical => _declaration.Critical != null;

    public CriticalLevel CriticalLevel => _declaration.Critical?.Level ?? default;

    public bool IsError => _error != null;

    /// <summary>Whether a finished request may be used: it has neither failed nor been cancelled.</summary>
    public bool Continue => !IsError && !IsCancelled;

    public string ErrorString => _error?.ToString() ?? "";

    /// <summary>Why the request failed. Writing it ends the request; writing none keeps an error that is there.</summary>
    public Exception? Error
    {
        get => _error;
        set
        {
            if (value != null)
            {
                SetError(value);
            }

            IsRunning = false;
        }
    }

    public virtual bool CanBeRateLimited => true;

    /// <summary>False for what may be sent before the login is through.</summary>
    public virtual bool RequiresLogin => true;

    /// <summary>The object whose members are the command's content.</summary>
    public abstract object BodyObject { get; }

    public abstract Type RawResponseType { get; }

    internal bool CancelInsteadOfQueue => _declaration.CancelInsteadOfQueue;

    public abstract SfcResponse? GetResponse();

    public abstract void SetResponse(object? response);

    public abstract void OnSent();

    public abstract void OnResponseReceived(SfcResponse? response);

    /// <summary>Whether the request may be sent as it is.</summary>
    public abstract bool IsValid();

    /// <summary>Begins a send: forgets how the one before ended.</summary>
    public virtual void Initialize()
    {
        _error = null;
        IsRunning = true;
        IsCancelled = false;
    }

    public void SetError(Exception? error)
    {
        if (error is { StackTrace: null })
        {
            ExceptionDispatchInfo.SetCurrentStackTrace(error);
        }

        _error = error;
    }

    public void SetCancelled()
    {
        IsRunning = false;
        IsCancelled = true;
        SendingState = SendingState.Cancelled;
    }

    public void SetNotConnected()
    {
        SetCancelled();
        SetError(new RequestNotConnectedException(this, "Sending any request (except login) requires to be connected"));
    }

    public void SetRateLimited(TimeSpan delay)
    {
        SendingState = SendingState.RateLimited;
        OnRateLimitedEvent?.Invoke(this, new RateLimitedEventArgs(delay));
    }

    public void SetQueued(int position)
    {
        SendingState = SendingState.Queued;
        OnQueuedEvent?.Invoke(this, new RequestQueuedEventArgs(position));
    }

    /// <summary>A request that is sent once more is a new one to the server.</summary>
    internal void RenewSequenceId()
    {
        if (TimeSent != default)
        {
            TimeSent = default;
            SequenceId = SequenceIdUnset;
        }
    }

    protected void ClearRunning()
    {
        IsRunning = false;
        IsCancelled = false;
    }
}
