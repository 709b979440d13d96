/*
 * Drives the breedery's screen and keeps the two chosen parents over a loss of focus. Entering
 * settles a proposed pair and opens the panel; losing focus notes the pair in the breeding spot,
 * and gaining it sends that pair back through BreedingEventBus. A started breeding blocks the
 * upgrade, and the player is led to collect the egg or speed it up first.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The breedery's screen. The breeding itself is the matter of its panel.</summary>
public sealed partial class BreedingView : NestingView
{
    [Authored] private BreedingSelectPanel _panel;

    /// <summary>
    /// Written on losing focus and read on gaining it. It is reset once a breeding has started,
    /// since those parents are no longer a choice.
    /// </summary>
    private (string? First, string? Second) _chosen;

    protected override BuildingType Building => BuildingType.Breedery;

    protected override bool IsWorking => Player.BreedSpots.Values.Any(static spot => spot.InProgress);

    public static void Visit() => Visit<BreedingView>(BuildingType.Breedery);

    /// <summary>Nothing is built while a pair is in the house. The player is offered to get it out of the way.</summary>
    public static bool ValidateCanUpgrade()
    {
        if (MustWaitForServer())
        {
            return false;
        }

        if (Player.BreedSpots.Values.FirstOrDefault(static spot => spot.IsStarted) is not { } busy)
        {
            return true;
        }

        // The answer is no even where a finished egg is collected at once; the upgrade comes back
        // through OfferUpgradeAgain, not through this result.
        ShowBreedSpotSpeedUp(busy).Then(OfferUpgradeAgain);
        return false;
    }

    public static Question ShowBreedSpotSpeedUp(PlayerBreedSpotData spot)
    {
        var events = ApplicationFacade.GetEventBus<BreedingEventBus>();
        if (spot.IsDone)
        {
            events.CollectEgg.Invoke(spot.Id);
            return Question.Agreed();
        }

        // The time goes in as a function, so that the popup can read it anew while it runs down.
        return SpeedUpUtil.ShowSpeedUpPopup("breed_in_progress_title", "breed_cannot_upgrade_during_breed_content", () => spot.TimeLeft)
            .Then(() => events.SpeedUpBreeding.Invoke(spot.Id));
    }

    public override IEnumerator OnEnterView()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Breedery;
        PlaceProposed();
        _panel.Open();
        yield return base.OnEnterView();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Breedery);
    }

    public override IEnumerator OnGainFocus()
    {
        var (first, second) = _chosen;
        ApplicationFacade.GetEventBus<BreedingEventBus>().SetTwoBreedingDragons.Invoke(Player.GetDragonUid(first ?? ""), Player.GetDragonUid(second ?? ""), false);
        _panel.Open();
        return base.OnGainFocus();
    }

    public override IEnumerator OnLoseFocus()
    {
        var spot = Player.BreedSpots[BreedingController.BreedSpotId];
        _chosen = spot.IsStarted ? default : (spot.CurrentDragonAId, spot.CurrentDragonBId);
        _panel.Close();
        return base.OnLoseFocus();
    }

    public override IEnumerator OnLeaveView()
    {
        _panel.Close();
        return base.OnLeaveView();
    }

    protected override void Refresh() => _panel.RefreshView();

    protected override bool ValidateUpgrade() => ValidateCanUpgrade();

    /// <summary>Not in place of somebody whom the player has chosen elsewhere. Since the tip a parent may have gone, or have joined a team, or such a young has come another way.</summary>
    private static void PlaceProposed()
    {
        var model = ApplicationFacade.GetModel<BreedingModel>();
        // Takes exactly two parents and a kind. If the first parent has joined a team, say, the
        // proposal is emptied; if it holds but the spot already has a first parent, it stays in
        // the model and nothing is sent.
        if (model.Proposed is not [var first, var second, var kind] || Player.Dragons.IsOwned(kind) || !IsSpare(first) || !IsSpare(second))
        {
            model.Proposed = [];
        }
        else if (string.IsNullOrEmpty(Player.BreedSpots[BreedingController.BreedSpotId].CurrentDragonAId))
        {
            ApplicationFacade.GetEventBus<BreedingEventBus>().SetTwoBreedingDragons.Invoke(first, second, false);
        }

        // A parent that is gone yields null, which fails the pattern just as a team member does.
        static bool IsSpare(string parent) => Player.Dragons.PlayerDragons.GetValueOrDefault(parent) is { IsInTeam: false };
    }
}
