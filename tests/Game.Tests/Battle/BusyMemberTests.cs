using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Arena;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The team screen while two members sit on a nest.</summary>
public sealed class BusyMemberTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public BusyMemberTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Others_take_the_places_of_members_that_stay_on_their_nest()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, Breed);
        var team = _tourist.FindAll<BattleTeamSelection>().Single();
        // Read before LeaveOnNest, while the breeding members still hold their places, since the
        // later checks compare against them.
        var before = team.Dragons;
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        Assert.Contains(before, static member => member!.BusySpot != null);

        LeaveOnNest();

        Assert.Equal(5, team.Dragons.DistinctBy(static member => member!.Id).Count());
        Assert.All(team.Dragons, static member => Assert.Null(member!.BusySpot));
        // Intersect keeps the order of its first sequence, so the free members must all have
        // stayed, and in the same order among themselves.
        Assert.Equal(before.Where(static member => member!.BusySpot == null), team.Dragons.Intersect(before));
        BattleWalks.Begin(_tourist);
        Assert.Equal(runes, Tourist.Player.GetResourceAmount(ResourceType.Rune));

        // Their places are only lent.
        Assert.Equal(before.Select(static member => member!.Uid), Tourist.Player.GetTeam(0).Dragons.Select(static member => member.Uid));
    }

    /// <summary>Of a film whose answer was lost the game only hears by the changed times.</summary>
    [Fact]
    public void They_stay_there_when_a_film_shortens_the_breeding()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, Breed);
        LeaveOnNest();
        _tourist.Back();

        _tourist.Change(static player => player.Breeding.Shorten(BreedingPair.SpotId, 60_000));
        _tourist.Tap("node2");
        _tourist.WaitFor<BattleInfoView>();

        // If the breeding had ended, nobody would be busy and the next check would pass without
        // proving anything.
        Assert.True(Tourist.Player.IsBreeding());
        Assert.All(_tourist.FindAll<BattleTeamSelection>().Single().Dragons, static member => Assert.Null(member!.BusySpot));
    }

    [Fact]
    public void Those_who_stand_in_fight_a_duel_too()
    {
        _tourist.Change(static player => Breed(player));
        var members = Tourist.Player.GetTeam(0).Dragons.ConvertAll(static member => member.Uid);
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        LeaveOnNest();
        var chosen = _tourist.FindAll<BattleTeamSelection>().Single().Dragons.ConvertAll(static member => member!.Uid);
        Assert.NotEqual(members, chosen);

        var fight = BattleWalks.Begin(_tourist);

        Assert.Equal(chosen, fight.Battle.Model.PlayerTeam.Select(static member => member!.Uid));
        _tourist.Settle();
        // Change only serves to read here: the callback compares the saved team after the duel and
        // alters nothing.
        _tourist.Change(player => Assert.Equal(members, player.Game.TeamState.Teams[0].Dragons.ConvertAll(static member => member.Uid)));
    }

    [Fact]
    public void A_game_that_is_cut_off_on_the_way_into_a_duel_gives_the_places_back_at_its_next_start()
    {
        _tourist.Change(static player => Breed(player));
        var members = Tourist.Player.GetTeam(0).Dragons.ConvertAll(static member => member.Uid);
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        LeaveOnNest();
        _tourist.Tap("action");
        // The lent places must have reached the server before the two snapshots are taken, or the
        // restart would have nothing to give back.
        _tourist.Until(() => !GetMembersOnServer().SequenceEqual(members));
        var preferences = Directory.GetFiles(Device.PersistentDataPath, "Preferences.json*").ToDictionary(static file => file, File.ReadAllBytes);
        PlayerTeamData lent = new();
        // Belongs together with the preferences read above: the restart puts back both, so device
        // and server each return to the moment on the way into the duel.
        _tourist.World.ChangePlayer(1, player => lent = player.Game.TeamState.Teams[0].GetCopy());

        // What the game still puts in order when it is closed is undone.
        _tourist.Restart(
            whileClosed: () => preferences.ToList().ForEach(static file => File.WriteAllBytes(file.Key, file.Value)),
            meanwhile: player => player.Game.TeamState.Teams[0] = lent);

        // Checked twice, since the game may have its members back before the server has heard of
        // it: first in the game, then on the server once all has settled.
        Assert.Equal(members, Tourist.Player.GetTeam(0).Dragons.ConvertAll(static member => member.Uid));
        _tourist.Settle();
        Assert.Equal(members, GetMembersOnServer());
    }

    /// <summary>Nobody else is yellow, and the battle asks for somebody who is.</summary>
    [Fact]
    public void A_battle_that_waits_for_a_dragon_on_its_nest_offers_to_bring_it_back()
    {
        BattleWalks.OpenTeamScreen(_tourist, 3, 1, 4, BreedAllYellow);

        // Whoever sends it away can call it back.
        var team = _tourist.FindAll<BattleTeamSelection>().Single();
        // Single throws unless exactly one member is busy, so the partner on the nest must not
        // stand in this team.
        var nesting = team.Dragons.Single(static member => member?.BusySpot != null)!;
        // The first tap has to take the dragon out and the second to put it back, so the loop ends
        // with it in the team, as the rest of the test needs.
        foreach (var isMember in new[] { false, true })
        {
            _tourist.Tap(_tourist.FindAll<DragonSelection>().Single().GetComponentsInChildren<DragonCardUI>().First(card => card.DragonUid == nesting.Uid));
            _tourist.Pass(0.3f);
            Assert.Equal(isMember, team.Dragons.Contains(nesting));
        }

        _tourist.Tap("action");
        Assert.Null(_tourist.WaitForPopup<SpeedUpPopupHandler>().OtherWay);
        _tourist.Pass(0.4f);
        _tourist.TapAndAgree("button");
        _tourist.SeeRewards();

        _tourist.WaitFor<BattleInfoView>();
        var fight = BattleWalks.Begin(_tourist);
        // Index 2 is the third place, the one that the dragon from the nest has to fill.
        Assert.Equal(DragonClass.Valorous, fight.Battle.Model.PlayerTeam[2]!.Data!.ClassType);
    }

    [Fact]
    public void A_baby_takes_the_place_of_a_dragon_on_its_nest_once_it_is_trained()
    {
        // The baby is given after BreedAllYellow, which removes the Valorous dragons but one and
        // would take a Valorous baby with them.
        BattleWalks.OpenTeamScreen(_tourist, 3, 1, 4, static player =>
        {
            BreedAllYellow(player);
            player.Rewards.GiveDragon("kitwi_marigust", 1, 0);
        });

        LeaveOnNest();
        _tourist.WaitForPopup<TrainingRequiredPopupHandler>().OnConfirm();
        _tourist.Settle();

        Assert.Equal("kitwi_marigust", _tourist.FindAll<BattleTeamSelection>().Single().Dragons[2]!.Id);
    }

    [Fact]
    public void Nobody_is_offered_to_go_without_all_of_his_dragons()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, static player =>
        {
            // Breeding has to start first: the next line keeps only dragons with a BreedSpot, so
            // nobody is left to stand in.
            Breed(player);
            player.Game.Dragons.RemoveAll(static dragon => string.IsNullOrEmpty(dragon.BreedSpot));
        });

        _tourist.Tap("action");

        Assert.Null(_tourist.WaitForPopup<SpeedUpPopupHandler>().OtherWay);
    }

    /// <summary>
    /// Reads through ChangePlayer without changing anything. The result is whatever the callback
    /// assigned, so this relies on the callback having run when ChangePlayer returns.
    /// </summary>
    private List<string> GetMembersOnServer()
    {
        List<string> members = [];
        _tourist.World.ChangePlayer(1, player => members = player.Game.TeamState.Teams[0].Dragons.ConvertAll(static member => member.Uid));
        return members;
    }

    private static void Breed(KeptPlayer player)
    {
        var members = player.Game.TeamState.Teams[0].Dragons.ConvertAll(member => player.FindDragon(member.Uid));
        // Pairs the first team member with each owned dragon, then the second member, and so on,
        // until two different dragons can breed. The first of the pair is thus a team member,
        // while the other may be any dragon. First throws if no pair fits.
        var (first, second) = members.SelectMany(_ => player.Game.Dragons, static (one, other) => (one, other))
            .First(pair => pair.one != pair.other && BreedingPair.Of(player.Content, player.KindOf(pair.one), player.KindOf(pair.other)) != null);
        player.Breeding.Start(BreedingPair.SpotId, first, second);
    }

    /// <summary>One is left, and sits on the nest.</summary>
    private static void BreedAllYellow(KeptPlayer player)
    {
        var yellow = player.Game.Dragons.FindAll(dragon => player.KindOf(dragon).ClassType == DragonClass.Valorous);
        // The partner is sought among the dragons that aren't yellow, so the removal below can't
        // take it.
        var (nesting, partner) = yellow.SelectMany(_ => player.Game.Dragons.Except(yellow), static (one, other) => (one, other))
            .First(pair => BreedingPair.Of(player.Content, player.KindOf(pair.one), player.KindOf(pair.other)) != null);
        // The nesting dragon is yellow too and leaves the saved teams with the others; only the
        // next line spares it, among the owned dragons.
        player.Game.TeamState.Teams.ForEach(team => team.Dragons.RemoveAll(member => yellow.Exists(dragon => dragon.Uid == member.Uid)));
        player.Game.Dragons.RemoveAll(dragon => dragon != nesting && yellow.Contains(dragon));
        player.Breeding.Start(BreedingPair.SpotId, nesting, partner);
    }

    /// <summary>
    /// Needs a popup that offers a way besides speeding up; the tests that expect OtherWay to be
    /// null don't call it.
    /// </summary>
    private void LeaveOnNest()
    {
        _tourist.Tap("action");
        _tourist.WaitForPopup<SpeedUpPopupHandler>();
        _tourist.Pass(0.4f);
        _tourist.Tap("MultiVerticalButtonsBlock/first");
        _tourist.Settle();
    }
}
