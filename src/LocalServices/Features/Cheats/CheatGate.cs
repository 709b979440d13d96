using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Stands before every command whose name marks it as a cheat, so that the handlers, which lie with their features, need no check
/// of their own.
/// </summary>
internal static class CheatGate
{
    private const string Prefix = "n.cheat.";

    /// <summary>Lets other commands by. An account that has cheated once is marked for good.</summary>
    public static void Check(string command, Session session)
    {
        if (!command.StartsWith(Prefix, StringComparison.Ordinal))
        {
            return;
        }

        if (!session.World.AllowsCheats)
        {
            throw new CommandException($"{command} is refused: these services were started without --cheats.", CommandException.ServerError);
        }

        if (!session.Account.IsCheater)
        {
            Tell(session.ChangeAccount(account => account.IsCheater = true), session.World);
        }
    }

    /// <summary>Even a cheat must not leave an account that the game cannot play.</summary>
    public static void Require([DoesNotReturnIf(false)] bool isPossible, string otherwise)
    {
        if (!isPossible)
        {
            throw new CommandException(otherwise, CommandException.ServerError);
        }
    }

    /// <param name="reward">Its guid or its name.</param>
    public static Entity FindReward(Player player, string reward, ErrorType error = (ErrorType)CommandException.ServerError) =>
        player.Content.Rewards.GetEntity(reward) ?? player.Content.Rewards.GetEntityByName(reward) ?? throw new CommandException($"There is no reward \"{reward}\".", error);

    public static void Tell(Account account, ServiceWorld world)
    {
        if (account.IsCheater)
        {
            world.Online.Push(account.Id, new CheaterCommand { IsCheater = true });
        }
    }
}
