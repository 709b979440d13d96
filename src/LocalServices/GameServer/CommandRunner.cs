/*
 * Turns a received command into a reply, whether it succeeds or not. Run finds the handler by the
 * class of the request, lets due work go first, and calls the handler inside AsAWhole. A
 * BackendException gives its own message and number to the player; other exceptions go through
 * Break, which logs the details and answers with a general message.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Carries out one command after another, each as a whole, and makes an answer of whatever comes of it.</summary>
internal sealed class CommandRunner(CommandTable handlers)
{
    public SfcResponse Run(ReceivedCommand command, Session session)
    {
        try
        {
            if (command.Request == null || handlers.Find(command.Request.GetType()) is not { } handler)
            {
                return RefuseUnknown(command);
            }

            if (!handler.Serves(session))
            {
                return Failure($"The command {command.Name} doesn't belong on this connection.", CommandException.ServerError);
            }

            session.World.Doorkeeper?.Invoke(command.Name);
            if (session.AccountId != null)
            {
                session.World.Due.CatchUp();
            }

            // The check for a newer session stands inside, since another login may take the
            // account over before this work gets its turn. Events are held from here on, and the
            // caller must release them once the reply is queued.
            var reply = session.World.AsAWhole(() =>
            {
                session.HoldNews();

                // Whoever sent it has given it up, and may have sent it again.
                if (session.World.Online.HasReplaced(session))
                {
                    throw new CommandException($"The command {command.Name} comes from an earlier session.", CommandException.ServerError);
                }

                CheatGate.Check(command.Name, session);
                return handler.Answer(command.Request, session);
            });
            // Set only here, so a failure reply keeps the default.
            reply.Ok = true;
            return reply;
        }
        catch (BackendException refusal)
        {
            return Failure(refusal.Message, (int)refusal.Error.ErrorType);
        }
        catch (Exception error)
        {
            return Break(command, error);
        }
    }

    /// <summary>The answer to a command that the server itself could not cope with.</summary>
    public static SfcResponse Break(ReceivedCommand command, Exception error)
    {
        Log.Error($"The command {command.Name} failed", error);
        return Failure("The server could not carry out the command.", DiskSpace.IsExhausted(error) ? (int)ErrorType.PreferencesInsufficientSpace : CommandException.ServerError);
    }

    private static FailureReply RefuseUnknown(ReceivedCommand command)
    {
        // Keeps the signature out of the log. This changes the command's own content, so IsSigned
        // must have run before and would fail afterwards.
        command.Content.Remove("h");
        var content = Secrets.AreInCommand(command.Name) ? "" : $" {command.Content}";
        Log.Warning($"There is no handler for the command {command.Name}{content}");
        return Failure($"The server does not know the command {command.Name}.", CommandException.ServerError);
    }

    private static FailureReply Failure(string message, int errorType) =>
        new() { CustomError = new FailureDetails { Message = message, ErrorType = errorType } };
}
