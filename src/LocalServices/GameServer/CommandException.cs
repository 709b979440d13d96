using Kelvar.Data;

namespace Kelvar.LocalServices.GameServer;

/// <summary>A command cannot be carried out. The player hears of it.</summary>
/// <param name="errorType">The game's number for what is wrong; those above 242 are the server's own fault.</param>
public sealed class CommandException(string message, ErrorType errorType) : BackendException(errorType, message)
{
    public const int ServerError = 243;

    public CommandException(string message, int errorType)
        : this(message, (ErrorType)errorType)
    {
    }
}
