/*
 * Builds the roster list from the player model and keeps its order, and its host drives it. The
 * host calls Initialize to wire the buttons, then RefreshAll or ReturnTo to pick an order and fill
 * the list. Both go through RefreshDragonsCache, which also runs on each player update while the
 * panel is enabled. Entries get a drawing callback rather than a drawn card, so the Show methods
 * run once an entry has its button.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using static Kelvar.PlayerModel;
using static Kelvar.SortDragons;

namespace Kelvar;

/// <summary>All the player's dragons, then the kinds whose trust is growing, then the room that is left.</summary>
public sealed partial class RosterPanel : Component
{
    private readonly BusConnections _connections = new();

    /// <summary>
    /// Sorts are listed by precedence, a later one settling the ties of those before it. Role alone
    /// leaves out InTeamSort, and RefreshDragonsCache words its title to match.
    /// </summary>
    private readonly DragonSortings _sortings = new(
        (SortStrategy.Power, [InTeamSort, PowerHighToLowSort, SpeciesSort]),
        (SortStrategy.Class, [InTeamSort, ClassSort, PowerHighToLowSort]),
        (SortStrategy.RarityHighToLow, [InTeamSort, RarityHighToLowSort, PowerHighToLowSort, SpeciesSort]),
        (SortStrategy.Role, [RolesSort, PowerHighToLowSort]));

    [Authored] private DragonSelection _ownedSelection;
    [Authored] private RosterTitle _rosterTitle;

    public SortStrategy CurrentSortStrategy => _sortings.Current;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Call it once: listeners are added, not replaced, so after a second call one tap on the sort
    /// button would step two orders on.
    /// </summary>
    public void Initialize(Action editTeamButtonAction)
    {
        _rosterTitle.EditTeamButton.Click.AddListener(editTeamButtonAction);
        _rosterTitle.AddCapacityButton.Click.AddListener(static () => Spend.MoreRoomForDragons());
        _rosterTitle.SortButton.Click.AddListener(() =>
        {
            _sortings.Step();
            RefreshDragonsCache();
            _ownedSelection.ShowNewOrder();
        });
        _ownedSelection.SetOnClickActions(SelectOwnedDragon, DragonTooltips.Show);
    }

    public void RefreshAll(SortStrategy openingSortStrategy)
    {
        _sortings.Adopt(openingSortStrategy);
        RefreshDragonsCache();
    }

    /// <summary>Who has looked after a dragon finds the others as he has left them.</summary>
    public void ReturnTo(Place place)
    {
        // The list has to be filled first, because a normalised height means a row only in
        // relation to the length of the content.
        RefreshAll(place.Order);
        _ownedSelection.ReturnTo(place.Height);
    }

    public void RefreshDragonsCache()
    {
        var (owned, capacity) = (Player.Dragons.Count, Player.GetRosterCapacity());
        var order = LocalizationUtils.GetSortStrategyName(_sortings.Current);
        _rosterTitle.SortText = _sortings.Current == SortStrategy.Role ? order : Social.Localization.Format("roster_sort_after_team", order);
        _rosterTitle.CapacityText = Numbers.OutOf(owned, capacity);
        // With 48 dragons and room for 50, two empty cards follow. With 52 the number is -2, and
        // the loop that adds them doesn't run.
        RefreshOwnedDragonsSelection(emptyPlaces: capacity - owned);
    }

    public void OnWillCloseScreen() => _ownedSelection.Clear();

    protected override void OnEnabled() => _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, RefreshDragonsCache);

    /// <summary>
    /// The same object connects again when the panel is next enabled, so disposing must leave it
    /// usable.
    /// </summary>
    protected override void OnDisabled() => _connections.Dispose();

    private void RefreshOwnedDragonsSelection(int emptyPlaces)
    {
        _ownedSelection.StartReplacingContent();
        _ownedSelection.AddDragons(_sortings.Sort(Player.Dragons.AllDragons), updateCount: false).ForEach(static entry => entry.OnButtonSet = ShowDragon);
        foreach (var (id, points) in Player.GetTrusts())
        {
            // A kind without points, or with an id that the database doesn't know, gets no card.
            if (points > 0 && DragonDatabase.Get().GetDragonById(id) is { } kind)
            {
                _ownedSelection.AddTrustCard(kind, points, updateCount: false).OnButtonSet = ShowTrust;
            }
        }

        for (var i = 0; i < emptyPlaces; i++)
        {
            _ownedSelection.AddEmptyCard(updateCount: false).OnButtonSet = static entry => entry.Button!.EmptyBase.Show();
        }

        _ownedSelection.StopReplacingContent();
    }

    /// <summary>
    /// An id without recorded states counts as not having the state.
    /// </summary>
    private static bool Is(string id, DragonCardState state) => Player.DragonCardsStates.GetValueOrDefault(id)?.Contains(state) == true;

    private static void ShowDragon(DragonSelection.ButtonData entry)
    {
        var (card, dragon) = (entry.Button!, entry.PlayerDragon!);
        card.ShowOwnedDragon(dragon);
        card.ShowTeams(dragon);
        // New goes before Trainable: a dragon that is both shows only the banner. The level-up
        // icon shows even when the training can't be paid for, but then it stands still.
        if (Is(dragon.Uid, DragonCardState.New))
        {
            card.NewBanner.Show();
        }
        else if (Is(dragon.Uid, DragonCardState.Trainable))
        {
            card.LevelUpIcon.Show();
            if (DragonUtils.CanPlayerAffordTrain(dragon))
            {
                card.LevelUpIcon.Play();
            }
            else
            {
                card.LevelUpIcon.Stop();
            }
        }
    }

    private static void ShowTrust(DragonSelection.ButtonData entry)
    {
        var (card, kind) = (entry.Button!, entry.Dragon!);
        card.ShowTrustDragon(kind, entry.TrustPoints, trustGiven: 0);
        card.StarTiers.ShowWithoutStars(kind);
        if (Is(kind.Id!, DragonCardState.New))
        {
            card.NewBanner.Show();
        }
    }

    private void SelectOwnedDragon(string id, DragonCardUI card)
    {
        // Read before the event goes out, so that nothing its listeners do to the list can change
        // the order and height that ReturnTo gets later.
        var place = new Place(_sortings.Current, _ownedSelection.Scroll.VerticalNormalizedPosition);
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(id, true);
        ApplicationFacade.GetModel<NurturingModel>().LeftRoster = place;
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudClick.Invoke(id);
    }

    /// <summary>Where in the list the player is.</summary>
    /// <param name="Height">The normalised position of its scroll view.</param>
    public sealed record Place(SortStrategy Order, float Height);
}
