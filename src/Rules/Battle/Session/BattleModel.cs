using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using Zodireru.Mvc;
using TrackedData = Kelvar.Data.BattleTrackedData;
using TurnInfo = Kelvar.Data.BattleTurnInfo;

namespace Kelvar.Battle;

/// <summary>Holds what is known of a battle between the screens that prepare, play and close it.</summary>
/// <param name="openContent">Asked anew for each battle: the game has its model before it has its content, and that may be replaced.</param>
public sealed class BattleModel(Func<BattleContent> openContent) : IModel
{
    private readonly Queue<DragonLootList> _randomLootContent = [];
    private readonly List<DragonLootList> _droppedRandomLootContent = [];
    private BattleContent? _content;
    private BattleDataWrapper? _data;

    public BattleModel(BattleContent content)
        : this(() => content)
    {
    }

    public BattleContent Content => _content ??= openContent();

    public BattleSetupInfo SetupInfo { get; private set; } = new();

    /// <summary>The content of the battle and its waves.</summary>
    public BattleDataWrapper Data => _data ??= new BattleDataWrapper(Content);

    /// <summary>The dragons that fight, in slot order. A slot may be empty.</summary>
    public List<PlayerDragonData?> PlayerTeam { get; set; } = [];

    public Match3InstanceData? Match3InstanceData { get; set; }

    public BattleInstanceData? BattleInstanceData { get; set; }

    /// <summary>The outcome of filling the first board.</summary>
    public MatchData? GridSpawnData { get; set; }

    /// <summary>The server checks every move.</summary>
    public bool IsServerAuthoritative { get; set; }

    /// <summary>The server's description of the battle as it came, to be sent back after a reconnection.</summary>
    public string? ServerSetupInfo { get; set; }

    /// <summary>What the last battle has given.</summary>
    public RewardPayload? RewardsGained { get; set; }

    /// <summary>The trust of each dragon before that: rewards tell only where it stands now.</summary>
    public IReadOnlyDictionary<string, int> TrustBefore { get; set; } = new Dictionary<string, int>();

    /// <summary>Of the last battle in a raid.</summary>
    public GuildAlphaEndData? GuildAlphaBattleEndData { get; set; }

    /// <summary>The kinds among them that the player never had.</summary>
    public List<string> NewDragonIds { get; } = [];

    /// <summary>What waits on the result screens, and then shows the rewards.</summary>
    public Routine? PostWinSequence { get; set; }

    /// <summary>The server has been asked for the battle or for a continue, and may have taken its price already.</summary>
    public LeasedSwitch Ordered { get; } = new();

    /// <summary>How many enemies of each kind have fallen.</summary>
    public OrderedDictionary<DragonSpecies, int> DragonsDefeated { get; } = [];

    public int BossesDefeated { get; set; }

    public OrderedDictionary<TileColor, int> DragonColorAbilitiesUsed { get; } = [];

    public int SpecialTilesUsed { get; set; }

    /// <summary>What the simulator shall play, and how often.</summary>
    public List<BattleData> SimulatorBattles { get; set; } = [];

    /// <summary>With any, they are fought as in the arena and no other battle is.</summary>
    public List<BattlePvpEnemy> SimulatorPvpEnemies { get; set; } = [];

    public int SimulationCount { get; set; }

    /// <summary>How many percent of its simulations the team has won, by battle. It grows while the simulator runs.</summary>
    public OrderedDictionary<string, double> SimulationResult { get; } = [];

    public string? CurrentBattleId => Data.RawTestData is null ? Data.RawData?.Id : "testBattle";

    /// <summary>What every opponent in the arena drops.</summary>
    public DragonLootList PvpMedalLoot => field ??= new DragonLootList
    {
        Loots =
        [
            new LootItem
            {
                ResourcePair = new ResourceAmountPair { Type = ResourceType.Medal, Amount = Content.ArenaConfig.MedalsOpponentDragonDeafeated },
            },
        ],
    };

    /// <summary>The report of the last battle.</summary>
    public BattleEndData BattleEndData { get; private set; } = new();

    /// <summary>The statistics that the rules of the current battle keep.</summary>
    public BattleTrackedData? TrackedDataStats { get; internal set; }

    public void SetupBattle(BattleSetupInfo setupInfo)
    {
        SetupInfo = setupInfo;
        (_content, _data) = (null, null);
    }

    /// <summary>Takes the content of the battle; its waves are drawn when it begins.</summary>
    public void SetRawBattleData(BattleData data) => Data.SetRawData(data);

