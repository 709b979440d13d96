namespace Kelvar.Data;

/// <summary>The map: regions with their chapters and nodes.</summary>
[EcsDatabase("Exploration", "BIN_EXPLORATION")]
public sealed class ExplorationDatabase : EcsDatabase<ExplorationDatabase>
{
    /// <summary>The first chapter of each region of the second round.</summary>
    public IReadOnlyList<string> VuzezovidChapters { get; private set; } = [];

    public IReadOnlyList<RegionData> SortedNormalRegionDatas { get; private set; } = [];

    public IReadOnlyList<RegionData> SortedVuzezovidRegionDatas { get; private set; } = [];

    public override void BuildCache()
    {
        SortedNormalRegionDatas = [.. GetAllRegionsForMode(ExplorationMode.Normal).OrderBy(region => region.Number)];
        SortedVuzezovidRegionDatas = [.. GetAllRegionsForMode(ExplorationMode.Vuzezovid).OrderBy(region => region.Number)];
        VuzezovidChapters =
        [
            .. GetAllRegionsForMode(ExplorationMode.Vuzezovid).Select(region => region.Chapters?.FirstOrDefault()?.Id).OfType<string>(),
        ];
    }

    public List<RegionData> GetAllRegions() => [.. FirstOfEach<RegionData>()];

    public List<RegionData> GetAllRegionsForMode(ExplorationMode mode) => [.. FirstOfEach<RegionData>().Where(region => region.Mode == mode)];

    public RegionData? GetRegion(ExplorationMode mode, int number) => FindByName<RegionData>($"{mode}_{number}");

    public RegionData? GetRegion(ExplorationState state) => GetRegion(state.CurrentExplorationMode, state.CurrentRegionNumber);

    /// <summary>After the last region of either mode comes the first of the second mode.</summary>
    public RegionData? GetRegionAfter(RegionData region) => GetRegion(region.Mode, region.Number + 1) ?? SortedVuzezovidRegionDatas.ElementAtOrDefault(0);

    /// <summary>The node's place in its chapter; -1 when it is not one of its own.</summary>
    public int GetNodeIndex(Node nodeData, Chapter chapterData) => chapterData.Nodes?.IndexOf(nodeData) ?? -1;

    public Chapter? GetChapterByModeRegionNumberAndId(ExplorationMode mode, int regionNumber, string? chapterId) => GetAllRegionsForMode(mode)
        .Where(region => region.Number == regionNumber)
        .SelectMany(region => region.Chapters ?? [])
        .FirstOrDefault(chapter => chapter.Id == chapterId);

    public Node? GetNodeByModeAndId(ExplorationMode mode, string? nodeId) => GetAllRegionsForMode(mode)
        .SelectMany(region => region.Chapters ?? [])
        .SelectMany(chapter => chapter.Nodes ?? [])
        .FirstOrDefault(node => node.Id == nodeId);

    public static void SetNodeId(Node node, int regionNumber, int chapterNumber, int nodeNumber) =>
        node.Id = MakeNodeId(regionNumber, chapterNumber, nodeNumber);

    public static string MakeNodeId(int regionNumber, int chapterNumber, int nodeNumber) => $"R{regionNumber}C{chapterNumber}N{nodeNumber}";

    /// <summary>The nodes of both modes have the same ids; what belongs to them is told apart by the end of its name.</summary>
    public static string GetSuffix(ExplorationMode mode) => mode == ExplorationMode.Vuzezovid ? "_Z" : "";

    /// <summary>The nests count the regions of the second mode on after those of the first.</summary>
    public int GetNestNumber(RegionData region) => region.Mode == ExplorationMode.Vuzezovid ? SortedNormalRegionDatas.Count + region.Number : region.Number;
}
