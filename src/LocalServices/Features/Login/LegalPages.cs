using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Kelvar.LocalServices.Features;

/// <summary>The privacy service, for which everybody has opted out.</summary>
internal static class LegalPages
{
    public static void Map(WebApplication application)
    {
        application.MapGet("/privacy", static () => Results.Redirect($"/{ContentFiles.Address}pages/privacy_en.html"));
        application.MapGet("/player/opt_out", static () => new { status = new { optOut = true } });
        application.MapPost("/token", static (HttpRequest request) => new { url = $"{request.Scheme}://{request.Host}/privacy", token = "" });
    }
}
