/*
 * Shows the player's dragons as cards and turns a tap into a pick or the taking back of one. Open
 * and OnSortSelection fix the order of uids in _order, and RefreshDragonSelection builds the cards
 * from it. A tap is checked against ReleaseLocks and may lead through popups before
 * OnDragonSelected tells the event bus, refreshes the strip and calls Changed. Which dragons are
 * picked is kept in NurturingModel, so that marks and locks are read from there at each refresh.
 */
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.ReleaseLocks;
using static Kelvar.SortDragons;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>The strip from which the player picks the dragons to release. The free ones come first.</summary>
public sealed partial class ReleaseSelection : Component
{
    private readonly DragonSortings _sortings = new(
        (SortStrategy.Power, [PowerLowToHighSort, SpeciesSort]),
        (SortStrategy.Class, [SameClassSort, ClassSort, RarityLowToHighSort, PowerLowToHighSort]),
        (SortStrategy.RarityHighToLow, [RarityLowToHighSort, PowerLowToHighSort, SpeciesSort]),
        (SortStrategy.Role, [RolesSort, PowerHighToLowSort]));

    [Authored] private DragonSelection _dragonSelection;
    [Authored] private AudioEvent _selectSound;

    /// <summary>It stays while dragons are picked, so that no card moves away under the finger.</summary>
    private List<string> _order = [];

    /// <summary>Told after every pick.</summary>
    public Action? Changed { get; set; }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    /// <summary>
    /// The model's current dragon has to be set before this, since Sort leaves it out of the strip
    /// by its Uid.
    /// </summary>
    public void Open()
    {
        _sortings.Adopt(ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial() ? SortStrategy.Power : SortStrategy.Class);
        Sort();
    }

    public void Clear() => _dragonSelection.Clear();

    public void OnSortSelection()
    {
        _sortings.Step();
        Sort();
    }

    public void RefreshDragonSelection()
    {
        _dragonSelection.SetOnClickActions(OnValidateDragonSelected, DragonTooltips.Show);
        _dragonSelection.StartReplacingContent();
        // _order may still hold a dragon that has been released since the last sorting. It is
        // skipped here, as looking it up among the player's dragons would fail.
        foreach (var entry in _dragonSelection.AddDragons(_order.Where(Player.Dragons.ContainsKey).Select(static uid => Player.Dragons[uid]), updateCount: false))
        {
            entry.OnButtonSet = OnDragonButtonSet;
        }

        _dragonSelection.StopReplacingContent();
    }

    private static void OnDragonButtonSet(DragonSelection.ButtonData entry)
    {
        var (card, dragon) = (entry.Button!, entry.PlayerDragon!);
        card.ShowOwnedDragon(dragon);
        // A picked dragon gets the checkmark instead of a lock, even if it is in a team, because
        // the next tap on it takes it back.
        if (Model.IsConsumed(dragon.Uid))
        {
            card.Checkmark.Show();
        }
        else if (IsDragonLocked(dragon))
        {
            card.LockIcon.Show();
        }

        if (dragon.IsInTeam)
        {
            // Teams are counted from 1 for the player: a dragon in the teams at index 0 and 2 gets
            // "1,3".
            card.TeamTab.Show(string.Join(',', Player.GetTeams().Index().Where(team => team.Item.ContainsDragon(dragon.Uid)).Select(static team => team.Index + 1)));
        }

        if (IsDragonInDefenseTeam(dragon))
        {
            card.DefenseTeamTab.Show();
        }
    }

    private static void Ask(string topic, Action next)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (topic + "_title", topic + "_content");
        (popup.ButtonLocalizationKey, popup.ShowClose, popup.ButtonCallback) = ("global_ok", true, next);
    }

    private void Sort()
    {
        // False comes before true, and OrderBy is stable, so that the chosen sorting holds within
        // the free dragons and again within the locked ones.
        _order = [.. _sortings.Sort(Player.Dragons.AllDragons.Where(static dragon => dragon.Uid != Model.CurrentPlayerDragonData!.Uid))
            .OrderBy(static dragon => dragon.IsLocked || IsDragonLocked(dragon))
            .Select(static dragon => dragon.Uid)];
        RefreshDragonSelection();
        _dragonSelection.ResetScroll();
    }

    private void OnValidateDragonSelected(string uid, DragonCardUI card)
    {
        var dragon = Player.Dragons[uid];
        // Taking a dragon back needs no check and no question. This has to come first, for a
        // picked dragon could otherwise be refused, for instance when too few would be left.
        if (Model.IsConsumed(uid))
        {
            OnDragonSelected(uid, card);
        }
        else if (GetRefusal(dragon) is { } refusal)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(GetLocalizedValue(refusal));
        }
        else
        {
            ValidateConfirmationChain(dragon, () => OnDragonSelected(uid, card));
        }
    }

    private static void ValidateConfirmationChain(PlayerDragonData dragon, Action final)
    {
        // Questions are added in the order trained, team, defense. An uncommon, trainable dragon
        // of level 2 that is in a team but not in the defense adds the first two.
        var chain = new ConfirmationChain(final);
        if (IsDragonTrainedLocked(dragon))
        {
            chain.Add(static next => Ask("nur_ros_lock_trained", next));
        }

        if (dragon.IsInTeam)
        {
            chain.Add(static next => Ask("nur_ros_lock_team", next));
        }

        if (IsDragonInDefenseTeam(dragon))
        {
            chain.Add(next => DefenseTeamReleasePopupHandler.Show([dragon], next));
        }

        chain.Run();
    }

    private void OnDragonSelected(string uid, DragonCardUI card)
    {
        AudioPlayer.PlayOnce(_selectSound);
        // The event goes out before the refresh, which reads the model again. One pick can change
        // the locks of other cards too, since refusals depend on how many dragons are left.
        ApplicationFacade.GetEventBus<NurturingEventBus>().DragonSelected.Invoke(uid, card);
        RefreshDragonSelection();
        Changed?.Invoke();
    }
}
