using System.Globalization;

namespace OmbrelNet.Framework;

/// <summary>Where a server listens, and whether it speaks TLS.</summary>
public readonly record struct AddressInformation(string? Hostname, int Port, bool Secure)
{
    public bool IsValid() => !string.IsNullOrEmpty(Hostname) && Port is > 0 and <= ushort.MaxValue;

    /// <summary>Empty for an address that is not valid.</summary>
    public override string ToString() =>
        IsValid() ? string.Create(CultureInfo.InvariantCulture, $"https://{Hostname}:{Port}") : "";
}
