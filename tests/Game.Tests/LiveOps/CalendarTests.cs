/*
 * Follows the calendar of live events from its entries to what the player gets. Most tests start a
 * ServedGame, a client with its own server, change the player on the server or move the clock, and
 * run the game until the client's models show the effect. The date test needs no game and asks a
 * small LiveCalendar directly. The helpers at the end walk through an event's fields by their
 * serialized keys, so that the year's test can compare each event with the JSON it was written in.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Village;
using Kelvar.Shop;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Brimlo.Pirro1;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.LiveOps;

public sealed class CalendarTests
{
    [Fact]
    public void An_offer_of_the_arena_is_new_only_to_those_who_may_enter_it_and_others_to_those_who_have_played_for_some_time()
    {
        using var game = new ServedGame(now: new DateTimeOffset(2030, 5, 14, 18, 0, 0, TimeSpan.Zero));
        var shop = ApplicationFacade.GetModel<ShopModel>();
        Assert.Equal(0, shop.GetNewOfferCount());

        // Levels only rise here: one new offer at level 6, a second at level 10. The change is
        // made on the server, so the count is awaited rather than read at once.
        foreach (var (level, offers) in new[] { (6, 1), (10, 2) })
        {
            ReachLevel(game, level);
            game.Game.RunUntil(() => shop.GetNewOfferCount() == offers);
        }
    }

    [Fact]
    public void A_year_of_events_arrives_whole_with_its_texts_and_pictures()
    {
        using var game = new ServedGame();
        ReachLevel(game, 100);
        var (from, calendar) = (game.Game.Stage.Clock.GetUtcNow(), game.Game.Services.GameServer.World.Content.Game.Calendar);
        var (to, events, isFetched) = (from.AddYears(1), new List<BrimloEvent>(), false);
        // The fetcher is a coroutine that fills the list; the flag is set after it has ended,
        // which tells an empty answer from an unfinished one.
        IEnumerator Fetch()
        {
            yield return ApplicationFacade.GetService<ActiveEventFetcher>()!.GetActiveEventsForDateRange(from, to, events);
            isFetched = true;
        }

        RuntimeHook.StartRoutine(Fetch());
        game.Game.RunUntil(() => isFetched);

        var scheduled = calendar.Between(from.ToUnixTimeMilliseconds(), to.ToUnixTimeMilliseconds()).ToList();
        // Same events in the same order, and each entry's Kind must be the name of the client's
        // event type.
        Assert.Equal(scheduled.Select(live => (live.Id, live.Entry.Kind)), events.Select(live => (live.Name, live.GetType().Name)));
        // Each entry must come up at least once within the year, or its texts and pictures would
        // go unchecked below.
        Assert.Equal(calendar.Entries.Count, scheduled.DistinctBy(live => live.Entry).Count());
        using var pictures = BundleFile.Open(Path.Combine(Device.ContentPath, ServedContent.PicturesFileName));
        // Pairing by position is sound because the sequences were just found equal in names and
        // length.
        foreach (var (live, source) in events.Zip(scheduled))
        {
            Assert.Empty(UnreadKeys(live, source.Data).Select(key => $"{live.Name}: {key}"));
            foreach (var part in PartsOf(live))
            {
                // The first arm that fits decides. A missing text is recognised by coming back as
                // its key in brackets. Addresses with "pvrtc" pass without a lookup, so that arm
                // has to stand before the one for pictures. Bare file names match the end of any
                // path in the bundle, and whatever fits no arm passes.
                Assert.True(part switch
                {
                    ISelfValidating checks => checks.IsValid(live.TemporalName),
                    LocalizationAssetReference { LocalizationKey: { Length: > 0 } key } => LocalizationManager.GetLocalizedValue(key) != $"[{key}]",
                    Uri address when address.LocalPath.Contains("pvrtc", StringComparison.OrdinalIgnoreCase) => true,
                    Uri address when IsPicture(address.LocalPath) => pictures.Contains(MultiImagePath.GetImagePath(address).TrimStart('/')),
                    string name when IsPicture(name) && !name.Contains("://") => pictures.Names.Any(path => path.EndsWith(name, StringComparison.Ordinal)),
                    _ => true,
                }, $"{live.Name} has a fault in {(part as LocalizationAssetReference)?.LocalizationKey ?? part}.");
            }
        }
    }

    /// <summary>
    /// Runs begin at 14:00 UTC and last three days, the end excluded: Saturday 4 May to Tuesday 7
    /// May. The announced day doesn't count as running. Four Saturday runs give a3147, b3148,
    /// c3151, a3152: the number counts weeks, also those left out, while the letter moves on by one
    /// with each run. The yearly entry begun on 31 December 2030 still bears 2030 in January.
    /// </summary>
    [Theory]
    [InlineData("2030-05-04T13:59:59Z", null)]
    [InlineData("2030-05-04T14:00:00Z", "a3147")]
    [InlineData("2030-05-07T13:59:59Z", "a3147")]
    [InlineData("2030-05-07T14:00:00Z", null)]
    [InlineData("2030-05-12T00:00:00Z", "b3148")]
    [InlineData("2030-05-19T00:00:00Z", null)]
    [InlineData("2030-06-02T00:00:00Z", "c3151")]
    [InlineData("2030-06-09T00:00:00Z", "a3152")]
    [InlineData("2031-01-02T00:00:00Z", "year2030")]
    public void What_is_on_follows_from_the_date(DateTimeOffset now, string? id)
    {
        // With two dollar signs only {{name}} is filled in here; {round} stays in the text for the
        // calendar to replace.
        static CalendarEntry Entry(DayOfWeek? day, params string[] ids) => new()
        {
            Name = "test",
            Campaign = "test",
            Kind = "Test",
            Type = Guid.Empty,
            Weekday = day,
            Date = new(1, 12, 31),
            Weeks = [1, 4],
            Days = 3,
            DaysAnnounced = 1,
            Turns = [.. ids.Select(name => $$"""{"id": "{{name}}{round}"}""")],
        };
        // Packed and read back, so the dates are checked on what survives the packing.
        var calendar = LiveCalendar.Read(new LiveCalendar { Entries = [Entry(DayOfWeek.Saturday, "c", "a", "b"), Entry(null, "year")] }.Pack());

        // SingleOrDefault also fails the test if two events of the kind run at once.
        Assert.Equal(id, (string?)calendar.Running(now.ToUnixTimeMilliseconds(), "Test").SingleOrDefault()?.Data["id"]);
    }

    [Fact]
    public void The_village_is_dressed_in_winter_only()
    {
        using var game = new VillageGame();
        game.Visit();
        // Must be null first, or the winter pictures found later would prove nothing about the
        // change of season.
        Assert.Null(VillageGame.Player.ThruskSkinBundle);

        game.Leave(TimeSpan.FromDays(230));
        game.Visit();
        Assert.Contains(game.Stage.Stage.Scenes.SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInChildren<Picture>()),
            picture => picture.Art?.Name.Contains("winter", StringComparison.Ordinal) == true);
    }

    [Fact]
    public void Every_season_has_its_look_and_its_time()
    {
        using var game = new ServedGame();
        var seasons = game.Game.Services.GameServer.World.Content.Game.Calendar.Entries.FindAll(entry => entry.Kind == nameof(ThruskSkinEventV2));
        foreach (var skin in Enum.GetValues<MainThruskSkin>().Except([MainThruskSkin.Default]))
        {
            var name = skin.ToString().ToLowerInvariant();
            // Only the first turn of an entry is searched, so a season's name has to stand there
            // in small letters.
            Assert.Contains(seasons, season => season.Turns[0].Contains(name, StringComparison.Ordinal));
            // The bundle loads while the game runs; its payload may be used only once IsDone is
            // true.
            var loading = BundleManager.GetBundle(ThruskSkinUtil.GetSkinName(skin)!);
            game.Game.RunUntil(() => loading.IsDone);
            Assert.NotNull(loading.Payload!.LoadAsset<GameObject>($"prefab_vfx_event_{name}"));
        }
    }

    [Fact]
    public void A_bonus_is_shown_as_it_is_given()
    {
        using var game = new ServedGame(now: new DateTimeOffset(2030, 5, 8, 12, 0, 0, TimeSpan.Zero));

        // At this date the reward named "three eggs" comes to 4, first as the client would show it
        // and then as the server gives it. Both have to agree.
        Assert.Equal(4, RewardsDatabase.Get().SplitFlattenReward(["three eggs"]).Resources[ResourceType.Egg]);
        game.ChangeOnServer(player => Assert.Equal(4, player.Rewards.Give("three eggs").RawResourcesGiven[(int)ResourceType.Egg]));
    }

    [Fact]
    public void Events_that_could_not_be_fetched_are_asked_for_again_a_minute_later()
    {
        // Counts the replies to "x.ef" from which "e" was really taken out; a reply without it
        // adds nothing.
        var answers = 0;
        using var wire = new TamperingWire
        {
            OnReply = (command, reply) => answers += command == "x.ef" && reply.Remove("e") ? 1 : 0,
        };
        using var game = new ServedGame(wire);
        var model = ApplicationFacade.GetModel<BrimloModel>();
        // Both conditions are needed: before the first request nothing is being fetched either.
        game.Game.RunUntil(() => answers > 0 && !model.IsFetching);
        Assert.Empty(model.BrimloEvents);

        // The wire has to be honest again before the clock moves, or the repeated request would
        // lose its events too.
        wire.OnReply = null;
        game.Game.Stage.Clock.Advance(TimeSpan.FromMinutes(1));

        game.Game.RunUntil(() => model.BrimloEvents.Count > 0);
    }

    /// <summary>Only the server hears of it.</summary>
    private static void ReachLevel(ServedGame game, int level) =>
        game.ChangeOnServer(player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level));

    /// <summary>
    /// Compares the ending exactly, so ".PNG" is not taken for a picture.
    /// </summary>
    private static bool IsPicture(string name) => Path.GetExtension(name) is ".png" or ".jpg";

    private static IEnumerable<(string Key, object? Value)> FieldsOf(object payload) =>
        SerializationParser.GetFieldsDictionary(payload.GetType()).Select(field => (field.Key, field.Value.GetValue(payload)));

    /// <summary>
    /// Flattens an event into itself, its nested objects and their values, to any depth. Each
    /// object comes before its own fields, so that its self-check runs as well. Nulls vanish, and a
    /// string stays whole because it is no IList.
    /// </summary>
    private static IEnumerable<object> PartsOf(object? payload) => payload switch
    {
        null => [],
        IList list => list.Cast<object?>().SelectMany(PartsOf),
        BrimloEvent or BrimloObject => FieldsOf(payload).SelectMany(field => PartsOf(field.Value)).Prepend(payload),
        _ => [payload],
    };

    /// <summary>The game passes over keys that it doesn't know, which would hide a slip of the pen.</summary>
    private static IEnumerable<string> UnreadKeys(object? payload, JsonNode? written) => (payload, written) switch
    {
        (IList list, JsonArray array) => array.SelectMany((element, at) => UnreadKeys(list[at], element)),
        (BrimloEvent or BrimloObject, JsonObject fields) => fields.SelectMany(field =>
            FieldsOf(payload!).ToDictionary().TryGetValue(field.Key, out var read) ? UnreadKeys(read, field.Value) : [field.Key]),
        _ => [],
    };
}
