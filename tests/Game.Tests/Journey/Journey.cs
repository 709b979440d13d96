/*
 * Lives through the days of one account on the stage's clock and reports them line by line through
 * tell. PlayDays starts with PlayFirstHour, which counts as the first day, then sits the player
 * down at fixed hours, and EndDay closes each day. In a sitting FollowHabits goes through the
 * table of habits with one robot and notes battles and first successes. Meanwhile the robot calls
 * LookAround, which books coins under the habit in _doing and tells new popups. Only the time
 * between sitting down and standing up counts as played.
 */
using System.Text.Json;
using Kelvar.Data;
using Kelvar.Game.Tests.Village;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>The life of one account: a few sittings a day, in each of which the player follows his habits.</summary>
/// <param name="sittings">How many of them a day. Whoever plays once has other troubles than who plays all day.</param>
internal sealed class Journey(int seed, int sittings, Action<string> tell) : IDisposable
{
    private const int MostRoundsInASitting = 3;
    /// <summary>
    /// Added to the region number outside the normal mode, so that region 2 there is reported as 8.
    /// </summary>
    private const int RegionsByDay = 6;

    /// <summary>After so many days the player has seen everything that costs no play money.</summary>
    private const int LongJourney = 60;

    private static readonly TimeSpan Sitting = TimeSpan.FromMinutes(10);

    /// <summary>Hours after midnight, and what he begins with, so that nothing always comes last.</summary>
    private static readonly (double Hour, string First)[] Sittings = [(7.5, "collecting"), (13, "revenge"), (20, "guild")];

    /// <summary>
    /// The order is the order of play, turned so that the sitting's first habit leads. The names
    /// are keys as well: Sittings refers to them, and the report and the check of a long journey
    /// use them. A name that is not found here makes the round start at the top.
    /// </summary>
    private readonly (string Feature, Func<Robot, bool> Follow)[] _habits =
    [
        ("collecting", VillageHabits.Collect),
        ("film", VillageHabits.WatchFilm),
        ("mail", VillageHabits.ReadMail),
        ("gifts", VillageHabits.TakeGifts),
        ("trial membership", VillageHabits.VisitTower),
        ("draws", MarketHabits.Draw),
        ("colour draw", MarketHabits.DrawColour),
        ("trust draw", MarketHabits.DrawTrust),
        ("draft box", MarketHabits.OpenBox),
        ("draft meter", MarketHabits.ClaimMeter),
        ("missions", TownHabits.ClaimMissions),
        ("building", VillageHabits.Build),
        ("stores", MarketHabits.SpendSavings),
        ("training", DragonHabits.Train),
        ("feeding", DragonHabits.Feed),
        ("book", DragonHabits.ClaimFromBook),
        ("scale quests", BattleHabits.FollowScales),
        ("event", BattleHabits.FollowEvent),
        ("map", BattleHabits.Explore),
        ("quests", BattleHabits.FollowResources),
        ("egg quest", BattleHabits.HuntEggs),
        ("name", TownHabits.TakeName),
        ("picture", TownHabits.ChoosePicture),
        ("revenge", TownHabits.TakeRevenge),
        ("arena", TownHabits.Duel),
        ("trophy road", TownHabits.WalkTheRoad),
        ("arena shop", TownHabits.SpendMedals),
        ("defence", TownHabits.Defend),
        ("ranking", TownHabits.LookAtRanking),
        ("guild", TownHabits.JoinGuild),
        ("chat", TownHabits.SayHello),
        ("raid", TownHabits.Raid),
        ("breeding", DragonHabits.Breed),
        ("hatching", DragonHabits.Hatch),
    ];

    private readonly Robot _robot = new(seed);
    private readonly Novelty _novelty = new();
    /// <summary>
    /// The minute of play at which each habit first led to something. Its keys are what a long
    /// journey checks against the table.
    /// </summary>
    private readonly Dictionary<string, int> _opened = [];

    /// <summary>Of today.</summary>
    private readonly Dictionary<string, (int Battles, int Won)> _fights = [];

    /// <summary>Where each day has ended.</summary>
    private readonly List<string> _places = [];

    /// <summary>The coins that came in and went out since the last evening, by what the player was doing.</summary>
    private readonly Dictionary<string, (int In, int Out)> _purse = [];
    /// <summary>
    /// Coins that are counted before the first habit are booked under this name.
    /// </summary>
    private string _doing = "lessons";
    private string _told = "";
    /// <summary>
    /// The balance at the last count. It starts at zero, so the coins that a new account owns count
    /// as income.
    /// </summary>
    private int _coins;
    private TimeSpan _played;
    private DateTimeOffset _satDown;

