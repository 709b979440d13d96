using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Kelvar.LocalServices.Features;

/// <summary>What the player accepts at the first start, and the privacy service, for which everybody has opted out.</summary>
internal static class LegalPages
{
    private const string ContentType = "text/html; charset=utf-8";

    private const string Terms = "<title>Terms</title><h1>Terms</h1>"
        + "<p>The game and its services run on your own machine. Play as much as you like, and be kind to the dragons.</p>";

    private const string Privacy = "<title>Privacy</title><h1>Privacy</h1>"
        + "<p>Your account and everything in it stay in a folder of this machine. Nothing is sent anywhere else.</p>";

    public static void Map(WebApplication application)
    {
        application.MapGet("/terms", static () => Results.Content(Terms, ContentType));
        application.MapGet("/privacy", static () => Results.Content(Privacy, ContentType));
        application.MapGet("/player/opt_out", static () => new { status = new { optOut = true } });
        application.MapPost("/token", static (HttpRequest request) => new { url = $"{request.Scheme}://{request.Host}/privacy", token = "" });
    }
}
