/*
 * Compares thousands of draws made by the server with the odds that the game displays to the same
 * player. Server and game run together on a fixed date; the collection is set on the server first
 * and then fetched, so both sides reckon with the same dragons. For each running draw, single and
 * multiple draws are counted and held against the displayed rates, with a correction for the
 * guaranteed dragon in a multiple one. The random numbers have a fixed seed, which every failure
 * message names. A smaller test covers the text for the odds in a box.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Shop;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Draws;

public sealed class DropRateTests
{
    /// <summary>For a longer run, set DRAWS.</summary>
    private static readonly int Draws = int.TryParse(Environment.GetEnvironmentVariable("DRAWS"), out var draws) ? draws : 4000;

    [Theory]
    [InlineData(4, false, "tide_")]
    [InlineData(11, true, "ember_")]
    [InlineData(15, true, "dawn_")]
    public void The_server_draws_by_the_odds_that_are_shown_and_keeps_its_promise(int day, bool knowsMany, string visiting)
    {
        const int Seed = 24;
        using var game = new ServedGame(now: new DateTimeOffset(2030, 5, day, 17, 0, 0, TimeSpan.Zero));
        // Has to come before the fetch below, or the game would show odds for a collection that
        // the server no longer has.
        game.ChangeOnServer(player => player.Game.OwnedDragons.AddRange(player.Content.Dragons.AllDragons.Where(kind => knowsMany && kind.ClassType != DragonClass.Savage).Select(static kind => kind.Id!)));
        game.Ask(ServedGame.FetchPlayer());
        var world = game.Game.Services.GameServer.World;
        var player = new KeptPlayer(world.Accounts.Find(1)!, world) { Random = new Random(Seed) };
        var shop = ApplicationFacade.GetModel<ShopModel>();
        shop.IsHarnessed = true;
        var shown = shop.GetDisplayableGachas(order: false).OfType<Gacha>().ToList();
        // The loop pairs both lists by position, and Zip would silently drop what one has more
        // than the other.
        Assert.Equal(player.Draws.Running.Select(gacha => gacha.Id), shown.Select(gacha => gacha.Id));
        Assert.Contains(shown, gacha => gacha.Id!.StartsWith(visiting, StringComparison.Ordinal));

        foreach (var (onServer, onScreen) in player.Draws.Running.Zip(shown))
        {
            var (odds, oddsOfMultiple) = (ListOdds(isMulti: false), ListOdds(isMulti: true));
            List<DropRateItem> ListOdds(bool isMulti) =>
                new DropRatePopupHandler { Chances = onScreen.GetChances(isMulti, Tourist.Player.ShopState, Tourist.Player.Dragons.OwnedDragons, NextDragon.Find()?.Kind.Id, RewardsDatabase.Get()) }.GetDropRateItems();

            bool IsPromised(DragonData kind) => kind.Rarity >= onScreen.GetGuaranteedRarity();
            // The chance that a single draw brings a dragon of the guaranteed rarity or above.
            var promised = odds.Where(item => IsPromised(item.DragonData)).Sum(item => item.DropRate / 100);
            Assert.Equal(100, odds.Sum(item => item.DropRate), 6);
            Assert.Equal(100, DropRatePopupHandler.ListRarities(odds).Sum(static text => double.Parse(text.Split('\u00A0')[1].TrimEnd('%'), CultureInfo.InvariantCulture)), 6);

            var singles = Enumerable.Range(0, 5 * Draws).SelectMany(_ => player.Draws.Pick(onServer, isMulti: false)).ToList();
            Compare(singles, odds, item => item.DropRate / 100, static kind => kind.Id!);

            // Where chance breaks the promise, one of the eleven gives way to a promised dragon. Royal draws go on to whoever is still new, so that only their
            // rarities are as likely as in the first.
            var multiples = Enumerable.Range(0, Draws).Select(_ => player.Draws.Pick(onServer, isMulti: true)).ToList();
            // The chance that none of eleven draws keeps the promise. With 0.2 promised it is 0.8
            // to the power of 11, about 0.086.
            var broken = Math.Pow(1 - promised, 11);
            Assert.All(multiples, dragons => Assert.True(dragons.Count == 11 && dragons.Exists(IsPromised)));
            Assert.DoesNotContain(multiples, dragons => RepeatsInsteadOfAnEqual([.. dragons.SkipLast(1).Select(kind => kind.Id!)]));
            // In that case one dragon in eleven is exchanged, which moves broken / 11 from the
            // others to the promised. With 0.2 promised that is about 0.0078, so their share
            // becomes 0.2078 and that of the others 0.7922.
            Compare(
                [.. multiples.SelectMany(dragons => dragons)],
                oddsOfMultiple,
                item => item.DropRate / 100 * (1 + (broken / 11 / (IsPromised(item.DragonData) ? promised : promised - 1))),
                kind => onScreen.Type == GachaType.Epic ? $"{kind.Rarity}" : kind.Id!);

            // Two dragons of equal rate and rarity must both have come before either repeats:
            // twice the one without the other is a fault, twice the one and once the other is not.
            bool RepeatsInsteadOfAnEqual(List<string> drawn) => oddsOfMultiple.Exists(repeated => drawn.Count(id => id == repeated.DragonData.Id) > 1 && oddsOfMultiple.Exists(
                other => other.DropRate == repeated.DropRate && other.DragonData.Rarity == repeated.DragonData.Rarity && !drawn.Contains(other.DragonData.Id!)));

            void Compare(List<DragonData> drawn, List<DropRateItem> odds, Func<DropRateItem, double> chanceOf, Func<DragonData, string> nameOf)
            {
                var (counts, expectations) = (drawn.CountBy(nameOf).ToDictionary(), odds.GroupBy(item => nameOf(item.DragonData)).ToDictionary(alike => alike.Key, alike => alike.Sum(chanceOf) * drawn.Count));
                // The loop below goes through the expected names only and would miss a dragon that
                // the odds do not list.
                Assert.Empty(counts.Keys.Except(expectations.Keys));
                foreach (var (name, expected) in expectations)
                {
                    var count = counts.GetValueOrDefault(name);
                    // The room for chance grows with the square root: where 400 are expected, 310
                    // to 490 pass. Where none are expected, none may come.
                    Assert.True(Math.Abs(count - expected) < (4.5 * Math.Sqrt(expected)) + 1, $"{onServer.Id}, seed {Seed}: {count} {name}, not {expected:0}.");
                }
            }
        }
    }

    /// <summary>
    /// Three of seven are 42.857 percent and read 42.9%. One of 150 is less than one percent and is
    /// not given as a number, and an empty box must not divide by zero.
    /// </summary>
    [Theory]
    [InlineData(3, 7, "42.9%")]
    [InlineData(1, 40, "2.5%")]
    [InlineData(1, 100, "1%")]
    [InlineData(1, 150, "< 1%")]
    [InlineData(0, 0, "0%")]
    public void The_odds_in_a_box_are_rounded_up(int copies, int pullsLeft, string text) => Assert.Equal(text, DraftBoxItemUI.GetOddsText(copies, pullsLeft));
}
