using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;

namespace Kelvar.Game.Tests.People;

public sealed class RenameTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private readonly TamperingWeb _web = new();

    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    public void Dispose()
    {
        _web.Dispose();
        _tourist.Dispose();
    }

    /// <summary>It can't be known at first, and he tries again.</summary>
    [Fact]
    public void A_new_name_whose_answer_was_lost_is_paid_once()
    {
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        var world = _tourist.World;
        world.Accounts.Change(1, static account => account.GamerIdChangesLeft = 2);
        var (runes, answers) = (Runes, new List<string>());

        _web.Answer = command =>
        {
            if (command == "changeAccountGamerId")
            {
                world.AsAWhole(() => new GamerIds(world).Change(world.Accounts.Find(1)!, new() { Alias = "Robin" }));
            }

            return command is "changeAccountGamerId" or "accountGamerId" ? "{" : null;
        };
        Rename();
        _web.Answer = null;
        Rename();

        Assert.Equal(["nameless", "named Validated"], answers);
        _tourist.Until(() => Runes == runes - 100);

        void Rename()
        {
            var count = answers.Count;
            SocialManager.Instance.GetManager<GamerIdManager>().ChangeGamerId("Robin", paidRename: true, (_, state) => answers.Add($"named {state}"), _ => answers.Add("nameless"));
            _tourist.Until(() => answers.Count > count);
        }
    }
}
