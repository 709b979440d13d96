using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;

namespace Kelvar;

/// <summary>The two parents that a kind takes: the player's own, or what is still missing.</summary>
public sealed partial class BreedingComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _firstAnchor;
    [Authored] private RectTransform _secondAnchor;
    [Authored] private GameObject _lowLevelWarning;
    [Authored] private Label _lowLevelText;

    private DragonCardUI? _first;
    private DragonCardUI? _second;

    public void Show(DragonBreeding breeding)
    {
        ResetState();
        Show();
        (_first, _second) = (CardAnchors.Fill(_firstAnchor), CardAnchors.Fill(_secondAnchor));
        SetupCards(breeding, _first, _second);
        _lowLevelWarning.Active = breeding.Status is BreedingStatus.BreederyTooLow or BreedingStatus.BreederyTooLowLocked;
        if (_lowLevelWarning.Active)
        {
            var level = BuildingDatabase.Get().GetBreederyLevelForRarity(breeding.RarestParent);
            _lowLevelText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("global_bod_breed_building_locked"), level, (int)breeding.RarestParent);
        }
    }

    public override void ResetState()
    {
        DragonCardPool.GiveBack(ref _first);
        DragonCardPool.GiveBack(ref _second);
    }

    protected override void OnDestroyed() => ResetState();

    private static void SetupCards(DragonBreeding breeding, DragonCardUI first, DragonCardUI second)
    {
        var pairs = breeding.Status == BreedingStatus.NotBreedable ? [] : BreedingDatabase.Get().GetParentsPairs(breeding.Result?.Id ?? "") ?? [];
        if (breeding.Dragon1 is not { } owned)
        {
            MakeBothMissing(breeding.Result, pairs, first, second);
            return;
        }

        MakeCard(owned, first);
        if (breeding.Dragon2 is { } partner)
        {
            MakeCard(partner, second);
        }
        else
        {
            MakeMissing(pairs.Where(pair => pair.Dominant == owned.Data).Select(static pair => pair.Recessive), second);
        }
    }

    private static void MakeCard(PlayerDragonData dragon, DragonCardUI card)
    {
        card.ShowOwnedDragon(dragon);
        card.ShowTeams(dragon);
        card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        if (!ApplicationFacade.GetModel<PlayerModel>().DragonCanBeBred(dragon))
        {
            card.LockIcon.Show();
        }
    }

    /// <summary>A hybrid is shown with the two species that it comes from, any other kind with two of its own.</summary>
    private static void MakeBothMissing(DragonData? result, List<ParentPair> pairs, DragonCardUI first, DragonCardUI second)
    {
        var crossing = result?.Species.IsCrossSpecies() == true ? pairs.FindIndex(static pair => pair.Dominant.Species != pair.Recessive.Species) : -1;
        var species = crossing < 0 ? (result?.Species, result?.Species) : (pairs[crossing].Dominant.Species, pairs[crossing].Recessive.Species);
        var fitting = pairs.FindAll(pair => (pair.Dominant.Species, pair.Recessive.Species) == species);
        MakeMissing(fitting.Select(static pair => pair.Dominant), first);
        MakeMissing(fitting.Select(static pair => pair.Recessive), second);
    }

    /// <summary>The most common of the kinds that would do, and up to which rarity they go.</summary>
    private static void MakeMissing(IEnumerable<DragonData> kinds, DragonCardUI card)
    {
        if (kinds.OrderBy(static kind => kind.Rarity).ToList() is [var commonest, ..] ordered)
        {
            card.ShowMissing(commonest, ordered[^1].Rarity);
        }
        else
        {
            card.UndiscoveredBase.Show();
        }
    }
}
