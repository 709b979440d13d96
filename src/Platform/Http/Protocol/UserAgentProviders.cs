/*
 * Puts together the text by which the program names itself to web servers. The base class holds
 * the common pattern, and two services fill in system and carrier, one for the engine and one for
 * standalone programs, chosen by their filters.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>How the program names itself to web servers.</summary>
    public interface IUserAgentProvider
    {
        string UserAgent { get; }
    }
}

namespace OmbrelNet.Framework.Implementation
{
    /// <summary>Names the game, the framework, the system and what carries the program on it.</summary>
    public abstract class UserAgentProvider(IBuildInformation build, INetworkInformation network, string system, string carrier)
        : IUserAgentProvider
    {
        /// <summary>
        /// Built once at construction, so later changes to the build or network information do not
        /// show.
        /// </summary>
        public string UserAgent { get; } = $"{build.GameKey}/{network.BuildCode} OmbrelNet/{build.FrameworkVersion} {system} {carrier}";
    }

    /// <summary>
    /// Parentheses enclose comments in a User-Agent header, so they are taken out of the system's
    /// name: "System 1 (64bit)" becomes "System 1 64bit".
    /// </summary>
    [Service(typeof(IUserAgentProvider))]
    [Filter(typeof(Condition.Engine))]
    [method: Inject]
    public sealed class EngineUserAgentProvider(IBuildInformation build, INetworkInformation network, IDeviceInformation device)
        : UserAgentProvider(build, network, device.OperatingSystem.Replace("(", "").Replace(")", ""), $"Kelvar/{device.EngineVersion}");

    [Service(typeof(IUserAgentProvider))]
    [Filter(typeof(Condition.Standalone))]
    [method: Inject]
    public sealed class SocketUserAgentProvider(IBuildInformation build, INetworkInformation network, IPlatformInformation platform)
        : UserAgentProvider(build, network, platform.OperatingSystem.ToString(), $".NET/{Environment.Version}");
}