    private static ExplorationState Place => ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!;

    /// <summary>Those by night count on from the others.</summary>
    private static int Region => Place.CurrentRegionNumber + (Place.CurrentExplorationMode == ExplorationMode.Normal ? 0 : RegionsByDay);

    /// <summary>
    /// The finished sittings and the current one. _satDown has to be set before this is read, or
    /// the time would count from the year one.
    /// </summary>
    private TimeSpan Played => _played + (Now - _satDown);

    private DateTimeOffset Now => _robot.Tourist.Stage.Clock.GetUtcNow();

    public void Dispose() => _robot.Dispose();

    public void PlayFirstHour()
    {
        _satDown = Now;
        // Set before the start, so that the lessons are watched too.
        _robot.LooksAround = LookAround;
        _robot.Start();
        // The time is checked between rounds only, so the last round may run past the hour.
        while (Played < TimeSpan.FromHours(1))
        {
            FollowHabits();
        }

        tell($"In the first hour the player waited {_novelty.LongestWait} minutes for something new at worst.");

        StandUp();
    }

    public void PlayDays(int days)
    {
        PlayFirstHour();
        EndDay();
        _robot.LetsBattlesPlay = true;
        // EndDay adds one place a day, and the first hour has already added one: PlayDays(60)
        // plays 59 further days.
        while (_places.Count < days)
        {
            // Midnight is fixed once for all sittings of the day. Worked out anew after the
            // morning, it would already be that of the day after.
            var (battles, midnight) = (_robot.Battles, new DateTimeOffset(Now.Date.AddDays(1), TimeSpan.Zero));
            foreach (var (hour, first) in Sittings.Take(sittings))
            {
                // The hours in Sittings must rise, as each absence runs from the end of the last
                // sitting to the next hour.
                SitDown(midnight.AddHours(hour) - Now);
                // A round that leads to nothing ends the sitting early, since another would hardly
                // find more.
                for (var rounds = 0; rounds < MostRoundsInASitting && !_robot.IsTired && FollowHabits(first); rounds++)
                {
                }

                StandUp();
            }

            Assert.True(_robot.Battles > battles, $"There is nothing to do on day {_places.Count}.");
            EndDay();
        }

        // Counts all evenings at the same place, whether or not they follow each other.
        var longest = _places.CountBy(static place => place).MaxBy(static stay => stay.Value);
        tell($"The player stood longest at {longest.Key}, for {longest.Value} days.");

        // Fewer days or sittings may rightly leave features unopened, so only the full journey is
        // held to this.
        if (days >= LongJourney && sittings == Sittings.Length)
        {
            Assert.True(Region > RegionsByDay, "The sixth region has been too much.");
            Assert.Empty(_habits.Select(static habit => habit.Feature).Except(_opened.Keys));
        }
    }

    public string Describe() => JsonSerializer.Serialize(new
    {
        days = _places.Count,
        level = Robot.Player.GetCurrentLevel(),
        region = Region,
        dragons = Robot.Player.Dragons.Count,
        battles = _robot.Battles,
        won = _robot.Won,
        opened = _opened,
    });

    public string DescribeMishap() => _robot.Tourist.DescribeMishap($"journey-{seed}");

    private void SitDown(TimeSpan absence)
    {
        // Set to the end of the absence before the restart, so that the hours away are not played
        // time. Standing up at 22:30 and returning after nine hours, he sits from 07:30 to 07:40.
        _satDown = Now + absence;
        _robot.EndsAt = _satDown + Sitting;
        _robot.Restart(absence);
    }

    /// <summary>
    /// Both values on the right are worked out before either is stored, so Played still sees the
    /// old _satDown. After 60 minutes and a sitting of 10, _played becomes 70 and the current part
    /// starts again at zero.
    /// </summary>
    private void StandUp() => (_played, _satDown) = (Played, Now);

    private void LookAround()
    {
        // The robot may call this while the game is still starting, when Place and Region have no
        // state to read.
        if (Startup.AppIsBound && ApplicationFacade.TryGetModel<ExplorationModelV2>(out var map) && map.ExplorationState != null)
        {
            _novelty.Minute = (int)Played.TotalMinutes;
            _novelty.LookAround($"{Region}.{Place.CurrentChapterIndex + 1}");
            CountCoins();
            TellPopup();
        }
    }

