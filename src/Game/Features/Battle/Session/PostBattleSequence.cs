using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>What the player sees after a victory: the rewards, a new level, and what that brings.</summary>
/// <param name="oldResources">What the player had before the server's answer.</param>
public sealed class PostBattleSequence(IReadOnlyDictionary<ResourceType, int> oldResources, IReadOnlyDictionary<string, int> oldTrust)
{
    private readonly int _oldLevel = PlayerModel.GetLevel(oldResources.GetValueOrDefault(ResourceType.Xp));
    private readonly int _level = ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel();

    /// <summary>The new level has opened something that is to be seen in the village.</summary>
    public bool NeedsToGoHome => LevelUp is { } levelUp && (levelUp.UnlockedBuildings.Count > 0 || HasUnlocked(Feature.Guild) || HasUnlocked(Feature.Arena));

    /// <summary>The people of the story have something to say about this victory, or it opens new land. New offers wait for the next one.</summary>
    private static bool DoesStoryGoOn => ApplicationFacade.TryGetModel<ExplorationModelV2>(out var map)
        && map.ExplorationState is { CurrentNodeState: NodeState.BattleWon } position
        && (position.CurrentNodeIndex + 1 == map.GetCurrentChapterData()?.Nodes?.Count || map.GetVictoryTalk() != null);

    private PlayerLevelUpPopupHandler.Payload? LevelUp => _level == _oldLevel ? null
        : field ??= PlayerLevelUpPopupHandler.GetLevelUpPayload(_level, _oldLevel, oldResources.GetValueOrDefault(ResourceType.PuzzleEnergy));

    /// <param name="wereListed">The panel of a victory has shown the rewards. There is none for dragons that were sent out alone.</param>
    public IEnumerator Play(RewardPayload newRewards, List<string> newDragonIds, bool wereListed)
    {
        yield return PlayRewardSequence(new(newRewards, newDragonIds, oldTrust) { AutoExit = false, CanRate = false, WasListed = wereListed });
        yield return LevelUpLogic();
        LeaveRewardSequence();
    }

    private bool HasUnlocked(Feature feature) => PlayerModel.GetUnlockLevelForFeature(feature) is var level && _oldLevel < level && level <= _level;

    private static IEnumerator PlayRewardSequence(RewardSequencePayload rewards)
    {
        var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        var done = sequence.SequenceDone.GetYieldInstruction();
        sequence.Play.Invoke(rewards, RewardSequenceStep.PlayAllSteps);
        yield return done;
    }

    private IEnumerator LevelUpLogic()
    {
        var goOn = new BusEvent();
        if (LevelUp is { } levelUp)
        {
            levelUp.LeadsHome = NeedsToGoHome;
            var seen = goOn.GetYieldInstruction();
            PlayerLevelUpPopupHandler.ShowPopupDelayed(levelUp, fromBattle: true).Finally(goOn.Invoke);
            yield return seen;
        }

        var rated = goOn.GetYieldInstruction();
        ApplicationFacade.GetEventBus<ApplicationEventBus>().TryRateGame.Invoke(goOn.Invoke);
        yield return rated;

        foreach (var offer in DoesStoryGoOn ? [] : ShopUtil.ConsumeNewOffers())
        {
            // Who has gone elsewhere on his way for runes finds the others in the shop.
            if (!ApplicationFacade.GetModel<KelvarNavigationModel>().IsViewLoaded<RewardSequenceView>())
            {
                yield break;
            }

            NewOfferPopupHandler.ShowInSequence(offer);
            do
            {
                // The player may buy runes for it first. He sees them here, and comes back here for the rest.
                ApplicationFacade.GetModel<RewardSequenceModel>().AutoExitNextSequence = false;
                yield return ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.GetYieldInstruction();
            }
            while (ApplicationFacade.GetModel<ShopModel>().Spending is { IsDone: false });
        }
    }

    private static void LeaveRewardSequence()
    {
        ApplicationFacade.GetModel<RewardSequenceModel>().AutoExitNextSequence = true;
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (navigation.Model.IsViewLoaded<RewardSequenceView>())
        {
            navigation.RemoveView<RewardSequenceView>();
        }
    }
}
