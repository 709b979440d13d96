namespace OmbrelNet.Framework;

/// <summary>A value carries a tag that this protocol does not know.</summary>
public sealed class UnsupportedDataTypeException(string message) : Exception(message);

/// <summary>A value is of another kind than the place it is meant for.</summary>
public sealed class TypeMismatchException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>A record lacks a member that it cannot do without.</summary>
public sealed class MissingNonOptionalParameterException(string message) : Exception(message);

/// <summary>Two record classes claim one command id.</summary>
public sealed class AlreadyExistingCommandException(string key, Type firstType, Type secondType) : Exception(
    $"A {firstType.Name} with the same key '{key}' has been already defined. " +
    $"{firstType.Name}s types are '{firstType.FullName}' and '{secondType.FullName}'")
{
    public string Key { get; } = key;

    public Type FirstType { get; } = firstType;

    public Type SecondType { get; } = secondType;
}
