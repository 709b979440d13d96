/*
 * Opens the team screen before a great dragon with 60,000 HP left, strengthens the dragons while
 * another screen is open, and checks that the estimate has changed on the way back.
 */
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Battles;

public sealed class AlphaOutlookTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public AlphaOutlookTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Null while there is no plate or more than one, so the test can wait for it.
    /// </summary>
    private string? Told => _tourist.FindAll("outlookPlate") is [var plate] ? plate.GetComponentInChildren<Label>()!.Text : null;

    [Fact]
    public void Who_trains_his_team_on_the_way_to_a_great_dragon_is_told_how_many_attacks_it_takes_now()
    {
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 6, static player =>
        {
            BattleWalks.Weaken(player);
            (player.State.Exploration.AlphaStoredHp, player.State.Exploration.AlphaDamageDealt) = (60_000, 0);
        });
        _tourist.Until(() => Told != null);
        var before = Told;

        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Settle();
        // Done away from the team screen, so the old text would stay if coming back didn't work it
        // out anew.
        _tourist.Change(static player => player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (50, 3)));
        _tourist.Back();

        _tourist.WaitFor<BattleInfoView>();
        _tourist.Until(() => Told != before);
        Assert.Equal(("Takes 6 attacks or more", false), (before, Told!.Contains('6')));
    }
}
