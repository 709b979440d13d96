namespace Kelvar.Engine;

/// <summary>
/// Something that the person at the keyboard can mend. The message is one line that says what is wrong, where, and what to do.
/// </summary>
public sealed class UserErrorException(string message, Exception? cause = null) : Exception(message, cause);
