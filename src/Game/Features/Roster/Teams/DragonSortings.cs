using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.SortDragons;

namespace Kelvar;

/// <summary>The orders that the sort button of a list steps through, and the one that it stands at.</summary>
public sealed class DragonSortings(params (SortStrategy Strategy, Comparison<PlayerDragonData>[] Comparisons)[] orders)
{
    private readonly Dictionary<SortStrategy, CompositeSort<PlayerDragonData>> _orders =
        orders.ToDictionary(static order => order.Strategy, static order => new CompositeSort<PlayerDragonData>(order.Comparisons));

    public SortStrategy Current { get; private set; } = orders[0].Strategy;

    /// <summary>Strongest first: for choosing who fights.</summary>
    public static DragonSortings ForTeams() => new(
        (SortStrategy.Power, [PowerHighToLowSort, SpeciesSort]),
        (SortStrategy.Class, [ClassSort, PowerHighToLowSort]),
        (SortStrategy.RarityHighToLow, [RarityHighToLowSort, PowerHighToLowSort, SpeciesSort]),
        (SortStrategy.Role, [RolesSort, PowerHighToLowSort]));

    /// <summary>Takes over the order of another list, if this one has it too.</summary>
    public void Adopt(SortStrategy strategy) => Current = _orders.ContainsKey(strategy) ? strategy : Current;

    /// <summary>Goes on to the next order, and tells the player which that is.</summary>
    public void Step()
    {
        Current = Next(Current, _orders.Keys);
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
            $"{LocalizationManager.GetLocalizedValue("nur_ros_sort_label")} {LocalizationUtils.GetSortStrategyName(Current)}");
    }

    /// <summary>Dragons that are alike keep their order, so that none jumps about when a list is refreshed.</summary>
    public List<PlayerDragonData> Sort(IEnumerable<PlayerDragonData> dragons) => [.. dragons.Order(Comparer<PlayerDragonData>.Create(_orders[Current].Sort))];
}
