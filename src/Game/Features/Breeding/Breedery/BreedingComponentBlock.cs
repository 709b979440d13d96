using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;

namespace Kelvar;

/// <summary>The two parents that a kind takes: the player's own, or what is still missing.</summary>
public sealed partial class BreedingComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _firstAnchor;
    [Authored] private RectTransform _secondAnchor;

    /// <summary>Which parent is missing, or else how likely this child is.</summary>
    [Authored] private Label _note;
    [Authored] private GameObject _lowLevelWarning;
    [Authored] private Label _lowLevelText;

    private DragonCardUI? _first;
    private DragonCardUI? _second;

    public void Show(DragonBreeding breeding)
    {
        ResetState();
        Show();
        (_first, _second) = (CardAnchors.Fill(_firstAnchor), CardAnchors.Fill(_secondAnchor));
        var missing = SetupCards(breeding, _first, _second);
        _note.Text = missing.Count > 0 ? TellMissing(missing)
            : BreedingProposal.GetChance(breeding) is > 0 and var chance ? Localization.Format("breeding_chance", Numbers.Percent(chance), LocalizationUtils.GetDragonName(breeding.Result!.Id!))
            : "";
        _note.GameObject.Active = _note.Text.Length > 0;
        _lowLevelWarning.Active = breeding.Status is BreedingStatus.BreederyTooLow or BreedingStatus.BreederyTooLowLocked;
        if (_lowLevelWarning.Active)
        {
            var level = BuildingDatabase.Get().GetBreederyLevelForRarity(breeding.RarestParent);
            _lowLevelText.Text = Localization.Format("global_bod_breed_building_locked", level, (int)breeding.RarestParent);
        }
    }

    public override void ResetState()
    {
        DragonCardPool.GiveBack(ref _first);
        DragonCardPool.GiveBack(ref _second);
    }

    protected override void OnDestroyed() => ResetState();

    private static string TellMissing(List<string> parents) =>
        Localization.Format(parents.Count == 1 ? "breeding_parent_missing" : "breeding_parents_missing", string.Join(" + ", parents));

    /// <returns>The names of the parents that are missing.</returns>
    private static List<string> SetupCards(DragonBreeding breeding, DragonCardUI first, DragonCardUI second)
    {
        var pairs = breeding.Status == BreedingStatus.NotBreedable ? [] : BreedingDatabase.Get().GetParentsPairs(breeding.Result?.Id ?? "") ?? [];
        if (breeding.Dragon1 is not { } owned)
        {
            return MakeBothMissing(breeding.Result, pairs, first, second);
        }

        MakeCard(owned, first);
        if (breeding.Dragon2 is { } partner)
        {
            MakeCard(partner, second);
            return [];
        }

        // Only the dominant parent has to be rare enough for a rare child of its own species. Where the player's isn't, it can still be the other.
        var partners = pairs.FindAll(pair => pair.Dominant == owned.Data).ConvertAll(static pair => pair.Recessive);
        return MakeMissing(partners.Count > 0 ? partners : pairs.FindAll(pair => pair.Recessive == owned.Data).ConvertAll(static pair => pair.Dominant), second);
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
    private static List<string> MakeBothMissing(DragonData? result, List<ParentPair> pairs, DragonCardUI first, DragonCardUI second)
    {
        var crossing = result?.Species.IsCrossSpecies() == true ? pairs.FindIndex(static pair => pair.Dominant.Species != pair.Recessive.Species) : -1;
        var species = crossing < 0 ? (result?.Species, result?.Species) : (pairs[crossing].Dominant.Species, pairs[crossing].Recessive.Species);
        var fitting = pairs.FindAll(pair => (pair.Dominant.Species, pair.Recessive.Species) == species);
        return
        [
            .. MakeMissing(fitting.Select(static pair => pair.Dominant), first),
            .. MakeMissing(fitting.Select(static pair => pair.Recessive), second),
        ];
    }

    /// <summary>The most common of the kinds that would do, and up to which rarity they go.</summary>
    private static List<string> MakeMissing(IEnumerable<DragonData> kinds, DragonCardUI card)
    {
        if (kinds.OrderBy(static kind => kind.Rarity).ToList() is [var commonest, ..] ordered)
        {
            card.ShowMissing(commonest, ordered[^1].Rarity);
            return [Describe(commonest)];
        }

        card.UndiscoveredBase.Show();
        return [];
    }

    /// <summary>The player may have others of the species, which are too common.</summary>
    private static string Describe(DragonData commonest)
    {
        var species = LocalizationUtils.GetDragonSpecies(commonest.Species);
        return DragonDatabase.Get().GetAllDragonsOfSpecies(commonest.Species)?.Any(kind => kind.Rarity < commonest.Rarity) == true
            ? Localization.Format("breeding_parent_stars", species, commonest.MaxTier)
            : species;
    }
}
