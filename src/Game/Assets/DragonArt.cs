using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The puppets of all kinds of dragons, for where nothing can wait. Screens load theirs with <see cref="DragonAssetUtility"/>.</summary>
public static class DragonArt
{
    /// <summary>Shown for a kind that has no look of its own.</summary>
    public const string Fallback = AssetDatabase.FallbackDragonKey;

    /// <summary>The ids of all kinds that have a look.</summary>
    public static IEnumerable<string> Kinds => AssetDatabase.DragonIds;

    /// <summary>The puppet of a kind in a growth form, for a <see cref="Puppet"/> to show.</summary>
    public static PuppetModel GetModel(string kindId, DragonForm form) =>
        AssetDatabase.GetDragon(kindId)?.GetDragonTier(form).Model3DHr.LoadSync()?.GetComponent<Puppet>()?.Model
        ?? throw new UserErrorException("The dragons of the content are missing. Build the program again.");

    /// <summary>A square picture of the dragon's head, for cards.</summary>
    public static Sprite GetPortrait(string kindId, DragonForm form = DragonForm.BroadWing) => GetModel(kindId, form).Portrait;

    /// <summary>Templates name puppets and portraits, also where they are only checked and no game is started.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "The tables of the components are registered in the same way.")]
    internal static void Register() => new PuppetLibrary("dragons").AddToAssets();
}
