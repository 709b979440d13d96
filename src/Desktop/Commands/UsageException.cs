namespace Kelvar.Desktop.Commands;

/// <summary>The command line was not understood. The message is one sentence for the person who typed it.</summary>
internal sealed class UsageException(string message) : Exception(message);
