using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Answers one command of the game.</summary>
public abstract class CommandHandler
{
    /// <summary>The record class of the command: the server finds the handler by it.</summary>
    public abstract Type RequestType { get; }

    /// <summary>A connection that was opened with a token runs no commands of the game.</summary>
    public virtual bool Serves(Session session) => !session.IsSide;

    internal abstract SfcResponse Answer(SfcRequest request, Session session);
}

/// <summary>
/// Base of the handlers, of which there is one class for each command. They are called one after another, whoever the
/// players are. A command that cannot be carried out throws a <see cref="CommandException"/>, and nothing of it is kept.
/// </summary>
public abstract class CommandHandler<TRequest, TResponse> : CommandHandler
    where TRequest : SfcRequest<TResponse>
    where TResponse : SfcResponse
{
    public override Type RequestType => typeof(TRequest);

    protected abstract TResponse Handle(TRequest request, Session session);

    internal override SfcResponse Answer(SfcRequest request, Session session) => Handle((TRequest)request, session);
}
