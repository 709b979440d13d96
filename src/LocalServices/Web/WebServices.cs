using System.Net;
using System.Net.Sockets;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Ombrel.Tasks;

namespace Kelvar.LocalServices.Web;

/// <summary>The web services for the programs of this machine. What they do not know is answered with "not found" at once.</summary>
public sealed class WebServices : IAsyncDisposable
{
    private readonly WebApplication _application;

    private WebServices(WebApplication application, ContentFiles files)
    {
        _application = application;
        Files = files;
    }

    public ContentFiles Files { get; }

    /// <summary>The root of all addresses, with a "/" at its end.</summary>
    public string RootUrl => field ??=
        _application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First() + "/";

    /// <param name="gameServerPort">Where the game server listens, which the status tells.</param>
    /// <param name="port">0 for any free one.</param>
    public static async Task<WebServices> StartAsync(ServiceWorld world, ContentFiles files, int gameServerPort, int port)
    {
        // The game waits for this. So it has nothing but what it needs, and its answers are plain delegates, for which no code has to be made.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(options => options.Listen(IPAddress.Loopback, port));
        var application = builder.Build();
        application.MapGet("/status/v3", context =>
            context.Response.WriteAsJsonAsync(new StatusDocument(world.ClockTime, gameServerPort, files.AssetsVersion, world.AgeLaw)));
        LegalPages.Map(application);
        files.Map(application);
        new WebCommands(world).Map(application);
        try
        {
            await application.StartAsync().ConfigureAwait(false);
            var services = new WebServices(application, files);
            world.CdnUrl = services.RootUrl + ContentFiles.Address;
            return services;
        }
        catch (Exception error) when (error is IOException or SocketException)
        {
            await application.DisposeAsync().ConfigureAwait(false);
            throw new UserErrorException($"The port {port} cannot be used for the web services: {error.Message.TrimEnd('.')}. Choose another one.", error);
        }
    }

    public ValueTask DisposeAsync() => _application.DisposeAsync();
}
