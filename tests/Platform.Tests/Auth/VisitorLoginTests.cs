/*
 * Checks how a player with no credentials gets an account and finds it again, with LoginTest
 * supplying both the device and the services. The usual path is LogIn, TakeDisk for a copy of the
 * device's files, Restart on that copy and LogIn again; the account id and CountAccounts then show
 * whether the same account was reached. Accounts and Player.Questions carry on across a Restart,
 * so expected values cover the whole test. Some tests replace static hooks and put them back in a
 * finally block, because those hooks would otherwise reach into other tests.
 */
using Kelvar.Engine;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;

namespace Kelvar.Platform.Tests.Auth;

public sealed class VisitorLoginTests : IDisposable
{
    private readonly LoginTest _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_first_start_makes_an_account_and_the_next_one_finds_it_without_a_question()
    {
        _test.LogIn();
        var account = _test.AccountId;
        Assert.Equal(["terms"], _test.Player.Questions);

        _test.Restart(_test.TakeDisk());
        _test.LogIn();

        Assert.Equal((account, 1), (_test.AccountId, CountAccounts()));
        // The list still holds the question from the first start, so a single "terms" means that
        // the second login asked nothing.
        Assert.Equal(["terms"], _test.Player.Questions);
        Assert.Equal("Visitor", _test.Client.Get<CredentialManager>().GetPrimaryMethod());
    }

    [Fact]
    public void Nobody_logs_in_while_there_is_no_room_to_keep_the_way_back()
    {
        var readFreeSpace = Device.ReadFreeSpace;
        try
        {
            // 10 << 20 is 10,485,760 and is refused, while 11 << 20 is 11,534,336 and is enough,
            // so the two values enclose the limit.
            Device.ReadFreeSpace = static () => 10 << 20;
            // The bootstrap is run directly because this attempt has to fail, and its exception is
            // then read from Error.
            _test.Run(_test.Bootstrap.Run(new Bootstrap.Args { Listener = _test.Player }));
            Assert.IsType<PreferencesInsufficientSpaceException>(_test.Bootstrap.Error);
            Assert.Equal(0, CountAccounts());

            Device.ReadFreeSpace = static () => 11 << 20;
            _test.LogIn();
        }
        finally
        {
            Device.ReadFreeSpace = readFreeSpace;
        }
    }

    /// <summary>Each command is a moment at which the power may go.</summary>
    [Theory]
    [InlineData("c.gt")]
    [InlineData("c.lv")]
    [InlineData("c.r")]
    [InlineData("rateLimiterStateEntries")]
    [InlineData("c.ea")]
    public void A_program_that_dies_during_its_first_login_still_finds_its_account(string lastCommand)
    {
        var disk = "";
        _test.Client.Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(debugEvent =>
        {
            // The same list of names serves both transports: a packet must match the whole
            // command, a web request only the end of its URL.
            if ((debugEvent is SfcPacketEvent { Direction: Direction.Outgoing } packet && packet.Command == lastCommand)
                || (debugEvent is HttpRequestEvent request && request.Url.EndsWith(lastCommand)))
            {
                // If the command goes out more than once, the copy taken last replaces the earlier
                // ones.
                disk = _test.TakeDisk();
            }
        });
        _test.LogIn();
        var account = _test.AccountId;

        _test.Restart(disk);
        _test.LogIn();

        Assert.Equal((account, 1), (_test.AccountId, CountAccounts()));
        // Only "login" is ruled out, since the terms may be asked again if the copy was taken
        // before the answer was stored.
        Assert.DoesNotContain("login", _test.Player.Questions);
    }

    [Fact]
    public void So_does_one_that_dies_in_the_middle_of_any_write_to_its_disk()
    {
        var (disks, device) = (new List<string>(), Environment.CurrentManagedThreadId);
        AtomicFile.Changed = () =>
        {
            // The hook is static and runs on whichever thread writes, so the thread id picks out
            // the writes of the device. Copies from before the account exists are left out: a
            // restart from one would rightly make a second account.
            if (Environment.CurrentManagedThreadId == device && CountAccounts() > 0)
            {
                disks.Add(_test.TakeDisk());
            }
        };
        try
        {
            _test.LogIn();
        }
        finally
        {
            // The hook must be gone before the restarts below, or their writes would add to the
            // list while foreach walks it, which throws.
            AtomicFile.Changed = null;
        }

        // Without any copy the loop would do nothing and the test would prove nothing.
        Assert.NotEmpty(disks);
        foreach (var disk in disks)
        {
            _test.Restart(disk);
            _test.LogIn();
        }

        Assert.Equal(1, CountAccounts());
        Assert.Equal(["terms"], _test.Player.Questions);
    }

