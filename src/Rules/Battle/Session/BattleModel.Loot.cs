using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>What fallen enemies drop. The server draws it before the battle, one list for each enemy.</content>
public sealed partial class BattleModel
{
    private readonly Queue<DragonLootList> _randomLootContent = [];
    private readonly List<DragonLootList> _droppedRandomLootContent = [];

    /// <summary>What every opponent in the arena drops.</summary>
    public DragonLootList PvpMedalLoot => field ??= new DragonLootList
    {
        Loots =
        [
            new LootItem
            {
                ResourcePair = new ResourceAmountPair { Type = ResourceType.Medal, Amount = content.ArenaConfig.MedalsOpponentDragonDeafeated },
            },
        ],
    };

    /// <summary>Takes the loot of the battle that is about to begin.</summary>
    public void SetRandomLoot(IEnumerable<DragonLootList>? loots)
    {
        _randomLootContent.Clear();
        _droppedRandomLootContent.Clear();
        foreach (var loot in loots ?? [])
        {
            _randomLootContent.Enqueue(loot);
        }
    }

    /// <summary>What the enemy that has just fallen leaves; null when there is nothing.</summary>
    public DragonLootList? GetLootDroppedForDefeatedDragon() => SetupInfo.Type == BattleType.PvP ? PvpMedalLoot : DropNextLoot();

    public DragonLootList? DropNextLoot()
    {
        if (_randomLootContent.TryDequeue(out var loot))
        {
            _droppedRandomLootContent.Add(loot);
        }

        return loot;
    }

    /// <summary>Whether something rare was dropped, or still can be.</summary>
    public bool BattleContainsRareDrop() =>
        _randomLootContent.Concat(_droppedRandomLootContent).Any(static loot => loot.Loots is [{ IsRare: true }, ..]);

    /// <summary>The rare thing that the player has got, otherwise the one that was missed.</summary>
    public RareDropAnalyticsData GetRareDropAnalyticsData()
    {
        var dropped = FindRareLootId(_droppedRandomLootContent);
        return new RareDropAnalyticsData
        {
            BattleCouldHaveRareDrop = SetupInfo.Type.IsBattleRandomLootCompatible(),
            BagDisplaysRareDrop = dropped is not null,
            RareDropId = dropped ?? FindRareLootId(_randomLootContent),
        };
    }

    private static string? FindRareLootId(IEnumerable<DragonLootList> loots) =>
        loots.Select(static loot => loot.RareLootId).FirstOrDefault(static id => !string.IsNullOrEmpty(id));
}