    /// <summary>Draws the waves of the battle that is about to begin.</summary>
    public void SetBattleData(BattleData data) => Data.SetData(data, BattleInstanceData!.BattleRandom);

    public void SetPvpBattleData(BattleData data) => Data.SetPvpData(data);

    public void SetTestBattleData(TestBattleData data) => Data.SetTestData(data);

    public BattleWaveData GetWaveData(int waveIndex) => Data.Waves[waveIndex];

    public IReadOnlyList<BattleWaveData> GetAllWaveDatas() => Data.Waves;

    public void Clear()
    {
        SetupBattle(new BattleSetupInfo());
        SetRandomLoot(null);
        PlayerTeam = [];
        Match3InstanceData = null;
        BattleInstanceData = null;
        GridSpawnData = null;
        RewardsGained = null;
        GuildAlphaBattleEndData = null;
        NewDragonIds.Clear();
    }

    /// <summary>The battle's screen has been left.</summary>
    public void ClearCurrent()
    {
        BattleInstanceData?.Invalidate();
        SetupInfo.RewardsToGive = [];
    }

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

    /// <summary>Writes the report and sets the counters back, so that each battle reports its own.</summary>
    /// <param name="category">The region or quest that the battle belongs to; empty for battles of other kinds.</param>
    /// <param name="battleId">Its place there.</param>
    public void WriteBattleEndData(bool isPlayerVictory, int alphaDamageDealt, string category, string battleId)
    {
        BattleEndData = new BattleEndData { IsPlayerVictory = isPlayerVictory };
        if (!SetupInfo.Type.IsTestBattleType())
        {
            BattleEndData.AlphaDealtDamage = alphaDamageDealt;
            BattleEndData.BattleType = SetupInfo.Type;
            BattleEndData.Category = category;
            BattleEndData.BattleId = battleId;
            BattleEndData.RewardGuids = GetRewardsToGiveGuids();
            BattleEndData.DefeatedDragons = CountByNumber(DragonsDefeated);
            BattleEndData.DefeatedBosses = BossesDefeated;
            BattleEndData.AbilitiesUsed = CountByNumber(DragonColorAbilitiesUsed);
            BattleEndData.SpecialTilesUsed = SpecialTilesUsed;
            BattleEndData.TeamColors = [.. PlayerTeam.OfType<PlayerDragonData>().Select(NameColor)];
            if (!IsServerAuthoritative)
            {
                BattleEndData.BattleTrackedData = GetBattleTrackedData();
            }
        }

        ResetCounters();
    }

    public List<string> GetRewardsToGiveGuids() => [.. SetupInfo.RewardsToGive.Select(static reward => reward.Guid).OfType<string>()];

    /// <summary>The statistics of the battle as the server reads them.</summary>
    public TrackedData GetBattleTrackedData()
    {
        var labels = new DragonLabels();
        var turns = new OrderedDictionary<int, TurnInfo>();
        foreach (var (number, turn) in TrackedDataStats?.BattleTurnInfos ?? [])
        {
            turns.Add(number, Describe(turn, labels));
        }

        return new TrackedData
        {
            BattleTurnInfo = turns,
            PlayerTeamPower = SetupInfo.PlayerTeamPower,
            EnemyTeamPower = SetupInfo.EnemyTeamPower,
            PlayerDragonInfo = TrackedDataStats?.PlayerDragons ?? [],
        };
    }

    internal void ResetCounters()
    {
        DragonsDefeated.Clear();
        DragonColorAbilitiesUsed.Clear();
        BossesDefeated = SpecialTilesUsed = 0;
    }

    // Labels are given in this order.
    private static TurnInfo Describe(BattleTrackedData.BattleTurnInfo turn, DragonLabels labels) => new()
    {
        PlayerMove = Describe(turn.PlayerMove),
        IsNewWave = turn.IsNewWave,
        ArenaEnemyDefeated = turn.ArenaEnemyDefeated,
        AlphaStunned = turn.AlphaStunned,
        AlphaUsedSpecial = turn.AlphaUsedSpecial,
        TurnsRemainingBeforeAttack = GetDragonValueDict(turn.TurnsRemainingBeforeAttack, labels),
        BasicDamageDealtPerPlayerDragon = GetDragonValueDict(turn.BasicDamageDealtPerPlayerDragon, labels),
        BasicDamageDealtPerEnemyDragon = GetDragonValueDict(turn.BasicDamageDealtPerEnemyDragon, labels),
        AbilityDamageDealtPerPlayerDragon = GetDragonValueDict(turn.AbilityDamageDealtPerPlayerDragon, labels),
        AbilityDamageDealtPerEnemyDragon = GetDragonValueDict(turn.AbilityDamageDealtPerEnemyDragon, labels),
        PointsHealedPerPlayerDragon = GetDragonValueDict(turn.PointsHealedPerPlayerDragon, labels),
        PointsHealedPerEnemyDragon = GetDragonValueDict(turn.PointsHealedPerEnemyDragon, labels),
        AbilityUsedEnemyDragon = turn.AbilityUsedEnemyDragon.ConvertAll(dragon => labels[dragon]),
    };

