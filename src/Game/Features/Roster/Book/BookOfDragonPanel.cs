/*
 * Lays out the whole book and keeps its counters. RefreshDragons gathers the families from the
 * database, gives them to the list together with SetCard, which dresses each card, and then brings
 * the counters up to date. OnCollectAll merely sends the wish over the event bus; the outcome
 * comes back as OnRewardClaimed, on which ShowCollectAll looks at the player's model again while
 * the panel is enabled.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The book: every family of dragons, with those that the player has had in their colours.</summary>
public sealed partial class BookOfDragonPanel : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private BookOfDragonsListPanel _list;
    [Authored] private Label _ownedCount;
    [Authored] private GameObject _heading;

    /// <summary>Takes the place of the heading while more than one family has gifts.</summary>
    [Authored] private GameObject _collectAll;

    /// <summary>The name of the book, as long as there is nothing to breed for it.</summary>
    [Authored] private GameObject _title;

    /// <summary>Says otherwise what the green number of the book counts.</summary>
    [Authored] private GameObject _breedable;
    [Authored] private Label _breedableCount;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BookEventBus BookEvents => ApplicationFacade.GetEventBus<BookEventBus>();

    /// <summary>Fills the book and turns to the next reward.</summary>
    public void RefreshAll()
    {
        RefreshDragons();
        _list.ScrollToNextClaimableDragon();
    }

    /// <summary>Fills the book anew where it lies open.</summary>
    public void RefreshDragons()
    {
        var dragons = DragonDatabase.Get();
        // Sections go by their index and families by their order within them. A family that stands
        // in several sections stays at its first place, since DistinctBy keeps the first it meets.
        // The query is lazy and runs when the list below is built.
        var families = BookDatabase.Get().BookSections.OrderBy(static section => section.Index)
            .SelectMany(static section => DragonUtils.GetSortedBookFamilies(section))
            .Where(static family => DragonUtils.IsVisible(family))
            .DistinctBy(static family => family.Id);
        // A family without a list of dragons becomes an entry with no cards.
        _list.Show([.. families.Select(family => new SpeciesData(family, (family.Dragons ?? []).ConvertAll(guid => new BodCard(dragons.GetDragonByEntityGuid(guid)))))], SetCard);
        UpdateOwnedDragonsCount();
        ShowCollectAll();
    }

    public void OnWillCloseScreen() => _list.Clear();

    public void OnCollectAll() => BookEvents.ClaimAllRewards.Invoke();

    /// <summary>
    /// The same connections are disposed of on disabling and filled again here, so claims made
    /// meanwhile aren't heard; RefreshDragons catches up with them.
    /// </summary>
    protected override void OnEnabled() => _connections.Connect(BookEvents.OnRewardClaimed, (_, _, _) => ShowCollectAll());

    protected override void OnDisabled() => _connections.Dispose();

    private void ShowCollectAll()
    {
        // Looks no further than the second family: none or one gives false and leaves the heading
        // in place, two or more give true.
        _collectAll.Active = Player.GetClaimableFamilies().Skip(1).Any();
        var breedable = Player.BreedableDragons;
        _breedableCount.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("roster_book_breedable"), breedable);
        _heading.Active = !_collectAll.Active;
        _breedable.Active = breedable > 0;
        _title.Active = breedable == 0;
    }

    private void UpdateOwnedDragonsCount()
    {
        var (book, dragons) = (BookDatabase.Get(), DragonDatabase.Get());
        // Compares with Owned alone, so a dragon in another state, such as ParentsKnown, adds to
        // the total but not to the count.
        var owned = book.BookDragons.Count(guid => DragonUtils.GetCardState(dragons.GetDragonByEntityGuid(guid)) == CardState.Owned);
        _ownedCount.Text = Numbers.OutOf(owned, book.DragonCount);
    }

    private static void SetCard(BodCard entry)
    {
        // The card must have been put into the entry before this runs.
        var card = entry.DragonCardUi!;
        card.ShowWithState(entry.CardState, entry.DragonData);
        // The state is already drawn above; a card that is undiscovered or has no data ends here,
        // with no inspection and no breeding icon.
        if (entry.CardState == CardState.Undiscovered || entry.DragonData is not { } kind)
        {
            return;
        }

        card.GetOrCreateInspector().ReadyInspection(kind, OnDragonInspected);
        if (entry.CardState == CardState.ParentsKnown && DragonBreeding.IsGreen(Player.GetDragonBreeding(kind).Status))
        {
            // One of the two icons is shown, never both: the event icon needs a cross species and
            // a bonus above 0, and everything else gets the plain one.
            var isPromoted = kind.Species.IsCrossSpecies() && ApplicationFacade.GetModel<BreedingModel>().GetCrossbreedBonusPerc() > 0;
            (isPromoted ? card.BreedEventIcon : card.BreedIcon).Show();
        }
    }

    /// <summary>
    /// The cast holds because SetCard readies the inspection with a DragonData.
    /// </summary>
    private static void OnDragonInspected(IInspectable kind) =>
        DragonTooltips.Open(kind, panel => panel.SetupPotentialDragon((DragonData)kind, BookBreedingPath.ShowPopup, showUnmaxed: false, isLoot: false));
}
