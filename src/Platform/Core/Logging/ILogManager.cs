namespace Ombrel.Inklet;

/// <summary>What a host installs when it wants the log of the client libraries.</summary>
public interface ILogManager
{
    ILoggerRegistry LoggerRegistry { get; }
}

/// <summary>All loggers, by their dotted channel names.</summary>
public interface ILoggerRegistry : IEnumerable<ILogger>
{
    ILogger Get(string channel);

    ILogger Get(ILogger? parent, string name);
}
