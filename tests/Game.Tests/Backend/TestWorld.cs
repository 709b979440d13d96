using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Microsoft.Extensions.Time.Testing;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Backend;

/// <summary>The world of the services without a wire and a game, for trying their rules.</summary>
internal sealed class TestWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("world").FullName;

    /// <param name="newcomer">The prepared player that new players become.</param>
    public TestWorld(int seed = 1, string? newcomer = null) =>
        World = new ServiceWorld(_folder, Clock, new Random(seed), "abcde") { Newcomer = newcomer == null ? null : PreparedPlayer.Load(newcomer), SkipsTutorials = true };

    public FakeTimeProvider Clock { get; } = new(new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));

    public ServiceWorld World { get; }

    /// <summary>A new player who is kept, and whom <see cref="ServiceWorld.ChangePlayer"/> reaches by the id.</summary>
    public long AddAccount()
    {
        var id = World.Accounts.Create(new Credential(CredentialKind.Google, Guid.NewGuid().ToString())).Id;
        World.ChangePlayer(id, _ => { });
        return id;
    }

    /// <summary>A new player whose changes live in memory only. A prepared one has an account too, since others take part in his past.</summary>
    public KeptPlayer NewPlayer() => World.Newcomer == null
        ? World.AsAWhole(() => NewPlayers.Begin(new Account { Id = 1, Credentials = [] }, World))
        : new KeptPlayer(World.Accounts.Find(AddAccount())!, World);

    /// <summary>The same player as a command would meet him now.</summary>
    public KeptPlayer Later(KeptPlayer player, TimeSpan after)
    {
        Clock.Advance(after);
        return new KeptPlayer(player.Account, World);
    }

    public void Dispose()
    {
        World.Due.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
