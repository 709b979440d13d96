/*
 * Answers the requests about the map by letting player.Map do the work and then sending the state
 * it leaves behind. Moving on and fetching eggs change that state; the other two handlers only
 * read it.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class GetExplorationDataHandler : PlayerCommandHandler<GetExplorationDataRequestV2, GetExplorationDataResponseV2>
{
    protected override GetExplorationDataResponseV2 Handle(GetExplorationDataRequestV2 request, Player player) =>
        new() { ExplorationState = player.State.Exploration };
}

internal sealed class NextExplorationNodeHandler : PlayerCommandHandler<NextExplorationNodeRequest, NextExplorationNodeResponse>
{
    protected override NextExplorationNodeResponse Handle(NextExplorationNodeRequest request, Player player)
    {
        // GoOn ignores a request that names a node where the player no longer is, so a repeated
        // one moves nobody twice and gets the present state.
        player.Map.GoOn(request);
        return new NextExplorationNodeResponse { NewExplorationState = player.State.Exploration };
    }
}

/// <summary>The egg quest of the region, which needs no battle.</summary>
internal sealed class AutoCompleteQuestHandler : PlayerCommandHandler<AutoCompleteQuestRequest, AutoCompleteQuestResponse>
{
    protected override AutoCompleteQuestResponse Handle(AutoCompleteQuestRequest request, Player player)
    {
        // Must come before the answer is built: it spends the energy and gives the rewards that
        // the answer then reports. It throws for a count below 1 or a region without an egg quest.
        var rewards = player.Map.FetchEggs(request.RepetitionCount);
        return new AutoCompleteQuestResponse
        {
            Rewards = rewards,
            UpdatedEnergy = [player.Energies.Grow(ResourceType.PuzzleEnergy)],
            UpdatedResources = player.Game.Resources,
        };
    }
}

/// <summary>What lies on the map is given with the victory over it, so nothing is ever left to collect.</summary>
internal sealed class CollectExplorationRewardHandler : PlayerCommandHandler<CollectExplorationRewardRequest, CollectExplorationRewardResponse>
{
    protected override CollectExplorationRewardResponse Handle(CollectExplorationRewardRequest request, Player player) =>
        new() { UpdatedResources = player.Game.Resources };
}
