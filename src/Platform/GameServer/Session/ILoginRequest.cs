namespace OmbrelNet.Framework;

/// <summary>Marks the requests that open a session: they go out while the server waits for a login, and only then.</summary>
public interface ILoginRequest;
