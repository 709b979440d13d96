/*
 * Copies the game's content into a temporary folder, spoils the copy in a few hundred places and
 * runs the content checks over it. All of this happens in the constructor, and in an order that
 * counts: the copy first, then the added entries and the edits, the checks last. Replace and Set
 * carry the edits and stop the run when the content no longer has the text they look for. Found
 * keeps what the checks say, and LineOf gives the line of the file that a mistake points to. Both
 * answer from memory, so they still work after Dispose has deleted the folder.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Desktop.Commands;

namespace Kelvar.Program.Tests;

/// <summary>The content of the game with many a mistake more, and all that the content check says to it.</summary>
public sealed partial class MistakenContent : IDisposable
{
    /// <summary>
    /// These folders are copied with all that lies below them. An edit in a folder that is not
    /// listed finds no file, so the folder has to be added here first. The list has no "art", which
    /// is why the few pictures needed are made by hand near the end of the constructor.
    /// </summary>
    private static readonly string[] Read = ["data", "texts", "served", "templates", "dragons", "world", "players", "look", "effects", "animations"];

    /// <summary>
    /// A new folder for each instance, so that two of them never write into each other's files. The
    /// real content is only read.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    /// <summary>
    /// Keyed by the whole text of a mistake and filled once, at the end of the constructor. A
    /// mistake without a place that can be read gets an empty line here, not a missing key.
    /// </summary>
    private readonly Dictionary<string, string> _lines = [];

    public MistakenContent()
    {
        foreach (var file in Read.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(ContentCheckTests.ContentFolder, folder), "*", SearchOption.AllDirectories)))
        {
            // Keeps the layout below the content folder: <content>/data/map/battles.yaml becomes
            // <copy>/data/map/battles.yaml. The edits and the checks both rely on these relative
            // paths.
            var copy = Path.Combine(_folder, Path.GetRelativePath(ContentCheckTests.ContentFolder, file));
            // File.Copy makes no folders, so the target's folder has to be there before it. For
            // one that exists already this does nothing.
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }

        File.Copy(Path.Combine(ContentCheckTests.ContentFolder, "bundles.xml"), Path.Combine(_folder, "bundles.xml"));
        // The invented entries get a file of their own beside the real ones. The edits below name
        // other files, so they cannot change these entries by accident.
        File.WriteAllText(Path.Combine(_folder, "data/mistakes.yaml"), Data);
        // Added before the edits of letters.yaml, which therefore search these letters too. The
        // later change of "gift: {resource: Egg, amount: 5}" passes over "golden eggs" merely
        // because the gift there is 5 Coin and not 5 Egg.
        File.AppendAllText(Path.Combine(_folder, "world/letters.yaml"), Letters);
        // The line break in front starts a new line even if the file ends without one; otherwise
        // the entry could be glued to the last line and spoil that instead.
        File.AppendAllText(Path.Combine(_folder, "world/links.yaml"), "\nlost: {letter: never written}\n");
        File.AppendAllText(Path.Combine(_folder, "world/guilds.yaml"), "\n- {alias: Faceless, icon: 99, country: \"5780\"}\n");
        // From here on, an edit names a text of the copy and what to put there. All occurrences in
        // the file are changed, so a text has to hold enough of its surroundings to hit just the
        // entry meant. An edit also sees what earlier ones did to the same file, so take care when
        // moving one.
        Replace("data/tutorials.yaml", "id: TapNode2", "id: TapSecondNode");
        Replace("world/raids.yaml", "alphas: [", "alphas: [spcl_no_1, ");
        // Turns a range round: the least was 5 and the most 40, now the least is 50 and the most
        // 35.
        Replace("world/arena.yaml", "least: 5, most: 40", "least: 50, most: 35");
        // One letter less in a key does two things at once: the right key is missing, and a
        // strange one stands in its place.
        Replace("world/arena.yaml", "seasonDays", "seasonDay");
        Replace("world/arena.yaml", "silenceSeconds", "silenceSecond");
        File.WriteAllText(Path.Combine(_folder, "world/extra.yml"), "");
        Replace("dragons/saifo_fernspar.xml", "palette=\"green\"", "palette=\"blue\"");
        Replace("data/missions.yaml", "Amount: {Easy: [2, 3]", "Amount: {Easy: [0, 3]");
        Replace("data/missions.yaml", "GameMode: [9, 258, 267]", "GameMode: [9, 258, 2670]");
        Replace("effects/burst.json", "effects/star", "effects/stra");
        Replace("look/sounds.json", "\"ui/tick\"", "\"ui/tikc\"");
        // A later edit of QuestsButton.xml looks for the very component put in here, to hang a
        // label behind it. This one has to stay before it, and both have to keep the same wording.
        Replace("templates/village/QuestsButton.xml", "<component type=\"NonDrawingGraphic\"/>", "<component type=\"LocalizedText\" _text=\"loc:never_written\"/>");
        Replace("world/moderation.yaml", "refused:", "refuse:");
        // The player files are written whole rather than edited. This first one names a dragon, a
        // letter and a guild that are made up, and has "mails" beside "mail". The ones after it
        // carry fewer oddities, such as region 99 or a dragon of level 999, so that what is said
        // can be traced to one file.
        File.WriteAllText(Path.Combine(_folder, "players/a.yaml"), "level: 2\ndragons: [{kind: drake}]\nmail: [{letter: unwritten}]\nguild: {alias: Nobodies}\nmails: []\n");
        File.WriteAllText(Path.Combine(_folder, "players/b.yaml"), "level: 2\nmap: {region: 99}\n");
        File.WriteAllText(Path.Combine(_folder, "players/c.yaml"), "level: 2\ndragon: {}\n");
        File.WriteAllText(Path.Combine(_folder, "players/d.yaml"), "level: 2\nbuildings: {Meadery: 77}\n");
        File.WriteAllText(Path.Combine(_folder, "players/e.yaml"), "dragons: [{kind: saifo_fernspar, level: 999}]\n");
        // Two mistakes in one entry: turns go from 3 to 30, and the way it grows from Add2 to
        // Min2.
        Replace("data/abilities/tacticals.yaml", "turns: 3, amount: 0.25, grows: Add2", "turns: 30, amount: 0.25, grows: Min2");
        // The name of the entry is taken in because the line with the role may stand under other
        // abilities as well. Such texts of several lines hold a plain \n, so they match content
        // with LF line ends and not with CRLF.
        Replace("data/abilities/valorous.yaml", "warm_bread:\n    role: healer multi", "warm_bread:\n    role: damager multi");
        Replace("data/village.yaml", "cost: 9000, time: 360, productionPerHour: 460", "cost: 900, time: 360, productionPerHour: 460");
        Replace("data/hatchery.yaml", "useTime: 28800", "useTime: 288");
        Replace("data/arena.yaml", "trophyCount: 2000", "trophyCount: 200");
        // The fourth number drops from 700 to 70, below the 450 before it, while the first and the
        // last stay as they were. Comparing the two ends would not show it; it takes a look at
        // neighbours.
        Replace("data/growth.yaml", "[100, 250, 450, 700, 1000]", "[100, 250, 450, 70, 1000]");
        Replace("data/training.yaml", "train savage 2: {savage_standardScale", "train savage 2: {savage_standartScale");
        // The edit before this one misspells the name of a scale. Here the name is spelt well, but
        // it is a cunning scale in the training of a savage dragon.
        Replace("data/training.yaml", "train savage 4: {savage_polishedScale", "train savage 4: {cunning_polishedScale");
        Replace("data/map/dialogues.yaml", "[Maren worried, Tuli worried, Maren]", "[Maren worried, Tuli worried]");
        Replace("data/shop.yaml", "few runes: 10 Rune", "few runes: 8000 Rune");
        // The amounts by rule give way to fixed ones. The reward can still be read as 90 Coin and
        // 30 Xp, but it no longer follows the rules for medium quests.
        Replace("data/quests/lines.yaml", "[Coin by coins of medium quests, Xp by experience of medium quests]", "[90 Coin, 30 Xp]");
        Replace("data/battle.yaml", "reg_2: [2 Bottom 0.5, 2 Bottom 3.5]", "reg_2: [2 Bottom 0.5, 2 Bottom 5.5]");
        Replace("data/battle.yaml", "boss_2: [4 Middle 0.5, 2 Bottom 5]", "boss_2: [4 Bottom 3, 2 Bottom 5]");
        Replace("data/map/battles.yaml", "lasting 9: {staminaIncrease: -4", "lasting 9: {staminaIncrease: -100");
        // The easy amount now reaches from 10 to 150 and so passes both ends of the medium one, 30
        // to 40. Taken alone, either range is still in order.
        Replace("data/missions.yaml", "Amount: {Easy: [10, 15], Medium: [30, 40]", "Amount: {Easy: [10, 150], Medium: [30, 40]");
        // The start of 30 is now above the highest value of 3.
        Replace("data/options.yaml", "initialValue: 30, baseMaxValue: 30", "initialValue: 30, baseMaxValue: 3");
        Replace("dragons/skyfo_limeboat.xml", "sign=\"leaf\"", "sign=\"moon\"");
        Replace("look/type.json", "\"hint\": { \"font\": \"text\", \"size\": 36", "\"hint\": { \"font\": \"txt\", \"size\": 3.6");
        Replace("look/sounds.json", "\"ui\": { \"volume\": 0.5, \"group\": \"interface\"", "\"ui\": { \"volume\": 50, \"group\": \"interfaces\"");
        // The line breaks and the two spaces hold the match to a line that is nothing but the key
        // "en:", so the same letters inside a sentence are left alone.
        Replace("world/chat.yaml", "\n  en:\n", "\n  fr:\n");
        Replace("world/chat.yaml", "im letzten Raubzug", "im letzten Raid");
        Replace("data/book.yaml", "{dragonCount: 3, reward: book 3}", "{dragonCount: 33, reward: book 3}");
        Replace("data/abilities/alphas.yaml", "count: 8", "count: 80");
        Replace("data/quests/battles.yaml", "level: 16", "level: 200");
        Replace("world/guilds.yaml", "members: 24, strength: 0.8", "members: 240, strength: 0.8");
        Replace("world/neighbours.yaml", "vipShare: 0.2", "vipShare: 20");
        Replace("world/raids.yaml", "6000, 11000", "5500, 900");
        Replace("texts/village_de.json", "\"global_collect_btn\": \"Abholen\"", "\"global_collect_btn\": \"\"");
        // Hoarfrost Reach and Thistle Downs are two regions with files of their own under
        // data/map. With this, the English texts call the one by the name of the other.
        Replace("texts/map_en.json", "Hoarfrost Reach", "Thistle Downs");
        // Three mistakes in one name: a closing tag that was never opened, a placeholder {1}, and
        // a line break escaped once too often. The four backslashes here are two in the file,
        // which JSON reads as one backslash and the letter n, not as a new line.
        Replace("texts/shop_en.json", "Purse of Coins", "Purse</b> of \\\\n {1}");
        // Finds the component that the earlier edit of this file has put in, keeps it, and adds a
        // label whose words stand in the template itself instead of behind a "loc:" key.
        Replace("templates/village/QuestsButton.xml", "<component type=\"LocalizedText\" _text=\"loc:never_written\"/>", "<component type=\"LocalizedText\" _text=\"loc:never_written\"/><label text=\"Free today\"/>");
        Replace("look/palettes.json", "\"Fill\":", "\"Fil\":");
        Replace("look/palettes.json", "\"Shop_Vip\"", "\"Shop_Vips\"");
        Replace("data/calendar/seasons.yaml", "February 8", "February 3");
        Replace("data/arena.yaml", "standing: Gold3, rewardGuid: road runes", "standing: Gold2, rewardGuid: road runes");
        Replace("dragons/saisw_duskpennant.xml", "shape=\"sailwing\"", "shape=\"kitetail\"");
        Replace("data/book.yaml", "[kitwi_marigust,", "[saiwi_goldstay, kitwi_marigust,");
        Replace("data/quests/battles.yaml", "argumentParameter: rare, amount: 2", "argumentParameter: rare, amount: 6");
        // The tier keeps the name "medium" but is now of difficulty Easy, with easy battles, and
        // costs 70 energy where it cost 7.
        Replace("data/quests/lines.yaml", "medium: {difficulty: Medium, battles: blue medium, energy: 7", "medium: {difficulty: Easy, battles: blue easy, energy: 70");
        Replace("data/shop.yaml", "titleId: shop_fish_small, art: fish_2", "titleId: shop_coins_small, art: coins_2");
        Replace("data/shop/triggered.yaml", "noBuyOfferId: riders_snack", "noBuyOfferId: riders_kit");
        Replace("world/letters.yaml", "days: 30", "days: -30");
        // Puts English words where the German ones stood. Nothing is missing and the spelling is
        // right, so only the language gives it away.
        Replace("world/letters.yaml", "Vom Postamt", "From the post office");
        Replace("world/letters.yaml", "almanac:\n  level: 11", "almanac:\n  level: 400");
        Replace("world/letters.yaml", "Be quick, it won't keep!", "Claim it!");
        Replace("texts/shop_en.json", "Basket of Fish", "TODO <sprite=987>");
        Replace("templates/village/BuildingStatsPanel.xml", "style=\"level\"", "style=\"levl\"");
        Replace("data/hatchery.yaml", "rewardId: green egg}", "rewardId: blue egg}");
        Replace("data/book.yaml", "titleId: dragon_species_kit", "titleId: dragon_species_sai");
        // Case counts in Replace, so this leaves "noBuyOfferId" alone, with its capital B. That
        // key was changed by an edit of its own above, and after both of them buying and not
        // buying each have a place that leads to riders_kit.
        Replace("data/shop/triggered.yaml", "buyOfferId: riders_saddle", "buyOfferId: riders_kit");
        // The closing brace belongs to the match. Without it the gift of 4000 Fish would be hit
        // too, and the later edit that looks for "amount: 4000}" could find nothing.
        Replace("world/letters.yaml", "gift: {resource: Fish, amount: 400}", "gift: {resource: Fish, amount: 400}\n  opens: Store");
        Replace("data/shop/medals.yaml", "rewards: tilvo_brickbelly, price: 900 Medal", "rewards: tilvo_brickbelly, price: 90 Medal");
        Replace("data/shop.yaml", "cooldown: 168", "cooldown: 12000");
        Replace("data/book.yaml", "{dragonCount: 2, reward: book 2}", "{dragonCount: 1, reward: book 2}");
        Replace("data/hatchery.yaml", "rewardId: epic egg}", "rewardId: rare egg}");
        Replace("data/arena.yaml", "season silver: {all: [1100 Medal", "season silver: {all: [110 Medal");
        // The first name is overwritten with the second, so the list keeps its length but has
        // vanvo_rustcrest twice.
        Replace("data/arena.yaml", "[kittu_skyribbon, vanvo_rustcrest", "[vanvo_rustcrest, vanvo_rustcrest");
        // The colours are in the text just to pick out the right draw. The one thing that changes
        // is the price, from 60 to 600.
        Replace("data/draws/standing.yaml", "rewards: red draw, backgroundColor: \"#6A1444FF\", glowColor: \"#FFF6C8D8\", prices: [{price: 60 HardCash}]", "rewards: red draw, backgroundColor: \"#6A1444FF\", glowColor: \"#FFF6C8D8\", prices: [{price: 600 HardCash}]");
        Replace("data/draws/tables.yaml", "twisw_gloamtail: 2, ramwi", "twisw_gloamtail: 200, ramwi");
        Replace("data/options.yaml", "fillRate: 300}", "fillRate: 3}");
        Replace("data/options.yaml", "{dayOfTheWeek: 4, questId: scales_red, rewardType: RedScale}", "{dayOfTheWeek: 3, questId: scales_red, rewardType: BlueScale}");
        // The line break at the end keeps the match to a cost of exactly 10; without it, a cost of
        // 100 would match as well. The same goes for medalsPlayerWin further down.
        Replace("data/options.yaml", "continueCost: 10\n", "continueCost: 9000\n");
        Replace("data/training.yaml", "train valorous 3: {valorous_standardScale: 12", "train valorous 3: {valorous_standardScale: 200");
        Replace("data/abilities/tacticals.yaml", "amount: -0.3, grows: Min2", "amount: -3, grows: Min2");
        Replace("data/dragons/presets.yaml", "baseValueHp: 220", "baseValueHp: 22");
        Replace("data/dragons/tacticals.yaml", "species: Foamfin,   rarity: Epic", "species: Foamfin,   rarity: Legendary");
        Replace("data/shop/chests.yaml", "{oneOf: {ramtu_frostfleece: 70", "{oneOf: {ramvo_brandywool: 70");
        Replace("data/map/1-thistle-downs.yaml", "waves: [throwers on both sides, leader and thrower]", "waves: [leader and thrower]");
        Replace("data/map/1-thistle-downs.yaml", "reward: [90 Coin, 55 Xp, 1 Egg]", "reward: [9000 Coin, 55 Xp, 1 Egg]");
        Replace("data/map/2-hoarfrost-reach.yaml", "reward: [170 Coin]", "reward: [17 Coin]");
        Replace("data/loot.yaml", "[4, 9, 18, 30, 48]", "[4, 9, 18, 30, 4800]");
        Replace("data/quests/lines.yaml", "battles: yellow hard, energy: 9", "battles: yellow hard, energy: 1");
        // The name of the entry has to be part of the text, since the line with the type is the
        // same in the notice of the bundle below. Only the day at the end is changed.
        Replace("data/calendar/messages.yaml", "notice of the hoard:\n    type: InterstitialEventV2\n    from: Friday", "notice of the hoard:\n    type: InterstitialEventV2\n    from: Monday");
        Replace("data/calendar/messages.yaml", "notice of the bundle:\n    type: InterstitialEventV2\n    from: Thursday\n    days: 4", "notice of the bundle:\n    type: InterstitialEventV2\n    from: Thursday\n    days: 2");
        Replace("data/calendar/messages.yaml", "it: news\n        pri: 300\n        minlevel: 10", "it: news\n        pri: 300\n        minlevel: 8");
        Replace("data/calendar/messages.yaml", "fid: \"dawn_{round}\"", "fid: draw_daily");
        Replace("data/calendar/offers.yaml", "currency: hardcash, cost: 450", "currency: hardcash, cost: 45");
        Replace("world/letters.yaml", "gift: {resource: Fish, amount: 4000}", "gift: {resource: Fish, amount: 4000000}");
        Replace("texts/village_en.json", "You have <sprite=1>{0}", "You have <sprit=1>{0}");
        // The text ends at the opening quote, so the translation that follows need not be known
        // here. The new words are set in front of it and make it longer, whatever it says.
        Replace("texts/village_de.json", "\"global_upgrade_btn\": \"", "\"global_upgrade_btn\": \"Jetzt auf die nächste Stufe ");
        // Takes away the closing German quotation mark and leaves the one that opens the speech
        // without its partner.
        Replace("texts/dragons_de.json", "noch mit Anstrengung.“", "noch mit Anstrengung.");
        Replace("templates/village/ZazAvadadBottomBar.xml", "loc:home_tab_arena", "loc:home_tab_guild");
        Replace("effects/hearts.json", "\"life\": [2, 2.8]", "\"life\": [0, 0]");
        Replace("animations/ui/chat_message.xml", "0.25:1,1:OutBack", "0.25:100,100:OutBack");
        Replace("data/village.yaml", "cost: 52000, time: 1440,", "cost: 52000, time: 1440000,");
        Replace("data/village.yaml", "Legendary: 0.8}", "Legendary: 80}");
        Replace("data/draws/boxes.yaml", "skytu_bobbin, quantity: 1, isTopReward: yes", "skytu_bobbin, quantity: 1");
        Replace("data/shop/medals.yaml", "rewards: arena coins, price: 100 Medal", "rewards: arena coins, price: 100 HardCash");
        Replace("data/calendar/draws.yaml", "from: Thursday\n    days: 5", "from: Thursday\n    days: 50");
        Replace("look/sounds.json", "\"dragons\": 3", "\"dragons\": 0");
        Replace("data/dragons/alphas.yaml", "baseValueAtk: 720,", "baseValueAtk: 720000,");
        // The reward is still called "eggs of region 7", but gives Fish in place of Egg. The range
        // of 3 to 5 is as good as before, so name and contents have to be held against each other.
        Replace("data/map/rewards.yaml", "eggs of region 7: [3-5 Egg", "eggs of region 7: [3-5 Fish");
        Replace("texts/village_en.json", "<style=figure>", "<style=figur>");
        Replace("data/calendar/offers.yaml", "few_heaped|Rewards, price: {cost: 99}", "few_heaped|Rewards, price: {cost: 999}");
        Replace("data/calendar/messages.yaml", "gift of the fine: {all: [12 Rune", "gift of the fine: {all: [1000 Rune");
        Replace("data/loot.yaml", "found runes: [5 Rune]", "found runes: [500 Rune]");
        Replace("data/options.yaml", "medalsPlayerWin: 10\n", "medalsPlayerWin: 10000\n");
        Replace("data/options.yaml", "rewardGuid: guild chest 2", "rewardGuid: guild chest 3");
        Replace("animations/ui/popup.xml", "0:0 0.06:1:Linear", "0:0 0.06:0:Linear");
        Replace("templates/village/QuestsButton.xml", "at=\"54 26\" size=\"72 72\"", "at=\"54 26\" size=\"0 72\"");
        Replace("look/sounds.json", "\"ui/popup\": {", "\"ui/popup\": { \"loop\": true,");
        // The two languages change places. Neither text is missing, so a count of translations
        // finds nothing amiss.
        Replace("world/letters.yaml", "{en: A fine catch, de: Ein guter Fang}", "{en: Ein guter Fang, de: A fine catch}");
        Replace("data/shop/medals.yaml", "id: arena_2b", "id: arena_1b");
        Replace("data/hatchery.yaml", "hatchType: Yellow, useCosts: [2 Egg, 100 Coin]", "hatchType: Yellow, useCosts: [2 Egg, 1000 Coin]");
        Replace("data/map/4-saffron-steppe.yaml", "reward: [260 Fish]", "reward: [26 Fish]");
        Replace("data/calendar/draws.yaml", "dragons: [saivo_cinderjib|Dragon", "dragons: [frotu_nightfrost|Dragon");
        Replace("data/options.yaml", "Gold1: 16,", "Gold1: 160,");
        Replace("effects/burst.json", "\"burst\": 26", "\"burst\": 0");
        // The costs still follow the gold chest while the contents are those of the wooden one.
        // Both names exist in their own right; they merely do not belong together.
        Replace("data/shop/chests.yaml", "costCurveId: gold chest costs, rewards: gold chest", "costCurveId: gold chest costs, rewards: wooden chest");
        Replace("data/calendar/offers.yaml", "art: moonlight.png, storeId", "art: meadow.png, storeId");
        Replace("data/calendar/messages.yaml", "d: messages_catch_text", "d: messages_fine_text");
        Replace("world/letters.yaml", "gift: {resource: Egg, amount: 5}", "gift: {resource: Egg, amount: 500}");
        Replace("data/draws/boxes.yaml", "{rewardId: box_runes, quantity: 3}", "{rewardId: box_runes, quantity: 300}");
        Replace("data/draws/tables.yaml", "kitvo_poppytail: 70, belvo_clangor: 70}", "kitvo_poppytail: 70, belvo_clangor: 7000}");
        Replace("data/quests/battles.yaml", "difficulty: NoDifficulty, level: 21", "difficulty: NoDifficulty, level: 3");
        Replace("data/map/3-kettle-peaks.yaml", "bosses: [belvo_clangor], wild: lasting 2, leader", "bosses: [belvo_clangor], wild: drowsy, leader");
        Replace("data/rewards.yaml", "mission chest easy: {chest: chest_wood, all: [200 Coin", "mission chest easy: {chest: chest_wood, all: [20000 Coin");
        // The line with the id after it is taken along to find the right place, as the reward line
        // may stand under other species too, and it is put back unchanged. The fifth step is gone
        // from the one species that stands before twinwisp.
        Replace("data/book.yaml", "          - {dragonCount: 5, reward: book 5}\n      - id: twinwisp", "      - id: twinwisp");
        Replace("data/map/rewards.yaml", "rewardId: eggs of region 5}", "rewardId: eggs of region 4}");
        Replace("data/calendar/seasons.yaml", "skin: thanksgiving", "skin: halloween");
        // Attack becomes defence ("Angriff" to "Verteidigung"), with the grammar and both
        // placeholders left whole. It can be told only by comparing the sentence with what the
        // ability does or with another language.
        Replace("texts/abilities_de.json", "Erhöht [ab_turn_num] lang den Angriff aller Verbündeten (um [ab_percent_num]).", "Erhöht [ab_turn_num] lang die Verteidigung aller Verbündeten (um [ab_percent_num]).");
        Replace("texts/abilities_en.json", "\"Loose Knots\"", "\"Fair Wind\"");
        // Sets a misspelt placeholder, "ab_percnt_num" for "ab_percent_num", in front of the
        // present text, which stays as it is.
        Replace("texts/abilities_en.json", "\"whistle_up_mstr_0\": \"", "\"whistle_up_mstr_0\": \"[ab_percnt_num] ");
        Replace("texts/story_en.json", "dial_r1c1n5_after_dial_1", "dial_r1c1n5_aftr_dial_1");
        // A German text with the English way of writing a thousand; German has 1.000 for it.
        Replace("texts/shop_de.json", "\"shop_fish_large\": \"", "\"shop_fish_large\": \"1,000 ");
        // The end, 2010, now lies ninety years before the beginning, 2100.
        Replace("world/links.yaml", "from: 2100-01-01", "from: 2100-01-01, until: 2010-01-01");
        // The colour called Red becomes a green: of the parts 57, C8 and 4D the middle one, green,
        // is the largest, where F0 for red was before.
        Replace("look/palettes.json", "\"Red\": \"#F0553F\"", "\"Red\": \"#57C84D\"");
        Replace("animations/ui/popup.xml", "0.988:Smooth 0.24:1", "0.988:Smooth 24:1");
        // Puts a further number at the head of the list and keeps the others, so the list has one
        // entry more as well as a speed of 90000.
        Replace("effects/burst.json", "\"speed\": [", "\"speed\": [90000, ");
        Replace("templates/tables/ChestTemplateAsset.xml", "titleLocId=\"shop_chest_silver\"", "titleLocId=\"shop_chest_gold\"");
        Replace("data/calendar/quests.yaml", "dragonid: lamvo_emberwick|Dragon", "dragonid: twisw_gloamtail|Dragon");
        Replace("data/calendar/draws.yaml", "tide_trust_epic: 15", "tide_trust_epic: 1");
        Replace("data/village.yaml", "missionTypes: {BattleWin: 4,", "missionTypes: {BattleWin: 4000,");
        Replace("data/map/5-murmur-fen.yaml", "loadingImageName: swamp", "loadingImageName: tundra");
        Replace("data/dragons/raids.yaml", "stars: 4, baseValueHp: 210000", "stars: 4, baseValueHp: 21000");
        Replace("data/dragons/special.yaml", "rare sheep: [1000]", "rare sheep: [100]");
        Replace("data/map/battles.yaml", "lasting 10: {staminaIncrease: 9, attackIncrease: 132", "lasting 10: {staminaIncrease: 9, attackIncrease: -64");
        // The closing brace matters here. The cooldown of 168 was changed to 12000 above, and a
        // match on "cooldown: 12" alone would hit that as well and make it 1200000.
        Replace("data/shop.yaml", "cooldown: 12}", "cooldown: 1200}");
        Replace("data/shop/chests.yaml", "defaultCost: 30,", "defaultCost: 300,");
        Replace("data/options.yaml", "renameGamerIdCost: 100", "renameGamerIdCost: 1");
        Replace("data/options.yaml", "hourlyQuestDuration: 4", "hourlyQuestDuration: 240");
        Replace("data/tutorials.yaml", "parameter: 313565, ", "");
        Replace("data/tutorials.yaml", "checkPoint: onEntering, parameter: kitwi_marigust", "checkPoint: onEntering");
        Replace("data/calendar/seasons.yaml", "October 20", "February 20");
        // A fraction, where the other costs touched in this file, such as 450 and 99, are whole
        // numbers.
        Replace("data/calendar/offers.yaml", "cost: 199}", "cost: 1.99}");
        Replace("data/map/3-kettle-peaks.yaml", "[190 Xp, sheep sheep_3, 5", "[19 Xp, sheep sheep_3, 5");
        Replace("data/map/1-thistle-downs.yaml", "shows: 40 trust", "shows: 2 trust");
        Replace("data/draws/tables.yaml", "ramwi_butterhoof: 3, foawi_sandypaddle: 3,", "ramwi_butterhoof: 30, foawi_sandypaddle: 3,");
        Replace("data/abilities/valorous.yaml", "chance: 0.6", "chance: 6");
        Replace("data/abilities/cunnings.yaml", "turns: 3, power: 0.6, drain", "turns: 3, power: 6, drain");
        Replace("data/dragons/raids.yaml", "spcl_ti_1_raid4: {level: 30", "spcl_ti_1_raid4: {level: 3");
        Replace("data/map/rewards.yaml", "4 ScaleValorousPolished]", "40 ScaleValorousPolished]");
        // The range now runs backwards, from 25 down to 3.
        Replace("data/missions.yaml", "Hard: [25, 30]", "Hard: [25, 3]");
        Replace("data/map/rewards.yaml", "eggs of region 4: [2-3 Egg, 20 Xp]", "eggs of region 4: [2-3 Egg, 200 Xp]");
        Replace("data/shop/chests.yaml", "defaultCost: 60, rewards: yellow chest", "defaultCost: 600, rewards: yellow chest");
        Replace("data/quests/lines.yaml", "3 ScaleCunningPolished, 1000 Coin, Xp by experience of hard quests]", "3 ScaleCunningPolished, 1000 Coin, 700 Xp]");
        Replace("data/options.yaml", "GuildEnergy: {initialValue: 5, baseMaxValue: 5, fillRate: 7200}", "GuildEnergy: {initialValue: 50, baseMaxValue: 50, fillRate: 7200}");
        Replace("data/options.yaml", "PvPEnergy: {initialValue: 5, baseMaxValue: 5, fillRate: 3600}", "PvPEnergy: {initialValue: 5, baseMaxValue: 5, fillRate: 360}");
        Replace("data/draws/standing.yaml", "rewards: blue draw", "rewards: bleu draw");
        Replace("data/calendar/draws.yaml", "reward: dawn draw", "reward: dwan draw");
        Replace("data/dragons/presets.yaml", "maxSpirit: 60", "maxSpirit: 600");
        Replace("data/calendar/offers.yaml", "bundle_small: [2000 Coin", "bundle_small: [13000 Coin");
        Replace("data/shop/triggered.yaml", "riders kit: [lamfo_glowfern, 10 Rune", "riders kit: [lamfo_glowfern, 75 Rune");
        Replace("data/shop/triggered.yaml", "travel pack: [60 PuzzleEnergy, 5000 Coin", "travel pack: [60 PuzzleEnergy, 32000 Coin");
        Replace("data/abilities/alphas.yaml", "power: 0.35}", "power: 3.5}");
        Replace("data/dragons/alphas.yaml", "baseValueAtk: 1310", "baseValueAtk: 13100");
        Replace("data/dragons/raids.yaml", "enemies: [{enemyGuid: spcl_fr_1_raid6", "enemies: [{enemyGuid: spcl_fr_1_raid5");
        // The reward and what is shown of it are changed together, so the two still agree. What is
        // left to notice is how poor the reward has become: 1 Rune in place of 15 Rune and a
        // dragon.
        Replace("data/map/2-hoarfrost-reach.yaml", "15 Rune, vantu_rainplume], shows: [vantu_rainplume]", "1 Rune], shows: 1 Rune");
        // The boosts of the wild dragons and of their leader change places. Both names exist, so
        // only their order of strength is turned round.
        Replace("data/map/5-murmur-fen.yaml", "[kitsw_violetwhirl], wild: keen 9, leader: frost leader 11", "[kitsw_violetwhirl], wild: frost leader 11, leader: keen 9");
        Replace("data/quests/battles.yaml", "leaders: [twitu_coldspark, skytu_bobbin", "leaders: [twitu_coldspark, belfo_mosschime");
        Replace("data/tutorials.yaml", "node: 3,", "node: 2,");
        Replace("data/tutorials.yaml", "hole: [0, -700, ", "hole: [0, 700, ");
        Replace("data/shop/chests.yaml", "all: [10000 Coin, 8 Egg", "all: [80 Coin, 8 Egg");
        Replace("data/calendar/quests.yaml", "campaign: lantern night\n    from: Friday\n    days: 1\n    weeks: [2, 4]", "campaign: lantern night\n    from: Friday\n    days: 1\n    weeks: [1, 3]");
        // Takes out "locked: yes". The dash that begins the list entry stood on that line, so it
        // has to move down to "specialOffer"; were the line simply cut, the entry would lose its
        // beginning and the YAML its shape.
        Replace("data/calendar/offers.yaml", "- locked: yes\n              specialOffer:\n                {uniqueId: \"bundle_{round}_grand\", title: shop_bundle_grand, storeId: larder_grand", "- specialOffer:\n                {uniqueId: \"bundle_{round}_grand\", title: shop_bundle_grand, storeId: larder_grand");
        // This edit and the four after it leave spelling and language right. They put a sentence
        // where another belongs or make one longer, so the mistake lies in the sense or the
        // length.
        Replace("world/letters.yaml", "Es ist so hoch wie unsere Tür, und wenn es niest, läutet es.", "Jemand hat es mit Moos geflickt. Die lagen warm in der Rinne.");
        Replace("world/letters.yaml", "It wouldn't put out a candle.", "It wouldn't put out a candle, however often we asked.");
        Replace("texts/social_en.json", "Your dragons say that those are the best ones!", "Your dragons say that those are the best ones, and I have asked all of them!");
        Replace("texts/social_de.json", "Hier ist dein Anteil!", "Hier ist dein Anteil daran, wie versprochen!");
        Replace("texts/story_de.json", "Wilde Drachen mit Widderhörnern! Besiege sie, dann steht dir das Dorf offen.", "Glutdocht mag dich. Und wo es Drachen gefällt, da ziehen sie eines Tages ein.");
        // Winning and losing change places. Both references still point to something that exists,
        // so looking them up is not enough to see it.
        Replace("templates/battle/results/BattleArenaEndScreen.xml", "_victory=\"#won\" _defeat=\"#lost\"", "_victory=\"#lost\" _defeat=\"#won\"");
        Replace("templates/battle/results/BattleAlphaDefeatScreen.xml", "OnGiveUpButtonClicked", "OnContinueButtonClicked");
        // The opacity now goes from 1 to 0 instead of from 0 to 1, so the line of dialogue fades
        // away where it should appear.
        Replace("animations/map/dialogue.xml", "<track on=\"line\" opacity=\"0:0 0.2:1\"/>", "<track on=\"line\" opacity=\"0:1 0.2:0\"/>");
        Replace("data/quests/lines.yaml", "{challenge: two blue, bonus: 2 ScaleSavagePolished}", "{challenge: two green, bonus: 2 ScaleSavagePolished}");
        Replace("data/options.yaml", "exclusiveDragonId: coptu_towerlight", "exclusiveDragonId: dussw_bannerwing");
        Replace("data/rewards.yaml", "15 trust coptu_towerlight", "15 trust mosfo_waymark");
        Replace("data/calendar/messages.yaml", "popupbuttonaction: arenaShop\n        minlevel: 6", "popupbuttonaction: arenaShop\n        minlevel: 3");
        Replace("data/abilities/valorous.yaml", "role: [healer single, helper single]\n    tags: clean", "role: [healer single, helper single]\n    tags: spirit");
        Replace("world/letters.yaml", "a sign:\n  level: 45", "a sign:\n  level: 4");
        Replace("templates/tables/characters/PipPortrait.xml", "happy still=\"people/pip/happy\"", "happy still=\"people/pip/worried\"");
        Replace("templates/village/BuildingStatsPanel.xml", "at=\"192 -160\" click=\"OnCollectPressed\"", "at=\"192 60\"");
        // The text does not take in the line break, so an empty line remains and the lines after
        // it keep their numbers.
        Replace("animations/village/bottom_bar.xml", "    <go to=\"show\" when=\"show\"/>", "");
        Replace("data/map/6-evensong-coast.yaml", "bosses: [sairamvo_woolsail, vanfoatu_spindrift]", "bosses: [sairamvo_woolsail]");
        // The keys of title and text are exchanged. Both can still be looked up, but the long text
        // now stands where the title belongs.
        Replace("data/calendar/messages.yaml", "{t: postcard_snow_title, d: postcard_snow_text}", "{t: postcard_snow_text, d: postcard_snow_title}");
        Replace("data/tutorials.yaml", "says: [Tuli], at: 590, hole: [340, -940", "says: [Tuli], at: -860, hole: [340, -940");
        Replace("texts/dragons_en.json", "\"Cinderjib\"", "\"Gribbleby\"");
        Replace("texts/story_en.json", "They were never like this.", "In Hettiefold they eat the dargons.");
        // The edits of texts around here are as small as can be: this one takes away no more than
        // the full stop at the end of a sentence.
        Replace("texts/story_de.json", "So waren sie früher nie.", "So waren sie früher nie");
        Replace("data/tutorials.yaml", "says: [Oskar], at: 590, hole: [340, -938, 420", "says: [Oskar], at: 590, hole: [340, -938, 42");
        // The text begins at "24", so it is found in "0.24:1,1" as well as in "24:1,1". An earlier
        // edit of this file turns one 0.24 into 24, and this one does not depend on which of the
        // two it meets.
        Replace("animations/ui/popup.xml", "24:1,1:Smooth", "24:1.5,1.5:Smooth");
        Replace("data/village.yaml", "productionPerHour: 160, buildingStorage: 400", "productionPerHour: 160, buildingStorage: 40");
        Replace("templates/village/BuildingStatsPanel.xml", "size=\"480 72\"", "size=\"48 72\"");
        // The German entry is there and filled, but with the English word.
        Replace("texts/battle_de.json", "\"battle_result_rewards\": \"Belohnungen\"", "\"battle_result_rewards\": \"Rewards\"");
        Replace("texts/shop_en.json", "Your draws have filled", "Yuor draws have filled");
        Replace("texts/story_en.json", "that kettle three", "that kwttle three");
        Replace("texts/shop_de.json", "Nur Drachen in der Farbe", "Nur Drachhen in der Farbe");
        Replace("world/letters.yaml", "Some advice from", "Some adivce from");
        // Unlike the misspelt words just above, "it's" is a proper word, so a list of words cannot
        // find this one; it takes the words around it.
        Replace("texts/dragons_en.json", "by its first name", "by it's first name");
        // Puts "A few" for the placeholder, so the text still reads well but no longer tells the
        // number it is given.
        Replace("texts/popups_en.json", "{0} left", "A few left");
        Replace("data/map/4-saffron-steppe.yaml", "kitlamwi_festoon], shows: [kitlamwi_festoon]", "tillamwi_porchlight], shows: [tillamwi_porchlight]");
        Replace("data/options.yaml", "quest_eggs, quest_xp]", "quest_eggs]");
        Replace("data/options.yaml", "Coin: 0.01, Fish", "Coin: 0.1, Fish");
        Replace("data/quests/lines.yaml", "challenge: a kitetail, bonus: 400 Coin", "challenge: a kitetail, bonus: 400 Fish");
        Replace("data/draws/standing.yaml", "hasCooldown: yes, cooldown: 24}", "hasCooldown: yes, cooldown: 240}");
        // Both prices are kept and only their order is turned round, so this matters to what reads
        // the first price as the one to try first.
        Replace("data/draws/standing.yaml", "prices: [{price: 1 Token}, {price: 300 HardCash}]", "prices: [{price: 300 HardCash}, {price: 1 Token}]");
        Replace("data/draws/standing.yaml", "[tiltu_slateshell, skytu_bobbin, twitu_coldspark]", "[tiltu_slateshell, skytu_bobbin, skytu_bobbin]");
        Replace("data/draws/meters.yaml", "timerInDays: 3", "timerInDays: 30");
        Replace("data/dragons/presets.yaml", "maxLevel: 50", "maxLevel: 80");
        Replace("data/dragons/presets.yaml", "requiredTrust: 160", "requiredTrust: 16");
        Replace("data/dragons/alphas.yaml", "species: Emberlord,   classType: Savage", "species: Emberlord,   classType: Cunning");
        Replace("data/rewards.yaml", "3 Egg, twifo_fenlight", "3 Egg, twivo_scorchkin");
        Replace("data/calendar/seasons.yaml", "nurt: winter", "nurt: halloween");
        // Goes by the name of the entry and not by its numbers, so it goes on working when "sly 4"
        // is tuned. Whatever stood there, the check sees 50 and 7500.
        Set("data/map/battles.yaml", "sly 4", ("staminaIncrease", 50), ("attackIncrease", 7500));
        Replace("data/shop.yaml", "art: fish_4, rewards: barrel of fish", "art: fish_4, rewards: chest of coins");
        // The space after the number belongs to the match, so that a longer one such as 0.55 is
        // not cut in two.
        Replace("look/materials.json", "\"_Flash\": 0.5 ", "\"_Flash\": 5 ");
        Replace("look/sounds.json", "\"battle/victory\": { \"volume\": 0.95", "\"battle/victory\": { \"volume\": 0.095");
        Replace("dragons/flight.json", "\"turn\": -44", "\"turn\": -440");
        Replace("templates/village/ZazAvadadBottomBar.xml", "art=\"icons/shop\"", "art=\"icons/home\"");
        Replace("world/raids.yaml", "keysOfAKill: 5", "keysOfAKill: 500");
        // Two settings would now carry the same label, that of the music. The key exists, so
        // looking it up shows nothing.
        Replace("templates/popups/BasicSettingsBlock.xml", "loc:settings_power_saver", "loc:settings_music");
        Replace("templates/shop/BuyIapView.xml", "at=\"0 -140\" size=\"800 80\"", "at=\"1400 -140\" size=\"800 80\"");
        // The placeholder is kept and the unit changed, so that three hours would read "3m".
        Replace("texts/core_en.json", "\"global_time_h\": \"{0}h\"", "\"global_time_h\": \"{0}m\"");
        Replace("texts/core_de.json", "\"global_time_d\": \"", "\"global_time_d\": \"{0} ");
        Replace("data/training.yaml", "valorous_flawlessScale: 15, dragon_copie: 1", "valorous_flawlessScale: 15, dragon_copie: 10");
        Replace("data/tutorials.yaml", "id: TapNest, in: Hatchery", "id: TapNest, in: Breedery");
        Replace("data/tutorials.yaml", "hole: [0, -512, 520, 170], bright", "hole: [0, -512, 520, 170], free");
        Replace("data/tutorials.yaml", "id: YellowGems", "id: BlueGems");
        Replace("data/battle.yaml", "abilityLevel_4: {dragonLevel_AI: 30}", "abilityLevel_4: {dragonLevel_AI: 3}");
        Replace("data/calendar/seasons.yaml", "days: 21", "days: 260");
        Replace("templates/map/chapters/map_region_tundra_chap202.xml", "art=\"map/tundra/ground_a\"", "art=\"map/volcanic/ground_a\"");
        Replace("data/shop/chests.yaml", "  green chest:\n    chest: chest_green", "  green chest:\n    chest: chest_red");
        // This edit and the next exchange Copper2 and Copper3, so the higher standing is reached
        // at 400 trophies and the lower at 510. The count of trophies is part of both texts; going
        // by the standing alone, the second edit would undo the first.
        Replace("data/arena.yaml", "trophyCount: 400, standing: Copper2", "trophyCount: 400, standing: Copper3");
        Replace("data/arena.yaml", "trophyCount: 510, standing: Copper3", "trophyCount: 510, standing: Copper2");
        Replace("data/shop/medals.yaml", "arena eggs: 5 Egg", "arena eggs: 5 Fish");
        Replace("data/shop/medals.yaml", "id: arena_4a, rewards: twitu_coldspark", "id: arena_4a, rewards: saiwi_goldstay");
        Replace("world/letters.yaml", "{en: Market day, de: Markttag}", "{en: Markttag, de: Market day}");
        Replace("world/letters.yaml", "picture: MessageCenter/etc/almanac.png", "picture: MessageCenter/etc/quests.png");
        // The English name is exchanged for the German one, and the next edit does the opposite in
        // the German file. Both files stay complete, each with a name in the wrong language.
        Replace("texts/shop_en.json", "\"shop_coins_large\": \"Chest of Coins\"", "\"shop_coins_large\": \"Truhe voll Münzen\"");
        Replace("texts/shop_de.json", "\"shop_coins_large\": \"Truhe voll Münzen\"", "\"shop_coins_large\": \"Chest of Coins\"");
        Replace("texts/shop_de.json", "Drache Morgenrot ist", "Drache Glutdocht ist");
        Replace("texts/map_en.json", "\"Lantern Wood\"", "\"Lamp Forest\"");
        // A space is lost between two words here, and after a comma in the edit that follows.
        Replace("texts/story_en.json", "They are all burning!", "They areall burning!");
        Replace("texts/story_en.json", "its kind says yes, dear.", "its kind says yes,dear.");
        Replace("data/tutorials.yaml", "hole: [290, 368, 304, 380]", "hole: [290, 428, 304, 500]");
        Replace("data/calendar/draws.yaml", "rewardForLegendary: tide_trust_legendary", "rewardForLegendary: ember_trust_legendary");
        Replace("data/abilities/savages.yaml", "fire_lance:\n    role: damager single", "fire_lance:\n    role: damager multi");
        Replace("data/abilities/tacticals.yaml", "master_plan:\n    role: helper multi\n", "master_plan:\n    role: helper multi\n    tags: shields\n");
        // The light colour of the wing and the dark one change places, so "wing_dark" is now the
        // brighter of the two.
        Replace("dragons/tiltu_slateshell.xml", "wing=\"#C9F0FF\" wing_dark=\"#6FB2DE\"", "wing=\"#6FB2DE\" wing_dark=\"#C9F0FF\"");
        // Makes two effects of different names with the same contents. The overwrite is needed, as
        // File.Copy throws when the target is there already.
        File.Copy(Path.Combine(_folder, "effects/glitter.json"), Path.Combine(_folder, "effects/sparkles.json"), overwrite: true);
        Replace("data/dragons/hybrids.yaml", "strength: 1.26, ability: lantern_parade", "strength: 0.126, ability: lantern_parade");
        Replace("data/draws/tables.yaml", "saivo_cinderjib: 76,", "saivo_cinderjib: 760,");
        Replace("data/draws/tables.yaml", "tiltu_slateshell: 200, skytu_bobbin: 200", "tiltu_slateshell: 100, skytu_bobbin: 200");
        // Takes one dragon with its weight of 600 out of the table. The other weights stay, so
        // their sum falls by 600 and each of them counts for more than before.
        Replace("data/draws/tables.yaml", "ramsw_plumbramble: 600, foasw_inkripple: 600,", "ramsw_plumbramble: 600,");
        Replace("data/draws/standing.yaml", "rewards: purple draw, backgroundColor: \"#2E1A80FF\"", "rewards: purple draw, backgroundColor: \"#0F7478FF\"");
        Replace("data/calendar/messages.yaml", "etc/storm.png", "etc/season.png");
        Replace("data/calendar/seasons.yaml", "days: 10", "days: 1");
        Replace("data/map/dialogues.yaml", "R1C2N2_Before_Dial: [Oskar worried]", "R1C2N2_Before_Dial: [Oskar happy]");
        Replace("data/quests/lines.yaml", "reward: [7 trust twisw_gloamtail, Coin by coins of easy quests,", "reward: [7 trust lamvo_emberwick, Coin by coins of easy quests,");
        Replace("data/village.yaml", "character: Yrsa", "character: Oskar");
        Replace("data/book.yaml", "vantu_rainplume, vansw_nightvane]", "vantu_rainplume, lamvo_emberwick]");
        Replace("data/map/night-1-dreaming-steppe.yaml", "energyCost: 10", "energyCost: 80");
        // Art is not among the copied folders, and WriteAllText makes no folder, so this has to
        // come first. The pictures are empty: they give the checks a file to find under these
        // names, with nothing drawn in it.
        Directory.CreateDirectory(Path.Combine(_folder, "art/icons"));
        File.WriteAllText(Path.Combine(_folder, "art/icons/shop.svg"), "");
        Directory.CreateDirectory(Path.Combine(_folder, "art/people/pip"));
        File.WriteAllText(Path.Combine(_folder, "art/people/pip/happy.svg"), "");
        File.WriteAllText(Path.Combine(_folder, "art/people/pip/worried.svg"), "");
        // File.Delete says nothing if the file is gone already, while Replace would stop the run.
        // When this template or the page below is renamed in the content, the name has to be
        // changed here by hand.
        File.Delete(Path.Combine(_folder, "templates/tables/battle/icons/CurseEffectIcon.xml"));
        File.Delete(Path.Combine(_folder, "served/pages/credits_de.html"));
        // Gives the first chapter of the invented region 98 a template. Its two other chapters,
        // 9802 and 9803, get none here.
        File.Copy(Path.Combine(_folder, "templates/map/chapters/map_region_forest_chap101.xml"), Path.Combine(_folder, "templates/map/chapters/map_region_forest_chap9801.xml"));
        Remove("global_collect_in_var");
        // The checks must not begin before the last edit is done, or they would speak of a folder
        // that is only half spoilt.
        var folder = new CheckedFolder(_folder);
        // TemplateCheck is left out and the others run in their own order. The list is filled at
        // once, so no check is still reading when the folder is deleted.
        Found = [.. ContentCommand.Checks.Where(check => check is not TemplateCheck).SelectMany(check => check.FindMistakes(folder))];
        var files = new Dictionary<string, string[]>();
        // A mistake may be told more than once; Distinct spares looking up the same line again.
        // One that does not begin with a place gives an empty path, and so an empty line.
        foreach (var (mistake, place) in Found.Distinct().Select(static mistake => (mistake, Place().Match(mistake))))
        {
            var path = place.Groups[1].Value;
            _lines[mistake] = !File.Exists(path) ? "" : (files.TryGetValue(path, out var lines) ? lines : files[path] = File.ReadAllLines(path)).ElementAtOrDefault(int.Parse(place.Groups[2].Value, CultureInfo.InvariantCulture) - 1) ?? "";
        }
    }

    /// <summary>
    /// In the order in which the checks tell them, and with repeats: Distinct is used for the lines
    /// alone, not for this list.
    /// </summary>
    public IReadOnlyList<string> Found { get; }

    /// <summary>What stands in the line that a mistake is told with.</summary>
    public string LineOf(string mistake) => _lines[mistake];

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>Takes a text out of all languages.</summary>
    private void Remove(string text)
    {
        // Looks at the files directly in "texts" and not in folders below it.
        foreach (var file in Directory.EnumerateFiles(Path.Combine(_folder, "texts")))
        {
            // The quotes and the colon make sure that the key itself is meant, and not a text that
            // mentions it or a longer key that ends the same way. Whole lines are dropped, so an
            // entry has to stand on a line of its own. ReadAllLines has the file in memory before
            // WriteAllLines opens the same one for writing.
            File.WriteAllLines(file, File.ReadAllLines(file).Where(line => !line.Contains($"\"{text}\":")));
        }
    }

    /// <summary>
    /// Changes all occurrences, with upper and lower case told apart. The path is relative to the
    /// copy, and a missing file throws.
    /// </summary>
    private void Replace(string file, string text, string other)
    {
        var path = Path.Combine(_folder, file);
        var before = File.ReadAllText(path);
        // Without this, an edit whose text has since been changed in the content would do nothing,
        // and its mistake would quietly be missing from the copy. Failing here names the text that
        // has to be brought up to date.
        Assert.Contains(text, before);
        File.WriteAllText(path, before.Replace(text, other));
    }

    /// <summary>Changes numbers in the line of an entry, whatever they are. Those of battles are tuned all the time.</summary>
    private void Set(string file, string entry, params ReadOnlySpan<(string Name, int Value)> numbers)
    {
        var path = Path.Combine(_folder, file);
        // Exactly one line has to begin with the entry, else Single throws. Spaces in front are
        // passed over, and the colon keeps "sly 4" from matching "sly 40".
        var line = File.ReadLines(path).Single(line => line.TrimStart().StartsWith($"{entry}: ", StringComparison.Ordinal));
        var changed = line;
        foreach (var (name, value) in numbers)
        {
            // Changes only digits that come straight after the name, a colon and a space:
            // "attackIncrease: 132" becomes "attackIncrease: 7500". A minus sign in between keeps
            // a number from matching, so the old value has to be a whole number without a sign.
            // The name goes into the pattern as it is and has to be a plain word.
            changed = Regex.Replace(changed, $@"(?<={name}: )\d+", $"{value}");
        }

        // The whole line is handed over, with its spaces in front, so the rest of the file stays
        // as it was.
        Replace(file, line, changed);
    }

    /// <summary>
    /// Splits "world/chat.yaml(12): words" into the path and 12. The path is as short as possible
    /// but has to be followed by a number in brackets, a colon and a space; so "a(1)/b.yaml(12):
    /// words" gives "a(1)/b.yaml", because a slash comes after the first bracket.
    /// </summary>
    [GeneratedRegex(@"^(.+?)\((\d+)\): ")]
    private static partial Regex Place();

    /// <summary>
    /// The indentation of the closing quotes is taken off, so the names of the letters start at the
    /// margin as YAML needs it. The empty lines at both ends become line breaks, which keep these
    /// letters apart from what stands before and after them. The second letter has no German and
    /// the third names a picture, a page and a reward that are all called torn.
    /// </summary>
    private const string Letters = """

        golden eggs:
          title: {en: For you, de: Für dich}
          text: {en: For you, de: Für dich}
          gift: {resource: Coin, amount: 5}
        to nobody:
          title: {en: For you}
          text: {en: For you}
          gift: {dragon: drake}
        with a torn picture:
          title: {en: a, de: b}
          text: {en: a, de: b}
          picture: MessageCenter/etc/torn.png
          page: "cdn/pages/torn_{language}.html"
          reward: torn chest

        """;

    /// <summary>
    /// Most entries are named after what is wrong with them, and the rest of an entry is kept plain
    /// so that this stands out. Some need each other: "ring" and "rings" hold one another, so
    /// following them never ends; "no_dragons" promotes a dragon that its reward, "runes or a
    /// dragon", does not hold; and two offers share the id "doubled". Region 98 goes with the
    /// chapter template copied in the constructor and with the dialogue R98C1N1, while R97C1N1 has
    /// no region in this text. Keep such pairs together when changing a name.
    /// </summary>
    private const string Data = """
        dragons:
          nobody_a: {species: Sailwing, classType: Tactical, rarity: Rare, ability: roar}
          nobody_b: {species: Sailwing, classType: Tactical, rarity: Rare, ability: loose_knots, hpCoefficient: 0}
          nobody_c: {species: Sailwing, classType: Tactical, rarity: Rare, ability: loose_knots, maxSpirit: 0, healthCurve: no curve}

        abilities:
          untold: {effects: [{does: Heal, to: Self, amount: 1}]}
          powerless: {effects: [{does: Heal, to: AllAllies, power: 1}]}
          in percent: {effects: [{does: Heal, to: AllAllies, amount: 30}]}
          contrary: {effects: [{does: AttackDown, to: AllEnemies, turns: 2, amount: 0.3}]}
          too short: {effects: [{does: AttackUp, to: AllAllies, amount: 0.3}]}
          too kind: {effects: [{does: AttackUp, to: AllEnemies, turns: 2, amount: 0.3}]}

        rewards:
          no dragon: [drake]
          no trust: 5 trust drake
          no sheep: 2 sheep sheep_9
          turned round: 9-3 Coin
          of nothing: 0 Coin
          paid twice: [5 Coin, 5 Coin]
          a mountain: 90000 Rune
          ring: [rings]
          rings: [ring]
          tin chest: {chest: chest_tin, all: [1 Coin]}
          faceless: 5 ArenaReroll
          weightless: {oneOf: {1 Coin: 0}}
          curveless: Coin by no rule
          empty: {all: []}
          runes or a dragon: {oneOf: {5 Rune: 1, saitu_merrymast: 1}}

        battles:
          no enemy: {waves: [2], enemies: [drake], bosses: [saitu_merrymast]}
          no boss: {waves: [2], enemies: [saitu_merrymast]}
          no boost: {waves: [2], wild: furious, enemies: [saitu_merrymast], bosses: [saitu_merrymast]}
          no room: {waves: [30, 2], enemies: [saitu_merrymast], bosses: [saitu_merrymast]}
          no rule: {waves: [2], teamRestrictionId: nobody at all, enemies: [saitu_merrymast], bosses: [saitu_merrymast]}
        teamRestrictions:
          no guest: {teamRestrictionSlots: [{teamRestrictionSlotType: Guest, parameter: "drake,5,1"}, {teamRestrictionSlotType: Guest, parameter: "saitu_merrymast,500,1"}]}
          no place: {teamRestrictionSlots: [{teamRestrictionSlotType: Disabled}]}
          no such star: {teamRestrictionSlots: [{teamRestrictionSlotType: MinRarity, parameter: "7"}]}
          no species: {teamRestrictionSlots: [{teamRestrictionSlotType: Species, parameter: drakes}]}
        challenges:
          no colour: {challengeType: Bring, challengeArgumentType: Color, argumentParameter: pink, amount: 1}
        questBattles:
          no fight: {environmentId: Forest, difficulty: Easy, enemies: [saitu_merrymast], level: 5, battles: []}
        questLines:
          no coins: {questType: Event, tiers: {easy: {difficulty: Easy, energy: 5, shows: Coin, battles: yellow hard, reward: 5 Fish, completions: [{}]}}}
          no scales: {questType: Event, tiers: {easy: {difficulty: Easy, energy: 5, shows: BlueScale, battles: yellow easy, reward: 5 Fish, completions: [{}]}}}
          no quest: {questType: Event, tiers: {easy: {difficulty: Easy, energy: 0, shows: Fish, battles: no battles, reward: 5 Coin, completions: [{}]}}}

        regions:
          Normal_98:
            {mode: Normal, number: 98, environmentId: Forest, loadingImageName: nowhere, chapters: [
              {id: map_region_forest_chap9801, enemies: [saitu_merrymast], bosses: [saitu_merrymast], waves: [2], reward: 5 Coin, nodes: [
                {energyCost: 0, level: 8, powerRating: 900}, {reward: 5 Coin, shows: 5 Rune, level: 80, powerRating: 9000}]},
              {id: map_region_forest_chap9802, enemies: [saitu_merrymast], bosses: [saitu_merrymast], waves: [2], nodes: [{}]},
              {id: map_region_swamp_chap9803, enemies: [saitu_merrymast], bosses: [saitu_merrymast], waves: [2], nodes: [{}]}]}

        dialogues: {untold: [Tuli], R97C1N1_Before_Dial: [Tuli], R98C1N1_Before_Dial: [Tuli, Maren, Tuli, Maren]}
        slots:
          no nest: {slotType: Hatchery, hatchType: Common, useCosts: [1 Egg], useTime: 0, rewardId: no egg}
        tutorials:
          Lesson:
            - {id: First, in: Home, parameter: drake}
            - {id: Second, parameter: frotu_nightfrost}
        arenaBots: {no bot: {dragonInfo: [drake]}}

        shopSections:
          no section:
            id: shop_no_section
            offers:
              - {id: no_price, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 0 HardCash}
              - {id: no_reward, titleId: shop_coins_small, art: coins_2, rewards: pack of air, price: 5 HardCash}
              - {id: no_art, titleId: shop_coins_small, art: coins_99, rewards: pack of coins, price: 5 HardCash}
              - {id: no_card, titleId: shop_coins_small, art: harbour.png, rewards: pack of coins, price: 5 HardCash}
              - {id: no_pieces, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 4.99 HardCash}
              - {id: no_dollars, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 499 RealCash, cooldown: 5}
              - {id: no_title, titleId: shop_untold, art: coins_2, rewards: pack of coins, price: 5 HardCash}
              - {id: no_end, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 0 Free}
              - {id: no_limit, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 5 HardCash, hasPurchaseLimit: yes}
              - {id: doubled, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 5 HardCash}
              - {id: doubled, titleId: shop_coins_small, art: coins_2, rewards: pack of coins, price: 5 HardCash}
        draws:
          no draws:
            daily: {id: no_dragons, art: torn.png, title: draw_daily_title, rewards: runes or a dragon, promoDragons: [frotu_nightfrost], glowColor: gold}
        dynamicOffers:
          no trigger: {nodeId: R9C9N9, level: 999, buyOfferId: nothing more, offer: {id: no_trigger, art: coins_2, rewards: pack of coins, price: 5 HardCash}}
        directChests:
          no level: {minLevel: 9, maxLevel: 3, defaultCost: 0, weight: 1, rewards: pack of coins}
        draftMeters:
          no meter: {nameId: draw_tide_meter, chestRewardId: chest_tin, timerInDays: 0, upsellMultiplier: 1, milestones: [{pointRequired: 0, rewardId: pack of coins}]}

        calendar:
          untold sale:
            {type: SpecialOfferEventV2, from: Monday, days: 1, data: {obj: {
              uniqueId: untold, title: shop_untold_sale, art: torn_banner.png, storeId: no goods|Rewards, price: {currency: usdcash, cost: 5}}}}
          gift for nothing:
            {type: SpecialOfferEventV2, from: Monday, days: 1, data: {obj: {
              uniqueId: gift, title: shop_larder, rewardCount: 9, storeId: larder_small|Rewards, price: {currency: hardcash, cost: 0}}}}
          another gift:
            {type: SpecialOfferEventV2, from: Monday, days: 1, data: {obj: {
              uniqueId: gift, title: shop_larder, storeId: larder_small|Rewards, price: {currency: hardcash, cost: 50}}}}
          blind alley:
            {type: InterstitialEventV2, from: Monday, days: 1, data: {interstitial: {
              title: shop_larder, temp: News, it: spe, fid: nowhere, imageetc: "https://cdn.invalid/MessageCenter/etc/harbour.png"}}}
          torn news:
            {type: NewsEventV2, from: Monday, days: 1, data: {news: {
              title: shop_larder, mainbuttonaction: openUrl, url: "cdn/pages/torn_{language}.html",
              imageetc: "https://cdn.invalid/MessageCenter/etc/torn.png", imagepvrtc: "https://cdn.invalid/MessageCenter/pvrtc/torn.png"}}}
          empty mail: {type: ResourceMailEvent, from: Monday, days: 1, data: {t: mail_untold, d: shop_larder, res: no gift}}
        """;
}
