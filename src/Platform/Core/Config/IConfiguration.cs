using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

/// <summary>Looks values up in the configuration. A missing one is reported, never an error.</summary>
public interface IConfiguration
{
    bool TryGetString(string key, [NotNullWhen(true)] out string? value);

    bool TryGetInteger(string key, out int value);

    bool TryGetDouble(string key, out double value);

    bool TryGetBoolean(string key, out bool value);

    bool TryGetObject(Type type, string key, [NotNullWhen(true)] out object? value);

    /// <summary>Reads the section that belongs to the type.</summary>
    bool TryGetObject(Type type, [NotNullWhen(true)] out object? value);
}
