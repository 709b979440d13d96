namespace OmbrelNet.Framework;

/// <summary>Makes connecting, logging in and setting up the session one operation.</summary>
public interface ISfcConnectionController
{
    /// <summary>Joins an attempt that is still under way, whatever it was made for.</summary>
    /// <param name="authenticate">Logs in once the server has greeted back.</param>
    Task ConnectAsync(string hostname, int port, bool secure, Func<Task> authenticate);

    void Disconnect(Exception? exception);
}

public static class ISfcConnectionControllerExtensions
{
    public static Task ConnectAsync(this ISfcConnectionController controller, AddressInformation address, Func<Task> authenticate) =>
        controller.ConnectAsync(address.Hostname ?? "", address.Port, address.Secure, authenticate);

    public static void Disconnect(this ISfcConnectionController controller) => controller.Disconnect(null);
}

/// <summary>Opens the game-server session again, with the login that was used last.</summary>
public interface ISfcConnectionService
{
    Task ConnectAsync();
}
