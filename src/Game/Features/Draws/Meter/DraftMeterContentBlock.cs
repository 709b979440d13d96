/*
 * Shows what a meter has earned: Show opens the chest and turns the earned reward names into
 * guids, and SetRewards lays out a card for each resource, dragon and trust in their total.
 * ResetState clears the cards, their slots and the chest, and Show calls it first so that nothing
 * is left from the last meter.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The open chest of a meter, and a card for each thing that it holds.</summary>
public sealed partial class DraftMeterContentBlock : ComponentBlockBase
{
    private readonly RewardCardSet _cards = new();

    [Authored] private ChestMfx _chest;
    [Authored] private RectTransform _rewardAnchor;
    [Authored] private GameObject _slotTemplate;

    /// <summary>They float around the chest.</summary>
    [Authored] private Picture[] _goods = [];

    public void Show(DraftMeterData meterData, DraftMeterStateData meterState, string? chestId)
    {
        ResetState();
        Show();
        _chest.ShowChest(chestId);
        _chest.SetButtonActive(false);
        _chest.PlayAnimation("Opened");
        SetRewards(meterData.GetEarnedRewards(meterState.DraftMeterPoints).Select(name => RewardsDatabase.Get().GetEntityByName(name)?.Guid).OfType<string>());
    }

    /// <summary>
    /// Adds to the slots that are there, so a second call without ResetState in between leaves the
    /// old cards standing beside the new.
    /// </summary>
    public void SetRewards(IEnumerable<string> guids)
    {
        var totals = RewardsDatabase.Get().SplitFlattenReward(guids);
        foreach (var (index, good) in _goods.Index())
        {
            // Pictures beyond the number of resources are hidden: with two resources, the third
            // picture and those after it go off.
            good.GameObject.Active = index < totals.Resources.Count;
            good.Art = AssetDatabase.ResourceIcons.GetIcon(totals.Resources.Keys.ElementAtOrDefault(index))?.Icon;
        }

        foreach (var (resource, amount) in totals.Resources)
        {
            _cards.ShowResourceCard(resource, amount, AddSlot());
        }

        foreach (var (id, count) in totals.Dragons)
        {
            _cards.ShowDragonCard(DragonDatabase.Get().GetDragonById(id), count, AddSlot());
        }

        foreach (var (id, trust) in totals.Trusts)
        {
            _cards.ShowTrustCard(DragonDatabase.Get().GetDragonById(id), trust, AddSlot());
        }
    }

    public override void ResetState()
    {
        // The cards are released before the slots that they were shown in are destroyed.
        _cards.Release();
        _rewardAnchor.DestroyChildren();
        _chest.ClearChest();
    }

    private RectTransform AddSlot() => _slotTemplate.Instantiate(_rewardAnchor).Transform;
}
