/*
 * Looks up the content that belongs to a position on the map: region, chapter, node, battle,
 * dialogue and rewards. The lookups form a chain: mode and region number select the region, the
 * chapter index its chapter, the node index its node. A missing link makes the nullable lookups
 * after it return null. Chapter and node indices count from 0.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>What the content says about the player's position.</content>
public sealed partial class ExplorationModelV2
{
    public RegionData? GetCurrentRegionData() => GetRegionData(ExplorationState);

    public RegionData? GetNextRegionData() => GetRegionData(NextExplorationState);

    public Chapter? GetCurrentChapterData() => GetChapterData(ExplorationState);

    public Chapter? GetNextChapterData() => GetChapterData(NextExplorationState);

    public Node? GetCurrentNode() => ExplorationState is { } state ? GetCurrentNode(state) : null;

    /// <summary>The state's node in the chapter where the player is.</summary>
    public Node? GetCurrentNode(ExplorationState state) => GetCurrentChapterData()?.Nodes?.ElementAtOrDefault(state.CurrentNodeIndex);

    public BattleData? GetCurrentNodeBattleData() => ExplorationState is { } state ? GetCurrentNodeBattleData(state) : null;

    /// <summary>
    /// The state gives only the node index and the mode. The chapter is the one where the model has
    /// the player, so pass a state that lies in that chapter.
    /// </summary>
    public BattleData? GetCurrentNodeBattleData(ExplorationState state) =>
        BattleDatabase.Get().GetBattleByNodeIdAndMode(GetCurrentNode(state)?.Id, state.CurrentExplorationMode);

    public int GetCurrentEnergyCost() => GetCurrentNode()?.EnergyCost ?? 0;

    /// <summary>The last node of the region's last chapter.</summary>
    public bool IsCurrentNodeAlpha() =>
        GetCurrentChapterData() is { } chapter
        && chapter.Id == GetCurrentRegionData()?.Chapters?.LastOrDefault()?.Id
        && ExplorationState!.CurrentNodeIndex + 1 == chapter.Nodes?.Count;

    /// <summary>
    /// Read from the chapter's id, not counted from its index.
    /// </summary>
    public int GetChapterNumber(ExplorationState state) => ExplorationUtil.ExtractChapterNumber(GetChapterData(state)?.Id ?? "");

    /// <summary>
    /// The database counts nodes from 1, so index 0 asks for node 1.
    /// </summary>
    public DialogueData? GetDialogueData(ExplorationState state, DialogueTiming timing) => DialoguesDatabase.Get().GetDialogue(
        state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentNodeIndex + 1, state.CurrentExplorationMode, timing);

    public Entity? GetNodeVisibleRewardData(ExplorationState state) => RewardsDatabase.Get().GetVisibleNodeReward(
        state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentNodeIndex + 1, state.CurrentExplorationMode);

    /// <summary>What a win gives: the node's own rewards, and those of its chapter and region unless the node replaces them.</summary>
    public List<Entity> GetCurrentNodeRewardData()
    {
        // Needs a known position; call it only once the server has told one.
        var (state, rewards) = (ExplorationState!, RewardsDatabase.Get());
        var (region, chapter, mode) = (state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentExplorationMode);
        var own = rewards.GetAllNodeRewards(region, chapter, state.CurrentNodeIndex + 1, mode);
        // A missing node counts as one without an override. The joined list runs from region to
        // chapter to node.
        return GetCurrentNode()?.NodeRewardOverride == true
            ? own
            : [.. rewards.GetAllRegionRewards(region, mode), .. rewards.GetAllChapterRewards(region, chapter, mode), .. own];
    }

    private static RegionData? GetRegionData(ExplorationState? state) =>
        state == null ? null : ExplorationDatabase.Get().GetRegion(state.CurrentExplorationMode, state.CurrentRegionNumber);

    /// <summary>
    /// With a null state the region is null too, and the chain stops before the index is read. An
    /// index outside the list gives null.
    /// </summary>
    private static Chapter? GetChapterData(ExplorationState? state) =>
        GetRegionData(state)?.Chapters?.ElementAtOrDefault(state!.CurrentChapterIndex);
}
