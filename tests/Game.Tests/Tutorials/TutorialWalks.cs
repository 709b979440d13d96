using Kelvar.Data;
using Kelvar.LocalServices.Features;

namespace Kelvar.Game.Tests.Tutorials;

/// <summary>Each tutorial from its first step to its last, by the taps that it asks for.</summary>
internal static class TutorialWalks
{
    private static PlayerModel Player => Tourist.Player;

    [Walk(null, "tutorial-welcome", "tutorial-board", "tutorial-draw", "tutorial-colors", "map-tutorial", "tutorial-village")]
    public static void Basic(Tourist tourist)
    {
        var pupil = Begin(tourist, Lessons.Basic);
        Walk(tourist, pupil, Lessons.Basic, new()
        {
            ["Welcome"] = "tutorial-welcome",
            ["FirstMatch"] = "tutorial-board",
            ["TapNode2"] = "map-tutorial",
            ["TapSingleDraft"] = "tutorial-draw",
            ["ColorWheel"] = "tutorial-colors",
            ["Farewell"] = "tutorial-village",
        });
        AssertHasLearned(tourist, Lessons.Basic);

        // Who does other things, too, may have sent one of them away before the third battle.
        Assert.Equal(5, Player.GetTeams()[0].Dragons.Count);
    }

    [Walk(null, "tutorial-hatchery")]
    public static void Hatchery(Tourist tourist)
    {
        Walk(tourist, Begin(tourist, Lessons.Hatchery), Lessons.Hatchery, new() { ["TapSpeedUp"] = "tutorial-hatchery" });
        AssertHasLearned(tourist, Lessons.Hatchery);
    }

    [Walk(null, "tutorial-breeding", "tutorial-breeding-nest")]
    public static void Breeding(Tourist tourist)
    {
        Walk(tourist, Begin(tourist, Lessons.Breeding), Lessons.Breeding, new() { ["TapPair"] = "tutorial-breeding", ["TapSpeedUp"] = "tutorial-breeding-nest" });
        AssertHasLearned(tourist, Lessons.Breeding);
    }

    [Walk(null, "tutorial-arena")]
    public static void Arena(Tourist tourist)
    {
        Walk(tourist, Begin(tourist, Lessons.Arena), Lessons.Arena, new() { ["TapReroll"] = "tutorial-arena" });
        AssertHasLearned(tourist, Lessons.Arena);
    }

    [Walk(null, "tutorial-guilds")]
    public static void Guilds(Tourist tourist)
    {
        Walk(tourist, Begin(tourist, Lessons.Guilds), Lessons.Guilds, new() { ["TapGuild"] = "tutorial-guilds" });
        AssertHasLearned(tourist, Lessons.Guilds);
    }

    /// <summary>A new player, or one with empty pockets who reaches the level of a later tutorial while he is in the village.</summary>
    public static Pupil Begin(Tourist tourist, string tutorial)
    {
        var pupil = new Pupil(tourist);
        if (tutorial == Lessons.Basic)
        {
            tourist.World.SkipsTutorials = false;
            pupil.Start();
            return pupil;
        }

        // Arena and guilds learn at the start of the game whether their gates are yet to be opened.
        tourist.Arrive();
        tourist.Restart(meanwhile: player => player.Lessons.Set(tutorial, TutorialOverallState.NotStarted));
        var level = tutorial switch { Lessons.Hatchery => 2, Lessons.Breeding => 5, Lessons.Arena => 6, _ => 7 };
        tourist.World.ChangePlayer(1, player =>
        {
            Array.ForEach([ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], resource => player.Wallet[resource] = 0);
            player.Wallet[ResourceType.Xp] = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(level - 1).Sum();
        });
        tourist.Until(Pupil.Tutorials.IsTutorialDue);
        return pupil;
    }

    /// <summary>The server agrees that it is over, the player is free, and he has what it was about, once.</summary>
    public static void AssertHasLearned(Tourist tourist, string tutorial)
    {
        var kept = tourist.World.Accounts.Find(1)!.Player!;
        Assert.Equal(TutorialOverallState.Done, kept.Tutorials.Single(state => state.TutorialId == tutorial).OverallState);
        tourist.Until(() => Tourist.Screen is { BottomBarInteractable: true, TopBarInteractable: true } && tourist.FindAll("TutorialShield").Count == 0);
        Assert.Equal(kept.Game.Dragons.Select(dragon => dragon.Uid).Order(), Player.Dragons.AllDragons.Select(dragon => dragon.Uid).Order());
        switch (tutorial)
        {
            case Lessons.Basic:
                Assert.Equal(1, Player.GetCurrentLevel());
                Assert.Equal(5, kept.Game.Dragons.Where(dragon => dragon.Tier == 1 && dragon.Id != "sheep_1").DistinctBy(dragon => dragon.Id).Count());
                break;
            case Lessons.Hatchery or Lessons.Breeding:
                Assert.Single(kept.Game.Dragons, dragon => dragon.Tier == 0);
                break;
            case Lessons.Arena:
                Assert.Single(ArenaModel.Shared.BattleHistory, battle => battle.IsOffensiveBattle());
                break;
            case Lessons.Guilds:
                Assert.IsType<GuildView>(Tourist.Screen.CurrentView);
                break;
        }
    }

    /// <param name="stops">By the ids of their steps.</param>
    private static void Walk(Tourist tourist, Pupil pupil, string tutorial, Dictionary<string, string> stops)
    {
        pupil.AtStep = step =>
        {
            if (stops.Remove(step, out var stop))
            {
                tourist.Stop(stop);
            }

            // The hand comes to whoever looks for the way in vain. Elsewhere he reads what is said before he follows.
            tourist.Pass(Pupil.Tutorials.LetsPlayerFindHisWay() ? 9 : 1);

            tourist.Film($"tutorial-step-{tutorial}-{Pupil.Tutorials.GetCurrentTutorialStepIndex():00}", 0.05f, count: 1);
        };
        pupil.Learn();

        // None was passed over, as a mask is whose move the board doesn't have.
        var shown = TutorialsDatabase.Get().GetTutorialById(tutorial)!.TutorialSteps!.Where(step => step.StepType != TutorialStepType.HardCoded);
        Assert.Equal(shown.Select(step => step.Id), pupil.Followed);
    }
}
