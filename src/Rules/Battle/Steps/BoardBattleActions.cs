using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Shows one step of the board.</summary>
public sealed class ModifyGridBattleAction(MatchData matchData, GridManagerEventBus outputEventBus, bool isShuffle) : WaitingBattleAction
{
    public MatchData MatchData => matchData;

    public bool IsShuffle => isShuffle;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (isShuffle)
        {
            stage.EventBus.GridShuffled.Invoke();
        }

        outputEventBus.PlayCascade.Invoke(matchData, SoftComplete, Complete);
    }
}

/// <summary>Shows two tiles that change places and go back, because they make no run.</summary>
public sealed class InvalidSwapBattleAction(BaseTile fromTile, BaseTile toTile, GridManagerEventBus outputEventBus) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        outputEventBus.TileSwipe.Invoke(false, fromTile, toTile, Complete);
    }
}

/// <summary>Something that has a view on the board.</summary>
public interface IBoardViewProvider
{
    IBoardEffectView? EffectView { get; }
}

/// <summary>Shows the durability that an effect on the board has lost.</summary>
public sealed class DiminishBoardEffectBattleAction(IBoardViewProvider viewProvider, int durabilityRemoved, int totalDurability) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        viewProvider.EffectView?.DiminishEffect(durabilityRemoved, totalDurability);
    }
}

/// <summary>Shows an effect on the board being destroyed.</summary>
public sealed class DestroyBoardEffectBattleAction(IBoardViewProvider viewProvider) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (viewProvider.EffectView is { } view)
        {
            view.DestroyEffect(Complete);
        }
        else
        {
            Complete();
        }
    }
}

/// <summary>Shows that an effect on the board reacted.</summary>
public sealed class TriggerBoardViewBattleAction(IBoardViewProvider viewProvider, TriggerType trigger) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        viewProvider.EffectView?.OnTrigger(trigger);
    }
}

/// <summary>Shows an effect on the board being switched on or off.</summary>
public sealed class ToggleBoardViewBattleAction(IBoardViewProvider viewProvider, bool isActive) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        viewProvider.EffectView?.OnToggled(isActive);
    }
}
