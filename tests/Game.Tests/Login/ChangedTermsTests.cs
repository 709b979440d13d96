/*
 * Makes accepted terms look outdated by changing the versions that the game stored on disk. A
 * first visit writes them, the test raises one of them while no game runs, and two starts in a row
 * must then show the legal popup. After a tap on "accept", an ordinary visit has to get through
 * without it.
 */
using System.Text.Json.Nodes;
using Kelvar.Game.Tests.Village;

namespace Kelvar.Game.Tests.Login;

/// <summary>The terms or the privacy policy have changed since the player accepted them.</summary>
public sealed class ChangedTermsTests : IDisposable
{
    private readonly VillageGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("TermsOfServiceVersion")]
    [InlineData("PrivacyPolicyVersion")]
    public void The_player_is_asked_at_every_start_until_he_accepts(string changed)
    {
        _game.Visit();
        _game.Leave();
        var file = Directory.GetFiles(_game.Disk, "LastLoginInfo.json", SearchOption.AllDirectories).Single();
        var accepted = JsonNode.Parse(File.ReadAllText(file))!;
        // One more than the stored number differs from the version in force, whatever that is.
        accepted[changed] = 1 + accepted[changed]!.GetValue<int>();
        File.WriteAllText(file, accepted.ToJsonString());

        StartUntilAsked();
        // Leaves without an answer in between, which proves that merely being shown the question
        // isn't stored as acceptance.
        _game.Leave();
        StartUntilAsked();
        _game.Stage.Run(frames: 60);
        _game.Stage.Tap("accept");
        _game.WaitFor<HomeView>();
        _game.Leave();

        // Nobody taps anything away here.
        _game.Visit();
    }

    private void StartUntilAsked()
    {
        _game.Prepare();
        _game.Game.Start();
        _game.RunUntil(() => CorePopup.OpenCount > 0);
        Assert.NotNull(_game.Stage.Find<LegalGatePopupHandler>(nameof(LegalGatePopupHandler)));
    }
}
