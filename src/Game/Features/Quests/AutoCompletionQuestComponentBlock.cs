/*
 * Drives the repetition picker of the egg quest. Setup takes the energy cost and the egg range of
 * one run from the economy; the buttons then change RepetitionCount, and each press redraws the
 * labels and reports the count to the callback. Setup keeps the count it finds, so a block that is
 * used again relies on ResetState to start from 1.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets the player choose how often to do the egg quest, and tells how many eggs that brings.</summary>
public sealed partial class AutoCompletionQuestComponentBlock : ComponentBlockBase
{
    [Authored] private Label _count;
    [Authored] private Label _eggs;
    [Authored] private Picture _minusButton;
    [Authored] private Picture _plusButton;
    [Authored] private Material _blockedMaterial;

    private Action<int>? _onCountChanged;
    private int _energyCost;
    private int _minimumAmount;
    private int _maximumAmount;

    public int RepetitionCount { get; private set; } = 1;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// The callback hears of presses only, not of the count that is shown at first.
    /// </summary>
    public void Setup(TieredQuestEconomyData tieredQuestEconomyData, Action<int> repetitionCountChangeCallback)
    {
        (_energyCost, _onCountChanged) = (tieredQuestEconomyData.EnergyCost, repetitionCountChangeCallback);
        (_minimumAmount, _maximumAmount) = (1, 1);

        // The first step leads into the list, the second reads the amounts of its first entry.
        var rewards = RewardsDatabase.Get();
        var reward = rewards.GetEntityByName(tieredQuestEconomyData.RewardId);
        rewards.GetRewardEntityFromList(ref reward, ref _minimumAmount, ref _maximumAmount, out _);
        rewards.GetRewardEntityFromList(ref reward, ref _minimumAmount, ref _maximumAmount, out _);
        Refresh();
        Show();
    }

    public bool IsMinusButtonEnabled() => RepetitionCount > 1;

    /// <summary>
    /// The energy must cover one run more than is chosen now: at a cost of 5 and a count of 2, it
    /// takes 15.
    /// </summary>
    public bool IsPlusButtonEnabled() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) >= _energyCost * (RepetitionCount + 1);

    public void OnMinusButtonPressed() => ChangeRepetitionCount(IsMinusButtonEnabled() ? -1 : 0);

    public void OnPlusButtonPressed() => ChangeRepetitionCount(IsPlusButtonEnabled() ? 1 : 0);

    public override void ResetState() => (RepetitionCount, _onCountChanged) = (1, null);

    /// <summary>
    /// A press on a blocked button arrives here as 0: the count stays, but the callback is still
    /// told.
    /// </summary>
    private void ChangeRepetitionCount(int changeAmount)
    {
        RepetitionCount += changeAmount;
        Refresh();
        _onCountChanged?.Invoke(RepetitionCount);
    }

    private void Refresh()
    {
        _count.Text = Numbers.Times(RepetitionCount);
        _minusButton.Material = IsMinusButtonEnabled() ? null : _blockedMaterial;
        _plusButton.Material = IsPlusButtonEnabled() ? null : _blockedMaterial;

        Color full = Swatches.ProgressBar.GetMaxCapacity();
        var room = Player.GetEggCapacity() - Player.GetResourceAmount(ResourceType.Egg);
        var (low, high) = (RepetitionCount * _minimumAmount, RepetitionCount * _maximumAmount);
        // With room for 10 eggs and 2 to 5 a run, three runs give 6–15, of which only the 15 is
        // painted as full. Six runs bring at least 12, so MAX replaces the range. An amount that
        // fills the room exactly still counts as fitting.
        _eggs.Text = low > room ? $"<color={full}>MAX</color>" : $"{Paint(low)}–{Paint(high)}";

        string Paint(int eggs) => $"<color={(eggs > room ? full : Color.White)}>{eggs}</color>";
    }
}
