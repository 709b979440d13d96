using System.Runtime.InteropServices;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IDeviceInformation))]
[method: Inject]
public sealed class DesktopDeviceInformation(IDirectoryManager directories) : IDeviceInformation
{
    private const int LongestOperatingSystem = 20;

    // Cryptography takes its time to load: the start does not wait for it.
    private readonly Lazy<string> _deviceUid = new(() => InstallationKey.IdentifierOf(directories.Persistent));

    public string DeviceModel => "PC";

    /// <summary>Names this installation rather than the machine or its owner.</summary>
    public string DeviceUid => _deviceUid.Value;

    public string NetworkProvider => Device.ReadReachability() switch
    {
        NetworkReachability.ViaLocalAreaNetwork => "WIFI",
        NetworkReachability.ViaCarrierDataNetwork => "MOBILE",
        _ => "NONE",
    };

    public string OperatingSystem { get; } = string.Concat(RuntimeInformation.OSDescription.Take(LongestOperatingSystem));

    public string EngineVersion { get; } = typeof(Device).Assembly.GetName().Version!.ToString(3);

    public string Country => Device.SystemCountry;

    public string AdvertisingId => "";

    public string VendorId => "";
}
