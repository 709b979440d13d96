namespace OmbrelNet.Framework;

/// <summary>A request could not be sent, or its answer not be received.</summary>
public class NetworkException(string message, Exception? inner = null) : Exception(message, inner);
