using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>Draws what the enemies of a battle will drop. Nothing is given here.</summary>
internal sealed class BattleLoot(Player player)
{
    private const string EnemyLoot = "enemy loot";
    private const string BossLoot = "boss loot";

    private RewardsDatabase Rewards => player.Content.Rewards;

    private LootCheats? Cheats => player.State.LootCheats;

    /// <summary>One list for each enemy. At most one of them begins with something rare.</summary>
    /// <param name="promised">What the player is told that the battle brings, if anything.</param>
    public List<DragonLootList> Draw(BattleModel battle, bool mayBeRare, Entity? promised)
    {
        if (!battle.SetupInfo.Type.IsBattleRandomLootCompatible())
        {
            return [];
        }

        var drops = battle.GetAllWaveDatas().SelectMany(wave => wave.Dragons).Select(Draw).ToList();
        if (mayBeRare && player.Random.NextDouble() < (Cheats?.TakeRareChance() ?? GetRareChance(battle))
            && Pick(FindRareDrops(promised), entry => entry.Weight) is { RewardId: { } drawn } rare)
        {
            var reward = Cheats?.RareReward ?? drawn;
            var items = Enumerable.Range(0, rare.Quantity).SelectMany(_ => Roll(reward, player)).ToList();
            items.ForEach(item => item.IsRare = true);
            var drop = drops[player.Random.Next(drops.Count)];
            drop.Loots.InsertRange(0, items);
            drop.RareLootId = reward;
        }

        return drops;
    }

    /// <summary>Whoever is promised forty hearts wonders about fifty, so nothing is found that the battle brings anyway.</summary>
    private List<RareLootTableDataEntry>? FindRareDrops(Entity? promised)
    {
        var expected = Rewards.GetOutcomes(promised).Select(KindOf).ToHashSet();
        return Rewards.GetRareLootDropsTable()?.Entries?.FindAll(entry => Rewards.GetOutcomes(Rewards.GetEntityByName(entry.RewardId)) is var found
            && found.TrueForAll(IsKnown) && !expected.Overlaps(found.Select(KindOf)));
    }

    /// <summary>Scales and hearts only puzzle a newcomer. The adventures are where he needs them.</summary>
    private bool IsKnown(Entity reward) => player.IsOpen(Feature.Quests)
        || (RewardsDatabase.GetTrustReward(reward) == null && RewardsDatabase.GetResourceReward(reward)?.ResourceType.IsScale() != true);

    private static (ResourceType? Resource, string? Dragon) KindOf(Entity reward) => (
        RewardsDatabase.GetResourceReward(reward)?.ResourceType,
        RewardsDatabase.GetTrustReward(reward)?.DragonId ?? RewardsDatabase.GetSheepReward(reward)?.SheepGuid ?? RewardsDatabase.GetDragonReward(reward)?.DragonGuid);

    private DragonLootList Draw(BattleDragonData enemy)
    {
        var items = Roll(enemy.Type.IsBossCharacter() || enemy.Type == CharacterType.Alpha ? BossLoot : EnemyLoot, new EnemyTier(enemy.Tier));
        foreach (var resource in items.Select(item => item.ResourcePair).OfType<ResourceAmountPair>())
        {
            var noise = Cheats?.Noise ?? Pick(Rewards.GetLootNoiseTable()?.Entries, entry => entry.Weight)?.Multiplier ?? 0;
            resource.Amount = Math.Max(1, (long)Math.Round(resource.Amount * (1 + noise)));
        }

        return new DragonLootList { Loots = items };
    }

    /// <summary>The chance of the last entry that the enemies' lead in power reaches.</summary>
    private double GetRareChance(BattleModel battle)
    {
        var lead = battle.Data.RawData!.PowerRating - battle.PlayerTeam.OfType<PlayerDragonData>()
            .Sum(dragon => battle.Content.GetDragon(dragon.Id).GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));
        var entries = Rewards.GetTable<ConditionalDropChanceTableData>().FirstOrDefault()?.Entries?.OrderBy(entry => entry.PowerDiff).ToList() ?? [];
        return (entries.FindLast(entry => entry.PowerDiff <= lead) ?? entries.FirstOrDefault())?.DropChance ?? 0;
    }

    /// <summary>Gives the reward to somebody who has nothing, and looks at what he has then.</summary>
    private List<LootItem> Roll(string reward, IRewardContext context)
    {
        var nobody = new Player(new Account { Id = 0, Credentials = [], Player = new SavedPlayer() }, player.World);
        nobody.Rewards.Give(reward, context);
        return
        [
            .. nobody.Game.Dragons.Select(dragon => new LootItem { DragonGuid = player.Content.Dragons.GetDragonById(dragon.Id)!.Guid }),
            .. nobody.Game.TrustPoints.Where(trust => trust.Points > 0).Select(trust => new LootItem { TrustPoints = trust }),
            .. nobody.Game.Resources.Select(resource => new LootItem { ResourcePair = new() { Type = resource.Type, Amount = resource.Amount } }),
        ];
    }

    private T? Pick<T>(List<T>? entries, Func<T, int> weight) where T : class
    {
        var roll = player.Random.Next(entries?.Sum(weight) ?? 0);
        return entries?.Find(entry => (roll -= weight(entry)) < 0);
    }

    /// <summary>Loot grows with the enemy, not with the player.</summary>
    private sealed record EnemyTier(int PlayerLevel) : IRewardContext;
}
