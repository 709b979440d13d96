using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// How a feature asks for what it is about to use up: <c>Spend.Fish(cost).Then(() => Breed(pair))</c>. It goes on once the player has
/// that and agrees, and offers him what he lacks.
/// </summary>
public static class Spend
{
    private static UpsellEventBus Checks => ApplicationFacade.GetEventBus<UpsellEventBus>();

    /// <param name="goods">What the player gets for it, to be named when he is asked for many runes.</param>
    public static Question Runes(int amount, string goods = "") => Some(ResourceType.Rune, amount, goods);

    /// <param name="price">Of something that gets cheaper by waiting. Who has been to the shop meanwhile pays what it costs by then.</param>
    /// <param name="goods"><inheritdoc cref="Runes(int, string)" path="/param[@name='goods']"/></param>
    public static Question Runes(Func<int> price, string goods = "") => Ask(spending => Checks.CheckHasEnoughRunes.Invoke(price, spending), goods);

    public static Question Coins(int amount) => Some(ResourceType.Coin, amount);

    public static Question Fish(int amount) => Some(ResourceType.Fish, amount);

    /// <param name="goods"><inheritdoc cref="Runes(int, string)" path="/param[@name='goods']"/></param>
    /// <param name="illustration">The drawing of it, if there is one.</param>
    public static Question Some(ResourceType resource, int amount, string goods = "", string? illustration = null) =>
        Ask(spending => Checks.CheckHasEnoughResources.Invoke(resource, amount, spending), goods, illustration);

    /// <summary>Any number of scales, and at most one other resource.</summary>
    public static Question All(IReadOnlyDictionary<ResourceType, int> resources) => Ask(spending => Checks.CheckHasEnoughResourceList.Invoke(resources, spending));

    /// <summary>Copies of a dragon, besides itself.</summary>
    public static Question CopiesOf(string dragonUid, int amount) => Ask(spending => Checks.CheckHasEnoughDragonCopies.Invoke(dragonUid, amount, spending));

    /// <summary>Free places in the roster.</summary>
    public static Question RoomForDragons(int amount) => Ask(spending => Checks.CheckHasEnoughCapacity.Invoke(UpsellController.Roster, amount, spending));

    /// <summary>The next places in the roster, whether the player needs them now or not.</summary>
    public static Question MoreRoomForDragons() => Ask(extension => Checks.ForceCapacityUpsell.Invoke(UpsellController.Roster, extension));

    private static Question Ask(Action<Question> check, string goods = "", string? illustration = null)
    {
        var spending = new Question { Goods = goods, Illustration = illustration };
        if (Checks.Buying.IsHeld)
        {
            spending.End(Hindrance.Declined);
        }
        else
        {
            check(spending);
        }

        return spending;
    }
}
