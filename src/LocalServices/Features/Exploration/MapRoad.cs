using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The player's way over the map: from node to node, each after a battle that was won.</summary>
public sealed class MapRoad(Player player)
{
    private static readonly TimeSpan VeryLong = TimeSpan.FromDays(3650);

    private ExplorationState Position => player.State.Exploration;

    private ExplorationModeState Place => Position.ExplorationModeStates[(int)Position.CurrentExplorationMode];

    private RegionData? Region => player.Content.Exploration.GetRegion(Position.CurrentExplorationMode, Place.CurrentRegionNumber);

    private Node? Node => Region?.Chapters?.ElementAtOrDefault(Place.CurrentChapterIndex)?.Nodes?.ElementAtOrDefault(Place.CurrentNodeIndex);

    /// <summary>The battle at the end of a region, whose enemy keeps its wounds.</summary>
    private DragonData? Alpha
    {
        get
        {
            var battle = player.Content.Battles.GetBattleByNodeIdAndMode(Node?.Id, Position.CurrentExplorationMode);
            var kind = player.Content.Dragons.GetDragonById(battle?.Bosses?.FirstOrDefault()?.EnemyGuid);
            return kind is { } dragon && dragon.Species.IsAlphaSpecies() ? dragon : null;
        }
    }

    public void Begin()
    {
        Position.ExplorationModeStates =
        [
            .. Enum.GetValues<ExplorationMode>().Select(mode => new ExplorationModeState { ExplorationMode = mode, CurrentRegionNumber = 1 }),
        ];
        Position.VuzezovidStartTimestamp = player.Now + (long)VeryLong.TotalMilliseconds;
        Arrive(1, 0, 0);
    }

    /// <summary>What the battle of the node where the player is costs.</summary>
    public int GetBattleCost(string battleId) => Node is { } node && node.Id == battleId
        ? node.EnergyCost
        : throw new CommandException($"The player is at the node {Node?.Id} and can't fight at {battleId}.", CommandException.ServerError);

    /// <summary>Gives the reward of the node when this was its first victory.</summary>
    /// <param name="alphaDamage">What the alpha has suffered in all battles together.</param>
    public RewardPayload EndBattle(string battleId, bool isVictory, int alphaDamage)
    {
        if (Node is not { } node || node.Id != battleId || Place.CurrentNodeState >= NodeState.BattleWon)
        {
            return new RewardPayload();
        }

        Place.AlphaDamageDealt = Alpha == null ? 0 : Math.Max(Place.AlphaDamageDealt, alphaDamage);
        if (!isVictory)
        {
            return new RewardPayload();
        }

        Place.CurrentNodeState = NodeState.BattleWon;
        var mode = Position.CurrentExplorationMode;
        player.Rewards.Source = RewardSource.Node;
        return player.Rewards.Give(player.Content.Rewards.GetNodeRewardEntity(
            Place.CurrentRegionNumber, Place.CurrentChapterIndex + 1, Place.CurrentNodeIndex + 1, mode));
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
        else if (player.Content.Exploration.GetRegion(Position.CurrentExplorationMode, Place.CurrentRegionNumber + 1) is { } next)
        {
            Arrive(next.Number, 0, 0);
        }
        else
        {
            Place.CurrentNodeState = NodeState.Complete;
        }
    }

    private void Arrive(int region, int chapter, int node)
    {
        (Place.CurrentRegionNumber, Place.CurrentChapterIndex, Place.CurrentNodeIndex) = (region, chapter, node);
        Place.CurrentNodeState = NodeState.Started;
        Place.AlphaDamageDealt = 0;
        Place.AlphaStoredHp = Alpha?.GetHp(1, 1) ?? 0;
    }
}
