namespace OmbrelNet.Utilities;

public class PreferencesException(string? message = null, Exception? cause = null)
    : Exception(message ?? "An error occured trying to write preferences.", cause);

public sealed class PreferencesInsufficientSpaceException(Exception? cause = null)
    : PreferencesException("Insufficient space on the device to save preferences.", cause);
