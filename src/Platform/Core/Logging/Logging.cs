namespace Ombrel.Inklet;

/// <summary>
/// Hands out the loggers of the client libraries. Without a manager there is none, and nothing is written:
/// every caller keeps an absent logger as it is.
/// </summary>
public static class Logging
{
    /// <summary>Installed by the host before the libraries start: loggers are asked for once and kept.</summary>
    public static ILogManager? Manager { get; set; }

    /// <param name="channel">A dotted name that begins with its library's, such as "OmbrelNet.Framework.Sfc".</param>
    public static ILogger? GetLogger(string channel) => Manager?.LoggerRegistry.Get(channel);

    public static ILogger? GetLogger(ILogger? parent, string name) =>
        parent is NullLogger ? parent : Manager?.LoggerRegistry.Get(parent, name);
}
