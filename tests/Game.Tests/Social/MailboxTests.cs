/*
 * Checks the mailbox on the world's side, without a running game: gifts that are broken, gifts
 * that don't fit, and the level from which weekly gifts come. Each test makes a player in a fresh
 * world, claims or fetches through his Mail, and reads the wallet or the stored mails.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;

namespace Kelvar.Game.Tests.People;

public sealed class MailboxTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_letter_with_a_mistake_gives_nothing_stays_and_keeps_no_other_from_the_player()
    {
        var player = _world.NewPlayer();
        Spoil(player.Content.Rewards, "letter chest");
        player.Mail.Send("a chest from the guildhall");
        player.Mail.Keep(new Gift { Dragon = "drake" }, RewardSource.Gift);
        player.Mail.Keep(new Gift { Resource = ResourceType.Rune, Amount = 5 }, RewardSource.Gift);
        var before = player.Game.Resources.ToDictionary(held => held.Type, held => held.Amount);

        // The second round shows that the broken gifts still give nothing and that the 5 runes are
        // paid once, not twice.
        for (var tries = 0; tries < 2; tries++)
        {
            player.Mail.ClaimAll();
        }

        before[ResourceType.Rune] += 5;
        Assert.Equal(before, player.Game.Resources.ToDictionary(held => held.Type, held => held.Amount));
        Assert.Equal(2, player.State.Mail.Mails.Count);
    }

    [Fact]
    public void A_gift_without_room_waits_no_shorter_than_its_letter_would_have()
    {
        var player = _world.NewPlayer();
        // Fills the eggs up to their limit, so that nothing of the letter fits.
        player.Wallet[ResourceType.Egg] += player.Wallet.RoomFor(ResourceType.Egg);
        var letter = player.Mail.Send("eggs from the cliffs");

        player.Mail.Claim(letter.Key);

        var kept = Assert.Single(player.State.Mail.Mails);
        // The letter is replaced by a kept gift of 5 that ends when the letter would have.
        Assert.Equal((5, letter.Expires), (kept.Kept?.Amount, kept.Expires));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(10, true)]
    public void The_gifts_of_the_week_come_from_the_level_on_that_their_calendar_names(int level, bool come)
    {
        var player = _world.NewPlayer();
        // The lowest experience that gives exactly this level.
        player.Wallet[ResourceType.Xp] = Enumerable.Range(0, int.MaxValue).First(xp => player.Content.Curves.GetPlayerLevel(xp) == level);
        var gifts = 0;
        // Seven days in a row meet each weekday once, whatever day the world starts on.
        for (var day = 0; day < 7; day++)
        {
            player = _world.Later(player, TimeSpan.FromDays(1));
            gifts += player.Mail.Fetch().ResourcesMail.Count;
        }

        Assert.Equal(come, gifts > 0);
    }

    /// <summary>Puts a dragon that doesn't exist at the end of a chest.</summary>
    private static void Spoil(RewardsDatabase rewards, string chest)
    {
        var mistake = rewards.CreateEntity("mistake");
        mistake.AddComponent<RewardTypeData>()!.RewardType = RewardType.Dragon;
        mistake.AddComponent<DragonRewardData>()!.DragonGuid = "drake";
        // Goes to the end of the list, so the rewards before it would already be given if a claim
        // weren't undone as a whole.
        rewards.GetEntityByName(chest)!.GetComponent<ListRewardData>()!.RewardGuids!.Add(mistake.Guid!);
    }
}
