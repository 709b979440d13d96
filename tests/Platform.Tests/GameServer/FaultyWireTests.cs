using Kelvar.LocalServices.Accounts;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>Plays thousands of exchanges over a wire that keeps breaking, and looks for anything that got lost.</summary>
public sealed class FaultyWireTests : IDisposable
{
    private const int Rounds = 200;
    private const int MostRequestsPerRound = 25;
    private const long MostMemory = 300_000_000;

    private readonly GameServerTest _test = new(SfcErrorHandlingBehavior.RecoverAndReconnect);
    private readonly RawClient _neighbour;
    private readonly List<NumberRequest> _numbers = [];
    private readonly ITestOutputHelper _output;
    private Task _connecting = Task.CompletedTask;
    private int _sent;
    private int _answered;

    public FaultyWireTests(ITestOutputHelper output)
    {
        (_output, _neighbour) = (output, new RawClient(_test.Server));
        _neighbour.ShakeHands();
    }

    public void Dispose()
    {
        _neighbour.Dispose();
        _test.Dispose();
    }

    /// <summary>Setting SEED breaks the wire at other moments.</summary>
    [Fact]
    public void Whatever_happens_to_the_wire_no_critical_command_is_lost()
    {
        var seed = int.TryParse(Environment.GetEnvironmentVariable("SEED"), out var given) ? given : 1;
        _output.WriteLine($"SEED={seed}");
        using var wire = new FaultyWire(_test.Server.Port, seed);
        ((TestConnectionService)_test.Client.Get<ISfcConnectionService>()).Connect = () => ConnectAsync(wire);
        NumberHandler.Received.Clear();
        var random = new Random(seed);

        for (var round = 0; round < Rounds; round++)
        {
            Play(wire, random);
        }

        wire.Breaks = false;
        _test.Session.Disconnect();
        Settle(wire, () => IsConnected(wire) && _connecting.IsCompleted);
        _output.WriteLine($"{_sent} commands, {_answered} answered at once, {wire.FaultCount} faults");
        Assert.True(_test.Session.IsConnected);
        Assert.Empty(StoredCommands());
        Assert.Empty(_numbers.Select(request => request.Number).Except(NumberHandler.Received.Keys));
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true), 0, MostMemory);
    }

    private Task ConnectAsync(FaultyWire wire) => _test.Session.ConnectAsync(_test.NewLogin(), "127.0.0.1", wire.Port, secure: false);

    private void Play(FaultyWire wire, Random random)
    {
        Settle(wire, () => IsConnected(wire));
        var sending = Enumerable.Range(0, random.Next(1, MostRequestsPerRound)).Select(_ => Send(random)).ToArray();
        Settle(wire, () => IsConnected(wire) & sending.All(work => work.IsCompleted));
        _sent += sending.Length;
        _answered += sending.Count(work => work.Exception == null && !work.IsCanceled);
        CheckAccount();
    }

    /// <summary>Lets frames pass until the condition holds. The clock stands while the wire is busy, and leaps when it is quiet.</summary>
    private void Settle(FaultyWire wire, Func<bool> condition)
    {
        const float Leap = 8;
        var endurance = new Endurance();
        while (!condition())
        {
            Assert.False(endurance.IsOver(), "It never ended.");
            _test.Client.Stage.Run(seconds: 0);
            if (IsQuiet(wire))
            {
                _test.Client.Stage.Run(seconds: Leap);
            }
        }
    }

    /// <summary>
    /// Whether nothing comes while somebody beside the wire gets some answers. A time would not do: on a busy machine the server may not
    /// have had its turn.
    /// </summary>
    private bool IsQuiet(FaultyWire wire)
    {
        const int Answers = 3;
        var last = wire.LastTraffic;
        for (var answer = 0; answer < Answers && wire.LastTraffic == last; answer++)
        {
            _neighbour.Send(new TimeRequest());
            _neighbour.Read();
        }

        return wire.LastTraffic == last;
    }

    /// <summary>Connects again whenever the session is lost, as the game does.</summary>
    private bool IsConnected(FaultyWire wire)
    {
        if (!_test.Session.IsConnected && _connecting.IsCompleted)
        {
            _ = _connecting.Exception;
            _connecting = ConnectAsync(wire);
        }

        return _test.Session.IsConnected;
    }

    private Task Send(Random random)
    {
        switch (random.Next(12))
        {
            case < 9:
                return _test.Session.SendAsync(new TimeRequest());
            case 9:
                var level = random.Next(1000);
                return _test.Session.SendAsync(new UpdateUserInfoRequest { AccountProgressionLevel = level, AccountBirthDate = level });
            default:
                var request = new NumberRequest { Number = _numbers.Count };
                _numbers.Add(request);
                return _test.Session.SendAsync(request);
        }
    }

    /// <summary>Both values come with the same command, so they belong together at any time.</summary>
    private void CheckAccount()
    {
        var account = _test.World.Accounts.FindOwner(CredentialKind.Visitor, "Ana");
        if (account?.BirthDate is { } birthDate)
        {
            Assert.Equal(account.ProgressionLevel, birthDate.ToUnixTimeMilliseconds());
        }
    }

    private IEnumerable<string> StoredCommands() => _test.Client.Get<IApplicationDirectoryManager>()
        .Get(PathType.UserPersistent, PathContext.CriticalRetry)
        .Scan(FileType.File)
        .Where(name => name.EndsWith(".dat"));
}
