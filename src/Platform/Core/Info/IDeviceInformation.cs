namespace OmbrelNet.Framework;

/// <summary>The machine itself, as the servers want to know it. What a desktop does not have is an empty text.</summary>
public interface IDeviceInformation
{
    string DeviceModel { get; }

    string DeviceUid { get; }

    string NetworkProvider { get; }

    string OperatingSystem { get; }

    string EngineVersion { get; }

    /// <summary>Two-letter code of the country for which the machine is set up.</summary>
    string Country { get; }

    string AdvertisingId { get; }

    string VendorId { get; }
}
