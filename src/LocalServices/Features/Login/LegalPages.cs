/*
 * Maps three small web routes that answer without a game session: a redirect to the privacy page
 * among the content files, a fixed opt-out status, and a token reply whose URL leads back to the
 * first route.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Kelvar.LocalServices.Features;

/// <summary>The privacy service, for which everybody has opted out.</summary>
internal static class LegalPages
{
    public static void Map(WebApplication application)
    {
        application.MapGet("/privacy", static context => Results.Redirect($"/{ContentFiles.Address}pages/privacy_en.html").ExecuteAsync(context));
        application.MapGet("/player/opt_out", static context => context.Response.WriteAsJsonAsync(new { status = new { optOut = true } }));
        // Scheme and host come from the request itself, so the URL fits the address the client has
        // just used.
        application.MapPost("/token", static context =>
            context.Response.WriteAsJsonAsync(new { url = $"{context.Request.Scheme}://{context.Request.Host}/privacy", token = "" }));
    }
}
