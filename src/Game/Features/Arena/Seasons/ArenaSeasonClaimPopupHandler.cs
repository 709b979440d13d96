namespace Kelvar;

/// <summary>Tells how the player's season has ended. The only way out is to take its rewards.</summary>
public sealed class ArenaSeasonClaimPopupHandler : QuestionPopupHandler<ArenaSeasonClaimPopupView>
{
    /// <summary>Below 1 for somebody who isn't on the leaderboard.</summary>
    public int Rank { get; set; }

    /// <summary>The last rank that earns the same; below 1 when the rank earns nothing.</summary>
    public int RankBracket { get; set; }

    public int Trophies { get; set; }

    public int HighScore { get; set; }

    public RewardPayload Rewards { get; set; } = new();

    public override bool CanBackOut => false;

    public override bool CanDisplayBlur() => false;

    public override void OnShow()
    {
        List<RewardComponentBlock.BaseReward> rewards = [];
        RewardUtil.SetupForRewardComponent(rewards, Rewards);
        PopupView.Show(Rank, RankBracket, Trophies, HighScore);
        PopupView.RewardBlock.ResetState();
        PopupView.RewardBlock.Show(rewards, randomizedRewards: false);
        PopupView.ClaimButton.Click.AddListener(OnConfirm);
    }

    public override void OnClose()
    {
        PopupView.ClaimButton.Click.RemoveAllListeners();
        base.OnClose();
    }
}
