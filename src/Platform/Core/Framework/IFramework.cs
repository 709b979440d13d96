namespace OmbrelNet.Framework;

/// <summary>The started client framework: gives its services by interface.</summary>
public interface IFramework : IServiceProvider, ITickable, IDisposable;

/// <summary>What a host may tell the framework about itself.</summary>
public interface IHostInformation
{
    /// <summary>Whether the framework follows the engine's frames by itself. Otherwise the host ticks it.</summary>
    bool AutoTick { get; }
}

public sealed record HostInformation(bool AutoTick = true) : IHostInformation;
