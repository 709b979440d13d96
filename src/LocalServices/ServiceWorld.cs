using System.Security.Cryptography;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using Kelvar.LocalServices.Storage;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices;

/// <summary>What all services share: what is kept, who is online, the time, chance, and the text that signatures are made with.</summary>
public sealed class ServiceWorld
{
    /// <param name="folder">Where everything is kept.</param>
    /// <param name="clock">The machine's.</param>
    public ServiceWorld(string folder, TimeProvider clock, Random random, string integrityText)
    {
        (Random, IntegrityText) = (random, integrityText);
        Documents = new DocumentStore(folder, AccountStore.Shelf, SharedState.Shelf);
        Shared = new SharedState(Documents);
        Clock = new WorldClock(clock, Shared);
        Neighbours = new Neighbourhood(this);
        Accounts = new AccountStore(Documents) { MakeUnkept = Neighbours.MakeAccount };
        Clock.GoOnFrom(Accounts.FindLatestMoment());
        Guilds = new Guilds(this);
        ChatKeys = new ChatKeys(this);
        RaidLoops = new RaidLoops(this);
        Online = new OnlinePlayers(Documents);
        TimeOffset = Shared.Read<TimeOffset>().Milliseconds;
        LoginCookies = new Tickets<Credential>(Clock);
        CredentialTickets = new Tickets<CredentialTicket>(Clock);
        Due = new DueWork(this, Discovery.MakeAll<IDueWork>());
    }

    public WorldClock Clock { get; }

    public Random Random { get; }

    public string IntegrityText { get; }

    public DocumentStore Documents { get; }

    public AccountStore Accounts { get; }

    public Neighbourhood Neighbours { get; }

    public SharedState Shared { get; }

    public Guilds Guilds { get; }

    public ChatKeys ChatKeys { get; }

    public RaidLoops RaidLoops { get; }

    public OnlinePlayers Online { get; }

    public DueWork Due { get; }

    /// <summary>Who everybody becomes who begins to play here; none for a game from its beginning.</summary>
    public PreparedPlayer? Newcomer { get; set; }

    /// <summary>New players begin in the village with a whole team, as prepared players always do.</summary>
    public bool SkipsTutorials { get; set; }

    /// <summary>Gets the name of each command before anything else sees it, and refuses it by an exception.</summary>
    public Action<string>? Doorkeeper { get; set; }

    /// <summary>Whether players may change their accounts as they like.</summary>
    public bool AllowsCheats { get; set; }

    /// <summary>Who may use the web services.</summary>
    public SessionTokens Tokens { get; } = new();

    /// <summary>The words that the web services have given for the tokens of providers.</summary>
    public Tickets<Credential> LoginCookies { get; }

    /// <summary>The words that the game server has given for asking the web services about credentials.</summary>
    public Tickets<CredentialTicket> CredentialTickets { get; }

    /// <summary>Where players find the content files; none while no web services run.</summary>
    public string? CdnUrl { get; set; }

    /// <summary>The law about children's data that holds here: "COPPA", "GDPR" or none.</summary>
    public string? AgeLaw { get; set; }

    public WorldContent Content { get; init; } = new();

    /// <summary>The time that the games set their clocks by, in Unix milliseconds.</summary>
    public long ClockTime => Clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>Milliseconds; 0 unless a cheat has moved the time.</summary>
    public long TimeOffset { get; private set; }

    /// <summary>The time that the rules go by, in Unix milliseconds.</summary>
    public long Now => ClockTime + TimeOffset;

    public void MoveTime(long offset)
    {
        Shared.Open<TimeOffset>().Milliseconds = offset;
        Documents.Afterwards(() => TimeOffset = offset);
        Due.WakeAll();
    }

    /// <summary>Keeps all that the work changes, in any accounts and shared state, or nothing of it. Every command runs this way.</summary>
    public T AsAWhole<T>(Func<T> work) => Documents.AsAWhole(work);

    public void AsAWhole(Action work) => Documents.AsAWhole(() =>
    {
        work();
        return true;
    });

    /// <summary>Plays with what is kept of any player. What he is told reaches him afterwards, if he is online.</summary>
    public void ChangePlayer(long accountId, Action<Player> change) => Accounts.Change(accountId, account =>
    {
        var player = account.Player == null ? NewPlayers.Begin(account, this) : new Player(account, this);
        player.Membership.Renew();
        var before = Headway.Of(player);
        change(player);
        player.CelebrateLevels(before.Level);
        player.Shop.Triggered.TriggerSince(before);
        account.ProgressionLevel = player.PlayerLevel;
        foreach (var news in player.News)
        {
            Online.Push(accountId, news);
        }
    });

    /// <summary>A text that cannot be guessed. It takes nothing from the chances: how often a player logs in must not change what he draws.</summary>
    public static string MakeSecret()
    {
        const int Length = 48;
        return RandomNumberGenerator.GetHexString(Length, lowercase: true);
    }
}