    [Fact]
    public void A_new_device_is_a_new_player()
    {
        _test.LogIn();
        // A null disk gives a device without saved files, while the first account remains on the
        // server; hence two accounts.
        _test.Restart(disk: null);
        _test.LogIn();

        Assert.Equal(2, CountAccounts());
    }

    [Fact]
    public void Who_can_not_log_in_as_before_is_asked_and_does_not_find_himself_in_a_new_account()
    {
        _test.LogIn();
        var account = _test.AccountId;
        _test.Client.Get<CredentialManager>().SetPrimaryMethod(LoginServiceIdentifiers.Facebook);
        _test.GoogleUser = "ana";
        _test.Restart(_test.TakeDisk());
        // First throws if the visitor login is not among the offered services, so this also checks
        // that it is offered.
        _test.Player.ChooseLogin = static args => args.AvailableServices.First(static service => service is Visitor);
        _test.LogIn();

        Assert.Equal((account, 1), (_test.AccountId, CountAccounts()));
        Assert.Equal(["terms", "login"], _test.Player.Questions);
    }

    [Fact]
    public void A_disk_that_was_full_for_a_moment_keeps_nobody_out()
    {
        Assert.SkipUnless(Device.PlatformName == "Linux", "Only Linux has a device that is always full.");
        _test.LogIn();
        // Each write to /dev/full fails for lack of space, so linking the temporary file there
        // makes the save fail.
        File.CreateSymbolicLink(Path.Combine(Device.PersistentDataPath, "Preferences.json.tmp"), "/dev/full");
        _test.Client.Get<IPreferences>().SaveToDisk();
        Assert.NotNull(_test.Client.Get<IPreferences>().LastSaveError);

        _test.Client.Get<IGameServer>().Disconnect();
        // There is no assertion after this; the test passes when the login ends without an
        // exception.
        _test.LogIn();
    }

    [Fact]
    public void Nothing_that_lets_anybody_in_is_written_to_the_log()
    {
        var lines = new System.Collections.Concurrent.ConcurrentQueue<string>();
        var sink = Log.Sink;
        Log.Sink = (_, message) => lines.Enqueue(message);
        var made = new TaskResult<LoginVisitorRequest>();
        try
        {
            _test.LogIn();
            var identity = _test.Client.Get<ILoginServiceVisitor>();
            // TaskEnumerator turns the task into a routine that Run can step through, and leaves
            // the outcome in made.
            _test.Run(new TaskEnumerator<LoginVisitorRequest>(identity.GetRequestAsync(CancellationToken.None), made));
            var login = made.Result!;
            // The wrong key provokes a refusal, so that the error text can be searched for secrets
            // as well.
            login.SecretKey += "wrong";
            _test.Client.Get<IGameServer>().Disconnect();
            _test.Run(_test.Client.Get<IGameServer>().Connect(login, "127.0.0.1", _test.Services.GameServer.Port));
            Assert.True(login.IsError);
            lines.Enqueue(login.ErrorString);
        }
        finally
        {
            Log.Sink = sink;
        }

        // made.Result is the same object as login, so the added "wrong" has to come off to get the
        // real key back.
        var secrets = new[] { made.Result!.Name!, made.Result.SecretKey!.Replace("wrong", ""), _test.Client.Get<ISfcToken>().Token! };
        Assert.DoesNotContain(lines, line => secrets.Any(line.Contains));
    }

    /// <summary>
    /// Looks up the ids 1 to 10, so an account with a higher id would not be counted.
    /// </summary>
    private int CountAccounts() => Enumerable.Range(1, 10).Count(id => _test.Accounts.Find(id) != null);
}
