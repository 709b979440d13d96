/*
 * Indexes the chest table by id in BuildCache, which throws if two chests share an id. Look-ups by
 * id find nothing until it has run.
 */
namespace Kelvar.Data;

/// <summary>The chests that are bought outright.</summary>
[EcsDatabase("DirectChests", "BIN_DIRCHESTS")]
public sealed class DirectChestsDatabase : EcsDatabase<DirectChestsDatabase>
{
    private Dictionary<string, DirectChestData> _byId = [];

    public IReadOnlyList<DirectChestData> AllChests => GetTable<DirectChestData>();

    public override void BuildCache() => _byId = AllChests.ToDictionary(chest => chest.Id ?? "");

    public DirectChestData? GetDirectChestDataById(string? chestId) => _byId.GetValueOrDefault(chestId ?? "");
}
