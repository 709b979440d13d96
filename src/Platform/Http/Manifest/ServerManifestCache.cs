using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Ombrel.Assets;

/// <summary>The version of the assets that the status service has told last.</summary>
public static class ServerManifestCached
{
    public static string? Version { get; set; }
}

/// <summary>Keeps fetched manifests on the device until the game or the assets have another version.</summary>
public sealed class ServerManifestCacheHandler(IBuildInformation build)
    : ExplicitCacheHandler(build, Persistence.Disk, Scope.Device, LoadCondition.OnSend, TimeSpan.Zero, TimeSpan.Zero)
{
    public override CacheMetadata Metadata => base.Metadata with { DataVersion = ServerManifestCached.Version, FormatVersion = 1 };
}

/// <summary>Tells the cache about manifests when the framework starts.</summary>
[Service(typeof(ServerManifestCacheHandlerLoader))]
public sealed class ServerManifestCacheHandlerLoader
{
    [Inject]
    public ServerManifestCacheHandlerLoader(IBuildInformation build, ICacheLibrary library) =>
        library.Register(TypeCacheKey.Make<ServerManifest>(), new ServerManifestCacheHandler(build));
}

/// <summary>One entry of the cache holds the manifests of all prefixes and tags, so that they get old together.</summary>
[Interesting]
public static class ServerManifestObservers
{
    [ResponseRead(typeof(ServerManifest), 0)]
    public static object? Read(object? request, CacheEntry entry) => GetManifests(entry).GetValueOrDefault(((Manifest.Arguments)request!).EntryName);

    [ResponseWrite(typeof(ServerManifest), 0)]
    public static bool Write(object? request, object? response, CacheEntry entry)
    {
        GetManifests(entry)[((Manifest.Arguments)request!).EntryName] = response as ServerManifest;
        return true;
    }

    private static Dictionary<string, ServerManifest?> GetManifests(CacheEntry entry)
    {
        var info = entry.Object as Manifest.CachedInfo ?? new Manifest.CachedInfo();
        entry.Object = info;
        return info.Manifests;
    }
}
