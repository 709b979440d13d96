using Kelvar.Data;

namespace Kelvar.LocalServices.GameServer;

/// <summary>A command cannot be carried out. The player hears of it.</summary>
/// <param name="errorType">The game's number for what is wrong; those above 242 are the server's own fault.</param>
public sealed class CommandException(string message, int errorType) : Exception(message)
{
    public const int ServerError = 243;

    public CommandException(string message, ErrorType errorType)
        : this(message, (int)errorType)
    {
    }

    public int Number { get; } = errorType;
}
