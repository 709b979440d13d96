using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The looks of all kinds of dragons, by the kind's id.</summary>
public static class DragonArt
{
    /// <summary>Shown for a kind that has no look of its own.</summary>
    public const string Fallback = "_FallbackDragon";

    private static readonly PuppetLibrary Library = new("dragons");

    /// <summary>The ids of all kinds that have a look.</summary>
    public static IEnumerable<string> Kinds =>
        Library.Names.Where(name => name.EndsWith("/baby", StringComparison.Ordinal)).Select(name => name.Split('/')[0]);

    /// <summary>The puppet of a kind in a growth form, for a <see cref="Puppet"/> to show.</summary>
    public static PuppetModel GetModel(string kindId, DragonForm form) =>
        Library.Find(NameOf(kindId, form)) ?? Library.Find(NameOf(Fallback, form))
        ?? throw new UserErrorException("The dragons of the content are missing. Build the program again.");

    /// <summary>A square picture of the dragon's head, for cards.</summary>
    public static Sprite GetPortrait(string kindId, DragonForm form = DragonForm.BroadWing) => GetModel(kindId, form).Portrait;

    /// <summary>Templates name puppets and portraits, also where they are only checked and no game is started.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "The tables of the components are registered in the same way.")]
    internal static void Register() => Library.AddToAssets();

    private static string NameOf(string kindId, DragonForm form) => $"{kindId}/{form.ToString().ToLowerInvariant()}";
}
