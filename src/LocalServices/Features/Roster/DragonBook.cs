using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The book of dragons. The rewards of a family are claimed in their order, each when enough of its kinds were owned.</summary>
public sealed class DragonBook(Player player)
{
    /// <param name="count">The number of dragons that the next reward of the family asks for.</param>
    public RewardPayload Claim(string familyId, int count)
    {
        var family = player.Content.Book.GetFamilyById(familyId) ?? throw Refuse($"The book has no family \"{familyId}\".");
        var claimed = player.Game.BookState.GetValueOrDefault(familyId) ?? [];
        if (family.Rewards?.ElementAtOrDefault(claimed.Count) is not { } next || next.DragonCount != count)
        {
            throw Refuse($"The reward for {count} of the family {familyId} is not the next one.");
        }

        if (CountOwned(family) < count)
        {
            throw Refuse($"The player has owned {CountOwned(family)} of the family {familyId}, and this takes {count}.");
        }

        player.Game.BookState[familyId] = [.. claimed, claimed.Count];
        return player.Lessons.Keep(player.Rewards.Give(next.Reward));
    }

    /// <summary>For a new player, who hasn't found the dragons himself that he begins with: a gift of the book is for a find.</summary>
    public void ClaimAll()
    {
        foreach (var family in player.Content.Book.BookFamilies)
        {
            for (var count = 1; count <= CountOwned(family); count++)
            {
                Claim(family.Id!, count);
            }
        }
    }

    private static CommandException Refuse(string reason) => new(reason, CommandException.ServerError);

    private int CountOwned(BookFamily family) => player.Content.Book.CountOwned(family, player.Game.OwnedDragons);
}
