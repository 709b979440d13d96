using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Regions of the map, each with its chapters and nodes. A node holds its battle, the "reward" for winning it and what the map
/// "shows" of that. The "reward" of a region or a chapter comes on top at each of its nodes that has no "nodeRewardOverride". What a
/// chapter says about battles holds for all its nodes; its "id" is the name of its scene. The texts with the names of "Normal_2" and its
/// first chapter are "region_normal_2" and "chapter_normal_2_1".
/// </summary>
public sealed class RegionSection : Section
{
    private static readonly string[] OfChapter = ["id", "nameLocKey", "scenePath", "nodes", "reward"];
    private static readonly string[] OfNode = ["energyCost", "nodeRewardOverride", "reward", "shows"];

    public override string Name => "regions";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var region = RecordBinder.Bind<RegionData>(value.Without("chapters", "reward"));
        region.Name ??= $"region_{name.ToLowerInvariant()}";
        region.Chapters = [];
        AddReward(place, value.Field("reward"), RewardsDatabase.NameOfRegion(region.Number, region.Mode), draft);
        foreach (var chapter in value.Field("chapters")?.Elements ?? [])
        {
            region.Chapters.Add(ReadChapter(chapter, region, region.Chapters.Count + 1, draft));
            region.Chapters[^1].NameLocKey ??= $"chapter_{name.ToLowerInvariant()}_{region.Chapters.Count}";
        }

        draft.Add<ExplorationDatabase>(place, name, region);
    }

    private static Chapter ReadChapter(DataNode value, RegionData of, int number, ContentDraft draft)
    {
        var (region, mode) = (of.Number, of.Mode);
        var battles = value.Without(OfChapter);
        var chapter = new Chapter
        {
            Id = value.Field("id")?.Text ?? $"region{region}_{number:00}",
            NameLocKey = value.Field("nameLocKey")?.Text,
            Nodes = [],
        };
        AddReward(value, value.Field("reward"), RewardsDatabase.NameOfChapter(region, number, mode), draft);
        foreach (var node in value.Field("nodes")?.Elements ?? [])
        {
            var id = ExplorationDatabase.MakeNodeId(region, number, chapter.Nodes.Count + 1);
            var whole = node.Over(battles);
            chapter.Nodes.Add(ReadNode(whole, id));
            BattleSection.Add(node, id + ExplorationDatabase.GetSuffix(mode), whole.Without(OfNode), draft);
            AddReward(node, whole.Field("reward"), RewardsDatabase.NameOfNode(id, mode), draft);
            AddReward(node, whole.Field("shows"), RewardsDatabase.NameOfVisible(id, mode), draft);
        }

        return chapter;
    }

    private static Node ReadNode(DataNode value, string id)
    {
        var node = new Node { Id = id, EnergyCost = 5 };
        if (value.Field("energyCost") is { } cost)
        {
            node.EnergyCost = (int)RecordBinder.Value(cost, typeof(int))!;
        }

        if (value.Field("nodeRewardOverride") is { } isOverride)
        {
            node.NodeRewardOverride = (bool)RecordBinder.Value(isOverride, typeof(bool))!;
        }

        return node;
    }

    private static void AddReward(DataNode place, DataNode? reward, string name, ContentDraft draft)
    {
        if (reward is not null)
        {
            RewardSection.Add(place, name, reward, draft);
        }
    }
}
