namespace Kelvar.Data;

/// <summary>The bytes are no valid Thrift data: they end early, claim an impossible size or nest too deeply.</summary>
public sealed class ThriftException(string message) : Exception(message);
