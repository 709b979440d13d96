namespace OmbrelNet.Framework;

/// <summary>An address that may become known, or change, while the program runs.</summary>
public interface IUrlProvider
{
    string? Value { get; }
}

public sealed class MutableUrlProvider : IUrlProvider
{
    public string? Value { get; set; }
}

public sealed class ImmutableUrlProvider(string value) : IUrlProvider
{
    public string Value { get; } = value;
}