    private static PlayerMove Describe(TileSwap? move) => move is { } swap
        ? new PlayerMove { XFrom = swap.FromCoord.x, YFrom = swap.FromCoord.y, XTo = swap.ToCoord.x, YTo = swap.ToCoord.y }
        : new PlayerMove();

    private static OrderedDictionary<string, int> GetDragonValueDict(BattleTrackedData.DragonValues input, DragonLabels labels)
    {
        var values = new OrderedDictionary<string, int>();
        foreach (var (dragon, value) in input.Values)
        {
            values.Add(labels[dragon], value);
        }

        return values;
    }

    private static OrderedDictionary<string, int> CountByNumber<T>(OrderedDictionary<T, int> counts)
        where T : struct, Enum
    {
        var numbers = new OrderedDictionary<string, int>();
        foreach (var (kind, count) in counts)
        {
            numbers.Add(Convert.ToInt32(kind, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture), count);
        }

        return numbers;
    }

    private string NameColor(PlayerDragonData dragon) =>
        BattleUtil.ClassToElementReference[Content.GetDragon(dragon.Id).ClassType].ToString().ToUpperInvariant();

    /// <summary>The lighting of the scene.</summary>
    public enum DifficultyGraphicSetting
    {
        Day = 0,
        Dusk = 1,
        Night = 2,
    }

    /// <summary>What it costs to start a battle, and to continue it.</summary>
    public sealed record BattleEnergyCost(ResourceType EnergyType, int Cost);

    /// <summary>What a battle in a raid has done to the alpha, and has earned.</summary>
    public sealed record GuildAlphaEndData(DragonData DragonData, int DamageDealt, int AlphaCurrentHealth, int KeysReceived);

    /// <summary>The place of a battle in a series.</summary>
    public readonly record struct BattleProgress(int CurrentProgress, int MaxProgress);

    /// <summary>The set-up of the battle.</summary>
    public sealed class BattleSetupInfo
    {
        public BattleType Type { get; set; }

        /// <summary>The region or quest that the battle belongs to; empty for battles of other kinds.</summary>
        public string Category { get; init; } = "";

        /// <summary>Its place there. With the category it is what the server knows the battle by, wherever the player stands by now.</summary>
        public string BattleId { get; init; } = "";

        public DifficultyGraphicSetting GraphicSetting { get; set; }

        public BattleEnergyCost EnergyCost { get; set; } = new(ResourceType.PuzzleEnergy, 3);

        /// <summary>The rewards that the battle can give.</summary>
        public List<Entity> RewardsToGive { get; set; } = [];

        /// <summary>The full health of an alpha whose battles share it; 0 takes the health of its kind.</summary>
        public int AlphaHp { get; set; }

        /// <summary>Damage that the alpha has taken in earlier battles.</summary>
        public int AlphaDamageDealt { get; set; }

        /// <summary>How many attacks the player has been told that it takes at least; 0 for nothing told.</summary>
        public int ForetoldAttacks { get; set; }

        /// <summary>What the player was told of before the battle. None when he didn't wait for it.</summary>
        public Odds? Foretold { get; set; }

        /// <summary>How much of it came from the player himself.</summary>
        public long OwnAlphaDamage { get; set; }

        public string? WorldAlphaEventId { get; set; }

        public string BattleTitle { get; set; } = "";

        public BattleProgress BattleProgress { get; set; } = new(0, 1);

        public string EnvironmentId { get; set; } = Kelvar.Data.EnvironmentId.Forest.ToString().ToLowerInvariant();

        /// <summary>The colours of the board; null for all.</summary>
        public List<int>? ValidTiles { get; set; }

        public int PlayerTeamPower { get; set; }

        public int EnemyTeamPower { get; set; }

        public string? ChallengeDataId { get; set; }

        public string? ChallengeRewardId { get; set; }

        public string? QuestId { get; set; }
    }
}
