/*
 * Gives the ways in which binding a credential can fail their own exception types, under one base
 * by which they can be caught together. Those for a failed step keep its error as the inner
 * exception, which AddCredentialTask looks at when it decides whether to undo a change.
 */
namespace OmbrelNet.Authentication;

/// <summary>A credential could not be bound to the account.</summary>
public abstract class AddCredentialException(string message, Exception? inner = null) : Exception(message, inner);

public sealed class AddCredentialInvalidServiceException() : AddCredentialException("The service being added is currently invalid.");

public sealed class AddCredentialStatusException(Exception? inner) : AddCredentialException("Status server is not online.", inner);

public sealed class AddCredentialAccountSwitchException(Exception? inner)
    : AddCredentialException("An error occurred when switching account.", inner);

public sealed class AddCredentialDisableCredentialsException(Exception? inner)
    : AddCredentialException("An error occurred while disabling credentials.", inner);

public sealed class AddCredentialRequestException(Exception? inner)
    : AddCredentialException("An error occurred with the add credential request.", inner);

/// <summary>The server refused the credential.</summary>
public sealed class AddCredentialBindingException(string message, CredentialResult result) : AddCredentialException(message)
{
    /// <summary>
    /// Lets a caller tell the refusals apart without reading the message.
    /// </summary>
    public CredentialResult Result { get; } = result;
}
