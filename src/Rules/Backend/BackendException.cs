using Kelvar.Data;

namespace Kelvar;

/// <summary>A command breaks a rule of the game. Whoever answers it gives the player the error.</summary>
public class BackendException(ErrorType errorType, string message) : Exception(message)
{
    public BackendError Error { get; } = new(errorType, message);
}
