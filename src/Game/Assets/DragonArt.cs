using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The looks of all kinds of dragons, by the kind's id.</summary>
public static class DragonArt
{
    /// <summary>Shown for a kind that has no look of its own.</summary>
    public const string Fallback = "_FallbackDragon";

    private static readonly PuppetLibrary Library = new("dragons.bundle");

    /// <summary>The ids of all kinds that have a look.</summary>
    public static IEnumerable<string> Kinds =>
        Library.Names.Where(name => name.EndsWith("/baby", StringComparison.Ordinal)).Select(name => name.Split('/')[0]);

    /// <summary>The puppet of a kind in a growth form, for a <see cref="Puppet"/> to show.</summary>
    public static PuppetModel GetModel(string kindId, DragonForm form) =>
        Library.Find(NameOf(kindId, form)) ?? Library.Find(NameOf(Fallback, form))
        ?? throw new UserErrorException("The dragons of the content are missing. Build the program again.");

    /// <summary>A square picture of the dragon's head, for cards.</summary>
    public static Sprite GetPortrait(string kindId, DragonForm form = DragonForm.BroadWing) => GetModel(kindId, form).Portrait;

    private static string NameOf(string kindId, DragonForm form) => $"{kindId}/{form.ToString().ToLowerInvariant()}";
}
