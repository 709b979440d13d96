using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Kelvar.Data;
using Kelvar.Engine;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.FileProviders;

namespace Kelvar.LocalServices.Web;

/// <summary>
/// Hands out the files of one folder to anybody, such as the pictures of offers. The manifest lists those below its "Assets";
/// a file of the same name with ".meta" added holds the metadata of one, as in "name=ui/core;crc=17;tags=a,b".
/// </summary>
public sealed class ContentFiles(string folder)
{
    /// <summary>Where the files stand below the root of the web services.</summary>
    public const string Address = "cdn/";

    private const string AssetsName = "Assets";
    private const string MetadataExtension = ".meta";

    public string Folder { get; } = Directory.CreateDirectory(folder).FullName;

    public string AssetsFolder => Path.Combine(Folder, AssetsName);

    /// <summary>Changes with every change of the assets; empty while there are none.</summary>
    public string AssetsVersion => ListAssets().Select(static file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}").ToArray() is [_, ..] facts
        ? Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(string.Join('\n', facts))))
        : "";

    internal void Map(WebApplication application)
    {
        application.UseStaticFiles(new StaticFileOptions
        {
            FileProvider = new PhysicalFileProvider(Folder),
            RequestPath = $"/{Address.TrimEnd('/')}",
            ServeUnknownFileTypes = true,
        });

        application.Use(ServeBuiltPicture);

        // Every login asks for the texts of live events. Until somebody puts a file there, there are none.
        application.Map($"/{Address}Localization", static (IApplicationBuilder rest) => rest.Run(static context => context.Response.WriteAsync("{}")));
        application.MapGet("/manifest", AnswerManifest);
        application.MapGet("/assets/1.0/{gameKey}/{buildCode}/{platform}", AnswerManifest);
    }

    /// <summary>Comes after the folder, so that a file there takes the place of the content's own picture.</summary>
    private static Task ServeBuiltPicture(HttpContext context, RequestDelegate next)
    {
        if (!context.Request.Path.StartsWithSegments($"/{Address.TrimEnd('/')}", out var rest))
        {
            return next(context);
        }

        var path = Path.Combine(Device.ContentPath, ServedContent.PicturesFileName);
        using var pictures = File.Exists(path) ? BundleFile.Open(path) : null;
        var name = rest.Value!.TrimStart('/');
        return pictures?.Read(name) is { } picture
            ? Results.Bytes(picture, GetContentType(name), lastModified: File.GetLastWriteTimeUtc(path)).ExecuteAsync(context)
            : next(context);
    }

    private static string GetContentType(string name) => Path.GetExtension(name) switch
    {
        ".jpg" => "image/jpeg",
        ".html" => "text/html; charset=utf-8",
        _ => "image/png",
    };

    private static string ReadMetadata(FileInfo file) =>
        File.Exists(file.FullName + MetadataExtension) ? File.ReadAllText(file.FullName + MetadataExtension).Trim() : "";

    private static string[] ReadTags(string metadata) =>
        Array.Find(metadata.Split(';'), static entry => entry.StartsWith("tags=", StringComparison.Ordinal))?.Split('=', ',')[1..] ?? [];

    private Task AnswerManifest(HttpContext context) =>
        GetManifest(context.Request, context.Request.Query["prefix"].ToString(), context.Request.Query["tags"].ToString()).ExecuteAsync(context);

    private IResult GetManifest(HttpRequest request, string prefix, string tags)
    {
        var assets = ListAssets().Where(static file => file.Extension != MetadataExtension).ToList();
        var wanted = tags.Split(',', StringSplitOptions.RemoveEmptyEntries);
        return assets.Count == 0 ? Results.NotFound() : Results.Json(
            from file in assets
            let name = Path.GetRelativePath(AssetsFolder, file.FullName).Replace('\\', '/')
            let metadata = ReadMetadata(file)
            where name.StartsWith(prefix, StringComparison.OrdinalIgnoreCase) && !wanted.Except(ReadTags(metadata), StringComparer.OrdinalIgnoreCase).Any()
            select new
            {
                filename = name,
                url = $"{request.Scheme}://{request.Host}/{Address}{AssetsName}/{string.Join('/', name.Split('/').Select(Uri.EscapeDataString))}",
                metadata,
                checksum = Convert.ToHexString(MD5.HashData(File.ReadAllBytes(file.FullName))),
                size = file.Length.ToString(CultureInfo.InvariantCulture),
            });
    }

    private IEnumerable<FileInfo> ListAssets() => Directory.Exists(AssetsFolder)
        ? new DirectoryInfo(AssetsFolder).EnumerateFiles("*", SearchOption.AllDirectories).OrderBy(static file => file.FullName, StringComparer.Ordinal)
        : [];
}
