using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The player's way over the map: from node to node, each after a battle that was won.</summary>
public sealed class MapRoad(Player player)
{
    private ExplorationState Position => player.State.Exploration;

    private ExplorationModeState Place => Position.ExplorationModeStates[(int)Position.CurrentExplorationMode];

    private RegionData? Region => player.Content.Exploration.GetRegion(Position.CurrentExplorationMode, Place.CurrentRegionNumber);

    private Node? Node => Region?.Chapters?.ElementAtOrDefault(Place.CurrentChapterIndex)?.Nodes?.ElementAtOrDefault(Place.CurrentNodeIndex);

    /// <summary>Each region of the second mode has to be waited for.</summary>
    private bool IsClosed => Position.CurrentExplorationMode == ExplorationMode.Vuzezovid && player.Now < Position.VuzezovidStartTimestamp;

    /// <summary>The battle at the end of a region, whose enemy keeps its wounds.</summary>
    private DragonData? Alpha => player.Content.FindAlpha(player.Content.Battles.GetBattleByNodeIdAndMode(Node?.Id, Position.CurrentExplorationMode));

    /// <summary>The kind that the map promises next. Neither draws nor eggs bring it before.</summary>
    public string? NextDragon => player.Content.FindNextDragon(Position, player.Game.OwnedDragons)?.Kind.Id;

    public void Begin()
    {
        Position.ExplorationModeStates =
        [
            .. Enum.GetValues<ExplorationMode>().Select(mode => new ExplorationModeState { ExplorationMode = mode, CurrentRegionNumber = 1 }),
        ];
        Arrive(1, 0, 0);
    }

    /// <summary>Puts the player before a node, whose place in region and chapter counts from 0.</summary>
    public void MoveTo(ExplorationMode mode, int region, int chapter, int node)
    {
        if (mode == ExplorationMode.Vuzezovid && Position.CurrentExplorationMode == ExplorationMode.Normal)
        {
            Place.CurrentRegionNumber = player.Content.Exploration.SortedNormalRegionDatas.Count;
            Place.CurrentNodeState = NodeState.Complete;
        }

        (Position.CurrentExplorationMode, Position.VuzezovidStartTimestamp) = (mode, 0);
        Arrive(region, chapter, node);
    }

    /// <summary>What the battle of the node where the player is costs.</summary>
    public int GetBattleCost(string battleId)
    {
        RequireOpen();
        return Node is { } node && node.Id == battleId
            ? node.EnergyCost
            : throw new CommandException($"The player is at the node {Node?.Id} and can't fight at {battleId}.", CommandException.ServerError);
    }

    /// <summary>Sends the dragons out for the eggs of the region's nest, so many times.</summary>
    public RewardPayload FetchEggs(int repetitions)
    {
        RequireOpen();
        var quest = Region is { } region ? player.Content.FindEggQuest(region) : null;
        if (quest == null || repetitions < 1)
        {
            throw new CommandException($"There is no egg quest here that can be done {repetitions} times.", CommandException.ServerError);
        }

        var cost = (int)Math.Min((long)quest.EnergyCost * repetitions, int.MaxValue);
        player.Energies.Spend(ResourceType.PuzzleEnergy, cost, ErrorType.BattleNotEnoughResources);
        var rewards = Enumerable.Range(0, repetitions).Select(_ => player.Rewards.Give(quest.RewardId)).Aggregate(RewardPayload.Add);
        BattleMissions.CountEarnings(player.Missions, BattleType.TieredQuest, rewards);
        return rewards;
    }

    /// <summary>Gives the reward of the node when this was its first victory.</summary>
    /// <param name="alphaDamage">What the alpha has suffered in all battles together.</param>
    public RewardPayload EndBattle(string battleId, bool isVictory, int alphaDamage)
    {
        if (Node is not { } node || node.Id != battleId || Place.CurrentNodeState >= NodeState.BattleWon)
        {
            return new RewardPayload();
        }

        Place.AlphaDamageDealt = Alpha == null ? 0 : Math.Max(Place.AlphaDamageDealt, alphaDamage);

        Place.CurrentNodeState = isVictory ? NodeState.BattleWon : NodeState.PreBattleDialogueSeen;
        if (!isVictory)
        {
            return new RewardPayload();
        }

        player.Rewards.Source = RewardSource.Node;
        var (rewards, mode) = (player.Content.Rewards, Position.CurrentExplorationMode);
        var (region, chapter) = (Place.CurrentRegionNumber, Place.CurrentChapterIndex + 1);
        Entity?[] shared = node.NodeRewardOverride ? [] : [rewards.GetRegionRewardEntity(region, mode), rewards.GetChapterRewardEntity(region, chapter, mode)];
        return shared.Append(rewards.GetNodeRewardEntity(region, chapter, Place.CurrentNodeIndex + 1, mode))
            .Select(reward => player.Rewards.Give(reward))
            .Aggregate(RewardPayload.Add);
    }

    /// <summary>Goes on from a node whose battle is won. Who asks twice gets the same answer.</summary>
    public void GoOn(NextExplorationNodeRequest from)
    {
        var isHere = (from.Mode, from.RegionNumber, from.ChapterIndex, from.NodeIndex)
            == (Position.CurrentExplorationMode, Place.CurrentRegionNumber, Place.CurrentChapterIndex, Place.CurrentNodeIndex);
        if (!isHere)
        {
            return;
        }

        if (Place.CurrentNodeState < NodeState.BattleWon)
        {
            throw new CommandException($"The battle at the node {Node?.Id} isn't won yet.", CommandException.ServerError);
        }

        GoOn();
    }

    private void GoOn()
    {
        var chapters = Region?.Chapters ?? [];
        if (Place.CurrentNodeIndex + 1 < chapters[Place.CurrentChapterIndex].Nodes?.Count)
        {
            Arrive(Place.CurrentRegionNumber, Place.CurrentChapterIndex, Place.CurrentNodeIndex + 1);
        }
        else if (Place.CurrentChapterIndex + 1 < chapters.Count)
        {
            Arrive(Place.CurrentRegionNumber, Place.CurrentChapterIndex + 1, 0);
        }
        else
        {
            var next = player.Content.Exploration.GetRegionAfter(Region!) ?? Region!;
            MoveTo(next.Mode, next.Number, 0, 0);
            if (next.Mode == ExplorationMode.Vuzezovid)
            {
                var wait = TimeSpan.FromHours(player.Content.Options.ExplorationConfig?.HoursBeforeNextVuzezovid ?? 0);
                Position.VuzezovidStartTimestamp = player.Now + (long)wait.TotalMilliseconds;
            }
        }
    }

    private void RequireOpen()
    {
        if (IsClosed)
        {
            throw new CommandException("The next region of the map isn't open yet.", CommandException.ServerError);
        }
    }

    private void Arrive(int region, int chapter, int node)
    {
        Place.CurrentRegionNumber = region;
        Place.CurrentChapterIndex = chapter;
        Place.CurrentNodeIndex = node;
        Place.CurrentNodeState = NodeState.Started;
        Place.AlphaDamageDealt = 0;
        Place.AlphaStoredHp = Alpha?.GetHp(1, 1) ?? 0;
    }
}
