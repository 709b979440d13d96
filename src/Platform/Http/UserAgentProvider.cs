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
    [Service(typeof(IUserAgentProvider))]
    [method: Inject]
    public sealed class EngineUserAgentProvider(IBuildInformation build, INetworkInformation network, IDeviceInformation device)
        : IUserAgentProvider
    {
        public string UserAgent { get; } =
            $"{build.GameKey}/{network.BuildCode} OmbrelNet/{build.FrameworkVersion} " +
            $"{device.OperatingSystem.Replace("(", "").Replace(")", "")} Kelvar/{device.EngineVersion}";
    }
}
