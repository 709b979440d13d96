/*
 * Loads the single assets and the manifest tables in small steps, so that frames keep coming
 * meanwhile. Initialize drops what was held, then runs ProcessFactories as a promise and announces
 * success on the application bus. Single assets are cached in Holders by name, while each manifest
 * factory keeps its own entries. Popup manifests and battle effects are not part of that run and
 * have enumerators of their own.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>The filling of the tables, spread over frames.</content>
public static partial class AssetDatabase
{
    private const string PopupBundleName = "ui/views/popup";

    private static readonly TimeSpan TimeForAFrame = TimeSpan.FromMilliseconds(33);
    private static readonly Dictionary<string, Component> Holders = [];

    /// <summary>
    /// Delegates rather than values, so that nothing is loaded until ProcessFactories enumerates
    /// them one by one.
    /// </summary>
    private static readonly Func<object>[] AssetFactories =
    [
        () => IconAsset, () => TemplateAsset, () => DragonClassIcons, () => DragonShakeSettingsAsset, () => BattleConfig,
        () => PaletteAsset, () => ResourceIcons, () => ShopImages, () => TileSet, () => AudioEventAsset, () => RegionAssets,
        () => GamerIcons, () => GuildBanners, () => ResourceInspectable, () => NurturingStates, () => ArenaStarMaterial,
        () => ChestTemplateAsset, () => ShopItemTemplateAsset, () => BattleSpecialtyIcons, () => BattleRangeIcons,
    ];

    /// <summary>
    /// A property, because C# leaves open in which order the static fields of a partial class's
    /// files are initialised; a field here could capture factories that are still null.
    /// </summary>
    private static ManifestAssetFactory[] ManifestFactories =>
    [
        AbilitiesVfx, AnimatedMaterials, BattleEffectIcons, BuffBackgroundVfx, BattleEffectsVfx, BoardBattleEffectsVfx, BattleVfx,
        Characters, Dragons, DragonsCard, TileColors, InterstitialTemplates,
    ];

    /// <summary>Loads every table anew from the bundle, which has to be there.</summary>
    public static EnumeratorPromise Initialize()
    {
        Forget();
        var loading = new EnumeratorPromise(ProcessFactories(), autoMoveNext: true);
        loading.AddFulfilled(static _ => ApplicationFacade.GetEventBus<ApplicationEventBus>().AssetDatabaseLoaded.Invoke());
        loading.AddFailed(static reason => Log.Error($"The asset database cannot be loaded: {reason}"));
        return loading;
    }

    /// <summary>Loads the lists of the blocks that popups are made of. One that fails stays absent.</summary>
    public static IEnumerator LateBindPopupElementManifest()
    {
        yield return Bind<PopupElementManifest>(nameof(PopupElementManifest), static manifest => PopupElementManifest = manifest);
        yield return Bind<InterstitialPopupElementManifest>("_InterstitialElementManifest", static manifest => InterstitialPopupElementManifest = manifest);
    }

    /// <summary>Loads the templates of all effects of the battle ahead of it.</summary>
    public static IEnumerator LoadAllBattleVfx()
    {
        foreach (var effect in BattleVfx.Entries.Values)
        {
            // Effects load one after another, and the progress given is that of the current
            // effect, so it starts over with each.
            for (var loading = effect.LoadAll(); !loading.IsDone;)
            {
                yield return loading.Progress;
            }
        }
    }

    internal static void Forget()
    {
        Holders.Clear();
        Array.ForEach(ManifestFactories, static factory => factory.Forget());
    }

    /// <summary>
    /// The name of the calling member is both the asset's name and the cache key, so renaming a
    /// caller changes what is loaded. A missing asset is replaced by an empty T, which is cached as
    /// well: no new attempt is made before Forget.
    /// </summary>
    private static T Holder<T>([CallerMemberName] string assetName = "") where T : Component, new() =>
        (T)(Holders.GetValueOrDefault(assetName) ?? (Holders[assetName] = AssetManager.GetAssetSync<T>(assetName, BundleName) ?? new T()));

    private static IEnumerator Bind<T>(string assetName, Action<T?> keep) where T : Component
    {
        var loading = AssetManager.GetAsset<T>(assetName, PopupBundleName);
        while (!loading.IsDone)
        {
            yield return 0f;
        }

        // Runs however the load ended, so a missing payload also replaces a manifest bound
        // earlier.
        keep(loading.Payload);
    }

    private static IEnumerator ProcessFactories()
    {
        var clock = FrameTime.Provider;
        var start = clock.GetTimestamp();
        // All single assets together form one table beside the twelve manifests, which makes 13.
        // Progress is therefore 0 during the first, 1/13 during the second and 12/13 during the
        // last; 1 is not reported.
        List<IEnumerable> tables = [AssetFactories.Select(static load => load()), .. ManifestFactories.Select(static factory => factory.GetAsset())];
        foreach (var (done, table) in tables.Index())
        {
            foreach (var _ in table)
            {
                // Checked only between steps, so one slow asset can still overrun the frame.
                if (clock.GetElapsedTime(start) >= TimeForAFrame)
                {
                    yield return (float)done / tables.Count;
                    // Taken after resuming, so that time spent outside this enumerator is not
                    // charged to the next slice.
                    start = clock.GetTimestamp();
                }
            }
        }
    }
}
