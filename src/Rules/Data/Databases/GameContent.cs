using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>
/// The whole static content of the game: its databases and its configuration. Several contents can live side by side, so
/// rules and servers take one as an argument.
/// </summary>
public sealed class GameContent
{
    private readonly Dictionary<Type, EcsDatabase> _databases = [];
    private readonly List<(Type Database, Action Then)> _waiting = [];

    public OrvaneConfig Options { get; set; } = new();

    /// <summary>Empty in the game, which asks the server what is on.</summary>
    public LiveCalendar Calendar { get; set; } = new();

    /// <summary>What a reward depends on besides the content.</summary>
    public IRewardContext RewardContext { get; set; } = new FirstLevelRewards();

    public AbilitiesDatabase Abilities => Get<AbilitiesDatabase>();
    public ArenaDatabase Arena => Get<ArenaDatabase>();
    public BattleDatabase Battles => Get<BattleDatabase>();
    public BattleRoleDatabase BattleRoles => Get<BattleRoleDatabase>();
    public BookDatabase Book => Get<BookDatabase>();
    public BossesAdjustmentsDatabase BossAdjustments => Get<BossesAdjustmentsDatabase>();
    public BreedingDatabase Breeding => Get<BreedingDatabase>();
    public BuildingDatabase Buildings => Get<BuildingDatabase>();
    public CurvesDatabase Curves => Get<CurvesDatabase>();
    public DialoguesDatabase Dialogues => Get<DialoguesDatabase>();
    public DirectChestsDatabase DirectChests => Get<DirectChestsDatabase>();
    public DraftsDatabase Drafts => Get<DraftsDatabase>();
    public DragonDatabase Dragons => Get<DragonDatabase>();
    public DynamicOffersDatabase DynamicOffers => Get<DynamicOffersDatabase>();
    public ExplorationDatabase Exploration => Get<ExplorationDatabase>();
    public GeneratedBattleDatabase GeneratedBattles => Get<GeneratedBattleDatabase>();
    public MissionsDatabase Missions => Get<MissionsDatabase>();
    public RewardsDatabase Rewards => Get<RewardsDatabase>();
    public ShopDatabase Shop => Get<ShopDatabase>();
    public SlotsDatabase Slots => Get<SlotsDatabase>();
    public TablesDatabase Tables => Get<TablesDatabase>();
    public TieredQuestsDatabase TieredQuests => Get<TieredQuestsDatabase>();
    public TutorialsDatabase Tutorials => Get<TutorialsDatabase>();

    /// <summary>The databases that are loaded.</summary>
    public IEnumerable<EcsDatabase> Databases => _databases.Values;

    /// <summary>Reads the built content of a folder, by default of the one beside the program.</summary>
    public static GameContent Load(string? folder = null) => ServedContent.Open(folder ?? Device.ContentPath).Read();

    public TDatabase Get<TDatabase>() where TDatabase : EcsDatabase<TDatabase> =>
        Find<TDatabase>() ?? throw new InvalidOperationException(
            $"The content database \"{EcsDatabase<TDatabase>.DatabaseKey}\" is not loaded yet.");

    public TDatabase? Find<TDatabase>() where TDatabase : EcsDatabase<TDatabase> =>
        (TDatabase?)_databases.GetValueOrDefault(typeof(TDatabase));

    /// <summary>The loaded database of a kind.</summary>
    public EcsDatabase? Find(DatabaseKind kind) => _databases.Values.FirstOrDefault(database => database.Key == kind.Key);

    /// <summary>Takes a database that was just read, builds its indexes, and tells those that waited for it.</summary>
    public void Add(EcsDatabase database)
    {
        database.Content = this;
        database.InitializeContents();
        _databases[database.GetType()] = database;
        database.BuildCache();

        var told = _waiting.FindAll(waiting => waiting.Database == database.GetType());
        _waiting.RemoveAll(told.Contains);
        told.ForEach(waiting => waiting.Then());
    }

    /// <summary>Unloads a database and forgets it.</summary>
    public void Remove(EcsDatabase database)
    {
        _databases.Remove(database.GetType());
        database.Unload();
    }

    /// <summary>Runs an action as soon as a database is there; at once when it is.</summary>
    internal void WhenLoaded<TDatabase>(Action then) where TDatabase : EcsDatabase<TDatabase>
    {
        if (Find<TDatabase>() is null)
        {
            _waiting.Add((typeof(TDatabase), then));
        }
        else
        {
            then();
        }
    }

    /// <summary>The alpha whom a battle is about; none in most battles.</summary>
    public DragonData? FindAlpha(BattleData? battle) =>
        Dragons.GetDragonById(battle?.Bosses?.FirstOrDefault()?.EnemyGuid) is { } boss && boss.Species.IsAlphaSpecies() ? boss : null;

    private IntCurveData? TrainingLevels => Curves.GetIntCurve(Options.GeneralConfig?.TrainingLevelGuid);

    /// <summary>The level a dragon must have reached to train to a tier; out of reach for a tier that does not exist.</summary>
    public int GetTrainLevel(int tier)
    {
        var position = Math.Max(tier - 1, 0);
        return TrainingLevels is { } levels && position < levels.Count ? levels[position] : int.MaxValue;
    }

    /// <summary>The tier that goes with a level, for dragons of which only the level is given.</summary>
    public int GetTierForLevel(int level)
    {
        var tier = 0;
        while (level > GetTrainLevel(tier + 1))
        {
            tier++;
        }

        return tier;
    }

    /// <summary>The same for one that is no baby, and as far as its kind can be trained.</summary>
    public int GetTierForLevel(DragonData kind, int level) => Math.Clamp(GetTierForLevel(level), 1, Math.Max(kind.MaxTier, 1));
}
