/*
 * Shows what one battle gives, either as a card or as an icon. SetupReward clears the old content,
 * asks the model for the reward and chooses: a plain single reward gets a card, while chests,
 * lists, weighted and all-scale rewards get the icon. Without a reward both stay empty.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What waits at the end of a quest line that has not been started.</summary>
public sealed partial class TieredQuestReward : Component
{
    private readonly RewardCardSet _cards = new();

    [Authored] private RectTransform _cardContainer;
    [Authored] private RewardIconUI _rewardIcon;

    public void SetupReward(TieredQuestCompletionInfo tieredQuestCompletionInfo)
    {
        Clear();
        switch (ApplicationFacade.GetModel<TieredQuestsModel>().GetRewardForCompletion(tieredQuestCompletionInfo))
        {
            case { IsAllScaleReward: false, RewardTypeData: { IsChest: false, RewardType: not (RewardType.List or RewardType.Weighted) } } single:
                _cards.ShowCard(single.RewardEntity, single.MaxAmount, _cardContainer);
                break;
            // Must stay below the case for cards, since it matches every reward.
            case { } other:
                other.ShowOn(_rewardIcon);
                break;
        }
    }

    public void Clear()
    {
        _cards.Release();
        _rewardIcon.ResetImage();
        _rewardIcon.Clear();
        _rewardIcon.GameObject.Active = false;
    }
}
