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

    private PlayerLevelUpPopupHandler.Payload? LevelUp => _level == _oldLevel ? null : field ??= PlayerLevelUpPopupHandler.GetLevelUpPayload(_level, _oldLevel);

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
            var seen = goOn.GetYieldInstruction();
            PlayerLevelUpPopupHandler.ShowPopupDelayed(levelUp, fromBattle: true).Finally(goOn.Invoke);
            yield return seen;
        }

        var rated = goOn.GetYieldInstruction();
        ApplicationFacade.GetEventBus<ApplicationEventBus>().TryRateGame.Invoke(goOn.Invoke);
        yield return rated;
    }

    private static void LeaveRewardSequence()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (navigation.Model.IsViewLoaded<RewardSequenceView>())
        {
            navigation.RemoveView<RewardSequenceView>();
        }
    }
}
