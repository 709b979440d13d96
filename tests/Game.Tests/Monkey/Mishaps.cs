/*
 * Rolls dice for trouble and brings it on the game: a bad connection, refused commands, lost time,
 * a changed player, a restless desktop. Draw rolls for each allowed entry of one table and hands
 * back the actions that fell due without running them. End then mends the connection, lets
 * commands through again and sets the clock right, while a new window size or a changed player
 * stays. A refusal happens only when the server meets a command, so it waits in _refused until the
 * next Draw writes it into the diary.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>
/// What an unkind world does to the monkey. Each is a chance of its own, with dice of its own, so that any can be left out while the
/// others fall as before.
/// </summary>
internal sealed class Mishaps
{
    /// <summary>
    /// About half of the refusals carry this code; the others draw theirs from ErrorType.
    /// </summary>
    private const int CommonError = 243;

    private static readonly TimeSpan[] Absences = [TimeSpan.FromMinutes(2), TimeSpan.FromMinutes(40), TimeSpan.FromHours(9), TimeSpan.FromDays(1), TimeSpan.FromDays(8)];
    private static readonly TimeSpan[] ClockChanges = [TimeSpan.FromHours(1), TimeSpan.FromDays(1), TimeSpan.FromDays(30), -TimeSpan.FromHours(2), -TimeSpan.FromDays(1)];
    private static readonly (int Width, int Height)[] Windows = [(1152, 2048), (576, 1024), (400, 700), (600, 800), (1280, 720), (240, 240)];
    private static readonly string[] Campaigns = ["welcome", "first-come", "next-century", "no such campaign"];

    private readonly Cage _cage;
    private readonly Diary _diary;
    /// <summary>
    /// OneIn is the chance at each draw: 12 means that the mishap falls about once in twelve draws.
    /// The key is the name used in the choice, and also part of the purpose for which Draw asks for
    /// dice.
    /// </summary>
    private readonly Dictionary<string, (int OneIn, Action<Random> Happen)> _all;
    private readonly HashSet<string> _allowed;
    /// <summary>
    /// The sum of all changes by SetClock since the last End. A day forward and two hours back make
    /// 22 hours, which End takes back in one step.
    /// </summary>
    private TimeSpan _clockIsWrongBy;
    /// <summary>
    /// Written by the doorkeeper while the server handles a command, and emptied by Draw in one
    /// atomic exchange, so that a refusal is noted once.
    /// </summary>
    private string? _refused;

    /// <param name="choice">The names of those that may happen, or with a minus before each, of those that may not; none for all.</param>
    public Mishaps(Cage cage, Diary diary, string[] choice)
    {
        (_cage, _diary) = (cage, diary);
        _all = new()
        {
            ["cut"] = (300, Cut),
            ["lost"] = (100, LoseAnswers),
            ["web"] = (40, LoseWebCalls),
            ["late"] = (60, DelayAnswers),
            ["refused"] = (60, RefuseCommand),
            ["asleep"] = (160, Sleep),
            ["closed"] = (300, Close),
            ["fortune"] = (150, ChangeFortune),
            ["elsewhere"] = (150, PlayElsewhere),
            ["link"] = (70, FollowLink),
            ["others"] = (50, HearOfOthers),
            ["clock"] = (250, SetClock),
            ["focus"] = (60, LookAway),
            ["minimised"] = (160, Minimise),
            ["resized"] = (160, Resize),
            ["wheel"] = (12, TurnWheel),
            ["keys"] = (25, HoldKey),
        };
        // TrueForAll holds for an empty choice too: nothing is spared then, and all are allowed.
        // With "-cut" and "-web", the other fifteen of the seventeen remain.
        var (named, areSpared) = (choice.Select(name => name.TrimStart('-')).ToList(), Array.TrueForAll(choice, name => name.StartsWith('-')));
        // A misspelt name stops the run here; otherwise it would quietly allow or spare nothing.
        if (named.Except(_all.Keys).FirstOrDefault() is { } unknown)
        {
            throw new ArgumentException($"There is no mishap \"{unknown}\", only {string.Join(", ", _all.Keys)}.", nameof(choice));
        }

        _allowed = [.. areSpared ? _all.Keys.Except(named) : named];
    }

    /// <param name="dice">Gives dice for a purpose.</param>
    public List<Action> Draw(Func<string, Random> dice)
    {
        if (Interlocked.Exchange(ref _refused, null) is { } refused)
        {
            _diary.NoteTrouble(refused);
        }

        // The list is filled at once, so all dice are rolled here and not when the actions run.
        // The dice that decided whether a mishap happens go on to decide its details, so those
        // don't depend on what other mishaps roll.
        return
        [
            .. from mishap in _all
               where _allowed.Contains(mishap.Key)
               let own = dice($"mishap {mishap.Key}")
               where own.Next(mishap.Value.OneIn) == 0
               select (Action)(() => mishap.Value.Happen(own)),
        ];
    }

    /// <summary>No more of it until the next draw.</summary>
    public void End()
    {
        // A doorkeeper that has met no fitting command is still waiting, and would otherwise
        // refuse one after the mishaps are meant to be over.
        _cage.World.Doorkeeper = null;
        _cage.MendConnection();
        // Changes that cancel each other out, such as a day forward and a day back, leave nothing
        // to put right.
        if (_clockIsWrongBy != default)
        {
            _diary.NoteTrouble("the clock is put right");
            _cage.Tourist.Stage.Clock.Set(-_clockIsWrongBy);
            _clockIsWrongBy = default;
        }
    }

    // The connection and the server.

    public void Cut(Random dice)
    {
        _diary.NoteTrouble("the connection is cut");
        _cage.Cut();
    }

    private void LoseAnswers(Random dice)
    {
        // When the command arrives, the server has carried it out and the game doesn't know;
        // otherwise neither has. The outage is counted down by Cage.Pass once the cable is pulled:
        // 0.3 s is over within the first half second of Cage.Wait, while 40 s outlasts the 8.5 s
        // that it waits at the most.
        var (arrives, outage) = (dice.Next(2) == 0, Pick(dice, [0.3f, 2, 8, 40]));
        _diary.NoteTrouble($"the next {(arrives ? "answer" : "command")} will be lost, and all else for {outage} s");
        _cage.LoseNext(arrives, outage);
    }

    private void LoseWebCalls(Random dice)
    {
        // The upper bound is excluded, so one to six calls are lost.
        var (arrive, count) = (dice.Next(2) == 0, dice.Next(1, 7));
        _diary.NoteTrouble($"the next {count} {(arrive ? "answers" : "calls")} of the web services will be lost");
        _cage.LoseNextCalls(count, arrive);
    }

    private void DelayAnswers(Random dice)
    {
        // Nothing is lost here: the answers are dammed up, and Cage.Pass lets them go when the
        // delay has run out.
        var delay = Pick(dice, [1f, 3, 7, 12, 25]);
        _diary.NoteTrouble($"answers come {delay} s late");
        _cage.Delay(delay);
    }

    /// <summary>With anything but a ban, which nobody comes back from.</summary>
    private void RefuseCommand(Random dice)
    {
        var errors = Enum.GetValues<ErrorType>().Where(static error => error is > 0 and not (ErrorType.LoginTemporaryBan or ErrorType.LoginPermanentBan));
        // The dice are rolled a second time only when the common error isn't taken.
        var error = dice.Next(2) == 0 ? CommonError : (int)Pick(dice, [.. errors]);
        var world = _cage.World;
        _diary.NoteTrouble($"the next command will be refused with error {error}");
        // Commands without the prefix pass and leave the doorkeeper in place. The first one with
        // it removes the doorkeeper before the exception is thrown, so the game's next try gets
        // through.
        world.Doorkeeper = command =>
        {
            if (command.StartsWith("n.", StringComparison.Ordinal))
            {
                world.Doorkeeper = null;
                _refused = $"{command} was refused with error {error}";
                throw new CommandException("The monkey's server is in a bad mood.", error);
            }
        };
    }

    // The player and the world he plays in.

    /// <summary>No system tells the game that it has slept, and some don't count the time. A hidden window hears at least that it is seen again.</summary>
    public void Sleep(Random dice)
    {
        var (absence, clock) = (Pick(dice, Absences), _cage.Tourist.Stage.Clock);
        switch (dice.Next(3))
        {
            case 0:
                _diary.NoteTrouble($"the machine sleeps for {absence}");
                clock.Sleep(absence);
                break;
            case 1:
                _diary.NoteTrouble($"the machine sleeps for {absence}, which its system doesn't count");
                // This moves the clock as SetClock does, but leaves _clockIsWrongBy alone: the
                // time has really passed, and End must not take it back.
                clock.Set(absence);
                break;
            default:
                _diary.NoteTrouble($"the machine sleeps for {absence} with the window hidden");
                // The clock moves between the two calls, so that the game finds the time gone when
                // it hears that it is seen again.
                _cage.Stage.ChangePause(true);
                clock.Advance(absence);
                _cage.Stage.ChangePause(false);
                break;
        }
    }

    public void Close(Random dice)
    {
        // Half of the time the game opens again at once; otherwise one of the absences passes
        // first.
        var absence = dice.Next(2) == 0 ? TimeSpan.Zero : Pick(dice, Absences);
        _diary.NoteTrouble($"the game is closed for {absence}");
        _cage.Restart(absence);
    }

    private void ChangeFortune(Random dice)
    {
        // "poor" stands twice among four entries and so comes up half of the time. The change is
        // handed to Cage.Restart, which makes it between two games, so that the next one starts
        // with the new amounts.
        var (name, change) = Pick<(string, Action<KeptPlayer>)>(dice, [("poor", Impoverish), ("poor", Impoverish), ("full of everything but runes", Cram), ("rich", Enrich)]);
        _diary.NoteTrouble($"the game is closed, and its player is {name} when it opens again");
        _cage.Restart(TimeSpan.Zero, change);
    }

    private static void Impoverish(KeptPlayer player)
    {
        Array.ForEach([ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], type => player.Wallet[type] = 0);
        Array.ForEach([ResourceType.PuzzleEnergy, ResourceType.PvPEnergy, ResourceType.GuildEnergy], type =>
        {
            // Grow runs while the old amount still stands, so whatever it adds is wiped out by the
            // next line as well.
            player.Energies.Grow(type);
            player.Wallet[type] = 0;
        });
    }

    private static void Cram(KeptPlayer player)
    {
        // Adding just the room that is left fills each store to its limit without going over it.
        Array.ForEach([ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], type => player.Wallet[type] += player.Wallet.RoomFor(type));
        player.Wallet[ResourceType.Rune] = 0;
        var room = player.Content.Curves.GetIntCurveById("roster capacity").Nearest(player.PlayerLevel - 1)
            + player.Game.CapacityState.ExtraRosterStorage + player.Game.CapacityState.ExtraVipRosterStorage;
        // The loop ends only because each gift adds to Game.Dragons. A roster that is already full
        // or overfull gets nothing.
        while (player.Game.Dragons.Count < room)
        {
            player.Rewards.GiveDragon("sheep_1");
        }
    }

    /// <summary>
    /// Runes are added without asking for room, while coins and fish take half of what is left:
    /// with room for 600 coins, 300 come in.
    /// </summary>
    private static void Enrich(KeptPlayer player)
    {
        player.Wallet[ResourceType.Rune] += 5000;
        Array.ForEach([ResourceType.Coin, ResourceType.Fish], type => player.Wallet[type] += player.Wallet.RoomFor(type) / 2);
        Array.ForEach([ResourceType.PuzzleEnergy, ResourceType.PvPEnergy, ResourceType.GuildEnergy], player.Energies.Fill);
    }

    /// <summary>The game falls asleep, and its player takes up another device. When he is back, it still shows what he had then.</summary>
    private void PlayElsewhere(Random dice)
    {
        // The id is read before the cut, because the list holds only those who are online. Zero
        // means that nobody is, and then nothing happens.
        var id = _cage.World.Online.AccountIds.FirstOrDefault();
        if (id == 0)
        {
            return;
        }

        _cage.Cut();
        _cage.World.Accounts.Change(id, static account => account.DeviceUid = "another device");
        // One to five deeds follow each other on the same player, so a later one meets what the
        // earlier ones left. Letting dragons go stands twice among ten entries, and so comes up
        // once in five.
        for (var deeds = dice.Next(1, 6); deeds > 0; deeds--)
        {
            var (name, deed) = Pick<(string, Action<KeptPlayer>)>(dice,
            [
                ("lets dragons go", player => LetGo(player, dice)),
                ("lets dragons go", player => LetGo(player, dice)),
                ("breeds", player => player.Breeding.Start(BreedingPair.SpotId, Pick(dice, [.. player.Game.Dragons]), Pick(dice, [.. player.Game.Dragons]))),
                ("takes a child home", static player => player.Breeding.SpeedUp(BreedingPair.SpotId)),
                ("warms a nest", player => player.Nests.AddEgg(Pick(dice, [.. player.Content.Slots.GetTable<SlotData>()]).Guid!)),
                ("empties a nest", static player => player.Nests.SpeedUp(player.Nests.State.Slots[0].Id)),
                ("builds", player => player.Village.StartUpgrade(Pick(dice, Enum.GetValues<BuildingType>()))),
                ("has built", static player => player.Village.FinishAll()),
                ("trains", player => player.Care.Train(Pick(dice, [.. player.Game.Dragons]))),
                ("spends all he has", Impoverish),
            ]);
            try
            {
                // The note comes after the deed, so the diary tells only of deeds that went
                // through. Exceptions of other kinds than those caught below are passed on.
                _cage.World.ChangePlayer(id, deed);
                _diary.NoteTrouble($"on another device the player {name}");
            }
            catch (Exception refusal) when (refusal is CommandException or BackendException or ArgumentException)
            {
                // There he is told why not, too.
            }
        }
    }

    /// <summary>
    /// The pupil is the dragon above tier 0 whose kind can reach the highest tier, the first one
    /// among equals. Of the others that aren't breeding, each goes with a chance of one in four,
    /// until ten are chosen; there may be none at all.
    /// </summary>
    private static void LetGo(KeptPlayer player, Random dice)
    {
        var pupil = player.Game.Dragons.Where(static dragon => dragon.Tier > 0).MaxBy(dragon => player.KindOf(dragon).MaxTier)!;
        player.Care.Release(pupil, [.. player.Game.Dragons.Where(dragon => dragon != pupil && string.IsNullOrEmpty(dragon.BreedSpot) && dice.Next(4) == 0).Take(10)]);
    }

    private void FollowLink(Random dice)
    {
        var campaign = Pick(dice, Campaigns);
        _diary.NoteTrouble($"a link opens the campaign \"{campaign}\"");
        // The record of redeemed codes is emptied first, so that a campaign which comes up again
        // isn't turned down for having been used.
        _cage.World.AsAWhole(() => _cage.World.Shared.Open<DeepLinkHandler.Redemptions>().AccountsByCode.Clear());
        // The name is escaped because it may hold spaces: "no such campaign" becomes
        // "no%20such%20campaign". The link is opened before LinkArrived tells the game about it.
        DeepLink.Open($"kelvar://gift?campaignId={Uri.EscapeDataString(campaign)}");
        DeepLinkController.LinkArrived.Invoke();
    }

    private void SetClock(Random dice)
    {
        var change = Pick(dice, ClockChanges);
        _diary.NoteTrouble($"somebody sets the machine's clock by {change}");
        _clockIsWrongBy += change;
        _cage.Tourist.Stage.Clock.Set(change);
    }

    private void HearOfOthers(Random dice)
    {
        var (world, id) = (_cage.World, _cage.World.Online.AccountIds.FirstOrDefault());
        if (id == 0)
        {
            return;
        }

        var neighbour = Pick(dice, [.. world.Neighbours.All.Take(200)]);
        var guild = world.Guilds.Of(id);
        var hasRoom = guild is { IsFull: false } && world.Guilds.Of(neighbour.Id) == null;
        // FirstOrDefault gives 0 when no member is a neighbour, and the pattern turns that, like a
        // missing guild, into null.
        var other = guild?.MemberIds.FirstOrDefault(Neighbourhood.IsNeighbour) is { } member and not 0 ? member : (long?)null;
        (string News, Action Happen)[] news =
        [
            ("somebody attacks in the arena", () => world.ChangePlayer(id, player => Attack(neighbour, player, dice))),
            .. guild == null ? [("a guild invites him", () => Invite(world, id, dice))] : Array.Empty<(string, Action)>(),
            .. hasRoom ? [("somebody joins his guild", () => world.Guilds.Join(guild!.Id, neighbour.Id))] : Array.Empty<(string, Action)>(),
            .. other is { } mate
                ? [
                    ("somebody else leads his guild", () => world.Guilds.HandOver(mate)),
                    ("he leads his guild", () => world.Guilds.HandOver(id)),
                    .. guild!.LeaderId == mate ? [("he is sent away from his guild", () => world.Guilds.Kick(id))] : new (string, Action)[] { ("somebody leaves his guild", () => world.Guilds.Leave(mate)) },
                ]
                : Array.Empty<(string, Action)>(),
        ];
        var (what, happen) = Pick(dice, news);
        _diary.NoteTrouble(what);
        world.AsAWhole(happen);
    }

    private static void Attack(Neighbour neighbour, KeptPlayer player, Random dice)
    {
        // Without a defence, during a duel or after the season's end nothing happens, though the
        // diary has already told of an attack.
        if (player.Arena is { Defence.Count: > 0, Duels.Running: null, IsSeasonOver: false })
        {
            NeighbourAttacks.Attack(neighbour, player, ArenaBattleType.Offensive, player.Now, dice);
        }
    }

    private static void Invite(ServiceWorld world, long id, Random dice)
    {
        // Guilds that are full or have already invited him are left out. When none remains, no
        // invitation is sent.
        var candidates = world.Guilds.All.Where(guild => !guild.IsFull && !guild.Invitations.Exists(sent => sent.AccountId == id)).ToArray();
        if (candidates.Length > 0)
        {
            var inviting = Pick(dice, candidates);
            world.Guilds.Invite(inviting.Id, id, inviting.LeaderId);
        }
    }

    // The desktop.

    private void LookAway(Random dice)
    {
        _diary.NoteTrouble("the player turns to another window, and lets the mouse go there");
        _cage.Hands.MoveTo(Anywhere(dice));
        // The button goes down and isn't released here, so the window loses the focus in the
        // middle of a drag. The short passes give the game some frames to see the press and the
        // movement first.
        _cage.Hands.PressButton();
        _cage.Pass(0.1f);
        _cage.Hands.MoveTo(Anywhere(dice));
        _cage.Pass(0.1f);
        _cage.Hands.Turn(toThisWindow: false);
        _cage.Pass(1);
        _cage.Hands.Turn(toThisWindow: true);
        _cage.Hands.MoveTo(Anywhere(dice));
    }

    private void Minimise(Random dice)
    {
        // Longer frames keep the wait cheap: seven minutes take about 2100 steps instead of 12600.
        // Cage.Pass still takes smaller ones while the game loads or waits for an answer. Unlike
        // in Sleep, the time is played through and not skipped.
        const float Frame = 0.2f;
        var minutes = dice.Next(1, 8);
        _diary.NoteTrouble($"the window is out of sight for {minutes} minutes");
        _cage.Hands.Turn(toThisWindow: false);
        _cage.Stage.ChangePause(true);
        _cage.Pass(minutes * 60, Frame);
        _cage.Stage.ChangePause(false);
        _cage.Hands.Turn(toThisWindow: true);
    }

    private void Resize(Random dice)
    {
        var (width, height) = Pick(dice, Windows);
        _diary.NoteTrouble($"the window is now {width} x {height}");
        _cage.Hands.Window = new(width, height);
        // The picture isn't kept; taking it makes the game draw itself once at the new size.
        _cage.Tourist.Stage.TakePicture(width, height).Dispose();
    }

    private void TurnWheel(Random dice)
    {
        // One to six notches, all in one direction. Each pass of 0.03 s is shorter than a usual
        // frame, so as a rule each notch gets a frame of its own.
        var (notches, step) = (dice.Next(1, 7), dice.Next(2) == 0 ? 1 : -1);
        _diary.Note($"the wheel turns by {notches * step}");
        _cage.Hands.MoveTo(Anywhere(dice));
        for (var i = 0; i < notches; i++)
        {
            _cage.Hands.TurnWheel(new Vector2(0, step));
            _cage.Pass(0.03f);
        }
    }

    private void HoldKey(Random dice)
    {
        // Two of three times the key is only tapped, otherwise it is held for 0.8 s. Time passes
        // through the cage meanwhile, so outages and delays go on running out.
        var (key, seconds) = (Pick(dice, Enum.GetValues<Key>()), Pick(dice, [0.05f, 0.05f, 0.8f]));
        _diary.Note($"the key {key} is down for {seconds} s");
        _cage.Hands.Hold(key, seconds, time => _cage.Pass(time));
    }

    /// <summary>
    /// The origin is the middle of the stage, so each factor runs from -0.5 up to, but not
    /// including, 0.5. Rolls of 0.75 and 0.5 give a point a quarter of the size off the middle
    /// along x.
    /// </summary>
    private static Vector2 Anywhere(Random dice) => new Vector2(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f) * StageSpace.Size;

    /// <summary>
    /// There must be at least one choice, since an empty array has no element 0 to give. An entry
    /// that is listed twice comes up twice as often, which several callers use as a weight.
    /// </summary>
    private static T Pick<T>(Random dice, T[] choices) => choices[dice.Next(choices.Length)];
}