    /// <summary>Whoever reads the report sees what the player was told, and whether it was true on that day.</summary>
    private void TellPopup()
    {
        // Only the last text is remembered: a popup that stays open is told once, and again when
        // its text changes or another has come in between.
        if (Tourist.Screen.CurrentPopup is not null && Tourist.Topmost is { } top && VillageGame.Read(top.GameObject).Replace('\n', ' ') is var text && text != _told)
        {
            _told = text;
            tell($"{Now:ddd HH:mm}, level {Robot.Player.GetCurrentLevel()}: {text}");
        }
    }

    private void CountCoins()
    {
        // Sees only the difference since the last look. Gaining 500 and spending 200 in between is
        // booked as 300 in; a fall of 120 adds 120 to what went out.
        var change = Robot.Player.GetResourceAmount(ResourceType.Coin) - _coins;
        var (earned, spent) = _purse.GetValueOrDefault(_doing);
        if (change != 0)
        {
            _purse[_doing] = (earned + Math.Max(change, 0), spent - Math.Min(change, 0));
            _coins += change;
        }
    }

    /// <returns>Whether any of them led to something.</returns>
    private bool FollowHabits(string first = "collecting")
    {
        // Starting with guild, the round runs from there to hatching and then from collecting to
        // ranking.
        var (hasActed, start) = (false, Array.FindIndex(_habits, habit => habit.Feature == first));
        foreach (var (feature, follow) in _habits.Skip(start).Concat(_habits.Take(start)))
        {
            // He goes home before _doing changes, so coins noticed on the way still belong to the
            // habit before.
            _robot.GoHome();
            _doing = feature;
            var (battles, won) = (_robot.Battles, _robot.Won);
            var acts = follow(_robot);
            // Battles are noted even when the habit reports that it led to nothing.
            if (_robot.Battles > battles)
            {
                var (earlier, earlierWon) = _fights.GetValueOrDefault(feature);
                _fights[feature] = (earlier + _robot.Battles - battles, earlierWon + _robot.Won - won);
            }

            if (acts)
            {
                hasActed = true;
                // Succeeds only the first time, so the minute stays that of the first success and
                // is told once.
                if (_opened.TryAdd(feature, (int)Played.TotalMinutes))
                {
                    _novelty.Meet("feature", feature);
                    tell($"{feature} after {Played.TotalMinutes:0} minutes, at level {Robot.Player.GetCurrentLevel()}");
                }
            }
        }

        return hasActed;
    }

    private void EndDay()
    {
        var player = Robot.Player;
        // Comes first because the lines below number the day by the length of this list. Chapter
        // and node count from zero: region 2, chapter 0, node 3 reads 2.1.4.
        _places.Add($"{Region}.{Place.CurrentChapterIndex + 1}.{Place.CurrentNodeIndex + 1}");
        // A dragon is written as the first letter of its rarity and its level, so a legendary one
        // at level 12 is L12.
        tell($"Day {_places.Count}, {Played.TotalMinutes:0} minutes, at {_places[^1]}, level {player.GetCurrentLevel()}, "
            + $"power {Flock.Fighters.Sum(static dragon => dragon.GetPowerRating())} against {ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentNodeBattleData()?.PowerRating}, "
            + $"won {string.Join(", ", _fights.Select(static fights => $"{fights.Value.Won} of {fights.Value.Battles} for {fights.Key}"))}, "
            + $"team {string.Join(' ', Flock.Fighters.Select(static dragon => $"{dragon.Data!.Rarity.ToString()[0]}{dragon.Level}"))}, "
            + $"growing {string.Join(' ', Flock.Favourites.Select(static dragon => $"{dragon.Data!.Rarity.ToString()[0]}{dragon.Level}"))}, {player.Dragons.Count} dragons, "
            + string.Join(", ", new[] { ResourceType.Coin, ResourceType.Fish, ResourceType.Egg, ResourceType.Rune, ResourceType.PuzzleEnergy, ResourceType.Medal }.Select(kind => $"{player.GetResourceAmount(kind)} {kind}")));
        tell($"New on day {_places.Count}: {_novelty.EndDay()}");
        tell($"Coins on day {_places.Count}: {string.Join(", ", _purse.Where(static coins => coins.Value is not (0, 0)).OrderByDescending(static coins => coins.Value.In)
            .Select(static coins => $"{coins.Key} +{coins.Value.In} -{coins.Value.Out}"))}");
        // Cleared only after they have been told. _coins stays, or the whole balance would count
        // as income on the next day.
        _fights.Clear();
        _purse.Clear();
    }
}
