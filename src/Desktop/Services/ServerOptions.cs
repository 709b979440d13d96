/*
 * Turns the command line's choice of game server into settings for the client. Take reads and
 * checks the texts and fills in what was left out: a web root guessed from the server's address,
 * and the development secret. Apply then writes the result into ConfigurationOverrides, and
 * whether the host is on this machine decides if the connection has to be secure.
 */
using System.Net;
using Kelvar.Desktop.Commands;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar.Desktop.Services;

/// <summary>Which servers the game talks to, as the command line says it.</summary>
internal sealed record ServerOptions(string Host, int Port, string WebRoot, string Secret)
{
    public const string Help = """
          --server HOST:PORT   plays on that game server instead of one of its own
          --web URL            its web services; otherwise they are expected one port higher
          --secret TEXT        the text that the server signs with; otherwise the one of the services on this machine
          -hostName HOST       logs in at that game server, whatever the rest says
        """;

    private bool IsLocal => Host == "localhost" || (IPAddress.TryParse(Host, out var address) && IPAddress.IsLoopback(address));

    /// <summary>Takes the options; none when no server was named.</summary>
    public static ServerOptions? Take(Arguments arguments)
    {
        var server = arguments.TakeText("--server");
        var web = arguments.TakeText("--web");
        var secret = arguments.TakeText("--secret");

        // The login looks for it by itself.
        _ = arguments.TakeText($"-{LoginAddress.HostOption}");
        if (server == null)
        {
            // Without a server the other two would have no effect, so naming them alone is an
            // error.
            return web == null && secret == null ? null : throw new UsageException("--web and --secret belong to --server.");
        }

        if (!Uri.TryCreate($"tcp://{server}", UriKind.Absolute, out var address) || address.Port < 1 || address.AbsolutePath.Length > 1)
        {
            throw new UsageException($"--server needs an address such as 127.0.0.1:17090, not \"{server}\".");
        }

        return new ServerOptions(
            address.IdnHost, address.Port, ReadRoot(web) ?? GuessRoot(address), secret ?? DevelopmentSecrets.Current.ForServer);
    }

    /// <summary>Sets them over the packaged configuration. Called before the client framework starts.</summary>
    public void Apply()
    {
        ConfigurationOverrides.Set("GameServerUrl", Host);
        ConfigurationOverrides.Set("GameServerPort", Port);

        // Logins travel there: only on this machine is nobody on the way who could read them.
        ConfigurationOverrides.Set("GameServerSecure", !IsLocal);
        ConfigurationOverrides.Set("RootUrl", WebRoot);
        // Both ReadRoot and GuessRoot end the root with a slash, so the name can simply follow it.
        ConfigurationOverrides.Set("ManifestUrl", $"{WebRoot}manifest");
        ConfigurationOverrides.Set(PrivacyService.RootKey, WebRoot);
        ConfigurationOverrides.Set(DevelopmentSecrets.GameServer, Secret);
    }

    private static string? ReadRoot(string? web)
    {
        if (web == null)
        {
            return null;
        }

        return Uri.TryCreate(web, UriKind.Absolute, out var root) && root.Scheme is "http" or "https"
            ? root.ToString().TrimEnd('/') + "/"
            : throw new UsageException($"--web needs an address such as http://127.0.0.1:17091/, not \"{web}\".");
    }

    private static string GuessRoot(Uri server)
    {
        var scheme = server.IsLoopback ? "http" : "https";
        return $"{scheme}://{server.Authority[..server.Authority.LastIndexOf(':')]}:{server.Port + 1}/";
    }
}
