namespace OmbrelNet.Authentication;

/// <summary>The login stopped at a question that was not answered as it has to be.</summary>
public class BootstrapException(string message) : Exception(message);

public sealed class BootstrapListenerException(string message) : BootstrapException(message);

public sealed class BootstrapLoginMethodException(string message) : BootstrapException(message);

public sealed class BootstrapCoppaException(string message) : BootstrapException(message);

public sealed class BootstrapGdprException(string message) : BootstrapException(message);

public sealed class BootstrapTermsOnlineOptionException(string message) : BootstrapException(message);

public sealed class BootstrapTermsUnchangedException() : BootstrapException("Terms should be agreed before proceeding.");
