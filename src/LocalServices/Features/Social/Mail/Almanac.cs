using Kelvar.Engine;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.Features;

/// <summary>The page to which letters and news lead that open one.</summary>
internal static class Almanac
{
    public static void Map(WebApplication application) =>
        application.MapGet("/almanac", static () => Results.File(Path.Combine(Device.ContentPath, "world", "almanac.html"), "text/html; charset=utf-8"));
}
