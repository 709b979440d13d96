using System.Globalization;

[assembly: Ombrel.Pirro.Serialization.PirroNamespace(0, "pirro")]

namespace Ombrel.Pirro.Serialization;

/// <summary>Says of which kind a thing is, and which one.</summary>
[PirroType(42, "PirroKind")]
public sealed record PirroKind
{
    public PirroKind(string value, string id)
    {
        Value = ValidationHelper.CheckText(value, 16, nameof(value));
        Id = ValidationHelper.CheckText(id, 64, nameof(id));
    }

    [PirroField(0, "val")]
    public string Value { get; }

    [PirroField(1, "id")]
    public string Id { get; }
}

/// <summary>Who changed something, and when, in milliseconds since 1970.</summary>
[PirroType(41, "PirroChange")]
public sealed record PirroChange
{
    public PirroChange(string username, long time)
    {
        Username = ValidationHelper.CheckText(username, 50, nameof(username));
        Time = time;
    }

    [PirroField(0, "username")]
    public string Username { get; }

    [PirroField(1, "timeMillis")]
    public long Time { get; }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Username}@{Time}");
}

/// <summary>A record that says nothing.</summary>
[PirroType(40, "PirroVoid")]
public sealed record PirroVoid
{
    public static readonly PirroVoid Instance = new();
}
