/*
 * Plays devices that add Google or Facebook to an account, and checks which account each login
 * ends in. Each test has its own LoginTest, which holds the device, the services and the answers
 * of the player. A restart with an empty disk makes another installation, while one with TakeDisk
 * keeps what the current one has stored; the services keep their accounts through both. Provider
 * users have to be set before the step that reads them: SignInAs does it for Google, and the
 * override for Facebook keeps its value until LoginTest is disposed.
 */
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.Auth;

public sealed class LinkingTests : IDisposable
{
    private readonly LoginTest _test = new(withDetour: true);

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_linked_sign_in_leads_to_the_account_from_another_device()
    {
        _test.LogIn();
        var account = _test.AccountId;
        SignInAs("ana");
        _test.Link<Google>();
        Assert.Equal(CredentialState.Connected, _test.Client.Get<Google>().CredentialState);

        // The disk is empty but GoogleUser is still ana, so she alone can lead back to the
        // account.
        _test.Restart(disk: null);
        _test.LogIn();

        Assert.Equal(account, _test.AccountId);
        Assert.Equal(["Google", "Visitor"], _test.Client.Get<CredentialManager>().GetAllMethods());

        // Both installations have their own way in, so that the first one is not locked out, and no start brings another.
        _test.Restart(_test.TakeDisk());
        _test.LogIn();
        Assert.Equal(account, _test.AccountId);
        // One visitor credential for each of the two installations; the logins from a copied disk
        // add none.
        Assert.Equal(2, _test.Accounts.Find(account)!.Credentials.Count(credential => credential.Kind == CredentialKind.Visitor));
    }

    [Fact]
    public void Somebody_else_at_the_machine_cannot_sign_in_as_the_same_test_user()
    {
        _test.GoogleUser = "ana";
        _test.Restart(disk: null);
        _test.LogIn();
        var account = _test.AccountId;

        // The proof of a test user is made from a secret and the name, so the same name with
        // another secret is not the same person. The override outlives the restart.
        ConfigurationOverrides.Set(TestUserProof.SecretKey, "of somebody else");
        _test.Restart(disk: null);
        // LogIn would demand that the login succeeds; here only the account that comes out of it
        // matters.
        _test.Run(_test.Bootstrap.Run(new Bootstrap.Args { Listener = _test.Player }));
        Assert.NotEqual(account, _test.AccountId);
    }

    [Fact]
    public void In_a_conflict_the_player_can_leave_things_as_they_are_or_change_to_the_other_account()
    {
        _test.GoogleUser = "ana";
        _test.Restart(disk: null);
        _test.LogIn();
        var other = _test.AccountId;
        // Without a Google user and with an empty disk, nothing leads the next login to the first
        // account, so it gets a second one.
        _test.GoogleUser = "";
        _test.Restart(disk: null);
        _test.LogIn();
        var own = _test.AccountId;
        // The copied disk goes before the Google user: the device stays in its own account
        // although ana belongs to the other.
        SignInAs("ana");
        Assert.Equal((own, false), (_test.AccountId, own == other));

        _test.Player.ChooseInConflict = static _ => ConflictResolution.Cancel;
        _test.Link<Google>();
        Assert.True(_test.Client.Get<Google>().AddCredentialTask.IsCancelled);
        Assert.True(_test.Client.Get<IGameServer>().IsConnected);

        // The first resolution on offer is SwitchAccount, as the last assertion shows. It ends the
        // session, so a login has to follow before AccountId is read.
        _test.Player.ChooseInConflict = static args => args.AvailableResolutions[0];
        _test.Link<Google>();
        Assert.False(_test.Client.Get<IGameServer>().IsConnected);
        _test.LogIn();

        Assert.Equal(other, _test.AccountId);
        Assert.Contains("conflict: SwitchAccount, Cancel", _test.Player.Questions);
    }

    [Fact]
    public void Another_user_of_the_same_provider_is_a_collision()
    {
        _test.LogIn();
        var account = _test.AccountId;
        SignInAs("ana");
        _test.Link<Google>();
        SignInAs("ben");
        Assert.False(_test.Client.Get<Google>().IsConnected);

        // Logout gives up the sign-in of ben and leaves the player in his account; the default of
        // Player would be SwitchAccount.
        _test.Player.InCollision = CollisionResolution.Logout;
        _test.Link<Google>();

        Assert.Contains("collision", _test.Player.Questions);
        Assert.Equal((account, false), (_test.AccountId, _test.Client.Get<Google>().IsConnected));
    }

