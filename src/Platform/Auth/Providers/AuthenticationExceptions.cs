namespace OmbrelNet.Authentication;

/// <summary>The player could not be signed in with a provider.</summary>
public class AuthenticationException(string message) : Exception(message);

public sealed class AuthenticationInitializationException(string message) : AuthenticationException(message);

public sealed class AuthenticationTokenException(string message) : AuthenticationException(message);

public sealed class AuthenticationLoginException(string message, string loginIdentifier) : AuthenticationException(message)
{
    public string LoginIdentifier { get; } = loginIdentifier;
}
