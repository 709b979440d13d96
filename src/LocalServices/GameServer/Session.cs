using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.GameServer;

/// <summary>One connected client, and the account it has logged in to.</summary>
public sealed class Session
{
    private static readonly TimeSpan TokenRenewal = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan OldestToken = TimeSpan.FromMinutes(6);

    private readonly GameServerHost _server;
    private readonly Outbox _outbox;
    private readonly Dictionary<Type, object> _notes = [];
    private ITimer? _tokenTimer;
    private long _tokenCount;
    private long _lastToken;

    /// <summary>The device that has logged in, as long as it may not have heard of that.</summary>
    private string? _newDevice;

    internal Session(GameServerHost server, Outbox outbox)
    {
        _server = server;
        _outbox = outbox;
    }

    /// <summary>Is raised as a piece of work of its own.</summary>
    public event Action? Closed;

    public ServiceWorld World => _server.World;

    /// <summary>None before the login.</summary>
    public long? AccountId { get; private set; }

    /// <summary>When the player has logged in, in Unix milliseconds.</summary>
    public long Since { get; private set; }

    /// <summary>Goes into every signature after the login.</summary>
    public string? Salt { get; private set; }

    /// <summary>The credential that the player has shown in this session: the accounts keep no secrets to tell him.</summary>
    public CredentialVisitor? Visitor { get; set; }

    /// <summary>Lets the player in. An earlier session of the same account ends.</summary>
    public void LogIn(long accountId, string? deviceUid)
    {
        if (AccountId != accountId)
        {
            World.Online.Forget(this);
        }

        (AccountId, Since) = (accountId, World.Now);
        _newDevice = deviceUid;
        Salt = ServiceWorld.MakeSecret();
        World.Online.TakeOver(accountId, this);
        RenewToken();
        _tokenTimer?.Dispose();
        _tokenTimer = World.Clock.CreateTimer(_ => RenewToken(), null, TokenRenewal, TokenRenewal);
    }

    /// <summary>Whether it stands beside the game's session, for chat, presence or matchmaking.</summary>
    public bool IsSide { get; private set; }

    /// <summary>Lets the player in beside his game, which goes on.</summary>
    public void LogInAside(long accountId)
    {
        AccountId = accountId;
        Salt = ServiceWorld.MakeSecret();
        IsSide = true;
        World.Online.AddSide(this);
    }

    /// <summary>What a feature remembers of this connection; none until it has asked with <see cref="Note{T}"/>.</summary>
    public T? FindNote<T>() where T : class => (T?)_notes.GetValueOrDefault(typeof(T));

    public T Note<T>() where T : class, new() => (T)(_notes[typeof(T)] = FindNote<T>() ?? new T());

    /// <summary>The player's account as it is now.</summary>
    public Account Account =>
        World.Accounts.Find(AccountId ?? throw new InvalidOperationException("Nobody has logged in."))!;

    /// <summary>Changes the player's account, as a whole or not at all, and gives it in its new state.</summary>
    public Account ChangeAccount(Action<Account> change) =>
        World.Accounts.Change(AccountId ?? throw new InvalidOperationException("Nobody has logged in."), change);

    /// <summary>Tells the player something. While a command is being answered it waits until after the reply.</summary>
    public void Push(SfcServerEvent serverEvent) => _outbox.Push(serverEvent);

    /// <summary>
    /// Keeps what the player is told from now on until after the reply. Called when nobody else works any more: what others have told him
    /// before is older than the reply, and goes out before it.
    /// </summary>
    internal void HoldNews() => _outbox.Hold();

    /// <summary>Ends the session once everything is sent.</summary>
    public void Close() => _outbox.Close();

    /// <summary>
    /// The login tells of another device that the player has used. Only now is it known to have arrived: had its answer got lost, the next
    /// one has to tell the same.
    /// </summary>
    internal void OnGreetingKnown()
    {
        if (_newDevice is { } device)
        {
            _newDevice = null;
            World.AsAWhole(() => ChangeAccount(account => account.DeviceUid = device));
        }
    }

    /// <summary>Some systems let timers stand still while the machine sleeps, but not the clock by which a game gives its token up.</summary>
    internal void OnReceived()
    {
        if (_tokenTimer != null && World.Clock.GetElapsedTime(_lastToken) > OldestToken)
        {
            _tokenTimer.Change(TokenRenewal, TokenRenewal);
            RenewToken();
        }
    }

    internal void OnClosed()
    {
        _tokenTimer?.Dispose();
        World.Online.Forget(this);
        if (Closed != null)
        {
            World.AsAWhole(Closed);
        }
    }

    private void RenewToken()
    {
        _lastToken = World.Clock.GetTimestamp();
        var token = ServiceWorld.MakeSecret();
        World.Tokens.Set(AccountId!.Value, token);
        Push(new GameUpdateToken { Token = token, SequenceId = ++_tokenCount });
    }
}
