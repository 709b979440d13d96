/*
 * Compares dragons in three forms: kinds (DragonData), the player's own (PlayerDragonData) and
 * GameDragonData, which may hold both. UsingStrategy sorts a list in place by the comparison that
 * ComparisonOf picks for a strategy, while other code can take the single comparisons and chain
 * them. Those for the player's dragons and for GameDragonData mostly unwrap their arguments and
 * hand them to the version for kinds, so a change of rule belongs there. Next walks round the
 * strategies for a sort button. List.Sort isn't stable, so dragons that compare as equal may
 * change places.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The orders in which dragons are listed.</summary>
public static class SortDragons
{
    /// <summary>
    /// Has to equal the number of strategies, as Next takes its remainder by it. With a smaller
    /// number the last strategies could not be reached, with a larger one Next could return values
    /// that have no name.
    /// </summary>
    public const int SortCount = 9;

    /// <summary>
    /// The position in the array is the rank in the list: RolesSort puts the first entry first. The
    /// texts must match the Guid of a specialty exactly.
    /// </summary>
    private static readonly string[] Roles = ["specialty_damager", "specialty_helper", "specialty_saboteur", "specialty_healer"];
    /// <summary>
    /// Ranks the ranges in the same way, but only between dragons of the same role.
    /// </summary>
    private static readonly string[] Ranges = ["range_single", "range_multi"];

    /// <summary>
    /// The values run from 0 without gaps, because Next reaches a strategy by counting and not by
    /// looking it up. A new one also needs its case in ComparisonOf, or lists stay unsorted under
    /// it.
    /// </summary>
    public enum SortStrategy
    {
        Power = 0,
        Class = 1,
        RarityLowToHigh = 2,
        RarityHighToLow = 3,
        Name = 4,
        Owned = 5,
        Tier = 6,
        Species = 7,
        Role = 8,
    }

    /// <summary>The ends of the keys of their names. Orders that the player cannot choose have none.</summary>
    public static IReadOnlyDictionary<SortStrategy, string> StrategyName { get; } = new Dictionary<SortStrategy, string>
    {
        [SortStrategy.Power] = "power",
        [SortStrategy.Class] = "class",
        [SortStrategy.RarityHighToLow] = "rarity",
        [SortStrategy.RarityLowToHigh] = "rarity",
        [SortStrategy.Species] = "species",
        [SortStrategy.Tier] = "tier",
        [SortStrategy.Role] = "role",
    };

    /// <param name="allowed">None or an empty list allows all.</param>
    public static SortStrategy Next(SortStrategy strategy, IReadOnlyCollection<SortStrategy>? allowed = null) => Enumerable.Range(1, SortCount)
        .Select(steps => (SortStrategy)(((int)strategy + steps) % SortCount))
        .FirstOrDefault(next => allowed is not { Count: > 0 } || allowed.Contains(next), strategy);

    /// <summary>Kinds have neither power nor tier: those orders leave them as they are.</summary>
    public static void UsingStrategy(List<DragonData> list, SortStrategy strategy)
    {
        // Kinds are judged by their card state here, which needs no dragon of the player, so they
        // bypass ComparisonOf.
        if (strategy == SortStrategy.Owned)
        {
            list.Sort(OwnedSort);
        }
        else if (strategy is not (SortStrategy.Power or SortStrategy.Tier) && ComparisonOf(strategy) is { } comparison)
        {
            // The lambda lets each pair be converted to GameDragonData, the only form for which
            // ComparisonOf has comparisons.
            list.Sort((left, right) => comparison(left, right));
        }
    }

    public static void UsingStrategy(List<PlayerDragonData> list, SortStrategy strategy)
    {
        // An undefined strategy has no comparison, and the list then keeps its order.
        if (ComparisonOf(strategy) is { } comparison)
        {
            list.Sort((left, right) => comparison(left, right));
        }
    }

    public static void UsingStrategy(List<GameDragonData> list, SortStrategy strategy)
    {
        if (ComparisonOf(strategy) is { } comparison)
        {
            list.Sort(comparison);
        }
    }

    /// <summary>
    /// Swapping the arguments reverses the order, so both directions share one rule.
    /// </summary>
    public static int PowerHighToLowSort(PlayerDragonData left, PlayerDragonData right) => PowerLowToHighSort(right, left);

    /// <summary>
    /// OwnedFirst expects a comparison of the player's dragons, which selects that overload of the
    /// same name; this method doesn't call itself.
    /// </summary>
    public static int PowerHighToLowSort(GameDragonData left, GameDragonData right) => OwnedFirst(left, right, PowerHighToLowSort);

    public static int PowerLowToHighSort(PlayerDragonData left, PlayerDragonData right) => left.GetPowerRating().CompareTo(right.GetPowerRating());

    /// <summary>
    /// Only the owned dragons are reversed against the high-to-low order. Those without a player's
    /// dragon still come after them.
    /// </summary>
    public static int PowerLowToHighSort(GameDragonData left, GameDragonData right) => OwnedFirst(left, right, PowerLowToHighSort);

    public static int TierSort(PlayerDragonData left, PlayerDragonData right) => right.Tier.CompareTo(left.Tier);

    public static int TierSort(GameDragonData left, GameDragonData right) => OwnedFirst(left, right, TierSort);

    /// <summary>
    /// False sorts before true, so comparing right with left puts the owned first: for an owned
    /// left and a missing right, false.CompareTo(true) is negative.
    /// </summary>
    public static int OwnedSort(DragonData left, DragonData right) =>
        (DragonUtils.GetCardState(right) == CardState.Owned).CompareTo(DragonUtils.GetCardState(left) == CardState.Owned);

    public static int OwnedSort(GameDragonData left, GameDragonData right) => right.IsOwned.CompareTo(left.IsOwned);

    public static int InTeamSort(PlayerDragonData left, PlayerDragonData right) => right.IsInTeam.CompareTo(left.IsInTeam);

    /// <summary>
    /// A dragon that the player doesn't have counts as one outside the team.
    /// </summary>
    public static int InTeamSort(GameDragonData left, GameDragonData right) =>
        (right.PlayerDragon?.IsInTeam ?? false).CompareTo(left.PlayerDragon?.IsInTeam ?? false);

    /// <summary>Those of the class of the dragon that is being cared for come first.</summary>
    public static int SameClassSort(PlayerDragonData left, PlayerDragonData right) =>
        ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData?.Data?.ClassType is { } favoured
            ? (right.Data!.ClassType == favoured).CompareTo(left.Data!.ClassType == favoured)
            : 0;

    /// <summary>
    /// The sign of the difference decides, so the order is that of the numeric values: 1 against 3
    /// gives -2, and left comes first.
    /// </summary>
    public static int ClassSort(DragonData left, DragonData right) => left.ClassType - right.ClassType;

    /// <summary>
    /// The kind of a player's dragon must be set: the comparisons that unwrap it don't check for
    /// null.
    /// </summary>
    public static int ClassSort(PlayerDragonData left, PlayerDragonData right) => ClassSort(left.Data!, right.Data!);

    public static int ClassSort(GameDragonData left, GameDragonData right) => ClassSort(left.Dragon!, right.Dragon!);

    public static int RarityLowToHighSort(DragonData left, DragonData right) => left.Rarity - right.Rarity;

    public static int RarityLowToHighSort(PlayerDragonData left, PlayerDragonData right) => RarityLowToHighSort(left.Data!, right.Data!);

    public static int RarityLowToHighSort(GameDragonData left, GameDragonData right) => RarityLowToHighSort(left.Dragon!, right.Dragon!);

    public static int RarityHighToLowSort(DragonData left, DragonData right) => right.Rarity - left.Rarity;

    public static int RarityHighToLowSort(PlayerDragonData left, PlayerDragonData right) => RarityHighToLowSort(left.Data!, right.Data!);

    public static int RarityHighToLowSort(GameDragonData left, GameDragonData right) => RarityHighToLowSort(left.Dragon!, right.Dragon!);

    public static int SpeciesSort(DragonData left, DragonData right) => left.Species - right.Species;

    public static int SpeciesSort(PlayerDragonData left, PlayerDragonData right) => SpeciesSort(left.Data!, right.Data!);

    public static int SpeciesSort(GameDragonData left, GameDragonData right) => SpeciesSort(left.Dragon!, right.Dragon!);

    /// <summary>
    /// Compares the localized names by character code, without the rules of a language: capitals
    /// come before small letters, and accented letters after z. The order can differ from one game
    /// language to another.
    /// </summary>
    public static int NameSort(DragonData left, DragonData right) =>
        string.CompareOrdinal(LocalizationUtils.GetDragonName(left.Id!), LocalizationUtils.GetDragonName(right.Id!));

    public static int NameSort(PlayerDragonData left, PlayerDragonData right) => NameSort(left.Data!, right.Data!);

    public static int NameSort(GameDragonData left, GameDragonData right) => NameSort(left.Dragon!, right.Dragon!);

    /// <summary>By role, and within a role those that reach one before those that reach many. Kinds without a role come last.</summary>
    public static int RolesSort(DragonData left, DragonData right) => (left.GetSpecialty(), right.GetSpecialty()) switch
    {
        ({ } first, { } second) when first.Guid == second.Guid => ByPosition(Ranges, left.GetRange()?.Guid, right.GetRange()?.Guid),
        ({ } first, { } second) => ByPosition(Roles, first.Guid, second.Guid),
        var (first, second) => (first == null).CompareTo(second == null),
    };

    public static int RolesSort(PlayerDragonData left, PlayerDragonData right) => RolesSort(left.Data!, right.Data!);

    public static int RolesSort(GameDragonData left, GameDragonData right) => RolesSort(left.Dragon!, right.Dragon!);

    /// <summary>
    /// Each name stands for several overloads, of which the return type selects the one for
    /// GameDragonData.
    /// </summary>
    private static Comparison<GameDragonData>? ComparisonOf(SortStrategy strategy) => strategy switch
    {
        SortStrategy.Power => PowerHighToLowSort,
        SortStrategy.Class => ClassSort,
        SortStrategy.RarityLowToHigh => RarityLowToHighSort,
        SortStrategy.RarityHighToLow => RarityHighToLowSort,
        SortStrategy.Name => NameSort,
        SortStrategy.Owned => OwnedSort,
        SortStrategy.Tier => TierSort,
        SortStrategy.Species => SpeciesSort,
        SortStrategy.Role => RolesSort,
        _ => null,
    };

    /// <summary>
    /// Compares by the given rule only when both sides have a player's dragon. Otherwise ownership
    /// decides, and two dragons that are both missing are equal.
    /// </summary>
    private static int OwnedFirst(GameDragonData left, GameDragonData right, Comparison<PlayerDragonData> amongOwned) =>
        left.PlayerDragon is { } first && right.PlayerDragon is { } second ? amongOwned(first, second) : OwnedSort(left, right);

    /// <summary>
    /// Ranks by index: in Roles, the helper at 1 against the healer at 3 gives -2, so the helper
    /// comes first. When either text is null or not in the array, the result is 0, a tie.
    /// </summary>
    private static int ByPosition(string[] order, string? left, string? right) =>
        Array.IndexOf(order, left) is var first and >= 0 && Array.IndexOf(order, right) is var second and >= 0 ? first - second : 0;
}
