using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>A player while a command of his is carried out: what is kept of him, and the rules that change it.</summary>
public sealed class Player : IRewardContext
{
    private const long ClockDifference = 5000;

    private readonly List<SfcServerEvent> _news = [];

    /// <param name="account">One whose game has begun.</param>
    public Player(Account account, ServiceWorld world)
    {
        Account = account;
        World = world;
        Now = world.Now;
        Random = world.Random;
        Wallet = new Wallet(this);
        Energies = new Energies(this);
        Rewards = new RewardGiver(this);
        Map = new MapRoad(this);
        Battles = new Battles(this);
        Missions = new MissionBoard(this);
        Quests = new QuestBoard(this);
        Village = new Village(this);
        Book = new DragonBook(this);
        Videos = new Videos(this);
        Mail = new Mailbox(this);
        Shop = new ShopCounter(this);
        Draws = new Draws(this);
        Membership = new Membership(this);
        Nests = new Nests(this);
        Breeding = new BreedingHouse(this);
        Care = new DragonCare(this);
        Lessons = new Lessons(this);
        Arena = new ArenaSeat(this);
    }

    public Account Account { get; }

    public ServiceWorld World { get; }

    public SavedPlayer State => Account.Player!;

    public PlayerGameData Game => State.Game;

    public GameContent Content => World.Content.Game;

    /// <summary>Unix milliseconds.</summary>
    public long Now { get; init; }

    /// <summary>The same where the game's clock is ahead, as it is after a slow answer. What it shows as done or free by then is neither refused nor charged.</summary>
    public long LatestNow => Now + ClockDifference;

    public Random Random { get; init; }

    public Wallet Wallet { get; }

    public Energies Energies { get; }

    public RewardGiver Rewards { get; }

    public MapRoad Map { get; }

    public Battles Battles { get; }

    public MissionBoard Missions { get; }

    public QuestBoard Quests { get; }

    public Village Village { get; }

    public DragonBook Book { get; }

    public Videos Videos { get; }

    public Mailbox Mail { get; }

    public ShopCounter Shop { get; }

    public Draws Draws { get; }

    public Membership Membership { get; }

    public Nests Nests { get; }

    public BreedingHouse Breeding { get; }

    public DragonCare Care { get; }

    public Lessons Lessons { get; }

    public ArenaSeat Arena { get; }

    /// <summary>What the player is told once the command is answered.</summary>
    public IReadOnlyList<SfcServerEvent> News => _news;

    public int PlayerLevel => Content.Curves.GetPlayerLevel(Wallet[ResourceType.Xp]);

    public IEnumerable<(string Trigger, string Bonus)> BonusRewards =>
        from live in Running("BonusRewardEventV2")
        from pair in live.Data["bonusrewardobject"]!["rewards"]!.AsArray()
        select (LiveEvent.NameIn(pair["reward_id"]), LiveEvent.NameIn(pair["bonus_id"]));

    /// <summary>The live events of a kind that are on.</summary>
    /// <param name="kind">The name of the game's class for them.</param>
    public IEnumerable<LiveEvent> Running(string kind) => Content.Calendar.Running(Now, kind);

    /// <summary>Whether the feature is switched on and the player's level has unlocked it.</summary>
    public bool IsOpen(Feature feature) => Game.FeatureAvailability?.GetValueOrDefault(feature.ToString(), true) != false
        && Content.Options.GetFeatureUnlockLevel(feature) is >= 0 and var level && PlayerLevel >= level;

    public PlayerDragonData FindDragon(string uid) => Game.Dragons.Find(dragon => dragon.Uid == uid)
        ?? throw new CommandException($"The player has no dragon {uid}.", ErrorType.NurturingReleaseDragonUnknown);

    public DragonData KindOf(PlayerDragonData dragon) => Content.Dragons.GetDragonById(dragon.Id)
        ?? throw new CommandException($"The content has no dragon {dragon.Id}.", ErrorType.NurturingReleaseDragonUnknown);

    /// <summary>Babies and sheep stay at home, and so does a dragon that the content has lost.</summary>
    public bool CanFight(PlayerDragonData dragon) => dragon.Tier > 0 && Content.Dragons.GetDragonById(dragon.Id)?.Species.CanBeTrained() == true;

    /// <summary>Takes the runes for not waiting until a time. What has run out while the player was deciding is free.</summary>
    public void PayForHaste(long endTime, ErrorType shortage) =>
        Wallet.Spend(ResourceType.Rune, endTime > Now ? Content.Options.GetSpeedUpCost(endTime - Now) : 0, shortage);

    public void Tell(SfcServerEvent news) => _news.Add(news);

    /// <summary>Gives what new levels bring, and fills the energy of the map.</summary>
    /// <param name="before">The level before the command.</param>
    public void CelebrateLevels(int before)
    {
        var level = PlayerLevel;
        if (level <= before)
        {
            return;
        }

        var rewards = Enumerable.Range(before + 1, level - before)
            .Select(reached => Rewards.Give(Content.Options.PlayerConfig?.LevelUpRewardGuid, new LevelReached(reached)))
            .Aggregate(RewardPayload.Add);
        Energies.Fill(ResourceType.PuzzleEnergy);
        Village.OpenBuildings();
        Lessons.StartDue();
        Tell(new PlayerLeveledUp
        {
            BuildingState = Game.BuildingState,
            ShopState = Game.ShopState,
            UpdatedResources = Game.Resources,
            Rewards = rewards,
            TutorialStateList = State.Tutorials,
            TeamState = Game.TeamState,
        });
    }
}