    /// <summary>The device moves to the account of the Facebook user only where that has no user of Google in the way.</summary>
    [Theory]
    [InlineData(false, "", ConflictResolution.RemoteAccount)]
    [InlineData(true, "", ConflictResolution.RemoteAccount)]
    [InlineData(false, "ben", ConflictResolution.SwitchAccount)]
    [InlineData(true, "ben", ConflictResolution.SwitchAccount)]
    public void In_a_conflict_over_Facebook_no_way_into_an_account_gets_lost(bool isSecure, string googleUserOfOther, ConflictResolution offered)
    {
        if (isSecure)
        {
            _test.UseSecureCredentials();
        }

        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "fay");
        // With an empty name the other account gets no Google user and RemoteAccount is offered;
        // with ben it has one, and SwitchAccount takes that place.
        SignInAs(googleUserOfOther);
        _test.Link<Facebook>();
        var other = _test.AccountId;
        _test.Restart(disk: null);
        SignInAs("ana");
        var own = _test.AccountId;

        _test.Link<Facebook>();
        _test.Restart(_test.TakeDisk());
        _test.LogIn();

        Assert.Contains($"conflict: {offered}, Cancel", _test.Player.Questions);
        Assert.Equal((other, false), (_test.AccountId, own == other));
        // RemoteAccount takes ana along to the other account. SwitchAccount leaves her with the
        // own one, because the other has ben already.
        Assert.Equal(offered == ConflictResolution.RemoteAccount ? other : own, _test.Accounts.FindOwner(CredentialKind.Google, "ana")?.Id);
        Assert.Equal(isSecure, _test.Detour.RequestsFor("accountCredentialInfos").Length > 0);
        Assert.Equal(isSecure, _test.Detour.RequestsFor("socialNetworkData").Length > 0);
    }

    /// <summary>By then nothing else leads to that account, and the one that was left can't be entered any more.</summary>
    [Fact]
    public void A_program_that_dies_while_it_takes_its_sign_ins_along_still_knows_the_way_to_the_account()
    {
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "fay");
        SignInAs("");
        _test.Link<Facebook>();
        var other = _test.AccountId;
        _test.Restart(disk: null);
        SignInAs("ana");
        var disk = "";
        // Copies the disk whenever this command goes out, and the last copy counts. The handler is
        // synchronous so that the copy shows the disk at that moment, before the linking goes on.
        _test.Client.Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(
            debugEvent => disk = debugEvent is SfcPacketEvent { Direction: Direction.Outgoing, Command: "c.eg" } ? _test.TakeDisk() : disk);
        _test.Link<Facebook>();
        _test.Player.Questions.Clear();

        _test.Restart(disk);
        _test.LogIn();

        Assert.Equal(other, _test.AccountId);
        Assert.DoesNotContain("login", _test.Player.Questions);
    }

    /// <summary>The way to the other account is noted before the own one is closed.</summary>
    [Fact]
    public void An_account_that_the_server_does_not_close_is_still_entered_as_before()
    {
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "fay");
        SignInAs("");
        _test.Link<Facebook>();
        _test.Restart(disk: null);
        SignInAs("ana");
        var (own, methods) = (_test.AccountId, _test.Client.Get<CredentialManager>().GetAllMethods());
        // Refuses this one command and lets the others pass, so the linking breaks off midway.
        _test.Services.GameServer.World.Doorkeeper = static command =>
        {
            if (command == "c.ez")
            {
                throw new CommandException("Not now.", CommandException.ServerError);
            }
        };

        _test.Link<Facebook>();

        Assert.IsType<AddCredentialDisableCredentialsException>(_test.Client.Get<Facebook>().AddCredentialTask.Error);
        Assert.Equal(methods, _test.Client.Get<CredentialManager>().GetAllMethods());
        // The same has to hold for what is on disk, so the device starts once more from a copy.
        _test.Restart(_test.TakeDisk());
        _test.LogIn();
        Assert.Equal(own, _test.AccountId);
    }

    [Fact]
    public void A_provider_that_does_not_exist_here_is_not_offered()
    {
        _test.LogIn();

        Assert.Equal(["Visitor"], _test.Client.Get<CredentialManager>().GetAvailableLoginMethods().Select(service => service.Identifier));
        Assert.Equal(CredentialState.NotAvailable, _test.Client.Get<Google>().CredentialState);
        _test.Link<Google>();
        Assert.IsType<AddCredentialInvalidServiceException>(_test.Client.Get<Google>().AddCredentialTask.Error);
    }

    /// <summary>Starts the device again with that user of Google on it.</summary>
    private void SignInAs(string user)
    {
        // StartDevice reads GoogleUser while it configures the client, so the name has to be set
        // before the restart.
        _test.GoogleUser = user;
        _test.Restart(_test.TakeDisk());
        _test.LogIn();
    }
}
