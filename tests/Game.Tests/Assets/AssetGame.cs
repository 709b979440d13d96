/*
 * Gives a test its own game on a temporary disk, which also holds the server's bundles and, if
 * wanted, a copy of the program's files. Publish writes a bundle and announces it, Start runs the
 * game to the home screen, and Finish runs it until a promise is done. After Quit, the next use of
 * Game makes a new one on the same disk, so a test can see what survives a restart. Bundles,
 * templates and Device are shared by the process, and Quit and Dispose put them back.
 */
using System.Security.Cryptography;
using System.Text;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Assets;

/// <summary>A game with an asset server on which bundles can be published, and with program files that may be damaged.</summary>
internal sealed class AssetGame : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("assets").FullName;
    private readonly Dictionary<string, string> _versions = [];
    /// <summary>
    /// Remembered before a test can replace any of them, and assigned back as a whole in Dispose.
    /// </summary>
    private readonly (string Content, Func<long> Space, Func<NetworkReachability> Network) _device =
        (Device.ContentPath, Device.ReadFreeSpace, Device.ReadReachability);

    private TestGame? _game;

    public AssetGame() => AssetBundles.UnloadAll();

    public static KelvarNavigationManager Screens => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Whether the app is bound is asked first, because Screens goes through the facade.
    /// </summary>
    public static bool IsHome => Startup.AppIsBound && Screens.Model.CurrentView is HomeView;

    /// <summary>
    /// A popup that is in the tree but not open counts as no error.
    /// </summary>
    public static ErrorPopupHandler? Error => Screens.Model.ErrorPopupRoot!.GameObject.GetComponentInChildren<ErrorPopupHandler>() is { IsOpen: true } open ? open : null;

    public TestGame Game => _game ??= new TestGame(_disk);

    /// <summary>
    /// The piece keeps its whole path, but the template is named by the last part only:
    /// "village/well" holds a template named "well".
    /// </summary>
    public static (string, byte[]) Template(string name, string inside = "") =>
        ($"templates/{name}", Encoding.UTF8.GetBytes($"<template name='{name.Split('/')[^1]}'>{inside}</template>"));

    public static (string, byte[]) Ballast(double megabytes) => ("ballast", new byte[(int)(megabytes * (1 << 20))]);

    /// <summary>Puts a bundle on the server: the shipped one of that name, if there is one, with these pieces.</summary>
    public void Publish(string name, params IEnumerable<(string Name, byte[] Data)> pieces)
    {
        var bundle = new BundleWriter();
        // The shipped pieces are read one by one in the loop below, so the file must stay open
        // until the loop has ended.
        using var shipped = File.Exists(AssetBundles.ShippedPath(name)) ? BundleFile.Open(AssetBundles.ShippedPath(name)) : null;
        foreach (var (piece, data) in pieces.Concat(shipped?.Names.Select(piece => (piece, shipped.Read(piece)!)) ?? []))
        {
            bundle.Add(piece, data);
        }

        bundle.Save(FileOf(name));
        Announce(name);
    }

    /// <summary>Says what the server's file of a bundle is now.</summary>
    public void Announce(string name, string dependencies = "")
    {
        // Both the version and the checksum come from the bytes as they are now. After changing
        // the file by hand, call this again, or the server goes on announcing the old content.
        var checksum = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(FileOf(name))));
        _versions[name] = checksum[..BundleKeys.HashDigits];
        File.WriteAllText(FileOf(name) + ".meta", $"name={name};hash={_versions[name]};crc={checksum};dependencies={dependencies}");
    }

    public string FileOf(string name) => Path.Combine(_disk, "services", "Files", "Assets", BundleKeys.SubTarget, name);

    public string VersionOf(string name) => _versions[name];

    /// <summary>Lets the game run from a copy of its files, and gives the path of one of them.</summary>
    public string ShippedFile(string name)
    {
        // Copies from the remembered path, not from the current one. It works once for each
        // instance, since File.Copy refuses a target that exists.
        var copy = Path.Combine(_disk, "program");
        foreach (var file in Directory.EnumerateFiles(_device.Content, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(_device.Content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }

        Device.ContentPath = copy;
        // Bundles already open still belong to the old path; unloading them makes the next read go
        // to the copy.
        AssetBundles.UnloadAll();
        return Path.Combine(copy, name);
    }

    public void Start()
    {
        Game.Start();
        Game.RunUntil(() => IsHome);
    }

    /// <summary>
    /// Gives back the promise it was handed, so that a test can read the result in the same
    /// expression.
    /// </summary>
    public TPromise Finish<TPromise>(TPromise promise) where TPromise : PromiseBase
    {
        Game.RunUntil(() => promise.IsDone);
        return promise;
    }

    /// <summary>Ends the program, with all that it has loaded.</summary>
    public void Quit()
    {
        // The field is cleared before disposing, so that even after a failure here the game is not
        // disposed twice.
        var game = _game;
        _game = null;
        try
        {
            game?.Dispose();
        }
        finally
        {
            AssetBundles.UnloadAll();
            Templates.Use(TemplateFiles.OfProgram());
        }
    }

    public void Dispose()
    {
        // The game has to end before its disk is deleted, and Device gets its old values even if
        // ending it throws.
        try
        {
            Quit();
        }
        finally
        {
            (Device.ContentPath, Device.ReadFreeSpace, Device.ReadReachability) = _device;
            Directory.Delete(_disk, recursive: true);
        }
    }
}
